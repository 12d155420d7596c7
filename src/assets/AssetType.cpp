/*
 * Sorts asset purposes into kinds of content with a single switch. Whatever has no case of its
 * own, such as a newly added AssetEnum value, counts as Object.
 */
#include "assets/AssetType.h"

namespace archery {

AssetType::Kind AssetType::GetType(AssetEnum type) {
    switch (type) {
        case AssetEnum::Map:
            return Kind::Scene;
        case AssetEnum::MapTex:
        case AssetEnum::MapIcon:
        case AssetEnum::AnimalTex:
        case AssetEnum::AnimalIcon:
        case AssetEnum::EventQuestBanner:
            return Kind::Texture;
        case AssetEnum::MapAmbientSnd:
            return Kind::Sound;
        default:
            return Kind::Object;
    }
}

}  // namespace archery
