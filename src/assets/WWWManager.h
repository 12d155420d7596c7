#pragma once

// Downloads pictures, such as those of other players, one at a time in the order of the requests. Calls at most one
// callback per frame. The URLs are not trusted: only HTTPS (except on this machine), with limits for time and size.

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
        engine::HttpResponse www;
        engine::TexturePointer Texture;  // null for other types and for broken pictures
    };
    using CallbackLoadComplete = std::function<void(const WWWObject&)>;

    void LoadWWWAsync(DownLoadTypes type, const std::string& address, CallbackLoadComplete callback);
    static std::string MakePrivateKey(const std::string& address);  // file name in the URL
    static bool IsSuccessWWWObject(const WWWObject& download) { return download.www.succeeded(); }

    // Cancels the running download and the first waiting one with this key. Their callbacks are not called.
    void StopWWW(const std::string& key);
    void StopAllLoadWWW();

    void update() override;

private:
    void startNext();

    std::deque<WWWObject> m_vIdleList;
    WWWObject m_loading;
    engine::HttpJob m_job;              // of m_loading
    std::deque<WWWObject> m_qCallback;  // finished, callback not called yet
};

}  // namespace archery
