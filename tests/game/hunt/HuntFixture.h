/*
 * Prepares everything a hunt needs and gives tests the means to play it forward. The constructor
 * points the asset folders at the shipped files, reads their list, and reloads the design tables
 * into the shared DataManager. Files load in the background, so tests wait with playUntil() or
 * waitUntilLoaded() instead of expecting results at once. A test that wants to change shipped
 * files calls ownFiles() first and edits the copies.
 */
#pragma once

// The hunt with the shipped hunting grounds and animals, the real design tables and the real interface.

#include "base/PackedTables.h"
#include "core/AssetDefines.h"
#include "core/SharedRandom.h"
#include "data/views/DataManager.h"
#include "game/assets/BundleFixture.h"
#include "game/ui/InterfaceFixture.h"
#include "hunt/EventManager.h"
#include "hunt/round/RoundManager.h"
#include "net/game/GameSettings.h"
#include "platform/LocalData.h"
#include "player/account/AccountManager.h"

namespace archery {

class HuntTest : public InterfaceTest {
protected:
    HuntTest() {
        // mkdtemp writes the final name over the X characters, so it needs a string that can be
        // changed.
        std::string pattern = (fs::temp_directory_path() / "hunt.XXXXXX").string();
        folder = mkdtemp(pattern.data());
        openLocalData({}, {});
        AssetDefines::s_cacheFolder = folder / "cache";
        AssetDefines::s_shippedFolder = BINARY_DIR "/shipped";
        readList();
        Utility::ClearRandomValue();  // left by another test
        GameSettings keys;
        loadSettings(keys, testKeys() / "settings.json");
        DataManager::Instance().SetArchive([] { return readFile(packedTables()); }, keys.table_password);
        // The manager is shared between tests; without Clear() it could keep tables that an
        // earlier test loaded.
        DataManager::Instance().Clear();
        DataManager::Instance().Load();
        AssetManager::Instance()->LoadLookupTable();
    }
    ~HuntTest() override {
        EventManager::Clear();
        fs::remove_all(folder);
    }

    static void readList() {
        const auto list = readFile(AssetManager::GetStreamingAssetResourceFolder(false) / "1.av");
        AssetManager::Instance()->LoadAssetList(true, list.value());
    }
    // Replaces the shipped files by copies that the test may change, and adds the lines `more` to their list.
    fs::path ownFiles(const std::string& more = {}) {
        // Must be asked for before s_shippedFolder changes, because the same call afterwards gives
        // the place for the copies.
        const fs::path original = AssetManager::GetStreamingAssetResourceFolder(false);
        AssetDefines::s_shippedFolder = folder / "shipped";
        const fs::path copies = AssetManager::GetStreamingAssetResourceFolder(false);
        // Only the parent is created here: fs::copy makes the last folder itself and, without the
        // recursive option, copies just the files directly inside it.
        fs::create_directories(copies.parent_path());
        fs::copy(original, copies);
        writeFile(copies / "1.av", readFile(copies / "1.av").value() + more);
        readList();
        return copies;
    }

    template <class Condition>
    bool playUntil(Condition condition) {
        return pumpUntil([&] {  // files are loaded in the background
            const bool isDone = condition();
            // The world moves on by 0.01 seconds only while the condition is false, so it stays in
            // the state that met the condition.
            if (!isDone) world.frame(0.01);
            return isDone;
        });
    }
    bool waitUntilLoaded() {
        // Waits for any end of loading, including failure; the return value then tells whether it
        // succeeded.
        playUntil([] { return round().Result() != RoundManager::LoadResult::Loading; });
        return round().IsLoadComplete();
    }
    static RoundManager& round() { return *RoundManager::Instance(); }

    fs::path folder;
};

}  // namespace archery
