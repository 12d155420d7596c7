#include "ZipWriter.h"

#include <openssl/evp.h>
#include <openssl/hmac.h>
#include <zlib.h>

#include <algorithm>
#include <stdexcept>

namespace archery {

namespace {

void put(std::string& bytes, uint32_t value, int size) {
    for (int i = 0; i < size; ++i) bytes += static_cast<char>(value >> (8 * i));
}

uint32_t checksum(std::string_view bytes) {
    return static_cast<uint32_t>(
        crc32(0, reinterpret_cast<const Bytef*>(bytes.data()), static_cast<uInt>(bytes.size())));
}

std::string deflated(std::string_view content) {
    z_stream stream{};
    if (deflateInit2(&stream, Z_BEST_COMPRESSION, Z_DEFLATED, -MAX_WBITS, MAX_MEM_LEVEL, Z_DEFAULT_STRATEGY) != Z_OK)
        throw std::runtime_error("cannot compress");
    std::string bytes(deflateBound(&stream, content.size()), '\0');
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(content.data()));
    stream.avail_in = static_cast<uInt>(content.size());
    stream.next_out = reinterpret_cast<Bytef*>(bytes.data());
    stream.avail_out = static_cast<uInt>(bytes.size());
    deflate(&stream, Z_FINISH);
    bytes.resize(stream.total_out);
    deflateEnd(&stream);
    return bytes;
}

// The format's own stream cipher. It is weak, but it is what readers of these archives expect.
class Cipher {
public:
    explicit Cipher(std::string_view password) {
        for (const char c : password) update(static_cast<uint8_t>(c));
    }
    void encrypt(std::string& bytes) {
        for (char& byte : bytes) {
            const auto plain = static_cast<uint8_t>(byte);
            const uint32_t pad = (m_keys[2] & 0xFFFF) | 2;
            byte = static_cast<char>(plain ^ (pad * (pad ^ 1) >> 8));
            update(plain);
        }
    }

private:
    static uint32_t step(uint32_t sum, uint8_t byte) {
        static const z_crc_t* const table = get_crc_table();
        return table[(sum ^ byte) & 0xFF] ^ (sum >> 8);
    }
    void update(uint8_t byte) {
        m_keys[0] = step(m_keys[0], byte);
        m_keys[1] = (m_keys[1] + (m_keys[0] & 0xFF)) * 134775813 + 1;
        m_keys[2] = step(m_keys[2], static_cast<uint8_t>(m_keys[1] >> 24));
    }

    uint32_t m_keys[3] = {0x12345678, 0x23456789, 0x34567890};
};

// The first 12 bytes of an encrypted entry: 11 that nobody can predict, and one by which readers notice a wrong
// password. They are calculated from the content, so that they are the same every time.
std::string header(const std::string& password, std::string_view content, uint32_t sum) {
    unsigned char digest[EVP_MAX_MD_SIZE];
    HMAC(EVP_sha256(), password.data(), static_cast<int>(password.size()),
         reinterpret_cast<const unsigned char*>(content.data()), content.size(), digest, nullptr);
    return std::string(digest, digest + 11) + static_cast<char>(sum >> 24);
}

constexpr uint32_t FirstDay = 0x21;  // 1980-01-01, the earliest date that the format knows

}  // namespace

void ZipWriter::add(std::string_view name, std::string_view content) {
    const uint32_t sum = checksum(content);
    std::string data = deflated(content);
    const bool isSecret = !m_password.empty();
    const bool isDeflated = isSecret || data.size() < content.size();  // pictures and sounds are already compressed
    if (!isDeflated) data = content;
    if (isSecret) {
        data.insert(0, header(m_password, content, sum));
        Cipher(m_password).encrypt(data);
    }

    std::string common;
    put(common, 20, 2);  // version that can read it
    put(common, isSecret, 2);
    put(common, isDeflated ? 8 : 0, 2);
    put(common, FirstDay << 16, 4);
    put(common, sum, 4);
    put(common, static_cast<uint32_t>(data.size()), 4);
    put(common, static_cast<uint32_t>(content.size()), 4);
    put(common, static_cast<uint32_t>(name.size()), 2);
    put(common, 0, 2);  // no extra field

    m_directory += "PK\1\2";
    put(m_directory, 20, 2);
    m_directory += common;
    m_directory.append(10, '\0');  // no comment, first disk, no attributes
    put(m_directory, static_cast<uint32_t>(m_files.size()), 4);
    m_directory += name;

    m_files += "PK\3\4";
    m_files += common;
    m_files += name;
    m_files += data;
    ++m_count;
}

std::string ZipWriter::finish() {
    std::string archive = m_files + m_directory + "PK\5\6";
    put(archive, 0, 4);  // first and only disk
    put(archive, m_count, 2);
    put(archive, m_count, 2);
    put(archive, static_cast<uint32_t>(m_directory.size()), 4);
    put(archive, static_cast<uint32_t>(m_files.size()), 4);
    put(archive, 0, 2);  // no comment
    return archive;
}

}  // namespace archery
