/*
 * Checks that the names in the design tables lead to content that exists: pictures below
 * resources/ and object documents below bundles/. checkAssets passes each row to an AssetCheck,
 * which finds the picture columns for the row's table in two lists and adds rules of its own for
 * animals, stages and shop products. Missing files become errors in the caller's list, so one run
 * reports them all. Files are only looked for, not opened.
 */
#include "TableAssets.h"

#include "engine/base/Letters.h"
#include "engine/base/Log.h"
#include "net/game/ProtocolEnums.h"

namespace archery {

namespace {

// The column names pictures in this folder. Each picture must exist with all these endings.
struct PictureColumn {
    std::string_view table, column, folder;
    // The default is one empty ending, which stands for the plain name.
    std::vector<std::string_view> endings = {""};
};
// Has to stay above Columns, which copies it when the file's globals are initialized in order.
const std::vector<std::string_view> Poses = {"Aim", "Stand"};
// A column may appear more than once if it needs pictures in several folders. A costume with the
// AssetID "Fox" needs FoxAim and FoxStand both in UI/Duel/My and in UI/Duel/Opponent.
const PictureColumn Columns[] = {
    {"RefAnimal", "IconID", "UI/AnimalIcon"},
    {"RefBow", "IconID", "UI/BowIcon"},
    {"RefCharacter", "IconID", "Character/Icon"},
    {"RefCharacter", "AssetID", "UI/Duel/Opponent", Poses},
    {"RefCostume", "IconID", "Character/Icon"},
    {"RefCostume", "AssetID", "UI/Duel/My", Poses},
    {"RefCostume", "AssetID", "UI/Duel/Opponent", Poses},
    {"RefCountry", "CountryAssetID", "Flag"},
    {"RefStage", "StageIconID", "UI/StageIcon"},
    {"RefChest", "IconID", "UI/ChestIcon"},
    {"RefGameItem", "AssetID", "UI/RewardIcon"},
    {"RefWinPointDivision", "DivisionEmblemAssetID", "UI/Division/DivisionIcon"},
    {"RefEventQuestCampaign", "EventIcon", "UI/EventQuest", {"", "Small"}},
};
// For tables with one setting per row. Here, column is the key in a row's first cell, and the
// picture's name is in the second cell.
const PictureColumn Settings[] = {
    {"RefQuestConfig", "QuestMain_Background_AssetName", "UI/Quest", {"", "Back", "Button"}},
    {"RefQuestConfig", "ProPass_PurchasePopup_AssetName", "UI/Quest"},
};

// The folder with the pictures of what a product contains. Empty: not checked, such as for the quest pass, which always
// shows the season's picture.
std::string_view folderOfGoods(EItemType type) {
    switch (type) {
        case EItemType::Coin:
        case EItemType::Cash:
        case EItemType::ConsumableItem:
            return "UI/RewardIcon";
        case EItemType::BowCard:
            return "UI/BowIcon";
        case EItemType::AnimalCard:
            return "UI/AnimalIcon";
        case EItemType::Chest:
            return "UI/ChestIcon";
        case EItemType::Package:
            return "UI/Offer";
        default:
            return "";
    }
}

class AssetCheck {
public:
    AssetCheck(const fs::path& content, Errors& errors)
        : m_resources(content / "resources"), m_bundles(content / "bundles"), m_errors(errors) {}

    void checkRow(std::string_view table, const ContentRow& row) {
        // Goes through the whole list without stopping at a match, as a table can have several
        // entries.
        for (const PictureColumn& column : Columns)
            if (column.table == table) expect(row, column.column, row.text(column.column), column);
        // The table is compared first, so the cells are read only in rows of a settings table. The
        // error names the second column, where the value is.
        for (const PictureColumn& setting : Settings)
            if (setting.table == table && setting.column == row.cells[0])
                expect(row, row.schema->columns[1].name, row.cells[1], setting);
        if (table == "RefAnimal") expectBundled(row, "ArtAssetID", row.text("ArtAssetID"));
        if (table == "RefStage") {
            const std::string& map = row.text("MapAssetName");
            expectBundled(row, "MapAssetName", map);
            // With the map "Pine" and a count of 2, this expects PinePreset1 and PinePreset2, both
            // in bundles/pinepreset. A count of 0 expects none.
            for (int i = 1; i <= row.number("PresetMaxCount"); ++i)
                expectBundled(row, "PresetMaxCount", map + "Preset", std::to_string(i));
        }
        // The rest is for shop products only, so rules for other tables belong above.
        if (table != "RefShopProduct") return;
        const std::string_view folder = folderOfGoods(EItemType(row.number("ItemType")));
        if (!folder.empty()) expect(row, "AssetID", row.text("AssetID"), {table, "AssetID", folder});
    }

private:
    void expect(const ContentRow& row, std::string_view column, const std::string& name, const PictureColumn& picture) {
        for (const std::string_view ending : picture.endings) {
            const std::string path = log::join(picture.folder, '/', name, ending);
            // An empty name means no picture and is accepted. Either of the two formats is enough.
            if (!name.empty() && !fs::exists(m_resources / (path + ".png")) &&
                !fs::exists(m_resources / (path + ".jpg")))
                addError(m_errors, row, column, "there is no picture " + path);
        }
    }

    // The document must be in the bundle of this name. A bundle may have several, with a number each.
    void expectBundled(const ContentRow& row, std::string_view column, const std::string& name,
                       const std::string& number = "") {
        // Only the folder is in lower case, as packBundle demands. The file keeps its case, and
        // the number is part of the file name but not of the folder's.
        const fs::path document = fs::path(lowerCase(name)) / (name + number + ".obj.json");
        if (!fs::exists(m_bundles / document))
            addError(m_errors, row, column, "there is no bundles/" + document.string());
    }

    const fs::path m_resources, m_bundles;
    Errors& m_errors;
};

}  // namespace

void checkAssets(const TableContent& tables, const fs::path& content, Errors& errors) {
    AssetCheck check(content, errors);
    for (const auto& [name, table] : tables)
        for (const ContentRow& row : table.rows) check.checkRow(name, row);
}

}  // namespace archery
