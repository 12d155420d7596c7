#pragma once

// Brings one bundle in: from the game's shipped files, else from the cache, else from the content host.
// Reading, checking and unpacking happen beside the main thread. Whatever does not have the hash of the list
// is not used.

#include <future>

#include "assets/AssetBundle.h"
#include "engine/http/HttpService.h"

namespace archery {

class BundleFetch {
public:
    struct Order {
        std::string name;
        std::string hash;
        fs::path shippedFile;  // none when it is not to be taken from there
        std::string address;   // none when there is no host
    };
    enum class Outcome {
        Running,
        Loaded,
        Unreachable,  // worth trying again
        Refused,      // the host was reached, but did not have it
        Unusable      // it is what the list names, and no bundle for this game
    };

    explicit BundleFetch(Order order);
    BundleFetch(const BundleFetch&) = delete;

    Outcome poll();  // once a frame
    float progress() const { return m_job.progress(); }
    const std::string& error() const { return m_error; }
    std::shared_ptr<AssetBundle> takeBundle() { return std::move(m_bundle); }

private:
    struct Opened {
        std::optional<AssetBundle::Content> content;
        std::string error;
    };
    static Opened open(std::string_view archive, const std::string& name);
    static std::optional<Opened> openShipped(const Order& order);
    void askHost();
    Outcome finish(Opened opened);

    Order m_order;
    std::future<std::optional<Opened>> m_shipped;
    HttpJob m_job;
    std::shared_ptr<Opened> m_opened;  // by the job's thread
    Outcome m_outcome = Outcome::Running;
    std::string m_error;
    std::shared_ptr<AssetBundle> m_bundle;
};

}  // namespace archery
