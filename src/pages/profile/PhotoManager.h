#pragma once

// Downloads and caches players' pictures. Their ids come from the game server: a user id of the social network, or the
// URL of a picture. Other players choose both, so only small pictures over https are accepted. Logging out clears the
// cache; when it is full, the pictures that are not on screen are dropped.

#include <map>
#include <set>

#include "engine/base/Signal.h"
#include "engine/base/Singleton.h"
#include "engine/render/Texture.h"
#include "engine/ui/UITexture.h"

namespace archery {

using namespace engine;

class PhotoManager : public Singleton<PhotoManager>, private Tracked {
public:
    using Callback = std::function<void(bool isReal, const TexturePointer& picture, const std::string& id)>;

    PhotoManager();
    static TexturePointer DefaultTexture();
    // Calls back at once, with the default picture if the real one is not cached, and again when the real one has
    // arrived. If an owner requests the same id several times before that, only the last callback is called again. The
    // callbacks of destroyed owners are dropped.
    void GetPhoto(const std::string& fb_id, Tracked* owner, const Callback& callback);
    void ClearAll();

    static std::string GetPhotoUrl(const std::string& id);  // empty: there is no such picture

private:
    void OnCallbackDownload(const std::string& id, const TexturePointer& picture);

    std::map<std::string, Signal<bool, const TexturePointer&, const std::string&>> m_dicCallback;  // waiting, by id
    std::set<std::string> m_loading;
    std::map<std::string, TexturePointer> m_dicData;
};

// Shows a player's picture in a widget. After several calls, only the last player's picture appears.
class ProfilePicture : private Tracked {
public:
    void Show(const Ref<UITexture>& widget, const std::string& id);
    void ShowMine(const Ref<UITexture>& widget);

private:
    std::string m_FacebookID;
    bool m_isReal = false;  // false: only the default picture so far, Show() tries again
};

}  // namespace archery
