/*
 * Turns texts into Base64 and back, either packed with zlib or scrambled with a key. Both
 * directions of packing share runZlib and differ in the step function and the size of the output
 * buffer; both directions of scrambling share one function.
 */
#include "platform/CrossPromotionUtility.h"

#include <zlib.h>

#include <algorithm>
#include <memory>
#include <stdexcept>

#include "net/engine/CEncryptor.h"

namespace archery::CrossPromotionUtility {

static constexpr int RawDeflate = -15;  // without header and checksum
static constexpr size_t LargestText = 16u << 20;

bool IsAppInstalled(const std::string&) {
    return false;
}

static std::string textOf(const Bytes& bytes) {
    return {bytes.begin(), bytes.end()};
}

static std::string base64(const std::string& text) {
    return toBase64({reinterpret_cast<const uint8_t*>(text.data()), text.size()});
}

// Packs or unpacks in a single call: `output` must have room for the whole result.
static std::string runZlib(std::string input, std::string output, int (*step)(z_stream*, int), z_stream& stream) {
    stream.next_in = reinterpret_cast<Bytef*>(input.data());
    stream.avail_in = static_cast<uInt>(input.size());
    stream.next_out = reinterpret_cast<Bytef*>(output.data());
    stream.avail_out = static_cast<uInt>(output.size());
    // Z_FINISH demands the whole result in this one step. Any answer but Z_STREAM_END means that
    // the input is incomplete or damaged, or that the output did not fit.
    const bool isDone = step(&stream, Z_FINISH) == Z_STREAM_END;
    output.resize(stream.total_out);
    if (!isDone) throw std::runtime_error("the text is damaged or too long");
    return output;
}

std::string Compress(const std::string& strData) {
    z_stream stream{};
    deflateInit2(&stream, Z_DEFAULT_COMPRESSION, Z_DEFLATED, RawDeflate, 8, Z_DEFAULT_STRATEGY);
    // Frees zlib's state on every way out, also when runZlib throws.
    const std::unique_ptr<z_stream, int (*)(z_stream*)> end(&stream, deflateEnd);
    return base64(runZlib(strData, std::string(deflateBound(&stream, strData.size()), '\0'), deflate, stream));
}

std::string DeCompress(const std::string& strCompressData) {
    z_stream stream{};
    inflateInit2(&stream, RawDeflate);
    const std::unique_ptr<z_stream, int (*)(z_stream*)> end(&stream, inflateEnd);
    // The packed text does not tell its unpacked size, so the buffer gets the upper limit, 16 MiB,
    // and is cut to the real length afterwards. Longer texts throw.
    return runZlib(textOf(fromBase64(strCompressData)), std::string(LargestText, '\0'), inflate, stream);
}

static std::string scrambled(std::string text) {
    // XOR with the same key undoes itself, so this serves both directions. The key repeats: with 3
    // bytes, character 4 uses key byte 1.
    for (size_t i = 0; i < text.size() && !ScramblerKey.empty(); ++i)
        text[i] = static_cast<char>(text[i] ^ ScramblerKey[i % ScramblerKey.size()]);
    return text;
}

std::string Encrypt(const std::string& strData) {
    return base64(scrambled(strData));
}

std::string Decrypt(std::string strEncryptData) {
    // Base64 itself contains no spaces, so each one can be turned back into a plus.
    std::ranges::replace(strEncryptData, ' ', '+');
    return scrambled(textOf(fromBase64(strEncryptData)));
}

}  // namespace archery::CrossPromotionUtility
