/*
 * Builds a texture path from side, figure and pose, loads the picture when the component is
 * enabled and drops it when disabled. Your own figure comes from the equipment for duels. The
 * opponent's is looked up by the file name of their profile picture among the outfits' icons and,
 * failing that, derived from their player ID.
 */
#include "ingame/duel/DuelFigure.h"

#include "data/tables/CReferenceManager.h"
#include "data/tables/PlayerTables.h"
#include "data/views/DataManager.h"
#include "engine/object/ComponentRegistry.h"
#include "engine/object/Resources.h"
#include "hunt/shots/PlayerManager.h"
#include "player/account/AccountManager.h"

namespace archery {

REGISTER_COMPONENT(DuelFigure);

static std::string ownFigure() {
    return ArcherPlayer::figureOf(
        AccountManager::Instance().GetEquiped(CommonDefine::EquipUseType::Ingame, 0, EGameMode::Duel));
}

// Always the same one for the same opponent.
static std::string strangerFigure(int64_t pid) {
    const DataManager& data = DataManager::Instance();
    const int others = data.GetCharacterCount() - 1;
    if (others < 1) return ownFigure();
    const int own = data.GetCharacterListIndex(AccountManager::Instance().GetEquippedCharacterID());
    // For an ID of 0 or more the offset runs from 1 to `others`, so it cannot land on your own
    // index. With 5 characters, own index 2 and ID 7: 7 % 4 = 3, and (2 + 1 + 3) % 5 = 1.
    return data.GetCharacterIndex((own + 1 + static_cast<int>(pid % others)) % (others + 1))->AssetID;
}

static std::string opponentFigure() {
    const ArcherPlayer* opponent = PlayerManager::Instance()->OpponetInfo();
    if (!opponent) return {};
    // The stem is the name without folder and extension, so faces/a.png is compared as a.
    const std::string face = fs::path(opponent->Who().FacebookID).stem();
    for (const CRefCostume& outfit : CReferenceManager::Instance().GetRefCostumes())
        if (face == std::string(outfit.IconID)) return outfit.AssetID;
    return strangerFigure(opponent->Who().PID);
}

void DuelFigure::onEnable() {
    const std::string name = isOpponent ? "Opponent/" + opponentFigure() : "My/" + ownFigure();
    show(resources().load<Texture>("UI/Duel/" + name + pose));
}

void DuelFigure::onDisable() {
    show(nullptr);
}

void DuelFigure::show(TexturePointer picture) const {
    if (auto* widget = object().getComponent<UITexture>()) widget->mainTexture = std::move(picture);
}

}  // namespace archery
