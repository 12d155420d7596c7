/*
 * Packs data behind two lengths and unpacks it again. No flag tells whether the body is
 * compressed: Compress() keeps LZ4's result only when it is shorter than the input, so
 * Decompress() takes equal lengths as a plain copy. The lengths are written and read in the
 * machine's own byte order.
 */
#include "net/engine/CCompressor.h"

#include <lz4.h>

#include <algorithm>
#include <cstring>
#include <stdexcept>

namespace archery {

static constexpr size_t HeaderSize = 8;

Bytes CCompressor::Compress(ByteView data, size_t headroom) {
    if (data.size() > LZ4_MAX_INPUT_SIZE) throw std::runtime_error("Too much data to compress");
    const auto length = static_cast<int32_t>(data.size());
    // Sized for the plain copy, which is the largest case; the unused end is cut off below.
    Bytes block(headroom + HeaderSize + data.size());
    uint8_t* header = block.data() + headroom;
    int32_t stored = 0;
    // With a limit of length - 1, LZ4 returns 0 unless the data shrinks. Data of 0 or 1 bytes
    // leaves no room for that and goes straight to the copy.
    if (length > 1)
        stored = LZ4_compress_default(reinterpret_cast<const char*>(data.data()),
                                      reinterpret_cast<char*>(header + HeaderSize), length, length - 1);
    if (stored <= 0) {
        stored = length;
        std::copy(data.begin(), data.end(), header + HeaderSize);
    }
    std::memcpy(header, &length, 4);
    std::memcpy(header + 4, &stored, 4);
    block.resize(headroom + HeaderSize + static_cast<size_t>(stored));
    return block;
}

Bytes CCompressor::Decompress(ByteView block) {
    if (block.size() < HeaderSize) throw std::runtime_error("Invalid compressed block: no header");
    int32_t length = 0;
    int32_t stored = 0;
    std::memcpy(&length, block.data(), 4);
    std::memcpy(&stored, block.data() + 4, 4);
    const ByteView body = block.subspan(HeaderSize);
    // The signs are checked before the cast, which would turn a negative length into a huge one.
    // Bytes behind the stored data are ignored.
    if (length < 0 || stored < 0 || static_cast<size_t>(stored) > body.size())
        throw std::runtime_error("Invalid compressed block: wrong lengths");
    if (stored >= length) return {body.begin(), body.begin() + stored};

    // One compressed byte yields at most 255 bytes. A header that claims more is only meant to waste memory.
    if (length > MaxLength || length > 255ll * stored + 16)
        throw std::runtime_error("Invalid compressed block: length out of bounds");
    // The checks above bound this allocation: 10 stored bytes may claim at most 255 * 10 + 16 =
    // 2566.
    Bytes data(static_cast<size_t>(length));
    const int decoded = LZ4_decompress_safe(reinterpret_cast<const char*>(body.data()),
                                            reinterpret_cast<char*>(data.data()), stored, length);
    // A negative result means malformed input, a smaller one that the header claimed too much.
    if (decoded != length) throw std::runtime_error("Invalid compressed block: does not decode");
    return data;
}

}  // namespace archery
