/*
 * Checks how readPage turns HTML, including broken or unfinished markup, into a list of headings
 * and paragraphs.
 */
#include <gtest/gtest.h>

#include "pages/legal/PageText.h"

using namespace archery;

TEST(PageText, HtmlBecomesHeadingsAndParagraphs) {
    // Blocks without text vanish, as the empty list item does. The entity for character zero and
    // the unknown one stay as typed.
    const struct {
        const char* page;
        std::vector<PageBlock> blocks;
    } cases[] = {
        {"", {}},
        {"<title>Not me</TITLE ><style>p{a:b}</style><h1>Terms</h1>\n<p>Be\n   kind.</p>",
         {{"Terms", true}, {"Be kind."}}},
        {"one<br/>two <b>and</b> <a href='x>'>three</a>", {{"one"}, {"two and '>three"}}},
        {"<!-- <p>hidden</p> --><ul><li>first</li><li></li></ul>", {{"• first"}}},
        {"2 < 3 &amp;&lt;&#44;&#xAC00;&#0; &copy; R&D", {{"2 < 3 &<,가&#0; &copy; R&D"}}},
        {"end<script>alert(1)", {{"end"}}},
        {"end<p class=", {{"end"}}},
    };
    for (const auto& [page, blocks] : cases) EXPECT_EQ(readPage(page), blocks) << page;
}
