#pragma once

#include "base/http/LocalHost.h"

namespace archery {

// The archive of the design tables, packed from the content for this build. Its password is that of testKeys().
inline const engine::fs::path& packedTables() {
    static const engine::fs::path archive = [] {
        const engine::fs::path file = BINARY_DIR "/server-tables.refs";
        const std::string command = BINARY_DIR "/packer --tables " SOURCE_DIR "/content " + file.string() +
                                    " --settings " + (testKeys() / "server.json").string() + " > /dev/null";
        if (std::system(command.c_str()) != 0) std::abort();
        return file;
    }();
    return archive;
}

}  // namespace archery
