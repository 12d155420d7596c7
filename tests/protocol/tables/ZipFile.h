/*
 * Builds a zip archive in memory and returns its bytes, so that tests can make any archive they
 * need without files on disk.
 */
#pragma once

#include <zip.h>

#include <string>
#include <utility>
#include <vector>

namespace archery::test {

// A zip archive made with libzip, encrypted when there is a password.
inline std::string zipFile(const std::vector<std::pair<std::string, std::string>>& entries,
                           const std::string& password = {}) {
    zip_error_t error;
    zip_error_init(&error);
    zip_source_t* target = zip_source_buffer_create(nullptr, 0, 0, &error);
    // Closing the archive gives up one reference to the buffer. This extra one keeps it readable
    // afterwards, until zip_source_free.
    zip_source_keep(target);
    zip_t* archive = zip_open_from_source(target, ZIP_TRUNCATE, &error);
    for (const auto& [name, content] : entries) {
        if (name.ends_with('/')) {
            zip_dir_add(archive, name.c_str(), ZIP_FL_ENC_UTF_8);
            continue;
        }
        // The final 0 leaves the data with the caller. It is read only in zip_close, so the
        // entries must live until then.
        zip_source_t* source = zip_source_buffer(archive, content.data(), content.size(), 0);
        const zip_int64_t index = zip_file_add(archive, name.c_str(), source, ZIP_FL_ENC_UTF_8);
        if (!password.empty()) zip_file_set_encryption(archive, index, ZIP_EM_TRAD_PKWARE, password.c_str());
    }
    zip_close(archive);

    // The size is known only now, because closing writes the archive.
    zip_stat_t stat;
    zip_source_stat(target, &stat);
    std::string bytes(stat.size, '\0');
    zip_source_open(target);
    zip_source_read(target, bytes.data(), bytes.size());
    zip_source_close(target);
    zip_source_free(target);
    return bytes;
}

}  // namespace archery::test
