/*
 * Gives a test its own folders, settings, world and local content host, and lets it run frames
 * while the host responds or fails in a chosen way. Static settings are changed for the test, and
 * those for the idle time and the shipped files are put back afterwards.
 */
#pragma once

// A fresh installation and a content host. The installation has an empty cache and its own shipped files and settings.

#include <gtest/gtest.h>
#include <zip.h>

#include "assets/ClientVersion.h"
#include "assets/VersionManager.h"
#include "base/http/LocalHost.h"
#include "core/AssetDefines.h"
#include "engine/object/Resources.h"
#include "platform/LocalData.h"

namespace archery {

// Packs the content as the single entry of an archive. The content must live until zip_close,
// which is when libzip reads it.
inline std::string zipOf(const std::string& content) {
    const engine::fs::path file =
        engine::fs::temp_directory_path() / ("hunt-test-" + std::to_string(::getpid()) + ".zip");
    zip* archive = zip_open(file.c_str(), ZIP_CREATE | ZIP_TRUNCATE, nullptr);
    zip_file_add(archive, "entry", zip_source_buffer(archive, content.data(), content.size(), 0), 0);
    zip_close(archive);
    const std::string bytes = engine::readFile(file).value();
    engine::fs::remove(file);
    return bytes;
}

class ContentUpdateTest : public testing::Test {
protected:
    ContentUpdateTest() {
        AssetDefines::s_cacheFolder = local.kept("");
        AssetDefines::s_shippedFolder = local.kept("../shipped");
        resources().setFolder(local.kept("../builtin"));
        serverSettings() = SettingsStore();
        ClientVersion::Clear();
    }
    ~ContentUpdateTest() override {
        HttpRequest::s_idleTimeout = m_realIdleTimeout;
        AssetDefines::s_shippedFolder = m_realShippedFolder;
    }

    // Lets the host fail in this way. With a silent host, requests time out soon.
    void setFault(const HostFault& fault) {
        // Replaces all earlier faults instead of adding to them.
        local.host.setFaults({fault});
        HttpRequest::s_idleTimeout = fault.Kind == EHostFault::Silent ? ShortSilence : m_realIdleTimeout;
    }
    void mendHost() {
        local.host.setFaults({});
        HttpRequest::s_idleTimeout = m_realIdleTimeout;
    }

    // Runs a frame before each check, so at least one frame passes even if the condition already
    // holds.
    bool framesUntil(const std::function<bool()>& isDone) {
        return pumpUntil([&] {
            world.frame(0.001);
            return isDone();
        });
    }

    LocalHost local;
    World world;

private:
    // Initialised before the constructor's body runs, so these two still see the values from
    // before the test.
    const fs::path m_realShippedFolder = AssetDefines::s_shippedFolder;
    const std::chrono::milliseconds m_realIdleTimeout = HttpRequest::s_idleTimeout;
};

}  // namespace archery
