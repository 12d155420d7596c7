#pragma once

// Small functions that every subsystem uses.

#include <functional>
#include <string>
#include <string_view>

#include "engine/animation/Animation.h"
#include "engine/localization/Format.h"
#include "engine/localization/Localization.h"
#include "engine/object/Routine.h"

namespace archery::Utility {

using namespace engine;

// --- texts ---

// "{0}" placeholders; any failure gives an empty text. The second form writes numbers as the readers
// of the chosen language do.
template <class... Values>
std::string SafeStringFormat(std::string_view msg, const Values&... values) {
    return formatText(Culture{}, msg, values...);
}
template <class... Values>
std::string SafeStringFormatCulture(std::string_view msg, const Values&... values) {
    return formatText(Localization::Instance().culture(), msg, values...);
}

// Hides a text from a casual look, and shows it again when applied twice. It protects nothing.
std::u16string XOR_EncryptDecrypt(std::u16string text, uint32_t key);

// --- callbacks ---

template <class... Wanted, class... Given>
void SafeInvoke(const std::function<void(Wanted...)>& callback, Given&&... arguments) {
    if (callback) callback(std::forward<Given>(arguments)...);
}

// --- objects ---

// A new panel from its template, switched off; none when there is no such template.
SceneObject* InstantiatePanel(const std::string& path, SceneObject* parent, Vec3 pos);

bool HasClip(const Animation* animation, std::string_view clip);

// Plays one clip in real time, whatever the game's speed. Each event of the clip is called once, also
// when it loops. An end time above 0 stops it after so many seconds. The callback comes a frame after
// the end, or at once when there is nothing to play.
Routine AnimationPlay(Ref<Animation> animation, std::string clipName, std::function<void()> onComplete = nullptr,
                      float endTime = 0, float speed = 1);

// --- geometry, in degrees ---

bool V3Equal(Vec3 a, Vec3 b);
// From one direction to another, clockwise seen from above, from 0 up to 360.
float CalculateAngle(Vec3 fwd, Vec3 targetDir);
// The turn equal to `to` that lies nearest to `from`.
float ClosestRot(float from, float to);
Vec3 ClosestRot(Vec3 from, Vec3 to);

// Holds a turn between two limits on either side of straight ahead; above 180 it counts as one to the other side.
float ClampRot(float degrees, float min, float max);

// From min to max, on either side of zero if asked for.
float GetRandomDonut(float min, float max, bool isMinusInclude);

// --- the app ---

inline bool IsApplicationQuit = false;  // the player has confirmed it
void OnAppQuit();
// Hands a text to the player's mail program, which knows everybody to share it with.
void Share(std::string_view subject, std::string_view text);

}  // namespace archery::Utility
