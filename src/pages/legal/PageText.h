#pragma once

// Extracts the text of a simple web page: headings and paragraphs, without formatting.

#include <string>
#include <string_view>
#include <vector>

namespace archery {

struct PageBlock {
    std::string text;
    bool isHeading = false;
    bool operator==(const PageBlock&) const = default;
};

std::vector<PageBlock> readPage(std::string_view html);

}  // namespace archery
