#pragma once

// Where content files lie on this machine. The program sets both folders before anything is loaded.

#include "engine/base/Enum.h"
#include "engine/base/Files.h"

namespace archery {

class AssetDefines {
public:
    NESTED_ENUM(eOSType, int32_t, Invalid = -1, Android, iOS, WebGL, Standalone, Max)

    // The platform that content hosts and shipped folders know this client as.
    static eOSType GetOSType() { return eOSType::Android; }

    inline static engine::fs::path s_shippedFolder;  // comes with the game, never written to
    inline static engine::fs::path s_cacheFolder;    // may be emptied at any time
};

}  // namespace archery
