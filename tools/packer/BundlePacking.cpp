/*
 * Turns each folder below bundles/ into one zip archive that the game can open, and writes a list
 * with one line per archive. packBundles starts a packBundle task for each folder and collects the
 * results in order of folder name on its own thread, so the duplicate check and the list need no
 * lock. A task reads its folder into memory, adds generated files, rewrites the object documents
 * and zips the result. Archives are written as they arrive, but stale ones are removed and the
 * list is replaced only when all folders succeeded.
 */
#include "BundlePacking.h"

#include <algorithm>
#include <future>
#include <iostream>
#include <map>
#include <set>

#include "Commands.h"
#include "LoaderData.h"
#include "ZipWriter.h"
#include "assets/AssetBundle.h"
#include "assets/AssetVersions.h"
#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/navigation/NavMesh.h"

namespace archery {

static constexpr std::string_view GroundEnding = "_hunt.glb";
static constexpr std::string_view DocumentEnding = ".obj.json";

// Cuts at the first dot, so "camp.obj.json" gives "camp". A name without a dot is kept whole, as
// npos then serves as the length.
static std::string stem(const std::string& file) {
    return file.substr(0, file.find('.'));
}

// The ending is tested first, so pictures and other binary files do not reach the JSON parser.
static bool isScene(const std::string& file, const std::string& bytes) {
    return file.ends_with(DocumentEnding) && parseJson(bytes).as_object().contains("roots");
}

PackedBundle packBundle(const fs::path& folder) {
    PackedBundle bundle{folder.filename(), {}, {}};
    // TableAssets.cpp looks for a bundle under the lower-case form of an asset's name, so a folder
    // with a capital would be missed where file names are case-sensitive.
    if (std::ranges::any_of(bundle.name, [](char c) { return c >= 'A' && c <= 'Z'; }))
        throw std::runtime_error("bundle names must be in lower case");
    std::map<std::string, std::string> files;
    // value() throws when a file could not be read, which fails this bundle instead of packing it
    // incomplete.
    for (const auto& entry : fs::directory_iterator(folder))
        files[entry.path().filename()] = readFile(entry.path()).value();

    std::string scene;
    // Walks a copy, because the body adds files to the map and those must not be visited as
    // sources.
    for (const auto& [file, bytes] : std::map(files)) {
        if (file.ends_with(GroundEnding)) {
            // "camp_hunt.glb" adds "camp.navmesh". A file of that name from the folder is replaced
            // in memory only.
            const std::string ground = file.substr(0, file.size() - GroundEnding.size());
            files[ground + ".navmesh"] = NavMesh::bake(*Model::parse(bytes, file));
        }
        // exchange stores this stem and returns the one before. The first scene gets back an empty
        // string, a second one gets the first's name and throws.
        if (isScene(file, bytes) && !std::exchange(scene, stem(file)).empty())
            throw std::runtime_error("a bundle has one scene at most");
        if (file.ends_with(".png") || file.ends_with(".jpg") || file.ends_with(".ogg"))
            bundle.lookupNames.push_back(stem(file));
    }

    for (auto& [file, bytes] : files) {
        if (!file.ends_with(DocumentEnding)) continue;
        json::value document = parseJson(bytes);
        packLoaderData(document);
        bytes = json::serialize(document);
    }

    ZipWriter zip;
    zip.add(AssetBundle::Description,
            json::serialize(json::object{{"format", 1}, {"name", bundle.name}, {"scene", scene}}));
    for (const auto& [file, bytes] : files) zip.add(file, bytes);
    bundle.archive = zip.finish();
    AssetBundle::open(bundle.archive, bundle.name);  // checks that the game can open it
    return bundle;
}

// One line of the bundle list. The version comes from the archive's hash: new content gives a new version.
static std::string listLine(const PackedBundle& bundle) {
    const std::string hash = bundleHash(bundle.archive);
    // Eight hex digits are 32 bits, and the mask clears the top one, so the version fits a
    // positive signed 32-bit number: "80000001" gives 1.
    const auto version = std::stoul(hash.substr(0, 8), nullptr, 16) & 0x7fffffff;
    std::string names;
    for (const std::string& name : bundle.lookupNames) names += (names.empty() ? "" : ":") + name;
    // The order is version, file name, 0, hash, names. With no lookup names, the line ends after
    // the hash without a comma.
    return log::join(version, ',', bundle.name, AssetBundle::Extension, ",0,", hash, names.empty() ? "" : ",", names,
                     '\n');
}

static void writeChanged(const fs::path& file, const std::string& bytes) {
    // An unchanged file is not touched and keeps its time. A file that is not there yet reads as
    // no value, which differs from any bytes, so it is written.
    if (readFile(file) != bytes && !writeFile(file, bytes)) throw std::runtime_error("cannot write " + file.string());
}

int packBundles(const Arguments& arguments) {
    const fs::path target = arguments.positional[1];
    std::map<std::string, std::future<PackedBundle>> underway;
    // Loose files beside the folders are skipped. An exception in a task is kept in its future
    // until get() throws it again below.
    for (const auto& entry : fs::directory_iterator(fs::path(arguments.positional[0]) / "bundles"))
        if (entry.is_directory())
            underway[entry.path().filename()] = std::async(std::launch::async, packBundle, entry.path());

    std::string list;
    std::set<std::string> files, names;
    bool isGood = true;
    for (auto& [key, packing] : underway) {
        // Caught per bundle, so that one run reports the faults of all folders.
        try {
            const PackedBundle bundle = packing.get();
            for (const std::string& name : bundle.lookupNames)
                if (!names.insert(name).second)
                    throw std::runtime_error("another bundle has a \"" + name + "\" as well");
            list += listLine(bundle);
            files.insert(key + AssetBundle::Extension);
            writeChanged(target / (key + AssetBundle::Extension), bundle.archive);
        } catch (const std::exception& error) {
            std::cerr << "bundles/" << key << ": " << error.what() << '\n';
            isGood = false;
        }
    }
    // Leaves before the cleanup, which would otherwise delete the earlier archive of a folder that
    // failed, as its name may be missing from the set.
    if (!isGood) return 1;
    for (const auto& entry : fs::directory_iterator(target))
        if (entry.path().extension() == AssetBundle::Extension && !files.contains(entry.path().filename()))
            fs::remove(entry.path());
    writeFile(target / (std::string("1") + AssetVersions::FILE_EXTENTION), list);  // always: CMake compares its time
    return 0;
}

}  // namespace archery
