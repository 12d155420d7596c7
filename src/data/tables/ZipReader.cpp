/*
 * Opens a zip archive held in memory with libzip and hands out its entries as strings. The
 * constructor opens the archive, count() gives the valid index range, and name() and read() take
 * an index from it. All of them share one libzip handle, which lives until the destructor.
 */
#include "data/tables/ZipReader.h"

#include <zip.h>

#include <algorithm>
#include <memory>

namespace archery {

ZipReader::ZipReader(std::string_view bytes, const std::string& password) {
    if (bytes.empty()) throw ZipError("the archive is empty");  // libzip would see an archive without entries
    zip_error_t error;
    zip_error_init(&error);
    // The 0 tells libzip not to free the buffer, which still belongs to the caller.
    zip_source_t* source = zip_source_buffer_create(bytes.data(), bytes.size(), 0, &error);
    m_archive = source ? zip_open_from_source(source, ZIP_RDONLY, &error) : nullptr;
    if (!m_archive) {
        // The text belongs to the error object, so it is copied before zip_error_fini() releases
        // it.
        const std::string reason = zip_error_strerror(&error);
        // An opened archive owns its source, but after a failed open it is still ours to free.
        zip_source_free(source);
        zip_error_fini(&error);
        throw ZipError(reason);
    }
    if (!password.empty()) zip_set_default_password(m_archive, password.c_str());
}

ZipReader::~ZipReader() {
    zip_discard(m_archive);
}

size_t ZipReader::count() const {
    return static_cast<size_t>(zip_get_num_entries(m_archive, 0));
}

std::string ZipReader::name(size_t index) const {
    const char* name = zip_get_name(m_archive, index, ZIP_FL_ENC_STRICT);
    if (!name) throw ZipError(zip_strerror(m_archive));
    return name;
}

std::string ZipReader::read(size_t index, size_t limit) const {
    const std::unique_ptr<zip_file_t, int (*)(zip_file_t*)> file(zip_fopen_index(m_archive, index, 0), zip_fclose);
    if (!file) throw ZipError(zip_strerror(m_archive));
    // The size in the directory is only a hint. Reading until the end also verifies the checksum: only this detects a
    // wrong password that happens to open the entry.
    zip_stat_t entry{};
    zip_stat_index(m_archive, index, 0, &entry);
    // The extra byte leaves room to notice the end or an excess: with a limit of 10, an 11th byte
    // makes the read fail.
    std::string bytes(std::min<zip_uint64_t>(entry.size, limit) + 1, '\0');
    size_t length = 0;
    while (const zip_int64_t got = zip_fread(file.get(), bytes.data() + length, bytes.size() - length)) {
        if (got < 0) throw ZipError(zip_error_strerror(zip_file_get_error(file.get())));
        length += static_cast<size_t>(got);
        if (length > limit) throw ZipError("larger than " + std::to_string(limit) + " bytes");
        if (length == bytes.size()) bytes.resize(std::min(length * 2, limit + 1));
    }
    bytes.resize(length);
    return bytes;
}

}  // namespace archery
