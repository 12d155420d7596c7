#pragma once

// The hunting world: countries, stages and the modes in which they are played.

#include "data/tables/TableRow.h"

namespace archery {

struct CRefCountry {
    int32_t CountryID = 0;
    TableText CountryAssetID;
    TableText CountryName;
    int32_t BowMasteryID = 0;  // RefBowMasteryGroup
    int32_t DefaultBowID = 0;  // RefBow

    FIELDS(CRefCountry, CountryID, CountryAssetID, CountryName, BowMasteryID, DefaultBowID)
};

struct CRefStage {
    int32_t StageID = 0;
    TableText StageName;
    TableText StageIconID;
    int32_t CountryID = 0;
    int32_t UserLevelToUnlockStage = 0;  // the player level that opens it
    TableText MapAssetName;              // the map; its presets are this name + "Preset"
    int32_t PresetMaxCount = 0;          // presets are numbered from 1 to this; each hunt uses a random one
    int32_t DefaultAnimalGroupID = 0;    // RefDefaultAnimalGroup

    FIELDS(CRefStage, StageID, StageName, StageIconID, CountryID, UserLevelToUnlockStage, MapAssetName, PresetMaxCount,
           DefaultAnimalGroupID)
};

// A stage in one game mode.
struct CRefMode {
    int32_t StageID = 0;
    int32_t ModeID = 0;                    // EGameMode
    int32_t SpawnID = 0;                   // RefSpawnNormal
    int32_t AnimalStartRunningTimeMS = 0;  // has no effect
    int32_t TimeOutDurationMS = 0;         // until fleeing animals are gone
    int32_t RoundDurationMS = 0;           // a player's turn

    FIELDS(CRefMode, StageID, ModeID, SpawnID, AnimalStartRunningTimeMS, TimeOutDurationMS, RoundDurationMS)
};

}  // namespace archery
