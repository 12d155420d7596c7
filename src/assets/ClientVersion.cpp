/*
 * Keeps the client's version numbers in static members and mirrors three values in the server
 * settings. Initialize loads the stored values and lifts the AB version to the shipped one where
 * it is lower. After that the setters change member and setting together, and Clear puts both back
 * to an unset state.
 */
#include "assets/ClientVersion.h"

#include <sstream>

#include "assets/AssetVersions.h"
#include "assets/VersionManager.h"
#include "engine/localization/Format.h"
#include "platform/LocalData.h"

namespace archery {

using namespace engine;

void ClientVersion::Initialize() {
    m_OriginalServer = CurrServer;
    ResVersionName = serverSettings().getText(playerprefs_resname);
    CurrLocalizationVersion = -1;
    CurrResVersion = serverSettings().getInt(playerprefs_builtinresversion, -1);
    if (CurrResVersion < 1) SetResVersion(BuiltInResVersion);
    const int shipped = VersionManager::Instance()->GetAssetFileVersion(true);
    CurrABVersion = serverSettings().getInt(playerprefs_builtinabversion, -1);
    // A stored 5 with a shipped 8 becomes 8 and is written back, while a stored 9 stays.
    if (CurrABVersion < 1 || CurrABVersion < shipped) SetABVersion(shipped);
}

void ClientVersion::Clear() {
    SetResFileName({});
    // As -1 is below 1, the next Initialize replaces both numbers.
    SetResVersion(-1);
    SetABVersion(-1);
    CurrLocalizationVersion = -1;
    m_BuildVersionDetailString.clear();
    CurrServer = m_OriginalServer;
}

void ClientVersion::SetResVersion(int version) {
    CurrResVersion = version;
    serverSettings().setInt(playerprefs_builtinresversion, version);
}

void ClientVersion::SetABVersion(int version) {
    CurrABVersion = version;
    serverSettings().setInt(playerprefs_builtinabversion, version);
}

void ClientVersion::SetResFileName(const std::string& name) {
    ResVersionName = name;
    serverSettings().setText(playerprefs_resname, name);
}

const std::string& ClientVersion::BuildVersionDetailString() {
    if (m_BuildVersionDetailString.empty()) m_BuildVersionDetailString = GetServerVersion(CurrServer);
    return m_BuildVersionDetailString;
}

// The same build has a different number for each server group.
std::string ClientVersion::GetServerVersion(EServerGroupType type, const std::string& version) {
    std::vector<std::string> fields;
    std::istringstream text(version);
    for (std::string field; std::getline(text, field, '.');)
        if (!field.empty()) fields.push_back(field);
    // With fewer than four parts, or a fourth that is no number, the text is returned unchanged.
    const auto number = fields.size() < 4 ? std::nullopt : parseInteger(fields[3]);
    if (type == EServerGroupType::Dev || !number) return version;

    int lowering = 0;
    if (type == EServerGroupType::Release) lowering = 3;
    if (type == EServerGroupType::Review) lowering = 2;
    if (type == EServerGroupType::QA) lowering = 1;
    // For Release, 1.01.01.000007 becomes 1.01.01.000004: the first three parts stay text and keep
    // their zeros.
    return formatText({}, "{0}.{1}.{2}.{3:D6}", fields[0], fields[1], fields[2], *number - lowering);
}

}  // namespace archery
