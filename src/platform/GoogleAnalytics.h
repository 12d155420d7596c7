#pragma once

// Tells the analytics service what happens in the game: each hit is one request, sent one after the other, and nobody
// looks at the answer. Only there when the settings name the service; without it events are dropped.

#include <deque>

#include "core/MonoSingleton.h"
#include "engine/base/OrderedMap.h"
#include "engine/http/HttpService.h"
#include "net/game/GameSettings.h"

namespace archery {

// --- what can be told ---

struct GALevel {  // a page
    std::string Level;
};
struct GAEvent {
    std::string Category, Action, Label;
    std::optional<int32_t> Value;
    bool NonInteraction = false;
    std::optional<GALevel> Page;
};
struct GAPurchaseItem {
    std::string Sku, ProductName, Category;
    std::string Price;  // decimal
    int32_t Quantity = 1;
};
struct GAUserTimer {
    std::string Category, Variable, Label;
    int64_t StartTime = 0, StopTime = 0;  // seconds since 1970; 0: not yet
    std::optional<GALevel> Page;
};

class GoogleAnalytics : public MonoSingleton<GoogleAnalytics> {
public:
    // Who takes events; nobody without the service.
    inline static std::function<void(const std::string& category, const std::string& action, const std::string& label)>
        Receiver;
    static void SendEvent(const std::string& category, const std::string& action, const std::string& label) {
        if (Receiver) Receiver(category, action, label);
    }
    static void SendEventPurchase(const std::string& productID, const std::string& cost);

    // False when they do not name the service.
    static bool Open(const GameSettings& settings);

    // Each waits in the queue for Dispatch. They raise an invalid_argument when something is missing.
    void Add(const GAEvent& event);
    void Add(const GALevel& level);
    void Add(const GAPurchaseItem& item);
    void Add(const GAUserTimer& timer);
    void Dispatch();

    static uint32_t Hash(std::string_view text);  // as the service's cookies have it; chance for a short text
    std::string CookieData() const;

    void OnDestroyed() override { Receiver = nullptr; }

private:
    using Params = OrderedMap<std::string, std::string>;
    void countSession();
    Params newHit(const std::string& page) const;

    std::string m_host, propertyID, defaultURL, m_deviceID;
    int64_t firstSessionStartTime = 0, lastSessionStartTime = 0, currentSessionStartTime = 0;  // seconds since 1970
    int32_t sessions = 0;
    std::deque<Params> requestQueue;
    HttpJob m_request;
};

}  // namespace archery
