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

// Replaces "{0}" placeholders; any failure gives an empty text. The second form formats numbers for the chosen
// language.
template <class... Values>
std::string SafeStringFormat(std::string_view msg, const Values&... values) {
    return formatText(Culture{}, msg, values...);
}
template <class... Values>
std::string SafeStringFormatCulture(std::string_view msg, const Values&... values) {
    return formatText(Localization::Instance().culture(), msg, values...);
}

// Obfuscates a text; applied twice, it restores the text. This is no protection.
std::u16string XOR_EncryptDecrypt(std::u16string text, uint32_t key);

// --- callbacks ---

template <class... Wanted, class... Given>
void SafeInvoke(const std::function<void(Wanted...)>& callback, Given&&... arguments) {
    if (callback) callback(std::forward<Given>(arguments)...);
}

// --- objects ---

// Creates a panel from its template, deactivated. Returns null when there is no such template.
SceneObject* InstantiatePanel(const std::string& path, SceneObject* parent, Vec3 pos);

bool HasClip(const Animation* animation, std::string_view clip);

// Plays one clip in real time, whatever the game's speed. Each event of the clip is called once, also when it loops.
// With an endTime above 0, the clip stops after that many seconds. The callback is called a frame after the end, or at
// once when there is nothing to play.
Routine AnimationPlay(Ref<Animation> animation, std::string clipName, std::function<void()> onComplete = nullptr,
                      float endTime = 0, float speed = 1);

// --- geometry, in degrees ---

bool V3Equal(Vec3 a, Vec3 b);
// The angle from `fwd` to `targetDir`, clockwise seen from above, from 0 up to 360.
float CalculateAngle(Vec3 fwd, Vec3 targetDir);
// The angle closest to `from` among `to`, `to` + 360 and `to` - 360.
float ClosestRot(float from, float to);
Vec3 ClosestRot(Vec3 from, Vec3 to);

// Limits an angle to the range from min (negative) to max. Angles above 180 count as negative ones.
float ClampRot(float degrees, float min, float max);

// A random value from min to max; with isMinusInclude, the sign is random, too.
float GetRandomDonut(float min, float max, bool isMinusInclude);

// --- the app ---

inline bool IsApplicationQuit = false;  // the player has confirmed quitting
void OnAppQuit();
// Opens a new mail with this text in the player's mail program, where the player chooses who gets it.
void Share(std::string_view subject, std::string_view text);

}  // namespace archery::Utility
