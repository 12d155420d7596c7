#pragma once

// The row types of all design tables, for code that reads or checks every table.

#include "data/tables/AnimalTables.h"
#include "data/tables/BowTables.h"
#include "data/tables/ClanTables.h"
#include "data/tables/DuelTables.h"
#include "data/tables/EventQuestTables.h"
#include "data/tables/PlayerTables.h"
#include "data/tables/QuestTables.h"
#include "data/tables/RankingTables.h"
#include "data/tables/RewardTables.h"
#include "data/tables/ShopTables.h"
#include "data/tables/WorldTables.h"
