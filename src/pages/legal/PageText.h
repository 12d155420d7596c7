#pragma once

// What a simple web page says, without its looks: headings and paragraphs.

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
