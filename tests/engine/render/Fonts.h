/*
 * Loads DejaVu Sans and Nanum Gothic from the system's TrueType folder. An unreadable file is
 * passed on as empty bytes, and a null font from Font::load() ends in an exception.
 */
#pragma once

// Typefaces that the tests measure and draw with.

#include <gtest/gtest.h>

#include "engine/base/Files.h"
#include "engine/render/Font.h"

inline std::shared_ptr<engine::Font> loadFont(const std::string& file) {
    auto font = engine::Font::load(engine::readFile("/usr/share/fonts/truetype/" + file).value_or(""), file);
    if (!font) throw std::runtime_error("missing font package for " + file);
    return font;
}
inline std::shared_ptr<engine::Font> latinFont() {
    return loadFont("dejavu/DejaVuSans.ttf");
}
inline std::shared_ptr<engine::Font> koreanFont() {
    return loadFont("nanum/NanumGothic.ttf");
}
