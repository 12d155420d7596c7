#pragma once

// Shared constants of the game: tags, layers, resource paths, colours, values that the design tables replace, and
// enumerations that many subsystems use. All members are static.

#include <cstdint>
#include <string>
#include <string_view>

#include "engine/base/Math.h"
#include "net/game/ProtocolEnums.h"

namespace engine {
class UILabel;
class UISprite;
class UITexture;
}  // namespace engine

namespace archery {

using engine::Color;

class CommonDefine {
public:
    // --- scene tags and layers ---
    static constexpr std::string_view tag_Untagged = "Untagged", tag_bottom = "bottom", tag_wall = "Wall",
                                      tag_Animal = "Animal", tag_Head = "Head", tag_Leg = "Leg", tag_Chest = "Chest",
                                      tag_Tree = "Tree", tag_Arrow = "Arrow", Tag_Ground = "Ground", tag_Leaf = "Leaf",
                                      tag_Heart = "Heart", tag_Lung = "Lung", tag_Brain = "Brain";
    static constexpr std::string_view Layer_Wall = "Wall", Layer_GroundObject = "GroundObject",
                                      Layer_GroundObjectHide = "GroundObjectHide", Layer_GUI = "GUI",
                                      Layer_Default = "Default", Layer_Player = "Player", Layer_Sun = "Sun",
                                      Layer_Animal = "Animal", Layer_Arrow = "Arrow", Layer_MoveArrow = "MoveArrow",
                                      Layer_Tree = "Tree", Layer_Leaf = "Leaf", Layer_Stand = "Stand";

    // --- built-in resources: paths, some of them prefixes that a name is appended to ---
    static constexpr std::string_view DefaultProfilePath = "DefaultObject/UI/DefaultProfile",
                                      DefaultProfileTutorialPath = "DefaultObject/UI/DefaultProfileTutorial",
                                      DefaultFlagPath = "Flag/DefaultFlag", CharacterPath = "Character/Prefab",
                                      CharacterIconPath = "Character/Icon", BowModelPath = "Character/Bow",
                                      AnimatorPath = "Animator", BowIconPath = "UI/BowIcon",
                                      CardBackgroundPath = "UI/Card",
                                      Ranking_WinpointDivisionIconPath = "UI/Division/DivisionIcon",
                                      Ranking_RankIconPath = "UI/Rank", HeadIcon = "Icon", RewardPath = "UI/RewardIcon",
                                      ChestPath = "UI/ChestIcon", QuestPath = "UI/Quest", OfferPath = "UI/Offer",
                                      DefaultIcon = "DefaultObject/defaultIcon",
                                      DefaultBowIcon = "DefaultObject/Bow/defaultBow",
                                      DefaultEventQuestIconSmall = "DefaultObject/DefaultEventQuestSmall",
                                      DefaultEventQuestIcon = "DefaultObject/DefaultEventQuest";
    static constexpr std::string_view PresetPath = "Preset", PresetTail = "Preset";

    // --- constants ---
    static constexpr std::string_view BONEDATA_OBJ_SPLITTER = ";", BONEDATA_NAME_SPLITTER = "#",
                                      BONEDATA_DATA_SPLITTER = "@", BONEDATA_BONE_SPLITTER = ",";
    static constexpr float ToolTipTime = 1;
    static constexpr int32_t StageSelectSlotValue = 100;
    static constexpr float PathMoveUpdateTime = 0.2f;
    static constexpr EStoreType StoreType = EStoreType::AOS;

    // --- tuning: the design tables replace these values when they are loaded ---
    inline static int32_t ChatAllowCount = 3;           // emoticons a player may send
    inline static double DefaultStartRunningTime = 30;  // seconds; for rounds without a row in RefMode
    inline static double DefaultPlayerTurnTime = 60;    // seconds; for rounds without a row in RefMode
    inline static bool IsFlagEnable = true;             // false: every country shows the default flag
    inline static int32_t MaxStageCount = 3;
    // Full lengths of the bow's stat bars.
    inline static float StatMaxDamage = 457, StatMaxRange = 150, StatMaxHeartShot = 2.4f, StatMaxLungShot = 1.7f,
                        StatMaxHeadShot = 1.7f, StatMaxDrawSpeed = 2.08f, StatMaxReloadSpeed = 3.13f,
                        StatMaxAccuracy = 3, StatMaxZoom = 3.33f;
    inline static float DamageMultiplierPerfect = 0.1f;  // added for a perfect shot
    inline static float DamageScoreModifier = 0.2f;      // factor for the predicted damage of a shot
    inline static int32_t TutorialVictoryChestID = INT32_MAX;
    inline static int32_t TutorialVictoryChestSec = 5;
    inline static float VictoryChestReductionRatio = 5;  // in ten-thousandths of the opening time
    inline static int32_t UnlockDuelUserLevel = 4;
    inline static int32_t HighFrequencyLevelUpNotification = 3;
    inline static float FirstIdleIgnoreTime = 3;

    // Layer masks for physics queries; 0 until Initialize.
    inline static uint32_t LAYERMASK_GROUND = 0;
    inline static uint32_t LAYERMASK_ANIMAL = 0;
    static void Initialize();

    // --- colours ---
    inline static Color ColorWin, ColorLose, ColorDraw;  // ahead, behind, neither; white until Initialize
    static constexpr Color ColorLegendary = Color::rgb(255, 137, 0);
    static constexpr Color ColorMythical = Color::rgb(255, 74, 74);
    static constexpr Color ColorEpic = Color::rgb(161, 62, 202);
    static constexpr Color ColorRare = Color::rgb(67, 193, 255);
    static constexpr Color ColorCommon = Color::rgb(152, 156, 157);
    static constexpr Color ColorRank1 = Color::rgb(248, 181, 81);
    static constexpr Color ColorRank2 = Color::rgb(173, 173, 173);
    static constexpr Color ColorRank3 = Color::rgb(145, 97, 28);
    static constexpr Color ColorRankRemain = Color::rgb(90, 90, 90);

    // --- enumerations ---
    NESTED_ENUM(Phase, int32_t, None = -1, Initialize, Title, Main, InGameReady, InGame, InGameResult, InGameDuelReady,
                InGameDuel, InGameDuelResult, TutorialTerms)
    NESTED_ENUM(EquipTypes, int32_t, None = 0, Character, Bow, BowMastery, AnimalLure, ConsumItem, Costume, Max,
                SetItem = 9999)
    NESTED_ENUM(EquipUseType, int32_t, Lobby = 0, Ingame)
    NESTED_ENUM(ConsumeItemType, int32_t, None = 0, Booster, InGame)
    NESTED_ENUM(TutorialStep, int32_t, None = 0, Championship, ChampionshipAnimal, ChampionshipBack, LureChangeLobby,
                LureChangeSelect, LureChangeEquip, SoloMode, Championship2, ChampionshipAnimal2, QuestLobby, QuestDaily,
                LureLevelUpLobby, LureLevelUpBook, LureLevelUpPopup, DuelMode, ChestUnlockLobby, ChestOpenLobby,
                ChestOpen, ChestOpenWait, ChestOpenNow, BoosterItem, BoosterItemDuel, EventQuest)
    NESTED_ENUM(UISoundType, int32_t, XRay = 0, ResultCountCoin, ResultCountPoint, ResultGetBadge, ResultSignal,
                ItemAppear, ItemGet, ItemAll, DuelMatchStart, DuelMatchSearch, DuelMatchDone, DuelSelectAnimal,
                DuelSelectFinish, DuelResult, UpgradeXP, UpgradeSuccess, TopNotification, BagAppear, RankUp, Max)
    NESTED_ENUM(SoundTypes, int32_t, FlyArrow = 0, BowReady, BowReadyHold, BowShot, ComHit, BowReload, BowShotCancel,
                BowHitStone, BowHitTree, BowHitLand, ComHitCritical, BowLastShoot, BowLastArrow, BowLastFly,
                HitCloseRange, HitLongRange, Max)
    NESTED_ENUM(SoundOptionType, int32_t, None = 0, SoundEffect, SoundBGM)
    NESTED_ENUM(GameStateTypes, int32_t, None = 0, MainLobby, AnimalBook, EquipItem, InGame, InGameResult, Profile)
    NESTED_ENUM(MainStateTypes, int32_t, Rank = 0, Shop, Main, Item, Clan, Max)
    NESTED_ENUM(EffectTypes, int32_t, None = -1, AnimalHit, GroundHit, StonHit, TreeHit, LeafHit, AnimalStepDust, Shoot,
                DecalHitBlood, AnimalHitRed, Max)
    NESTED_ENUM(EffectDirectionType, int32_t, None = 0, Exp, DuelChest, VictroyChest)
    NESTED_ENUM(HitTypes, int32_t, Obstacle = -1, None, Chest, Head, Leg = 4, Heart = 8, Lung = 16, Brain = 32)
    NESTED_ENUM(ShotSteps, int32_t, None = 0, Ready, Shot, ArrowFly)
    NESTED_ENUM(GameCameraState, int32_t, None = 0, Lobby, StartRound, ZoomOutView, ZoomInView, ShotView,
                ShotDirectView, ArrowFly, ArrowFinish, Result)
    NESTED_ENUM(CameraDuplicationZoomIn, int32_t, None = 0, ZoomIn, ZoomInComplete, ZoomOut, ZoomOutComplete)
    NESTED_ENUM(AITypes, int32_t, None = 0, UserOpponent, Tutorial, UserData)
    NESTED_ENUM(AnimalLureEffectTypes, int32_t, None = 0, Weight, Chance, FurRank, Exp)
    NESTED_ENUM(LoadStageWating, int32_t, None = 0, AttachAnimalLure, DuelResult)
    NESTED_ENUM(PopupTopInfoState, int32_t, None = 0, AnimalLureUpgrade, AnimalLureUpgradeDirection, BowLevelUp,
                BowLevelUpDirection, BowRankUp, RankingWinpoint, RankingWinpointAllDivision, RankingChampionship,
                RankingAnimal, RankingAnimalInfo, AnimalBook, EquipItem, Quest, Shop, RewardBox, EventQuest)
    NESTED_ENUM(VictoryChestOpenType, int32_t, None = 0, Lock, Unlocking, Unlock, Queue)
    NESTED_ENUM(SalePolicy, int32_t, None = 0, NotSale, Always, SpecificPeriod)
    NESTED_ENUM(StickerPolicy, int32_t, None = 0, NotOutPut, Always, SpecificPeriod)
    NESTED_ENUM(StickerTypes, int32_t, None = 0, HOT, NEW, SALE)
    NESTED_ENUM(ShopSectionType, int32_t, None = 0, Offer, Curation, Chest, Boost, Cash, Coin)
    NESTED_ENUM(ShopPayUserCheck, int32_t, None = 0, All, NonPU, PU)
    NESTED_ENUM(DeepLinkModeType, int32_t, None = 0, Max)

    // --- texts and colours of values ---
    // Resource path of a flag: "Flag/kr" for " KR ". The default flag for codes that are empty or no file name.
    static std::string FlagPath(std::string_view flag);
    // The two-letter language code that the login sends. These are not ISO codes.
    static std::string_view ConvertToLanguageCode(int systemLanguage);

    static std::string GetAnimalRarityName(EAnimalRarity rarity);
    static std::string GetBowRarityName(EBowRarity rarity);
    static std::string GetCostumeRarityName(ECostumeRarity rarity);
    static std::string GetCharacterRarityName(ECharacterRarity rarity);
    // Animals have one rarity more than everything else.
    static Color GetItemRariyColor(int rarity, bool animalLure);
    // Show the rarity in a label, with isColor in the rarity's colour. Null widgets are ignored.
    static void SetAnimalRarity(engine::UILabel* label, EAnimalRarity rarity, bool isColor);
    static void SetBowRarity(engine::UILabel* label, EBowRarity rarity, bool isColor);
    static void SetCostumeRarity(engine::UILabel* label, ECostumeRarity rarity, bool isColor);
    static void SetCharacterRarity(engine::UILabel* label, ECharacterRarity rarity, bool isColor);
    static void SetRarityTexture(engine::UITexture* texture, std::string_view rarity);
    static void SetRarityIcon(engine::UISprite* icon, std::string_view rarity);
    static void SetPlayerRankColor(engine::UISprite* sprite, int rank);
    static std::string GetCharacterEffect(ECharacterEffectType type, int effectValue);

    static std::string_view GetFurRankString(int rank);
    static float GetFurRankStarCount(int rank);

    // --- hit results: a set of HitTypes bits, nothing hit at 0 or below ---
    static bool CheckHit(int hitResult, HitTypes type) { return (hitResult & static_cast<int>(type)) != 0; }
    static HitTypes GetKillHitType(int hitResult);
    static EShotType GetKillHitServerType(int hitResult);
};

}  // namespace archery
