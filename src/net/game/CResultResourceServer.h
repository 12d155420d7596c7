#pragma once

#include "engine/base/Enum.h"
#include "engine/base/Fields.h"
#include "net/game/ProtocolEnums.h"

namespace archery {

ENUM(EResourceErrorCode, int32_t, SUCCESS = 0, INVALID = 1, UNKNOWN = 2, NOT_FOUND_CONNECT_INFO = 100,
     MAINTENANCE_TIME = 101)
ENUM(EServerGroupType, int32_t, None = 0, Dev, QA, Review, Release, Max)
ENUM(ELocalServerGroupType, int32_t, None = 6, Local = 100)

// The resource server's answer to the check at the start of the game, sent as JSON with these field names.
struct CResultResourceServer {
    EResourceErrorCode ErrorCode = EResourceErrorCode::SUCCESS;
    EServerGroupType ServerGroupType = {};
    int32_t ResourceVersion = 0;  // content version to update to
    std::string MarketURL;        // not empty: this build is too old; where to get a new one
    bool IsRecommendUpdate = false;
    std::string RefsFileName;  // archive of the design tables
    std::string BaseAssetURL;
    std::string AvFileName;     // list of the asset bundles
    std::string LocalFileName;  // sheet of localized texts
    std::string ServerURL;      // the game server
    std::string MaintenanceURL;
    int32_t RemainMaintenanceSec = 0;
    FIELDS(CResultResourceServer, ErrorCode, ServerGroupType, ResourceVersion, MarketURL, IsRecommendUpdate,
           RefsFileName, BaseAssetURL, AvFileName, LocalFileName, ServerURL, MaintenanceURL, RemainMaintenanceSec)
};

}  // namespace archery
