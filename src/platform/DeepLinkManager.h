/*
 * Holds at most one tag and token per mode in a public map. The getters share find(), which
 * answers an unknown mode with empty texts, so IsDeepLinkType is needed to tell a missing entry
 * from an empty one.
 */
#pragma once

// The data of a link that opened the game, by mode. Nothing sets it yet.

#include <map>
#include <string>

#include "core/CommonDefine.h"
#include "engine/base/Singleton.h"

namespace archery {

using DeepLinkModeType = CommonDefine::DeepLinkModeType;

struct CDeepLinkData {
    std::string tag, token;
};

class DeepLinkManager : public engine::Singleton<DeepLinkManager> {
public:
    std::map<DeepLinkModeType, CDeepLinkData> m_dicDeepLinkData;
    DeepLinkModeType m_modeType = DeepLinkModeType::None;

    // Assigning a new object also sets m_modeType back to None, which RemoveDeepLinkModeType does
    // not do.
    void Clear() { *this = {}; }
    bool IsDeepLinkType(DeepLinkModeType type) const { return m_dicDeepLinkData.contains(type); }
    std::string GetTag(DeepLinkModeType type) const { return find(type).tag; }
    std::string GetToken(DeepLinkModeType type) const { return find(type).token; }
    void RemoveDeepLinkModeType(DeepLinkModeType type) { m_dicDeepLinkData.erase(type); }

private:
    CDeepLinkData find(DeepLinkModeType type) const {
        const auto found = m_dicDeepLinkData.find(type);
        return found == m_dicDeepLinkData.end() ? CDeepLinkData() : found->second;
    }
};

}  // namespace archery
