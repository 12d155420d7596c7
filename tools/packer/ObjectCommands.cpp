// The commands --check and --skeleton. They load object documents (panels, prefabs, scenes) as the game does.

#include <algorithm>
#include <iostream>
#include <map>
#include <set>

#include "BundlePacking.h"
#include "Commands.h"
#include "TableAssets.h"
#include "TableRules.h"
#include "app/GameApp.h"
#include "assets/AssetBundle.h"
#include "engine/animation/Animation.h"
#include "engine/base/Json.h"
#include "engine/base/Letters.h"
#include "engine/base/Log.h"
#include "engine/localization/Localization.h"
#include "engine/object/ComponentRegistry.h"
#include "engine/object/ObjectDocument.h"
#include "engine/ui/UILabel.h"
#include "engine/ui/UIScrollView.h"
#include "ui/panels/UIPopupPanel.h"

namespace archery {

namespace {

constexpr std::string_view DocumentEnding = ".obj.json";

GameApp::Options withoutWindow(const fs::path& content) {
    GameApp::Options options;
    options.content = content;
    options.display = GameApp::Display::None;
    return options;
}

// Counts the errors in the log: those that this check reports, and those that the engine finds while it builds a
// document.
class ErrorCounter {
public:
    ErrorCounter() {
        // The listener captures this, so the counter has to stay where it is for as long as it
        // listens.
        m_former =
            log::setListener([this](log::Level level, std::string_view) { m_count += level == log::Level::Error; });
    }
    // Puts the former listener back, or the log would go on calling into a destroyed counter.
    ~ErrorCounter() { log::setListener(m_former); }
    int count() const { return m_count; }

private:
    log::Listener m_former;
    int m_count = 0;
};

// Climbs to the root and joins the names on the way back, such as "Shop/Window/Title". A root is
// just its own name.
std::string placeOf(const SceneObject& object) {
    return (object.parent() ? placeOf(*object.parent()) + "/" : "") + object.name;
}

// Fields that point to an object or component. checkObject requires them to be set in panels, and
// Skeleton makes rows from them.
bool isReference(const ComponentField& field) {
    return field.kind() == FieldKind::Object || field.kind() == FieldKind::Component;
}

// The documents in which each panel class was seen.
using PanelPlaces = std::map<std::string, std::set<std::string>>;

// Reports clips that move a scroll view: its position says how far it is scrolled, so clips have to move an object
// around it.
void checkMotion(const std::string& document, const SceneObject& object, const AnimationClip& clip) {
    constexpr std::string_view Place = "/Object.pos.";
    for (const AnimationCurve& curve : clip.curves) {
        // A target such as "List/Object.pos.y" is cut to "List", which is then looked up from the
        // animated object. Targets without this part, such as curves for colors, give npos and are
        // skipped.
        const auto end = curve.target.rfind(Place);
        const SceneObject* moved = end == std::string::npos ? nullptr : object.find(curve.target.substr(0, end));
        if (moved && moved->getComponent<UIScrollView>())
            log::error(document, ", ", placeOf(*moved), ": ", clip.name,
                       " moves a scroll view: move an object around it instead");
    }
}

// Checks the components of one object: the clips of animations, the terms of labels and the
// references of popup panels. It also notes where each panel class occurs, which checkPanelClasses
// needs later.
void checkObject(const std::string& document, const SceneObject& object, PanelPlaces& panels) {
    for (const auto& component : object.components()) {
        const ComponentType& type = *component->type();
        if (const auto* animation = dynamic_cast<const Animation*>(component.get())) {
            // The single clip and the entries of the list may be null, hence both tests.
            if (animation->clip) checkMotion(document, object, *animation->clip);
            for (const auto& clip : animation->clips)
                if (clip) checkMotion(document, object, *clip);
        }
        // An empty text is taken as a missing term. Labels without a term are left alone.
        if (const auto* label = dynamic_cast<const UILabel*>(component.get());
            label && !label->term.empty() && Localization::Instance().text(label->term).empty())
            log::error(document, ", ", placeOf(object), ": no term sheet has \"", label->term, "\"");
        // Everything below is for popup panels only, so a check for other components belongs above
        // this line.
        if (!dynamic_cast<const UIPopupPanel*>(component.get())) continue;
        panels[type.name()].insert(document);
        for (const auto& field : type.fields())
            if (isReference(*field) && field->isEmpty(*component))
                log::error(document, ", ", placeOf(object), ": ", type.name(), ".", field->name, " is not set");
    }
}

void checkDocument(AssetStore& store, const std::string& path, PanelPlaces& panels) {
    const auto document = store.load<ObjectDocument>(path);
    if (!document) return;  // the log says why
    // Building makes live objects, and errors that the engine logs meanwhile count as mistakes.
    // Each root is destroyed after its walk, so that it does not linger while other documents are
    // checked.
    for (const ObjectDocument::Root& root : document->buildRoots()) {
        root.object->eachInTree([&](const SceneObject& object) { checkObject(store.fullName(path), object, panels); });
        root.object->destroyNow();
    }
}

// Reports labels that have no room for their text in some language.
void checkTexts(const std::set<std::string>& documents) {
    Localization& texts = Localization::Instance();
    for (const std::string& language : texts.languages()) {
        // The language is set before the documents are built again, so the labels are laid out
        // with its texts. The last language stays set on return, and checkContent goes on to the
        // bundles with it.
        texts.setLanguage(language);
        for (const std::string& path : documents) {
            const auto document = resources().load<ObjectDocument>(path);
            // checkDocument has loaded the same path before, so the failure is in the log already.
            if (!document) continue;
            for (const ObjectDocument::Root& root : document->buildRoots()) {
                root.object->eachInTree([&](const SceneObject& object) {
                    const auto* label = object.getComponent<UILabel>();
                    // Only labels with a term take their text from the term sheets, so the others
                    // are not measured.
                    if (label && !label->term.empty() && !label->layout().fits)
                        log::error(path, ", ", placeOf(object), ": no room in ", language, " for \"", label->text,
                                   "\"");
                });
                root.object->destroyNow();
            }
        }
    }
}

// Gives paths as the asset stores take them: relative to the folder, with forward slashes and
// without the ending, so "UI/Shop.obj.json" becomes "UI/Shop". Linked folders are followed. A
// missing folder throws.
std::set<std::string> documentsBelow(const fs::path& folder) {
    std::set<std::string> documents;
    for (const auto& entry :
         fs::recursive_directory_iterator(folder, fs::directory_options::follow_directory_symlink)) {
        const std::string path = entry.path().lexically_relative(folder).generic_string();
        if (path.ends_with(DocumentEnding)) documents.insert(path.substr(0, path.size() - DocumentEnding.size()));
    }
    return documents;
}

// Packs the bundles as for the game and checks their documents. Returns how many there are.
size_t checkBundles(const fs::path& folder, PanelPlaces& panels) {
    std::map<fs::path, std::unique_ptr<AssetBundle>> bundles;  // open together, as they may refer to each other
    // With an error code, a missing bundles folder gives an empty loop instead of an exception, so
    // content without bundles passes with a count of 0.
    std::error_code ignored;
    for (const auto& entry : fs::directory_iterator(folder, ignored)) {
        try {
            const PackedBundle packed = packBundle(entry.path());
            // A bundle that cannot be packed or opened is logged and left out, and the others are
            // still checked.
            bundles[entry.path()] =
                std::make_unique<AssetBundle>(packed.name, AssetBundle::open(packed.archive, packed.name));
        } catch (const std::exception& error) {
            log::error(entry.path().filename().string(), ": ", error.what());
        }
    }
    size_t count = 0;
    // Starts only when all bundles are open. The paths come from the source folder, but the
    // documents are loaded from the packed archive, so the check sees what the packer produced.
    for (const auto& [place, bundle] : bundles) {
        for (const std::string& path : documentsBelow(place)) {
            checkDocument(*bundle, path, panels);
            ++count;
        }
    }
    return count;
}

// Reports panel classes that are neither in their own template nor in a scene.
void checkPanelClasses(const PanelPlaces& panels) {
    // Has to run after all documents were checked, as it judges by the places gathered so far.
    for (const auto& [name, type] : componentRegistry().types()) {
        // The registry holds all kinds of components. An instance is made only to ask whether the
        // class is a popup panel.
        if (!dynamic_cast<UIPopupPanel*>(type->create().get())) continue;
        const auto places = panels.find(name);
        // Being part of some other panel's document does not count: a class seen only there is
        // reported, just like one seen nowhere.
        const auto holds = [own = type->resource()](const std::string& path) {
            return path == own || path.starts_with("Scene/");
        };
        if (places == panels.end() || std::ranges::none_of(places->second, holds))
            log::error("there is no ", name, " in \"", type->resource(), "\"");
    }
}

void checkDesignTables(const fs::path& content) {
    Errors errors;
    const TableContent tables = readTableContent(content / "tables", errors);
    // The rules run only on tables that were read without errors. The asset check runs in any
    // case, on whatever could be read.
    if (errors.empty()) checkTables(tables, readTerms(content / "terms"), errors);
    checkAssets(tables, content, errors);
    // Going through the log makes these errors part of ErrorCounter's total and so of the exit
    // code.
    for (const std::string& error : errors) log::error(error);
}

// --- skeleton ---

bool containsIgnoringCase(std::string_view text, std::string_view part) {
    const auto isSame = [](char a, char b) { return lowerCase(a) == lowerCase(b); };
    return std::search(text.begin(), text.end(), part.begin(), part.end(), isSame) != text.end();
}

// Fills a window from the top down with one row for each field.
class Skeleton {
public:
    // The constructor does the layout: each reference field becomes a row or a link in m_data, in
    // the order of the fields. document() only shifts the rows and wraps them.
    explicit Skeleton(const ComponentType& panel) : m_panel(panel) {
        // document() lists the same clip in the Animation component, so the two texts have to
        // agree.
        m_data["OutroAnimation"] = "res:UI/Anim/PopupOut";
        for (const auto& field : panel.fields())
            if (isReference(*field)) add(*field);
    }

    json::value document() const {
        // The height is known only after the last row. A single label row leaves m_used at 156, so
        // the window is 180 high.
        const int height = m_used + Margin;
        json::array rows;
        // Each row is copied, so m_rows keeps its positions and document() can be called again
        // with the same result.
        for (json::object row : m_rows) {
            json::array& place = row["pos"].as_array();
            // Moves the origin from the upper edge to the middle: in a window 180 high, a row at
            // -120 goes to -30.
            place[1] = place[1].as_int64() + height / 2;
            rows.push_back(std::move(row));
        }
        const json::object backdrop{{"name", "Backdrop"}, {"use", "UI/Common/Backdrop"}};
        const json::object size{{"UISprite.height", height}};
        const json::object window{{"name", "Window"}, {"use", "UI/Common/Window"}, {"set", size}, {"children", rows}};
        const json::object clips{{"clip", "res:UI/Anim/PopupIn"}, {"clips", json::array{"res:UI/Anim/PopupOut"}}};
        return json::object{
            {"format", 1},
            {"name", m_panel.name()},
            {"layer", "GUI"},
            {"components", json::array{component("UIPanel", {{"depth", 10}}), component("Animation", clips),
                                       component(m_panel.name(), m_data)}},
            {"children", json::array{backdrop, window}}};
    }

private:
    static constexpr int TitleHeight = 76, Margin = 24, WindowWidth = 560;

    static json::object component(const std::string& type, const json::object& data) {
        return {{"type", type}, {"data", data}};
    }

    // Picks the form of a field: a title, a button, a label, another component or a bare object.
    // The data refers to the row by path, so the row's name and the part behind "#Window/" must
    // stay the same.
    void add(const ComponentField& field) {
        std::string name(field.name);
        // "m_btnOk" gives a row "btnOk", while the key in the data keeps the full field name.
        if (name.starts_with("m_")) name.erase(0, 2);
        const ComponentType* type = componentRegistry().find(field.target());
        const bool isLabel = type && type->name() == "UILabel";
        // The first label with "title" in its name uses the window's own Title, so no row is made.
        // The flag is tested last and so is set only by such a label; a second one gets a normal
        // row.
        if (isLabel && containsIgnoringCase(name, "title") && !std::exchange(m_hasTitle, true)) {
            m_data[field.name] = "#Window/Title";
            return;
        }
        if (field.kind() == FieldKind::Component && !type) return;  // a class that only code creates
        m_data[field.name] = "#Window/" + name;

        // The null holds the second place for the position, since keys added later come behind it
        // in the printed template. place() or addButton() fills it in.
        json::object row{{"name", name}, {"pos", nullptr}};
        if (field.kind() == FieldKind::Object && containsIgnoringCase(name, "btn"))
            return addButton(std::move(row), name);
        if (isLabel) {
            const json::object look{{"text", name},   {"font", "res:Font/Text"},
                                    {"fontSize", 24}, {"color", "Cream"},
                                    {"width", 480},   {"height", 40},
                                    {"depth", 3}};
            row["components"] = json::array{component("UILabel", look)};
        } else if (type) {
            // Other component classes start with empty data, to be completed by hand.
            row["components"] = json::array{component(type->name(), {})};
        }
        place(std::move(row), 40);
    }

    void addButton(json::object row, const std::string& name) {
        if (containsIgnoringCase(name, "close")) {
            row["use"] = "UI/Common/ButtonClose";
            // Sits in the upper right corner, at x = 560 / 2 - 24 = 256. It leaves m_used alone,
            // so it takes no room in the column of rows.
            row["pos"] = json::array{WindowWidth / 2 - 24, -24, 0};
            m_rows.push_back(std::move(row));
            return;
        }
        const bool isCancel = containsIgnoringCase(name, "cancel") || name.ends_with("No");
        // The first button that does not cancel becomes the main one. The test for cancel comes
        // first, so such a button does not use up the flag: btnCancel, btnOk and btnMore become
        // secondary, main and secondary.
        row["use"] =
            isCancel || std::exchange(m_hasMainButton, true) ? "UI/Common/ButtonSecondary" : "UI/Common/Button";
        row["set"] = json::object{{"Label/UILabel.text", name}};
        place(std::move(row), 76);
    }

    void place(json::object row, int height) {
        // The position is the row's middle, below the edge and thus negative. A first row of
        // height 40 lands at -(100 + 20) = -120 and leaves m_used at 156, with a gap of 16; a
        // button of height 76 then lands at -194.
        row["pos"] = json::array{0, -(m_used + height / 2), 0};
        m_used += height + 16;
        m_rows.push_back(std::move(row));
    }

    const ComponentType& m_panel;
    json::object m_data;
    std::vector<json::object> m_rows;  // placed from the window's upper edge
    // Height taken so far, from the window's upper edge. It starts at 100, below the title.
    int m_used = TitleHeight + Margin;
    bool m_hasTitle = false;
    bool m_hasMainButton = false;
};

// Formats JSON like the existing templates: whatever fits is on one line.
std::string asTemplate(const json::value& value, size_t column = 0) {
    constexpr size_t Width = 120;
    std::vector<std::string> parts;
    if (value.is_object()) {
        for (const auto& [key, item] : value.get_object())
            parts.push_back(json::serialize(json::string(key)) + ": " + asTemplate(item, column + 1));
    } else if (value.is_array()) {
        for (const json::value& item : value.get_array()) parts.push_back(asTemplate(item, column + 1));
    } else {
        return json::serialize(value);
    }
    const auto joined = [&](const std::string& separator) {
        std::string text;
        for (const std::string& part : parts) text += (text.empty() ? "" : separator) + part;
        return text;
    };
    const std::string newLine = '\n' + std::string(column + 1, ' ');
    std::string text = joined(", ");
    // The outermost value is broken up even if short, and so is one with a part that has line
    // breaks. The 2 is for the brackets: at column 1, a text of 117 characters just fits in 120.
    // The length of a key in front is not counted.
    const bool fits = column > 0 && column + text.size() + 2 <= Width && text.find('\n') == text.npos;
    // An array starts its items on a new line, while an object keeps its first key beside the
    // brace. The indent of one space more puts the following keys right below it.
    if (!fits) text = (value.is_array() ? newLine : "") + joined("," + newLine);
    return value.is_array() ? '[' + text + ']' : '{' + text + '}';
}

}  // namespace

int checkContent(const Arguments& arguments) {
    const fs::path folder = fs::path(arguments.positional[0]) / "resources";
    // Created before the app, so errors during its start are counted, and destroyed after it.
    ErrorCounter errors;
    GameApp app(withoutWindow(arguments.positional[0]));
    PanelPlaces panels;
    const std::set<std::string> documents = documentsBelow(folder);
    // This and checkBundles fill panels, so both must come before checkPanelClasses.
    for (const std::string& path : documents) checkDocument(resources(), path, panels);
    checkTexts(documents);
    const size_t inBundles = checkBundles(fs::path(arguments.positional[0]) / "bundles", panels);
    checkPanelClasses(panels);
    checkDesignTables(arguments.positional[0]);
    std::cout << documents.size() + inBundles << " object documents and the design tables checked, " << errors.count()
              << " mistakes\n";
    // Gives 0 or 1 rather than the count, which could wrap to 0 where exit codes have eight bits.
    return errors.count() > 0;
}

int writeSkeleton(const Arguments& arguments) {
    GameApp app(withoutWindow({}));
    const ComponentType* type = componentRegistry().find(std::string_view(arguments.positional[0]));
    // A known component that is not a popup panel is refused as well, since the skeleton is built
    // around a popup's window and clips.
    if (!type || !dynamic_cast<UIPopupPanel*>(type->create().get()))
        throw std::runtime_error("there is no panel class \"" + arguments.positional[0] +
                                 "\"; if it is new, build the packer again");
    std::cout << asTemplate(Skeleton(*type).document()) << '\n';
    return 0;
}

}  // namespace archery
