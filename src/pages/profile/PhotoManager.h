#pragma once

// Players' pictures, by the id that the game server names: one of the social network, or the address of a picture.
// Both come from other players, so that nothing but a small picture over https is ever taken. The pictures are
// forgotten at the logout, and those that nobody shows when there are too many.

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
    // Answers at once, with the default picture if need be, and again when the real one has come. An owner who asks
    // again for the same id is told once, one who is gone not at all.
    void GetPhoto(const std::string& fb_id, Tracked* owner, const Callback& callback);
    void ClearAll();

    static std::string GetPhotoUrl(const std::string& id);  // empty: there is no such picture

private:
    void OnCallbackDownload(const std::string& id, const TexturePointer& picture);

    std::map<std::string, Signal<bool, const TexturePointer&, const std::string&>> m_dicCallback;  // who waits
    std::set<std::string> m_loading;
    std::map<std::string, TexturePointer> m_dicData;
};

// A widget that shows a player's picture; of several players the last one.
class ProfilePicture : private Tracked {
public:
    void Show(const Ref<UITexture>& widget, const std::string& id);
    void ShowMine(const Ref<UITexture>& widget);

private:
    std::string m_FacebookID;
    bool m_isReal = false;  // else it is asked for again when it is shown again
};

}  // namespace archery
