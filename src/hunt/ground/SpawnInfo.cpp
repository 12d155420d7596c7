/*
 * Turns a spawn point's object into answers for the hunt: its number, its courses, a position for
 * a new animal and the area where the animal wanders next. The number and the courses are read
 * from the object once and then kept. Random answers draw from the shared generator, so both sides
 * of a duel must ask the same questions in the same order.
 */
#include "hunt/ground/SpawnInfo.h"

#include <charconv>

#include "core/SharedRandom.h"
#include "engine/object/ComponentRegistry.h"

namespace archery {

REGISTER_COMPONENT(SpawnInfo).forBundles();

// "Spawn2 (1)" is number 2.
static int32_t numberIn(std::string_view name) {
    constexpr std::string_view word = "Spawn";
    name = name.substr(0, name.find('('));
    if (const auto at = name.find(word); at != std::string_view::npos) name.remove_prefix(at + word.size());
    while (name.starts_with(' ')) name.remove_prefix(1);
    // Stays 1 if no digits follow, because from_chars leaves its target alone when it fails.
    int32_t number = 1;
    std::from_chars(name.data(), name.data() + name.size(), number);
    return number;
}

int32_t SpawnInfo::SpawnIndex() {
    // 0 means that the name has not been read yet.
    if (m_SpawnIndex == 0) m_SpawnIndex = numberIn(object().name);
    return m_SpawnIndex;
}

const std::vector<Ref<CourseObject>>& SpawnInfo::ListMovePath() {
    if (!m_ListMovePath) {
        const auto found = object().getComponentsInChildren<CourseObject>();
        m_ListMovePath.emplace(found.begin(), found.end());
    }
    return *m_ListMovePath;
}

Vec3 SpawnInfo::GetPos(bool isRandom) const {
    Vec3 place = object().position();
    if (!isRandom) return place;
    // Extents are half the size: with an x extent of 5 the offset lies between -5 and 5. The
    // height stays that of the spawn point.
    const Vec3 reach = m_WalkBounds.extents;
    place.x += Utility::RandomRange(-reach.x, reach.x);
    place.z += Utility::RandomRange(-reach.z, reach.z);
    return place;
}

bool SpawnInfo::ValidCheckIdleWalkZone() const {
    return std::ranges::any_of(m_listWalkIdles, &IdleWalkBoundInfo::isValid);
}

IdleWalkBoundInfo SpawnInfo::GetStartIdleWalkZone() const {
    return {m_WalkBounds, ValidCheckIdleWalkZone() ? m_IdleWalkTime : 0};
}

IdleWalkBoundInfo SpawnInfo::GetNextIdleWalkZone(const IdleWalkBoundInfo& prevZone) const {
    const int count = static_cast<int>(m_listWalkIdles.size());
    if (count == 1 && m_listWalkIdles.front().isValid()) return m_listWalkIdles.front();
    // The limit of ten draws ends the search when no area fits. With two valid areas, one of them
    // `prevZone`, all ten draws miss about once in 1024 calls, and the animal stays where it is.
    for (int tries = 0; count > 1 && tries < 10; ++tries) {
        const IdleWalkBoundInfo& zone = m_listWalkIdles[static_cast<size_t>(Utility::RandomRange(0, count))];
        if (zone.isValid() && zone != prevZone) return zone;
    }
    return prevZone;
}

}  // namespace archery
