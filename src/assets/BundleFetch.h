#pragma once

// Loads one bundle: from the shipped files, else from the cache, else from the content host. Reading, checking and
// unpacking run on other threads. A file is used only if it has the hash from the bundle list.

#include <future>

#include "assets/AssetBundle.h"
#include "engine/http/HttpService.h"

namespace archery {

class BundleFetch {
public:
    struct Order {
        std::string name;
        std::string hash;
        fs::path shippedFile;  // empty: do not use the shipped files
        std::string address;   // empty: there is no host
    };
    enum class Outcome {
        Running,
        Loaded,
        Unreachable,  // worth trying again
        Refused,      // the host was reached, but did not have it
        Unusable      // not a valid bundle, or no place to load it from
    };

    explicit BundleFetch(Order order);
    BundleFetch(const BundleFetch&) = delete;

    Outcome poll();  // call it every frame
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
    void startDownload();
    Outcome finish(Opened opened);

    Order m_order;
    std::future<std::optional<Opened>> m_shipped;
    HttpJob m_job;
    std::shared_ptr<Opened> m_opened;  // written by the job's thread
    Outcome m_outcome = Outcome::Running;
    std::string m_error;
    std::shared_ptr<AssetBundle> m_bundle;
};

}  // namespace archery
