/*
 * Checks one animal card, built in code with only the two parts that the test reads, by setting
 * levels and card amounts and comparing what becomes visible.
 */
#include "game/player/account/AccountFixture.h"
#include "pages/cards/UIAnimalInfo.h"

namespace archery {

TEST_F(AccountFixture, AnimalCardsShowHowFarTheirNextLevelIs) {
    auto& card = *SceneObject::create("Card")->addComponent<UIAnimalInfo>();
    card.m_labelLevelCount = SceneObject::create("Count", &card.object())->addComponent<UILabel>();
    card.m_objUpgrade = SceneObject::create("Upgrade", &card.object());
    const CRefAnimal* animal = DataManager::Instance().GetAnimalRef(1001);
    struct Case {
        int32_t level, amount;
        const char* cards;  // none at the highest level
        bool isReady;
    };
    // Level 1 needs 4 cards. The 9 are not cut down to 4, and at level 2 they no longer matter.
    for (const Case& c : {Case{1, 3, "3 / 4", false}, Case{1, 9, "9 / 4", true}, Case{2, 9, nullptr, false}}) {
        card.SetAnimalInfo(animal, c.level, c.amount, false);
        EXPECT_EQ(card.m_labelLevelCount->object().activeSelf(), c.cards != nullptr) << c.amount;
        if (c.cards) {
            EXPECT_EQ(card.m_labelLevelCount->text, c.cards);
        }
        EXPECT_EQ(card.m_objUpgrade->activeSelf(), c.isReady) << c.amount;
    }
    // Without an animal the card keeps the ID of the last one.
    card.SetAnimalInfo(nullptr);
    EXPECT_EQ(card.AnimalID(), 1001);
}

}  // namespace archery
