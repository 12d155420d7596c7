#pragma once

// A loaded bundle: a zip archive of assets that came from a stranger.
//
// Its first file, bundle.json, is {"format": 1, "name": "deer", "scene": ""}. Every other file is an asset,
// named and of a kind as in the built-in content (Deer.glb, Deer.obj.json). A bundle with a scene names the
// document of it.

#include <memory>

#include "assets/AssetObject.h"
#include "engine/object/AssetStore.h"

namespace archery {

class AssetBundle : public AssetStore {
public:
    static constexpr const char* Extension = ".ab";
    static constexpr const char* Description = "bundle.json";

    // The archive's content, checked as a whole, with all that takes long already done.
    struct Content {
        std::string scene;
        std::map<std::string, std::string> files;
        std::vector<Ready> ready;
    };
    // For any thread. Raises std::runtime_error for whatever it cannot trust.
    static Content open(std::string_view archive, const std::string& name);

    AssetBundle(std::string name, Content content);
    ~AssetBundle() override;  // with the originals of its templates

    // The original of a template for SceneObject, else an asset of that class.
    AssetObject get(std::type_index type, const std::string& name);
    const std::string& scene() const { return m_content.scene; }  // none for most bundles
    void showScene();                                             // beside what is there, unless it stands already

protected:
    std::optional<std::string> read(const std::string& file) override;

private:
    Content m_content;
};

// How the list states a bundle's content: the first half of its SHA-256, in hexadecimal digits.
std::string bundleHash(std::string_view archive);

}  // namespace archery
