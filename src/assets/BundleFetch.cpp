#include "assets/BundleFetch.h"

#include "assets/BundleCache.h"
#include "engine/base/Log.h"

namespace archery {

BundleFetch::BundleFetch(Order order) : m_order(std::move(order)) {
    if (m_order.shippedFile.empty())
        startDownload();
    else
        m_shipped = std::async(std::launch::async, &BundleFetch::openShipped, m_order);
}

BundleFetch::Opened BundleFetch::open(std::string_view archive, const std::string& name) {
    try {
        return {AssetBundle::open(archive, name), {}};
    } catch (const std::exception& error) {
        return {std::nullopt, error.what()};
    }
}

std::optional<BundleFetch::Opened> BundleFetch::openShipped(const Order& order) {
    const auto archive = readFile(order.shippedFile);
    if (archive && bundleHash(*archive) == order.hash) return open(*archive, order.name);
    log::warning("the game's own file ", order.shippedFile.string(), archive ? " is damaged" : " is missing");
    return std::nullopt;
}

void BundleFetch::startDownload() {
    const fs::path file = bundleCache::fileOf(m_order.name, m_order.hash);
    if (file.empty() || m_order.address.empty()) {
        m_outcome = Outcome::Unusable;
        m_error = file.empty() ? "the list has no hash for it" : "there is no host to ask";
        return;
    }
    m_opened = std::make_shared<Opened>();
    const auto check = [opened = m_opened, name = m_order.name, hash = m_order.hash](std::string_view archive) {
        if (bundleHash(archive) != hash) return false;
        *opened = open(archive, name);
        return opened->content.has_value();  // false: the cache drops the file
    };
    m_job = HttpService::Instance().start(
        {.address = m_order.address, .cacheFile = file, .isValid = check}, [this](const HttpResponse& answer) {
            if (answer.succeeded() || !m_opened->error.empty()) {
                finish(std::move(*m_opened));
            } else {
                m_error = answer.error;
                m_outcome = answer.isPermanentError ? Outcome::Refused : Outcome::Unreachable;
            }
        });
}

BundleFetch::Outcome BundleFetch::finish(Opened opened) {
    m_error = std::move(opened.error);
    if (!opened.content) return m_outcome = Outcome::Unusable;
    m_bundle = std::make_shared<AssetBundle>(m_order.name, std::move(*opened.content));
    return m_outcome = Outcome::Loaded;
}

BundleFetch::Outcome BundleFetch::poll() {
    if (m_shipped.valid() && m_shipped.wait_for(std::chrono::seconds(0)) == std::future_status::ready) {
        if (auto opened = m_shipped.get())
            finish(std::move(*opened));
        else
            startDownload();
    }
    return m_outcome;
}

}  // namespace archery
