#pragma once

// File access that never leaves a half-written file behind, and the one check that every name from
// outside passes before it becomes part of a path.

#include <cstddef>
#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

namespace engine {

namespace fs = std::filesystem;

// The whole file; nothing when it is missing, unreadable or larger than the limit.
std::optional<std::string> readFile(const fs::path& file, size_t limit = 256u << 20);

// Writes beside the target, makes sure that the bytes are on disk, then renames. On failure the old
// file is untouched, and the answer is false with the reason in the log. Creates missing folders.
enum class FileAccess { Everybody, OwnerOnly };
bool writeFile(const fs::path& file, std::string_view bytes, FileAccess access = FileAccess::Everybody);

// True for a relative path of plain parts ("UI/Card/TextureCard"): no "..", no leading "/", no
// backslash, no control characters.
bool isSafeResourceName(std::string_view name);

// True for one file name of letters, digits and "._@^-" that does not begin with a dot.
bool isSafeFileName(std::string_view name);

}  // namespace engine
