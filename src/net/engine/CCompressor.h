#pragma once

// Compresses data with LZ4. A block consists of the int32 length of the original data, the int32 length of the stored
// data, and the stored data: one raw LZ4 block, or the original data when it does not shrink.

#include "net/engine/Bytes.h"

namespace archery {

class CCompressor {
public:
    static constexpr int32_t MaxLength = 8 << 20;  // Decompress() expands no data beyond this length

    // `headroom` bytes are left free before the block, so that a frame's header fits there.
    static Bytes Compress(ByteView data, size_t headroom = 0);

    // Throws a runtime_error for an invalid block.
    static Bytes Decompress(ByteView block);
};

}  // namespace archery
