/*
 * Turns a player's id into a picture: from the cache, or by a download that several widgets can
 * wait for. GetPhoto() answers at once and keeps the callback under the id until
 * OnCallbackDownload() delivers the picture. ProfilePicture sits on top of this and ignores
 * answers for a player it no longer shows.
 */
#include "pages/profile/PhotoManager.h"

#include "assets/ResourceManager.h"
#include "assets/WWWManager.h"
#include "core/ApplicationUtil.h"
#include "core/CommonDefine.h"
#include "core/Session.h"
#include "engine/http/WebAddress.h"
#include "net/game/CNetworkManager.h"
#include "player/account/AccountManager.h"

namespace archery {

PhotoManager::PhotoManager() {
    Session::OnLogout.add(this, [this] { ClearAll(); });
}

TexturePointer PhotoManager::DefaultTexture() {
    return ResourceManager::LoadTexture(std::string(CommonDefine::DefaultProfilePath));
}

std::string PhotoManager::GetPhotoUrl(const std::string& id) {
    const std::string& graphHost = CNetworkManager::Settings.graph_host;
    // An id that contains "http" is taken as a whole address. Any other, such as "123", becomes
    // graph_host + "/v3.3/123/picture" with the size, and needs a configured host.
    const bool isAddress = id.find("http") != std::string::npos;
    if (id.empty() || (!isAddress && graphHost.empty())) return {};
    const auto address = WebAddress::parse(
        isAddress ? id : graphHost + "/v3.3/" + ApplicationUtil::EscapeURL(id) + "/picture?g&width=128&height=128");
    return address && address->scheme == "https" ? address->text() : "";
}

void PhotoManager::GetPhoto(const std::string& fb_id, Tracked* owner, const Callback& callback) {
    if (const auto known = m_dicData.find(fb_id); known != m_dicData.end()) return callback(true, known->second, fb_id);
    callback(false, DefaultTexture(), fb_id);
    const std::string address = GetPhotoUrl(fb_id);
    if (address.empty()) return;
    m_dicCallback[fb_id].add(owner, callback);
    // One download per id: later requests only add their callback to those waiting.
    if (!m_loading.insert(fb_id).second) return;
    WWWManager::Instance()->LoadWWWAsync(
        WWWManager::DownLoadTypes::Texture, address,
        [this, fb_id](const WWWManager::WWWObject& download) { OnCallbackDownload(fb_id, download.Texture); });
}

// If a download fails, the waiting widgets keep the default picture until a later request for the same id succeeds.
void PhotoManager::OnCallbackDownload(const std::string& id, const TexturePointer& picture) {
    // Done for a failure too, or GetPhoto() would never start another download for this id.
    m_loading.erase(id);
    if (!picture) return;
    // Taken out of the map before the call, so a callback can request pictures without changing
    // the signal that is running.
    auto waiting = m_dicCallback.extract(id);
    constexpr size_t MaxCached = 100;
    // A use count of 1 means that only this map holds the picture. If all are in use, none is
    // dropped and the map grows past 100.
    if (m_dicData.size() >= MaxCached)  // the pictures on screen stay
        std::erase_if(m_dicData, [](const auto& known) { return known.second.use_count() == 1; });
    m_dicData[id] = picture;
    if (waiting) waiting.mapped()(true, picture, id);
}

void PhotoManager::ClearAll() {
    if (WWWManager* downloads = WWWManager::Existing()) downloads->StopAllLoadWWW();
    m_dicCallback.clear();
    // An id left here after its download was stopped would block every later download of that
    // picture.
    m_loading.clear();
    m_dicData.clear();
}

void ProfilePicture::Show(const Ref<UITexture>& widget, const std::string& id) {
    if (!widget || (m_isReal && id == m_FacebookID)) return;
    // Set before GetPhoto(), which calls back at once and has its id compared with this one.
    m_FacebookID = id;
    m_isReal = false;
    PhotoManager::Instance().GetPhoto(id, this,
                                      [this, widget](bool isReal, const TexturePointer& picture, const auto& given) {
                                          if (!picture || !widget || given != m_FacebookID) return;
                                          widget->mainTexture = picture;
                                          // Photos are square; the frames are made for the default picture's shape.
                                          widget->maskTexture = isReal ? PhotoManager::DefaultTexture() : nullptr;
                                          m_isReal = isReal;
                                      });
}

void ProfilePicture::ShowMine(const Ref<UITexture>& widget) {
    Show(widget, AccountManager::Instance().FacebookID());
}

}  // namespace archery
