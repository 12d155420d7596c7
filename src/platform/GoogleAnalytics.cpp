/*
 * Turns events, pages, purchases and timings into sets of request parameters and sends them to the
 * analytics host. Open must come first: it stores the address, counts the session and sets
 * Receiver. Each Add starts from newHit, which fills in the common parameters and the visitor's
 * cookie, and puts the result in requestQueue. Dispatch sends the front hit and is called again by
 * each answer until the queue is empty.
 */
#include "platform/GoogleAnalytics.h"

#include "core/ApplicationUtil.h"
#include "engine/base/Random.h"
#include "engine/base/SettingsStore.h"
#include "engine/http/WebAddress.h"
#include "engine/ui/UIRoot.h"

namespace archery {

using ApplicationUtil::EscapeURL;

// --- the service ---

bool GoogleAnalytics::Open(const GameSettings& settings) {
    const auto host = WebAddress::parse(settings.analytics_host);
    // Checked before Instance(), so that without a service no object is made and Receiver stays
    // empty.
    if (!host || settings.analytics_property.empty()) return false;
    GoogleAnalytics* analytics = Instance();
    analytics->m_host = host->origin();
    analytics->propertyID = settings.analytics_property;
    analytics->defaultURL = settings.analytics_domain;
    analytics->countSession();
    Receiver = [analytics](const std::string& category, const std::string& action, const std::string& label) {
        analytics->Add(GAEvent{.Category = category, .Action = action, .Label = label});
        analytics->Dispatch();
    };
    return true;
}

void GoogleAnalytics::SendEventPurchase(const std::string& productID, const std::string& cost) {
    GoogleAnalytics* analytics = Existing();
    if (!analytics) return;
    analytics->Add(GAPurchaseItem{.Sku = productID, .ProductName = productID, .Price = cost});
    analytics->Dispatch();
}

// Counts the starts of the game. The device gets a random number that is used for nothing else.
void GoogleAnalytics::countSession() {
    SettingsStore& store = engine::settings();
    const auto stored = [&store](const char* key, const std::string& first) {
        if (!store.has(key)) store.setText(key, first);
        return store.getText(key);
    };
    currentSessionStartTime = DateTime::utcNow().unixSeconds();
    const std::string now = std::to_string(currentSessionStartTime);
    firstSessionStartTime = std::atoll(stored("gaFirstSessionStartTime", now).c_str());
    // Read before the next line overwrites it. With starts at 1000, 5000 and 9000, the third one
    // gets first 1000, last 5000 and current 9000; at the very first start all three are equal.
    lastSessionStartTime = std::atoll(stored("gaLastSessionStartTime", std::to_string(firstSessionStartTime)).c_str());
    store.setText("gaLastSessionStartTime", now);
    sessions = store.getInt("gaNumSessions") + 1;
    store.setInt("gaNumSessions", sessions);
    // Two random numbers joined as text. New ones are drawn at each start, but only the first pair
    // is stored and used.
    m_deviceID = stored("gaDeviceID", std::to_string(std::random_device()()) + std::to_string(std::random_device()()));
}

uint32_t GoogleAnalytics::Hash(std::string_view text) {
    if (text.size() < 3) return static_cast<uint32_t>(randomRange(10'000'000, 99'999'999));
    uint32_t hash = 0;
    // Goes from the last character to the first. The mask keeps 22 bits, so the sum cannot
    // overflow, and the next step mixes bits 21 to 27 into the lowest seven. For "abc", "c" (99)
    // gives 1,622,115; "b" (98) makes it 105,421,090, and mixing in 50 gives 105,421,072.
    for (auto c = text.rbegin(); c != text.rend(); ++c) {
        hash = (hash & 0x3FFFFF) * 64 + static_cast<unsigned char>(*c) * 16385u;
        hash ^= hash >> 21 & 0x7F;
    }
    return hash;
}

std::string GoogleAnalytics::CookieData() const {
    // The domain's hash is taken once for both cookies, because a domain under 3 characters gives
    // another random number at each call.
    const std::string domain = std::to_string(Hash(defaultURL)), current = std::to_string(currentSessionStartTime),
                      count = std::to_string(sessions);
    // This text is already escaped, with %3D for "=" and %3B for ";", so it must not go through
    // EscapeURL again.
    return "__utma%3D" + domain + "." + std::to_string(Hash(m_deviceID)) + "." + std::to_string(firstSessionStartTime) +
           "." + std::to_string(lastSessionStartTime) + "." + current + "." + count + "%3B%2B__utmz%3D" + domain + "." +
           current + "." + count + ".1.utmcsr%3D(direct)%7Cutmccn%3D(direct)%7Cutmcmd%3D(none)%3B";
}

// --- hits ---

static std::string nameOf(const GALevel& level) {
    if (level.Level.empty()) throw std::invalid_argument("GALevel: Please Specify a Level Name");
    return EscapeURL(level.Level);
}

// Dispatch joins the values as they are. Whoever adds a parameter must therefore escape free text
// first, as the callers do for page names.
GoogleAnalytics::Params GoogleAnalytics::newHit(const std::string& page) const {
    const std::string scene = EscapeURL(world().activeScene());
    const Vec2 screen = UIRoot::screenSize();
    return {{"utmac", propertyID},
            {"utmhn", "Desktop"},
            {"utmfl", "1.0"},
            {"utmsc", "24-bit"},
            {"utmsr", std::to_string(std::lround(screen.x)) + "x" + std::to_string(std::lround(screen.y))},
            {"utmwv", "4.9.1"},
            {"utmul", "en-us"},
            {"utmcs", "ISO-8859-1"},
            {"utmcn", "1"},
            {"utmdt", scene},
            {"utmp", page.empty() ? scene : page},
            {"utmcc", CookieData()},
            {"utmn", std::to_string(randomRange(1'000'000'000, 2'000'000'000))}};
}

void GoogleAnalytics::Add(const GAEvent& event) {
    if (event.Category.empty() || event.Action.empty())
        throw std::invalid_argument("an event needs a category and an action");
    // Category "shop", action "buy", label "coins" and value 5 give "5(shop*buy*coins)(5)".
    // Without a value the last bracket pair is missing.
    std::string text = "5(" + EscapeURL(event.Category) + "*" + EscapeURL(event.Action);
    if (!event.Label.empty()) text += "*" + EscapeURL(event.Label);
    if (event.Value) text += ")(" + std::to_string(*event.Value);
    Params hit = newHit(event.Page ? nameOf(*event.Page) : "");
    hit["utmt"] = "event";
    hit["utme"] = text + ")";
    if (event.NonInteraction) hit["utmni"] = "1";
    requestQueue.push_back(std::move(hit));
}

void GoogleAnalytics::Add(const GALevel& level) {
    requestQueue.push_back(newHit(nameOf(level)));
}

void GoogleAnalytics::Add(const GAPurchaseItem& item) {
    Params hit = newHit("");
    hit["utmt"] = "item";
    hit["utmtid"] = EscapeURL("(not set)");
    hit["utmipc"] = EscapeURL(item.Sku);
    hit["utmipn"] = EscapeURL(item.ProductName);
    hit["utmipr"] = EscapeURL(item.Price);
    hit["utmiqt"] = std::to_string(item.Quantity);
    if (!item.Category.empty()) hit["utmiva"] = EscapeURL(item.Category);
    requestQueue.push_back(std::move(hit));
}

void GoogleAnalytics::Add(const GAUserTimer& timer) {
    if (timer.StartTime == 0 || timer.StopTime == 0)
        throw std::invalid_argument("To get the elapsed time please specify the start and end time");
    // Seconds become milliseconds: from 100 to 103 gives 3000. Variable "load" and category "hunt"
    // without a label then make "14(90!load*hunt*3000)(90!3000)".
    const std::string elapsed = std::to_string((timer.StopTime - timer.StartTime) * 1000);
    Params hit = newHit(timer.Page ? nameOf(*timer.Page) : "");
    hit["utmt"] = "event";
    hit["utme"] = "14(90!" + EscapeURL(timer.Variable) + "*" + EscapeURL(timer.Category) + "*" + elapsed +
                  (timer.Label.empty() ? "" : "*" + EscapeURL(timer.Label)) + ")(90!" + elapsed + ")";
    requestQueue.push_back(std::move(hit));
}

void GoogleAnalytics::Dispatch() {
    // While a request runs, the hit just waits in the queue, since the answer calls Dispatch
    // again. This keeps the hits in order.
    if (requestQueue.empty() || m_request.isRunning()) return;
    std::string address = m_host + "/__utm.gif?";
    for (const auto& [name, value] : requestQueue.front()) address += name + "=" + value + "&";
    // Removes the "&" after the last parameter.
    address.pop_back();
    // The hit leaves the queue before it is sent, so a failed request is not repeated and cannot
    // block those behind it.
    requestQueue.pop_front();
    m_request = HttpService::Instance().start({.address = address, .timeLimit = std::chrono::seconds(15)},
                                              [this](const HttpResponse&) { Dispatch(); });
}

}  // namespace archery
