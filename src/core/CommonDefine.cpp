/*
 * Turns codes, ranks, rarities and hit results of the game into paths, texts, colours and server
 * values, and puts some of them straight into widgets. The label setters share one path: the
 * enumerator's name gives the localized text and its number gives the colour. Most functions are
 * plain lookups with a fallback for values out of range. Initialize() has to run before the layer
 * masks and the win, lose and draw colours are used, as it fills them from the engine's layers and
 * resources.
 */
#include "core/CommonDefine.h"

#include <array>

#include "engine/base/Files.h"
#include "engine/base/Letters.h"
#include "engine/localization/Format.h"
#include "engine/localization/Localization.h"
#include "engine/object/Layers.h"
#include "engine/object/Resources.h"
#include "engine/ui/UILabel.h"
#include "engine/ui/UISprite.h"
#include "engine/ui/UITexture.h"

namespace archery {

using engine::Localization;

void CommonDefine::Initialize() {
    LAYERMASK_GROUND = engine::layerMask(Layer_GroundObject);
    LAYERMASK_ANIMAL = engine::layerMask(Layer_Animal);
    ColorWin = engine::resources().color("Moss");
    ColorLose = engine::resources().color("Ember");
    ColorDraw = engine::resources().color("Cream");
}

std::string CommonDefine::FlagPath(std::string_view flag) {
    flag = engine::trimmed(flag);
    // Tested before the code becomes part of a path. Whether such a flag exists is not checked
    // here.
    if (!engine::isSafeFileName(flag)) return std::string(DefaultFlagPath);
    return "Flag/" + engine::lowerCase(flag);
}

std::string_view CommonDefine::ConvertToLanguageCode(int systemLanguage) {
    // The position in the table is the language number, so entries must not be moved or removed:
    // 23 gives "Ko", while 6, 40 and 41 all give "Ch". Numbers outside 0 to 41 give "En".
    static constexpr std::array<std::string_view, 42> codes = {
        "Af", "Ar", "Ba", "Be", "Bu", "Ca", "Ch", "Cz", "Da", "Du", "En", "Es", "Fa", "Fi",
        "Fr", "Ge", "Gr", "He", "Hu", "Ic", "In", "It", "Ja", "Ko", "La", "Li", "No", "En",
        "En", "Ro", "Ru", "Se", "En", "En", "Sp", "Sw", "Th", "Tu", "Uk", "Vi", "Ch", "Ch"};
    return systemLanguage >= 0 && systemLanguage < static_cast<int>(codes.size())
               ? codes[static_cast<size_t>(systemLanguage)]
               : "En";
}

// The name of a rarity's enumerator is the key of its text.
template <class Rarity>
static std::string rarityName(Rarity rarity) {
    // Renaming an enumerator therefore also changes the key that is looked up.
    return Localization::Instance().text(engine::enumName(rarity));
}
std::string CommonDefine::GetAnimalRarityName(EAnimalRarity rarity) {
    return rarityName(rarity);
}
std::string CommonDefine::GetBowRarityName(EBowRarity rarity) {
    return rarityName(rarity);
}
std::string CommonDefine::GetCostumeRarityName(ECostumeRarity rarity) {
    return rarityName(rarity);
}
std::string CommonDefine::GetCharacterRarityName(ECharacterRarity rarity) {
    return rarityName(rarity);
}

// The scales part at 4: for animals 4 is mythical and 5 legendary, for everything else 4 is
// legendary and 5 falls back to common.
Color CommonDefine::GetItemRariyColor(int rarity, bool animalLure) {
    switch (rarity) {
        case 2:
            return ColorRare;
        case 3:
            return ColorEpic;
        case 4:
            return animalLure ? ColorMythical : ColorLegendary;
        case 5:
            return animalLure ? ColorLegendary : ColorCommon;
        default:
            return ColorCommon;
    }
}

// Without isColor the label keeps the colour it has. The rarity's number must fit the cases of
// GetItemRariyColor.
static void showRarity(engine::UILabel* label, const std::string& name, int rarity, bool isColor, bool isAnimal) {
    if (!label) return;
    label->text = name;
    if (isColor) label->color = CommonDefine::GetItemRariyColor(rarity, isAnimal);
}
void CommonDefine::SetAnimalRarity(engine::UILabel* label, EAnimalRarity rarity, bool isColor) {
    showRarity(label, GetAnimalRarityName(rarity), static_cast<int>(rarity), isColor, true);
}
void CommonDefine::SetBowRarity(engine::UILabel* label, EBowRarity rarity, bool isColor) {
    showRarity(label, GetBowRarityName(rarity), static_cast<int>(rarity), isColor, false);
}
void CommonDefine::SetCostumeRarity(engine::UILabel* label, ECostumeRarity rarity, bool isColor) {
    showRarity(label, GetCostumeRarityName(rarity), static_cast<int>(rarity), isColor, false);
}
void CommonDefine::SetCharacterRarity(engine::UILabel* label, ECharacterRarity rarity, bool isColor) {
    showRarity(label, GetCharacterRarityName(rarity), static_cast<int>(rarity), isColor, false);
}

// An empty rarity leaves the present texture in place. Otherwise it is the end of the resource
// name, so "3" loads "UI/Card/TextureCard3".
void CommonDefine::SetRarityTexture(engine::UITexture* texture, std::string_view rarity) {
    if (!texture || rarity.empty()) return;
    texture->mainTexture = engine::resources().load<engine::Texture>("UI/Card/TextureCard" + std::string(rarity));
}

void CommonDefine::SetRarityIcon(engine::UISprite* icon, std::string_view rarity) {
    if (icon && !rarity.empty()) icon->spriteName = "CommonCardRarity" + std::string(rarity);
}

// Ranks other than 1 to 3, including 0 and negative ones, get ColorRankRemain.
void CommonDefine::SetPlayerRankColor(engine::UISprite* sprite, int rank) {
    if (sprite)
        sprite->color = rank == 1 ? ColorRank1 : rank == 2 ? ColorRank2 : rank == 3 ? ColorRank3 : ColorRankRemain;
}

std::string CommonDefine::GetCharacterEffect(ECharacterEffectType type, int effectValue) {
    const Localization& texts = Localization::Instance();
    // The localized text is a format string, into which effectValue is put by the rules of the
    // current culture.
    return engine::formatText(texts.culture(), texts.text("CharacterEffect_" + engine::enumName(type)), effectValue);
}

std::string_view CommonDefine::GetFurRankString(int rank) {
    static constexpr std::array<std::string_view, 10> names = {"D", "D+", "C", "C+", "B", "B+", "A", "A+", "S", "SS"};
    // Ranks count from 1, so 1 is "D" and 10 is "SS". The limit of 10 must change together with
    // the table and with GetFurRankStarCount.
    return rank >= 1 && rank <= 10 ? names[static_cast<size_t>(rank - 1)] : "None";
}

float CommonDefine::GetFurRankStarCount(int rank) {
    // Half a star for each rank: 7 gives 3.5 and 10 gives 5.
    return rank >= 1 && rank <= 10 ? 0.5f * static_cast<float>(rank) : 0;
}

CommonDefine::HitTypes CommonDefine::GetKillHitType(int hitResult) {
    // Has to come before the bit tests: Obstacle is -1, which has all bits set and would count as
    // a brain hit.
    if (hitResult <= 0) return HitTypes::None;
    // The order decides when several parts were hit: 18 is Head and Lung and gives Head, 12 is Leg
    // and Heart and gives Leg. A positive result without any of these bits counts as Chest.
    for (const HitTypes type : {HitTypes::Brain, HitTypes::Head, HitTypes::Leg, HitTypes::Heart, HitTypes::Lung})
        if (CheckHit(hitResult, type)) return type;
    return HitTypes::Chest;
}

// The server's values are coarser: brain and head become one kind, leg and chest another. A result
// of 34, Brain and Head, is a HeadShot.
EShotType CommonDefine::GetKillHitServerType(int hitResult) {
    switch (GetKillHitType(hitResult)) {
        case HitTypes::Brain:
        case HitTypes::Head:
            return EShotType::HeadShot;
        case HitTypes::Heart:
            return EShotType::HeartShot;
        case HitTypes::Lung:
            return EShotType::LungShot;
        case HitTypes::Leg:
        case HitTypes::Chest:
            return EShotType::BodyShot;
        default:
            return EShotType::None;
    }
}

}  // namespace archery
