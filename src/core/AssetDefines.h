#pragma once

// Where packed content lies on this machine.

#include "engine/base/Enum.h"
#include "engine/base/Files.h"

namespace archery {

class AssetDefines {
public:
    NESTED_ENUM(eOSType, int32_t, Invalid = -1, Android, iOS, WebGL, Standalone, Max)

    // The platform that content hosts and shipped folders know this client as.
    static eOSType GetOSType() { return eOSType::Android; }

    // Comes with the game, beside the program; never written to.
    inline static engine::fs::path s_shippedFolder = [] {
        std::error_code ignored;
        return engine::fs::read_symlink("/proc/self/exe", ignored).parent_path() / "shipped";
    }();
    inline static engine::fs::path s_cacheFolder;  // of one server; may be emptied at any time
};

}  // namespace archery
