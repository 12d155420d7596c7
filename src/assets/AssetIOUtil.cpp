/*
 * Turns the component data of a bundle's objects into live components. ApplyScriptData() parses
 * the text, adds the components at their paths, then fills their fields through a
 * ComponentDataReader, which translates the notation for objects, assets and numbers. Fields that
 * lack an asset of a fetchable type go into the caller's list, with their value and the shared
 * reader; ApplyLoadedAsset() later hands the asset to that reader and reads the field again. The
 * component with the text is destroyed on the way, so its data can be applied once.
 */
#include "assets/AssetIOUtil.h"

#include <algorithm>
#include <charconv>
#include <map>

#include "engine/animation/AnimationClip.h"
#include "engine/audio/AudioClip.h"
#include "engine/base/Letters.h"
#include "engine/base/Log.h"
#include "engine/object/ComponentRegistry.h"
#include "engine/render/Font.h"
#include "engine/render/Texture.h"

namespace archery {

// Reads the fields of components from component data. A field that lacks assets is read again once they are loaded.
class ComponentDataReader : public FieldDialect {
public:
    struct Missing {
        std::type_index type;
        std::string name;
    };

    // Of two attached assets with the same short name, such as a/Howl and b/Howl, emplace() keeps
    // the first.
    explicit ComponentDataReader(const AssetBundleEtcData& carrier)
        : m_data(parseJson(carrier.ScriptData)), m_roots(carrier.objLists) {
        for (const auto& asset : carrier.objAttached)
            if (asset) m_assets.emplace(AssetBundleEtcData::NameOf(*asset), asset);
    }

    const json::object* data() const { return m_data.if_object(); }
    void attach(const std::string& name, const std::shared_ptr<Asset>& asset) { m_assets[name] = asset; }

    // Returns the assets that the field still lacks. An unreadable value leaves the field as it is.
    std::vector<Missing> readField(Component& component, const ComponentField& field, const json::value& value) {
        m_missing.clear();
        try {
            // The text "null" is read like a JSON null. The field gets this reader as its dialect,
            // so that its lookups arrive in object(), asset() and plain(); asset() fills
            // m_missing.
            field.read(component, value == "null" ? json::value(nullptr) : value, {nullptr, {}, this});
        } catch (const std::exception& error) {
            log::error(component.object().name, ", ", component.type()->name(), ".", field.name, ": ", error.what());
        }
        return std::exchange(m_missing, {});
    }

    SceneObject* object(const json::value& value) override {
        return value.is_string() ? AssetIOUtil::GetTargetObjectByPath(m_roots, value.get_string()) : nullptr;
    }

    std::shared_ptr<Asset> asset(std::type_index kind, const json::value& value) override {
        if (!value.is_string() || value.get_string().empty()) return nullptr;
        const std::string name(value.get_string());
        // An asset of this name but of another kind gives null and is not noted as missing, so it
        // is not requested later.
        if (const auto known = m_assets.find(name); known != m_assets.end())
            return isOfKind(*known->second, kind) ? known->second : nullptr;
        m_missing.push_back({kind, name});
        return nullptr;
    }

    // Returns a list if `members` is empty, else a record with these members. Numbers in a text
    // are matched by position: "(x:1, y:2)" with the members x and y gives x = 1 and y = 2.
    // Surplus numbers are dropped, and members without a number are left out.
    json::value plain(const json::value& value, const std::vector<std::string_view>& members) override {
        if (value.is_string()) {
            const json::array parts = numbers(value.get_string());
            if (members.empty()) return parts;
            json::object record;
            for (size_t i = 0; i < std::min(parts.size(), members.size()); ++i) record.emplace(members[i], parts[i]);
            return record;
        }
        const json::object* given = value.if_object();
        if (!given) return value;
        if (members.empty()) {
            // Counts up from "0" and stops at the first gap: the members "0", "1" and "3" give a
            // list of two.
            json::array list;
            while (const json::value* item = given->if_contains(std::to_string(list.size()))) list.push_back(*item);
            return list;
        }
        json::object record;
        for (const std::string_view member : members) {
            std::string capital(member);  // some data has capitals, such as "Center" of a box
            capital[0] = upperCase(capital[0]);
            const json::value* item = given->if_contains(member);
            if (!item) item = given->if_contains(capital);
            if (item) record.emplace(member, *item);
        }
        return record;
    }

private:
    // The type must match exactly; an asset of a type derived from the wanted one does not count.
    static bool isOfKind(const Asset& asset, std::type_index kind) {
        return kind == typeid(Asset) || kind == typeid(asset);
    }

    // Returns the numbers in texts like "RGB(1, 0, 0)" or "(x:1, y:2)". Names before a ":" are ignored.
    static json::array numbers(std::string_view text) {
        json::array found;
        const size_t start = text.find('(');
        if (start == text.npos || !text.ends_with(')')) throw JsonError("numbers in brackets expected");
        // Keeps what is between the brackets: in "RGB(1, 0, 0)" start is 3, and 12 - 3 - 2 = 7
        // characters remain, "1, 0, 0".
        text = text.substr(start + 1, text.size() - start - 2);
        while (true) {
            const size_t end = std::min(text.find(','), text.size());
            std::string_view part = text.substr(0, end);
            if (const size_t colon = part.find(':'); colon != part.npos) part.remove_prefix(colon + 1);
            while (part.starts_with(' ')) part.remove_prefix(1);
            while (part.ends_with(' ')) part.remove_suffix(1);
            double number = 0;
            const auto [stop, error] = std::from_chars(part.data(), part.data() + part.size(), number);
            // Each part must be a number to its very end, so empty brackets or a trailing comma
            // make the whole text unreadable. readField() catches and logs this.
            if (error != std::errc{} || stop != part.data() + part.size()) throw JsonError("a number expected");
            found.push_back(number);
            if (end == text.size()) return found;
            text.remove_prefix(end + 1);
        }
    }

    // Must not change, since ApplyScriptData() holds pointers into it while it fills the fields.
    const json::value m_data;
    const std::vector<Ref<SceneObject>> m_roots;
    std::map<std::string, std::shared_ptr<Asset>> m_assets;
    std::vector<Missing> m_missing;
};

static const json::value* memberOf(const json::value& value, std::string_view name) {
    const json::object* object = value.if_object();
    return object ? object->if_contains(name) : nullptr;
}

bool AssetIOUtil::CheckScriptData(LaterList* result_listDataToLoad, SceneObject* root) {
    return root && ApplyScriptData(result_listDataToLoad, root->getComponent<AssetBundleEtcData>());
}

bool AssetIOUtil::CheckScriptData(LaterList* result_listDataToLoad, const std::vector<Ref<SceneObject>>& roots) {
    const auto carries = [](const Ref<SceneObject>& root) { return root && root->getComponent<AssetBundleEtcData>(); };
    // Data on any later object is not applied, and its component stays.
    const auto found = std::ranges::find_if(roots, carries);
    return found != roots.end() && CheckScriptData(result_listDataToLoad, found->get());
}

bool AssetIOUtil::ApplyScriptData(LaterList* result_listDataToLoad, AssetBundleEtcData* data_script) {
    if (!data_script) return false;
    std::shared_ptr<ComponentDataReader> reader;
    try {
        // Shared, because each entry of the list keeps the reader, and with it the roots and the
        // attached assets, beyond this call.
        reader = std::make_shared<ComponentDataReader>(*data_script);
    } catch (const JsonError&) {
        return false;  // not JSON: this is loader data
    }
    if (!reader->data()) return false;
    // A copy, since the next line destroys the component that owns the list. From there on the
    // data is used up, even if false is returned.
    const std::vector<Ref<SceneObject>> roots = data_script->objLists;
    data_script->object().destroyComponent(data_script);
    if (roots.empty()) return false;

    // All components first: fields may refer to any of them.
    std::vector<std::pair<Ref<Component>, const json::object*>> added;
    for (const auto& [key, value] : *reader->data()) {
        // The key "SoundPlayer#1" gives the type name "SoundPlayer"; a key without "#" is taken
        // whole.
        const std::string_view name = std::string_view(key).substr(0, std::string_view(key).find(SEPERATOR_SCRIPTDATA));
        const ComponentType* type = componentRegistry().find(name);
        const json::value *path = memberOf(value, "pos"), *data = memberOf(value, "data");
        // An entry that is incomplete or of a type not meant for bundles is skipped without a
        // message, and the others are still applied.
        if (!type || !type->isForBundles() || !path || !path->is_string() || !data) continue;
        SceneObject* target = GetTargetObjectByPath(roots, path->get_string());
        if (!target) continue;
        Component* component = target->addComponent(*type);
        // If the data is not an object, the component stays as created and onFieldsChanged() is
        // not called for it.
        if (data->is_object()) added.emplace_back(component, &data->get_object());
    }
    for (const auto& [component, data] : added) {
        // The component may have been destroyed meanwhile, for instance by the onFieldsChanged()
        // of an earlier one.
        if (!component) continue;
        for (const auto& field : component->type()->fields()) {
            const json::value* value = data->if_contains(field->name);
            if (!value || value->is_null()) continue;
            // A field gets one entry for each asset it lacks, each with the whole value: a list of
            // the clips "Howl" and "Bark" gives two. Missing assets of other types are not noted.
            for (const auto& missing : reader->readField(*component, *field, *value))
                if (result_listDataToLoad && IsPostLoadingType(missing.type))
                    result_listDataToLoad->push_back(
                        {missing.type, missing.name, component, std::string(field->name), reader, *value});
        }
        component->onFieldsChanged();
    }
    return true;
}

bool AssetIOUtil::IsPostLoadingType(std::type_index type) {
    return type == typeid(Texture) || type == typeid(AudioClip) || type == typeid(AnimationClip) ||
           type == typeid(Font);
}

void AssetIOUtil::ApplyLoadedAsset(const PostLoadingAssetInfo& target, const std::shared_ptr<Asset>& loaded_asset) {
    // A failed load leaves the field as it is, and the component may be gone by the time the asset
    // arrives.
    if (!loaded_asset || !target.variable) return;
    target.reader->attach(target.asset_name, loaded_asset);
    const ComponentField* field = target.variable->type()->field(target.variable_name);
    // Reads the whole field anew with all assets attached so far. What it still lacks is ignored
    // here, as those assets got their own entries in the list.
    target.reader->readField(*target.variable, *field, target.value);
    target.variable->onFieldsChanged();
}

void AssetIOUtil::ApplyLoadedAsset(const PostLoadingAssetInfo& target, const std::shared_ptr<Asset>& loaded_asset,
                                   LaterList& others) {
    ApplyLoadedAsset(target, loaded_asset);
    // `target` must not be an element of `others`, because removal moves the elements while
    // `target` is still compared with them. Matching entries go even if the asset is null, so none
    // is left waiting after a failed load.
    std::erase_if(others, [&](const PostLoadingAssetInfo& other) {
        if (other.asset_name != target.asset_name || other.asset_type != target.asset_type) return false;
        ApplyLoadedAsset(other, loaded_asset);
        return true;
    });
}

// The first index selects a root, each further one a child of the object reached: "0/2/1" is child
// 1 of child 2 of roots[0].
SceneObject* AssetIOUtil::GetTargetObjectByPath(const std::vector<Ref<SceneObject>>& roots, std::string_view path) {
    SceneObject* at = nullptr;
    while (true) {
        const size_t end = std::min(path.find_first_of("/\\"), path.size());
        size_t index = 0;
        // Reading into an unsigned type refuses a minus sign, and an empty part, as in "" or
        // "0//1", is an error too.
        const auto [stop, error] = std::from_chars(path.data(), path.data() + end, index);
        if (error != std::errc{} || stop != path.data() + end) return nullptr;
        if (at)
            at = index < static_cast<size_t>(at->childCount()) ? at->child(static_cast<int>(index)) : nullptr;
        else
            at = index < roots.size() ? roots[index].get() : nullptr;
        if (!at || end == path.size()) return at;
        path.remove_prefix(end + 1);
    }
}

}  // namespace archery
