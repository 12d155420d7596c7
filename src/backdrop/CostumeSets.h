/*
 * Gives the three kinds of costume sets one common interface. Each keeps a list of its own parts
 * type, while GetData offers them as pointers to PartsData, so that callers need not know the
 * kind.
 */
#pragma once

// Components of a character's model. They list the parts that costumes can change: whole garments, faces and hair.

#include "engine/base/Enum.h"
#include "engine/object/SceneObject.h"

namespace archery {

using namespace engine;

class BaseCostumeSet : public Component {
public:
    NESTED_ENUM(CostumeDataType, int32_t, Common = 0, Face, Hair)
    struct PartsData {
        // Not among the FIELDS, because the kind of set decides it: the constructor of
        // CostumeSetOf::Parts fills it in.
        CostumeDataType type = CostumeDataType::Common;
        std::vector<Ref<SceneObject>> target;
        FIELDS(PartsData, target)
    };
    // A face also names a parent for its attachments and the folder that holds their data.
    struct FaceParts : PartsData {
        Ref<SceneObject> attachBoneParent, attachDataFolder;
        FIELDS_DERIVED(FaceParts, PartsData, attachBoneParent, attachDataFolder)
    };

    virtual std::vector<const PartsData*> GetData() const { return {}; }
};

template <class PartsType, BaseCostumeSet::CostumeDataType Type>
class CostumeSetOf : public BaseCostumeSet {
public:
    struct Parts : PartsType {
        Parts() { this->type = Type; }
        FIELDS_DERIVED(Parts, PartsType)
    };
    std::vector<Parts> dataParts;
    FIELDS(CostumeSetOf, dataParts)

    std::vector<const PartsData*> GetData() const override {
        std::vector<const PartsData*> data;
        // Points into dataParts, so the result is valid only until that list changes or the
        // component goes.
        for (const Parts& parts : dataParts) data.push_back(&parts);
        return data;
    }
};
using CostumeSet = CostumeSetOf<BaseCostumeSet::PartsData, BaseCostumeSet::CostumeDataType::Common>;
using FaceCostumeSet = CostumeSetOf<BaseCostumeSet::FaceParts, BaseCostumeSet::CostumeDataType::Face>;
using HairCostumeSet = CostumeSetOf<BaseCostumeSet::PartsData, BaseCostumeSet::CostumeDataType::Hair>;

}  // namespace archery
