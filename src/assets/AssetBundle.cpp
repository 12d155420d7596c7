/*
 * Unpacks a bundle archive and serves its assets to the game. open() works before any AssetBundle
 * exists: it reads the description, then checks each further file, decodes what can be decoded
 * early and returns a Content, or throws at the first bad file. The constructor moves the decoded
 * assets into the cache of the store, and read() hands out the raw bytes of the others on demand.
 * Object templates become prototypes in the world, which the destructor releases.
 */
#include "assets/AssetBundle.h"

#include <openssl/sha.h>

#include <set>

#include "data/tables/ZipReader.h"
#include "engine/base/Fields.h"
#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/object/ComponentRegistry.h"
#include "engine/object/ObjectDocument.h"
#include "engine/object/World.h"

namespace archery {

static constexpr size_t MostFiles = 4096;
static constexpr size_t MostBytes = 128 << 20;
static constexpr size_t MostGrowth = 100;  // times the archive's own size

std::string bundleHash(std::string_view archive) {
    unsigned char digest[SHA256_DIGEST_LENGTH];
    SHA256(reinterpret_cast<const unsigned char*>(archive.data()), archive.size(), digest);
    std::string text;
    // Half of the 32 digest bytes give 32 digits, the high four bits of a byte first: 0xa7 becomes
    // "a7".
    for (int i = 0; i < 16; ++i)
        for (const int digit : {digest[i] >> 4, digest[i] & 15}) text += "0123456789abcdef"[digit];
    return text;
}

struct BundleDescription {
    int32_t format = 0;
    std::string name, scene;
    FIELDS(BundleDescription, format, name, scene)
};

// Checks that the objects of a bundle, and the built-in templates that they refer to, contain only components that are
// allowed in bundles. Otherwise a bundle could open a page of the game in the middle of a hunt.
class ObjectsCheck {
public:
    // Walks the whole document, as a component list or a reference to a template may sit at any
    // depth. A "use" member or a text that starts with "res:" counts as a reference.
    void check(const json::value& part) {
        if (part.is_array()) {
            for (const json::value& item : part.get_array()) check(item);
        } else if (part.is_object()) {
            for (const auto& [key, value] : part.get_object()) {
                if (key == "components") checkTypes(value);
                if (key == "use" && value.is_string()) checkTemplate(std::string(value.get_string()));
                check(value);
            }
        } else if (part.is_string()) {
            const std::string text(part.get_string());
            if (text.starts_with("res:")) checkTemplate(text.substr(4));
        }
    }

private:
    void checkTypes(const json::value& components) {
        if (!components.is_array()) return;
        for (const json::value& component : components.get_array()) {
            const json::value* name = component.is_object() ? component.get_object().if_contains("type") : nullptr;
            const ComponentType* type =
                name && name->is_string() ? componentRegistry().find(std::string_view(name->get_string())) : nullptr;
            if (type && !type->isForBundles()) throw std::runtime_error("bundles must not contain a " + type->name());
        }
    }

    // Only built-in templates: those of bundles are checked when their bundle is opened.
    void checkTemplate(const std::string& name) {
        // Inserting the name before the template is read ends the recursion when templates refer
        // to each other in a circle, and spares a second check of one that several files use.
        if (!isSafeResourceName(name) || !m_known.insert(name).second) return;
        if (const auto text = readFile(resources().folder() / (name + ".obj.json"))) check(parseJson(*text));
    }

    std::set<std::string> m_known;
};

AssetBundle::Content AssetBundle::open(std::string_view archive, const std::string& name) {
    const ZipReader zip(archive);
    // The description must be the first entry: it is checked before any work on the other files,
    // and the loop below starts at index 1.
    if (zip.count() == 0 || zip.count() > MostFiles || zip.name(0) != Description)
        throw std::runtime_error("not a bundle");
    BundleDescription description;
    fromJson(parseJson(zip.read(0, 4096)), description);
    if (description.format != 1 || description.name != name) throw std::runtime_error("wrong bundle name or format");

    Content content{description.scene, {}, {}};
    // The unpacked bytes that the remaining files may still take together. An archive of 1 MiB
    // gets 100 MiB, one of 2 MiB is held to the 128 MiB of MostBytes.
    size_t room = std::min(MostBytes, archive.size() * MostGrowth);
    ObjectsCheck objects;
    for (size_t i = 1; i < zip.count(); ++i) {
        const std::string file = zip.name(i);
        if (!isSafeFileName(file) || !isKnownKind(file)) throw std::runtime_error("a file of no known kind");
        std::string bytes = zip.read(i, room);
        room -= bytes.size();
        try {
            if (file.ends_with(".obj.json")) objects.check(parseJson(bytes));
            // A file that preload() turns into an asset is not kept as raw bytes, so read() does
            // not find it.
            if (auto ready = preload(file, bytes))
                content.ready.push_back(std::move(*ready));
            else
                content.files[file] = std::move(bytes);
        } catch (const std::exception& error) {
            throw std::runtime_error(file + ": " + error.what());
        }
    }
    return content;
}

AssetBundle::AssetBundle(std::string name, Content content)
    : AssetStore(std::move(name)), m_content(std::move(content)) {
    for (LoadedAsset& ready : m_content.ready) addToCache(std::move(ready));
    m_content.ready.clear();
}

AssetBundle::~AssetBundle() {
    // Prototypes are requested with this store as part of their key, so they must go before it
    // does.
    if (hasWorld()) world().releasePrototypes(*this);
}

AssetObject AssetBundle::get(std::type_index type, const std::string& name) {
    if (type != typeid(SceneObject)) return find(type, name);
    try {
        // A template that cannot be built is logged and returned as null, so callers must be ready
        // for null.
        return world().prototype({this, name});
    } catch (const std::exception& error) {
        log::error(fullName(name), ": ", error.what());
        return nullptr;
    }
}

void AssetBundle::showScene() {
    // The scene is added under its own name, by which a second call finds its roots and does
    // nothing.
    if (scene().empty() || !world().roots(scene()).empty()) return;
    if (const auto document = load<ObjectDocument>(scene())) world().addScene(scene(), *document);
}

std::optional<std::string> AssetBundle::read(const std::string& file) {
    const auto found = m_content.files.find(file);
    return found == m_content.files.end() ? std::nullopt : std::optional(found->second);
}

}  // namespace archery
