#pragma once

// Wrapped LZ4 blocks: int32 length of the data, int32 length of what follows, then one raw LZ4 block,
// or the data itself when it does not shrink.

#include "net/engine/Bytes.h"

namespace archery {

class CCompressor {
public:
    static constexpr int32_t MaxLength = 8 << 20;  // more than this is not unwrapped

    // `headroom` bytes are left free before the block, so that a frame's header fits there.
    static Bytes Compress(ByteView data, size_t headroom = 0);

    // Raises a runtime_error for a block that does not hold what it says.
    static Bytes Decompress(ByteView block);
};

}  // namespace archery
