#pragma once

// Sends events of the game to an analytics service. Each hit is one request; they are sent one after the other and the
// answers are ignored. If the settings name no service, events are dropped.

#include <deque>

#include "core/MonoSingleton.h"
#include "engine/base/OrderedMap.h"
#include "engine/http/HttpService.h"
#include "net/game/GameSettings.h"

namespace archery {

// --- kinds of hits ---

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
    // Receives the events; empty without a service.
    inline static std::function<void(const std::string& category, const std::string& action, const std::string& label)>
        Receiver;
    static void SendEvent(const std::string& category, const std::string& action, const std::string& label) {
        if (Receiver) Receiver(category, action, label);
    }
    static void SendEventPurchase(const std::string& productID, const std::string& cost);

    // Starts the service. Returns false if the settings do not name one.
    static bool Open(const GameSettings& settings);

    // Adds a hit to the queue, which Dispatch() sends. Throws std::invalid_argument if a value is missing.
    void Add(const GAEvent& event);
    void Add(const GALevel& level);
    void Add(const GAPurchaseItem& item);
    void Add(const GAUserTimer& timer);
    void Dispatch();

    static uint32_t Hash(std::string_view text);  // as in the service's cookies; random for texts under 3 characters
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
