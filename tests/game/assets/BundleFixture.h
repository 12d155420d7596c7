/*
 * Builds bundles as zip archives with a manifest, places them on the content host or among the
 * shipped files, and records how requests for their assets are answered. Offering or shipping a
 * bundle writes its file, adds a line to the matching list and loads that whole list again, so
 * bundles placed earlier stay known. Requests then add to answers while frames run. Place a bundle
 * before requesting it.
 */
#pragma once

// Bundles on a content host, and others that came with the game.

#include <map>

#include "assets/AssetBundle.h"
#include "assets/AssetManager.h"
#include "assets/BundleDownloads.h"
#include "game/assets/ContentUpdate.h"

namespace archery {

using Files = std::vector<std::pair<std::string, std::string>>;

// The process number in the file name keeps test programs that run side by side apart.
inline std::string zipOf(const Files& files) {
    const fs::path file = fs::temp_directory_path() / ("hunt-test-" + std::to_string(::getpid()) + ".ab");
    zip* archive = zip_open(file.c_str(), ZIP_CREATE | ZIP_TRUNCATE, nullptr);
    for (const auto& [name, bytes] : files)
        zip_file_add(archive, name.c_str(), zip_source_buffer(archive, bytes.data(), bytes.size(), 0), 0);
    // libzip reads the buffers only now, without having copied them, so files must live until this
    // call.
    zip_close(archive);
    const std::string bytes = readFile(file).value();
    fs::remove(file);
    return bytes;
}

// Takes the files by value to put the manifest before them. Name and scene go into the JSON
// unescaped, so they must not contain quotes or backslashes.
inline std::string bundleOf(const std::string& name, Files files, const std::string& scene = {}) {
    files.insert(files.begin(),
                 {"bundle.json", R"({"format": 1, "name": ")" + name + R"(", "scene": ")" + scene + "\"}"});
    return zipOf(files);
}

class BundleTest : public ContentUpdateTest {
protected:
    BundleTest() {
        BundleDownloads::s_firstRetryDelay = 0.001;
        assets().m_assetBaseUrl = local.address("/ab");
    }
    // These settings are static and would otherwise carry over into later tests of the same
    // process.
    ~BundleTest() override {
        BundleDownloads::s_firstRetryDelay = 0.5;
        BundleDownloads::s_stallTimeout = 30;
    }

    static AssetManager& assets() { return *AssetManager::Instance(); }

    // Puts the bundle on the host and lists it as version 1. `asset` names an asset that needs no bundle name in
    // requests.
    void offer(const std::string& name, const std::string& archive, const std::string& asset = {}) {
        writeFile(local.served("ab/1/" + name + ".ab"), archive);
        // Offering tunes with the asset Tune adds "1,tunes.ab,0,", the hash and ",Tune".
        m_list += "1," + name + ".ab,0," + bundleHash(archive) + "," + asset + "\n";
        assets().LoadAssetList(false, m_list);
        assets().LoadLookupTable();
    }
    void ship(const std::string& name, const std::string& archive) {
        writeFile(shippedFile(name), archive);
        m_shippedList += "1," + name + ".ab,0," + bundleHash(archive) + "\n";
        assets().LoadAssetList(true, m_shippedList);
    }
    static fs::path shippedFile(const std::string& name) {
        return AssetManager::GetStreamingAssetResourceFolder(false) / (name + ".ab");
    }

    // A callback that adds the requested name to `answers`, with "-" before it if there is no such asset.
    delegateTextLoading note(const std::string& name) {
        return {&owner, name,
                [this, name](const std::optional<std::string>& text) { answers.push_back(text ? name : "-" + name); }};
    }
    void ask(const std::string& name, int save = SaveFlag::Global, bool first = false) {
        assets().LoadScriptInfo(name, save, note(name), true, first);
    }
    // Counts all entries since answers was last empty, not just new ones.
    bool answered(size_t count) {
        return framesUntil([&] { return answers.size() >= count; });
    }
    void idle(int frames = 5) {
        for (int i = 0; i < frames; ++i) world.frame(0.001);
    }

    struct Owner : Tracked {
    } owner;
    std::vector<std::string> answers;

private:
    std::string m_list, m_shippedList;
};

}  // namespace archery
