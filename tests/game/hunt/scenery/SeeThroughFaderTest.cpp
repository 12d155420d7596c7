/*
 * Checks that a model is faded on a material of its own and gets the shared one back when it is
 * opaque again.
 */
#include <gtest/gtest.h>

#include "engine/object/World.h"
#include "hunt/scenery/SeeThroughFader.h"

using namespace archery;

TEST(SeeThroughFader, GivesEachModelItsOwnMaterialBack) {
    World world;
    const auto bark = std::make_shared<Material>();
    bark->values["_BaseColor"] = Vec4(0.5f, 0.4f, 0.3f, 1);
    auto* tree = SceneObject::create("tree")->addComponent<ModelView>();
    tree->materials = {bark};
    auto* fader = SceneObject::create("fader")->addComponent<SeeThroughFader>();
    const auto frames = [&](int count) {
        for (int i = 0; i < count; ++i) world.frame(0.1);
    };

    fader->m_listProcessTarget = {tree};
    // The fade takes one second: after five frames alpha is halfway between 1 and 0.2, at 0.6. The
    // ten frames after that run past the end, where it must hold 0.2.
    fader->ProcessTrasparent(1, 1, 0.2f);
    frames(5);
    EXPECT_NEAR(fader->Find(tree)->Alpha(), 0.6f, 0.01f);
    frames(10);
    ASSERT_NE(tree->materials.front(), bark);
    EXPECT_FLOAT_EQ(tree->materials.front()->value("_BaseColor").a, 0.2f);
    EXPECT_EQ(bark->value("_BaseColor").a, 1) << "other models share this material";

    // An empty list fades the tree back in, after which the fader forgets it.
    fader->m_listProcessTarget.clear();
    fader->ProcessTrasparent(1, 1, 0.2f);
    frames(5);
    EXPECT_NEAR(fader->Find(tree)->Alpha(), 0.6f, 0.01f);
    frames(10);
    EXPECT_EQ(fader->Find(tree), nullptr);
    EXPECT_EQ(tree->materials.front(), bark);
}
