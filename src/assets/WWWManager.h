#pragma once

// Fetches pictures of other players and the like, one at a time in the order of asking, and hands over
// at most one a frame. Addresses come from strangers: only HTTPS, limited in time and size.

#include <deque>
#include <functional>
#include <string>

#include "core/MonoSingleton.h"
#include "engine/http/HttpService.h"
#include "engine/render/Texture.h"

namespace archery {

class WWWManager : public MonoSingleton<WWWManager> {
public:
    enum class DownLoadTypes { None, Texture };

    struct WWWObject {
        DownLoadTypes downdloadType = DownLoadTypes::None;
        std::string wwwPath;
        std::string privateKey;
        std::function<void(const WWWObject&)> onCallback;
        engine::HttpAnswer www;
        engine::TexturePointer Texture;  // absent for other types and for broken pictures
    };
    using CallbackLoadComplete = std::function<void(const WWWObject&)>;

    void LoadWWWAsync(DownLoadTypes type, const std::string& address, CallbackLoadComplete callback);
    static std::string MakePrivateKey(const std::string& address);  // its file name
    static bool IsSuccessWWWObject(const WWWObject& download) { return download.www.succeeded(); }

    // Ends the running download and the first waiting one with that key; neither is called back.
    void StopWWW(const std::string& key);
    void StopAllLoadWWW();

    void update() override;

private:
    void startNext();

    std::deque<WWWObject> m_vIdleList;
    WWWObject m_loading;
    engine::HttpJob m_job;              // of m_loading
    std::deque<WWWObject> m_qCallback;  // finished, not yet handed over
};

}  // namespace archery
