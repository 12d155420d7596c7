#pragma once

// File access that never leaves a half-written file behind, and checks of names from outside that go into paths.

#include <cstddef>
#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

namespace engine {

namespace fs = std::filesystem;

// Returns the whole file; nothing if it is missing, unreadable or larger than the limit.
std::optional<std::string> readFile(const fs::path& file, size_t limit = 256u << 20);

// Writes a temporary file beside the target, waits until its bytes are on disk, and renames it. On failure logs the
// reason, leaves the old file untouched and returns false. Creates missing folders.
enum class FileAccess { Everybody, OwnerOnly };
bool writeFile(const fs::path& file, std::string_view bytes, FileAccess access = FileAccess::Everybody);

// True for a relative path of plain parts ("UI/Card/TextureCard"): no "..", no leading "/", no
// backslash, no control characters.
bool isSafeResourceName(std::string_view name);

// True for one file name of letters, digits and "._@^-" that does not begin with a dot.
bool isSafeFileName(std::string_view name);

}  // namespace engine
