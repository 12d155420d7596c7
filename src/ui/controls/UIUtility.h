#pragma once

// What screens and widgets share: numbers as the player's language writes them, lengths of time, time windows on
// the server's clock, places on the screen, copies of templates. What moves is in Motion.h.

#include <string>
#include <string_view>
#include <vector>

#include "core/CommonDefine.h"
#include "engine/base/DateTime.h"
#include "engine/localization/Format.h"
#include "engine/object/SceneObject.h"
#include "net/game/ProtocolEnums.h"

namespace archery::UIUtility {

using namespace engine;

// --- numbers ---

// Without a format whole numbers are grouped: 1,234,567.
std::string GetNumberChange(const FormatArgument& number, std::string_view strType = {});
std::string GetPercent(const FormatArgument& number, std::string_view strType = {});
std::string NumToString(int64_t num);                                 // 999, 1.5K, 2.3M, 4B
std::string NumToString(int64_t num, int max_digit, bool use_comma);  // at most so many nines
std::string GetWeight(float weight, bool isKG);
std::string GetSortName(int index);  // names that sort as their numbers do
std::string_view GetCostIconName(ECostType type);
// How far a gauge is filled on the way to the goal; without a goal not at all.
constexpr float ShareOf(int32_t value, int32_t goal) {
    return goal > 0 ? static_cast<float>(value) / static_cast<float>(goal) : 0;
}

// --- time ---

// In the two largest units: "1d 1h".
std::string GetTimeString(TimeSpan span);
inline std::string GetTimeString(double totalSeconds) {
    return GetTimeString(TimeSpan::seconds(totalSeconds));
}

// By the server's clock; never below 0.
TimeSpan TimeUntil(DateTime end);
DateTime NextDailyReset();  // its next midnight

// -1 before, 0 within, 1 after; both ends belong to the window. Of texts -2 when one is no date.
int CheckTime(DateTime startTime, DateTime endTime, DateTime time);
int CheckTime(std::string_view startTime, std::string_view endTime, DateTime time);
// The same by the server's clock. With an end only, -1 when it has come; 999 for a text that is no date.
int CheckTimeNow(DateTime startTime, DateTime endTime);
int CheckTimeNow(DateTime endTime);
int CheckTimeNow(std::string_view szEndtime);
// Whether something may be sold now, or sold cheaper.
bool ValidSale(CommonDefine::SalePolicy policy, std::string_view startTime, std::string_view endTime);
// A window that opens every `interval` minutes for `duration` minutes: 0 open, 1 closed, -1 not begun.
int CheckIntervalTimeMin(DateTime startTime, int interval, int duration);
int CheckIntervalTimeMin(std::string_view szStartTime, int interval, int duration);

// --- places ---

// Where the hunt's camera sees a point: (0, 0) the screen's lower left corner, (1, 1) the upper right one. True
// when that is on the screen; what lies behind the camera may be, too.
bool GetPosViewportPoint(Vec3 pos, Vec3& screenPos);
// The place in the interface that lies over it.
Vec3 Get3DPostoWorldPoint(Vec3 pos);
bool Get3DPostoWorldPoint2(Vec3 pos, Vec3& uiPos, Vec3& screenPos);  // with all answers at once

// --- layout ---

// A copy of the template at the parent's origin; nothing, and no copy, when it has no T.
template <class T>
T* CreateObject(const SceneObject* baseObj, SceneObject* parent) {
    if (!baseObj || !parent) return nullptr;
    SceneObject* copy = SceneObject::instantiate(*baseObj, parent);
    copy->setLocalPosition(Vec3(0));
    copy->setLocalRotation(Quat(1, 0, 0, 0));
    copy->setLocalScale(Vec3(1));
    T* component = copy->template getComponent<T>();
    if (!component) copy->destroyNow();
    return component;
}

// Adds copies of the first one until there are so many.
template <class T>
void CopyUpTo(std::vector<Ref<T>>& list, size_t count, SceneObject* parent) {
    while (!list.empty() && list.size() < count) {
        T* copy = CreateObject<T>(&list.front()->object(), parent);
        if (!copy) return;
        list.push_back(copy);
    }
}

}  // namespace archery::UIUtility
