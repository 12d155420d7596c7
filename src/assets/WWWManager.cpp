/*
 * Moves each download through three places: m_vIdleList while it waits, m_loading while its job
 * runs, and m_qCallback until its callback is called. Each update first delivers one finished
 * download and then starts the next one if no job is running. Pictures are checked, decoded and
 * shrunk before they are delivered.
 */
#include "assets/WWWManager.h"

#include <algorithm>

#include "engine/http/WebAddress.h"

namespace archery {

void WWWManager::LoadWWWAsync(DownLoadTypes type, const std::string& address, CallbackLoadComplete callback) {
    m_vIdleList.push_back({type, address, MakePrivateKey(address), std::move(callback)});
}

std::string WWWManager::MakePrivateKey(const std::string& address) {
    const auto parts = WebAddress::parse(address);
    return parts ? parts->fileName() : address;
}

void WWWManager::StopWWW(const std::string& key) {
    // The key of m_loading counts only while the job runs, because a finished download has been
    // moved out of it. One that already waits in m_qCallback still gets its callback.
    if (m_job.isRunning() && m_loading.privateKey == key) m_job.cancel();
    const auto waiting = std::find_if(m_vIdleList.begin(), m_vIdleList.end(),
                                      [&](const WWWObject& download) { return download.privateKey == key; });
    if (waiting != m_vIdleList.end()) m_vIdleList.erase(waiting);
}

void WWWManager::StopAllLoadWWW() {
    m_job.cancel();
    m_vIdleList.clear();
    m_qCallback.clear();
}

void WWWManager::update() {
    if (!m_qCallback.empty()) {
        // Taken out of the queue before the call, so that the callback may request or stop
        // downloads, even all of them, while it still reads this object.
        const WWWObject finished = std::move(m_qCallback.front());
        m_qCallback.pop_front();
        if (finished.onCallback) finished.onCallback(finished);
    }
    if (!m_job.isRunning() && !m_vIdleList.empty()) startNext();
}

void WWWManager::startNext() {
    m_loading = std::move(m_vIdleList.front());
    m_vIdleList.pop_front();
    constexpr int LargestSide = 1024, LargestShown = 256;
    HttpRequest request{.address = m_loading.wwwPath, .timeLimit = std::chrono::seconds(30), .sizeLimit = 1u << 20};
    // Shared by the check, which fills it, and the completion, which takes it. It stays null when
    // the check rejects the bytes.
    const auto picture = std::make_shared<TexturePointer>();
    if (m_loading.downdloadType == DownLoadTypes::Texture) {
        request.isValid = [picture](std::string_view bytes) {  // decoded on the background thread
            // The size is measured before decoding, so that a small file that claims huge sides
            // costs no memory for its pixels.
            const auto size = Image::measure(bytes, "a downloaded picture");
            if (!size || std::max(size->width, size->height) > LargestSide) return false;
            auto decoded = Image::decode(bytes, "a downloaded picture");
            if (!decoded) return false;
            while (std::max(decoded->width, decoded->height) > LargestShown) *decoded = halved(*decoded);
            *picture = std::make_shared<Texture>(std::move(*decoded));
            return true;
        };
    }
    m_job = HttpService::Instance().start(std::move(request), [this, picture](HttpResponse answer) {
        m_loading.www = std::move(answer);
        m_loading.Texture = std::move(*picture);
        m_qCallback.push_back(std::move(m_loading));
    });
}

}  // namespace archery
