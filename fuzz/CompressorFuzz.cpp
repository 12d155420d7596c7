// Arbitrary bytes are decompressed or refused, and compressed bytes are the same again after decompression.

#include <cstdlib>
#include <stdexcept>

#include "net/engine/CCompressor.h"

using namespace archery;

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    const ByteView input(data, size);
    if (CCompressor::Decompress(CCompressor::Compress(input)) != Bytes(data, data + size)) std::abort();
    try {
        CCompressor::Decompress(input);
    } catch (const std::runtime_error&) {
    }
    return 0;
}
