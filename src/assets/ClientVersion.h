#pragma once

// The versions of the client and of its content. The stored values survive a restart; setting one writes it at once.

#include <string>

#include "net/game/CResultResourceServer.h"

namespace archery {

namespace Version {
struct CAOS {
    static constexpr const char* Version = "1.01.01.000007";
};
struct CIOS {
    static constexpr const char* Version = "1.01.01.000008";
};
struct CSteam {
    static constexpr const char* Version = "1.00.00.000001";
};
}  // namespace Version

class ClientVersion {
public:
    static constexpr const char* playerprefs_builtinresversion = "builtinresversion";
    static constexpr const char* playerprefs_builtinabversion = "builtinabversion";
    static constexpr const char* playerprefs_resname = "resfilename";
    static constexpr int BuiltInResVersion = 0;  // of the design tables that are shipped with the game

    // Loads the stored values. Newer content that is shipped with an updated game replaces older content.
    static void Initialize();
    static void Clear();

    static int ResVersion() { return CurrResVersion; }
    static void SetResVersion(int version);
    static int ABVersion() { return CurrABVersion; }
    static void SetABVersion(int version);
    static const std::string& ResFileName() { return ResVersionName; }
    static void SetResFileName(const std::string& name);

    // Depends on the server group at the time of the first call; later calls return the same text.
    static const std::string& BuildVersionDetailString();
    static std::string GetServerVersion(EServerGroupType type, const std::string& version = Version::CAOS::Version);

    inline static EServerGroupType CurrServer = EServerGroupType::Release;
    inline static int CurrLocalizationVersion = -1;

private:
    inline static EServerGroupType m_OriginalServer = EServerGroupType::Dev;
    inline static std::string ResVersionName;  // of the table file in the cache, without extension
    inline static int CurrResVersion = -1;
    inline static int CurrABVersion = -1;
    inline static std::string m_BuildVersionDetailString;
};

}  // namespace archery
