#pragma once

// A loaded asset bundle: a zip archive of assets from an untrusted source.
//
// Its first file is bundle.json: {"format": 1, "name": "deer", "scene": ""}. Every other file is an asset, with names
// and types as in the built-in content (Deer.glb, Deer.obj.json). "scene" names the document of a scene, if any.

#include <memory>

#include "assets/AssetObject.h"
#include "engine/object/AssetStore.h"

namespace archery {

class AssetBundle : public AssetStore {
public:
    static constexpr const char* Extension = ".ab";
    static constexpr const char* Description = "bundle.json";

    // The content of an archive, completely checked. Everything slow, such as decoding, is already done.
    struct Content {
        std::string scene;
        std::map<std::string, std::string> files;
        std::vector<LoadedAsset> ready;
    };
    // Thread-safe. Throws std::runtime_error for everything that cannot be trusted.
    static Content open(std::string_view archive, const std::string& name);

    AssetBundle(std::string name, Content content);
    ~AssetBundle() override;  // also destroys the originals of its templates

    // For SceneObject, returns the original of an object template, else an asset of this type.
    AssetObject get(std::type_index type, const std::string& name);
    const std::string& scene() const { return m_content.scene; }  // empty for most bundles
    void showScene();  // adds it to the current scenes, unless it is already there

protected:
    std::optional<std::string> read(const std::string& file) override;

private:
    Content m_content;
};

// The hash of a bundle in the bundle list: the first half of the archive's SHA-256, in hexadecimal digits.
std::string bundleHash(std::string_view archive);

}  // namespace archery
