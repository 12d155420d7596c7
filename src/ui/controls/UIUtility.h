#pragma once

// Helpers for screens and widgets: numbers and time spans in the player's language, time windows on the server's clock,
// positions on the screen, copies of templates. Animations are in Motion.h.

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
std::string RangeText(int32_t min, int32_t max, std::string_view between);  // "20~25"; one number if both are equal
std::string NumToString(int64_t num);                                       // 999, 1.5K, 2.3M, 4B
std::string NumToString(int64_t num, int max_digit, bool use_comma);        // larger numbers become max_digit nines
std::string GetWeight(float weight, bool isKG);
std::string GetSortName(int index);  // with leading zeros, so that names sort like numbers
std::string_view GetCostIconName(ECostType type);
// How far a gauge is filled: 1 at the goal, 0 without a goal.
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
DateTime NextDailyReset();  // the server's next midnight

// -1 before the time window, 0 within, 1 after. Start and end belong to the window. -2 if a text is not a date.
int CheckTime(DateTime startTime, DateTime endTime, DateTime time);
int CheckTime(std::string_view startTime, std::string_view endTime, DateTime time);
// The same for the current time on the server's clock. With an end only: 0 before it, -1 from then on, 999 if the text
// is not a date.
int CheckTimeNow(DateTime startTime, DateTime endTime);
int CheckTimeNow(DateTime endTime);
int CheckTimeNow(std::string_view szEndtime);
// Whether a sale or a discount is valid now.
bool ValidSale(CommonDefine::SalePolicy policy, std::string_view startTime, std::string_view endTime);
// A window that opens every `interval` minutes for `duration` minutes: 0 open, 1 closed, -1 not begun, 999 if the text
// is not a date.
int CheckIntervalTimeMin(DateTime startTime, int interval, int duration);
int CheckIntervalTimeMin(std::string_view szStartTime, int interval, int duration);

// --- places ---

// The position on the screen of a point in the hunt's 3D world: (0, 0) is the lower left corner, (1, 1) the upper right
// one. True when it is on the screen, which is also possible for points behind the camera.
bool GetPosViewportPoint(Vec3 pos, Vec3& screenPos);
// The place in the interface that covers a point of the 3D world.
Vec3 Get3DPostoWorldPoint(Vec3 pos);
bool Get3DPostoWorldPoint2(Vec3 pos, Vec3& uiPos, Vec3& screenPos);  // also does GetPosViewportPoint()

// --- layout ---

// Copies the template to the parent's origin and returns the copy's T. Null, and no copy, when the template has no T.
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

// Adds copies of the first entry until the list has `count` entries.
template <class T>
void CopyUpTo(std::vector<Ref<T>>& list, size_t count, SceneObject* parent) {
    while (!list.empty() && list.size() < count) {
        T* copy = CreateObject<T>(&list.front()->object(), parent);
        if (!copy) return;
        list.push_back(copy);
    }
}

}  // namespace archery::UIUtility
