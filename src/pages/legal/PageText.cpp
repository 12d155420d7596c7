/*
 * Turns HTML into a flat list of headings and paragraphs in a single pass, without building a
 * tree. The reader eats the input from the front: plain characters and decoded entities collect in
 * one text buffer, and a tag that isn't inline closes that buffer as a block. Broken markup can't
 * hold it up, because each step removes at least one character, so the loop ends.
 */
#include "pages/legal/PageText.h"

#include <algorithm>
#include <charconv>

#include "engine/base/Letters.h"
#include "engine/base/Utf8.h"

namespace archery {

namespace {

bool isOneOf(std::string_view word, std::initializer_list<std::string_view> words) {
    return std::find(words.begin(), words.end(), word) != words.end();
}

class PageReader {
public:
    explicit PageReader(std::string_view html) : m_rest(html) {}

    std::vector<PageBlock> read() {
        while (!m_rest.empty()) {
            if (m_rest[0] == '<')
                readTag();
            else if (m_rest[0] == '&')
                readEntity();
            else
                add(take(1));
        }
        // Text after the last tag has no tag to close it.
        endBlock();
        return std::move(m_blocks);
    }

private:
    std::string_view take(size_t length) {
        const std::string_view taken = m_rest.substr(0, length);
        m_rest.remove_prefix(taken.size());
        return taken;
    }
    // end must be in lower case, since only the page's letters are converted. If it isn't found,
    // the rest of the page is dropped: take() cuts a length that is too large.
    void skipPast(std::string_view end) {
        const auto isSame = [](char a, char b) { return engine::lowerCase(a) == b; };
        const auto found = std::search(m_rest.begin(), m_rest.end(), end.begin(), end.end(), isSame);
        take(static_cast<size_t>(found - m_rest.begin()) + end.size());
    }

    void readTag() {
        if (m_rest.starts_with("<!--")) return skipPast("-->");
        const bool isEnd = m_rest.starts_with("</");
        std::string name;
        for (size_t i = isEnd ? 2 : 1; i < m_rest.size() && std::isalnum(static_cast<unsigned char>(m_rest[i])); ++i)
            name += engine::lowerCase(m_rest[i]);
        if (name.empty() && !m_rest.starts_with("<!")) return add(take(1));  // "2 < 3"
        if (!isEnd && isOneOf(name, {"script", "style", "title"})) skipPast("</" + name);
        skipPast(">");
        // Inline tags leave the block open, so a bold word stays within its sentence.
        if (isOneOf(name, {"a", "abbr", "b", "code", "em", "font", "i", "s", "small", "span", "strong", "u"})) return;
        // The old block must be stored before the heading flag changes, because endBlock() reads
        // that flag.
        endBlock();
        m_isHeading = !isEnd && name.size() == 2 && name[0] == 'h' && name[1] >= '1' && name[1] <= '6';
        if (!isEnd && name == "li") m_text = "• ";
    }

    void readEntity() {
        // The semicolon must be among the first 10 characters; otherwise the ampersand is ordinary
        // text.
        const size_t end = m_rest.substr(0, 10).find(';');
        if (end == m_rest.npos) return add(take(1));
        const std::string_view name = m_rest.substr(1, end - 1);
        uint32_t character = name == "amp"    ? '&'
                             : name == "lt"   ? '<'
                             : name == "gt"   ? '>'
                             : name == "quot" ? '"'
                             : name == "apos" ? '\''
                             : name == "nbsp" ? 0xA0
                                              : 0;
        if (name.starts_with('#')) {
            const bool isHex = name.size() > 1 && (name[1] == 'x' || name[1] == 'X');
            std::from_chars(name.data() + (isHex ? 2 : 1), name.data() + name.size(), character, isHex ? 16 : 10);
        }
        // Unknown names and numbers that can't be parsed leave 0, so in "fish & chips;" the
        // ampersand is kept as text.
        if (character == 0) return add(take(1));
        take(end + 1);
        engine::utf8::append(m_text, character);
    }

    // Appends text; any amount of white space becomes one space.
    void add(std::string_view text) {
        const bool isSpace = isOneOf(text, {" ", "\t", "\r", "\n"});
        if (!isSpace)
            m_text += text;
        else if (!m_text.empty() && m_text.back() != ' ')
            m_text += ' ';
    }

    void endBlock() {
        if (m_text.ends_with(' ')) m_text.pop_back();
        // A list item without text leaves only its bullet, and is dropped like an empty block.
        if (!m_text.empty() && m_text != "•") m_blocks.push_back({m_text, m_isHeading});
        m_text.clear();
    }

    std::string_view m_rest;
    std::string m_text;  // of the current block
    bool m_isHeading = false;
    std::vector<PageBlock> m_blocks;
};

}  // namespace

std::vector<PageBlock> readPage(std::string_view html) {
    return PageReader(html).read();
}

}  // namespace archery
