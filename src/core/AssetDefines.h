#pragma once

// The folders of packed content on this machine.

#include "engine/base/Enum.h"
#include "engine/base/Files.h"

namespace archery {

class AssetDefines {
public:
    NESTED_ENUM(eOSType, int32_t, Invalid = -1, Android, iOS, WebGL, Standalone, Max)

    // The platform whose content this client uses, on content hosts and in the shipped folder.
    static eOSType GetOSType() { return eOSType::Android; }

    // Content that is shipped next to the program; never written to.
    inline static engine::fs::path s_shippedFolder = [] {
        std::error_code ignored;
        return engine::fs::read_symlink("/proc/self/exe", ignored).parent_path() / "shipped";
    }();
    inline static engine::fs::path s_cacheFolder;  // downloads from one server; may be emptied at any time
};

}  // namespace archery
