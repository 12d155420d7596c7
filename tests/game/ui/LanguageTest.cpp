/*
 * Follows a change of language to the places it has to reach: a label that is already open, the
 * stored settings, and the font and size of labels. One test picks the language in the popup as a
 * player would, the other sets it directly. Both begin in English.
 */
#include "engine/base/SettingsStore.h"
#include "engine/object/ObjectDocument.h"
#include "game/ui/InterfaceFixture.h"
#include "ui/FontSizeManager.h"
#include "ui/LocalizeUtility.h"
#include "ui/UIPopupChangeLanguage.h"
#include "ui/UIUtility.h"

using namespace archery;

TEST_F(InterfaceTest, PickedLanguageReachesOpenScreensAndIsRemembered) {
    // The blanks around French must be trimmed, and the last column is no language and must not
    // appear among the rows.
    Localization::Instance().import("notes", "Key, French ,비고\nFrench,Français,x\n");
    SceneObject* list = resources().load<ObjectDocument>("UI/Common/ChangeLanguage")->build(factory->m_tfParent.get());
    auto* languages = list->getComponent<UIPopupChangeLanguage>();
    UILabel* amount = SceneObject::create("amount")->addComponent<UILabel>();
    // The callback has to run again when the language changes, since 1234 is written with a comma
    // in English and with a point in German.
    LocalizeUtility::ObserveLocalizeEvent(amount, "amount", [&] { amount->text = UIUtility::GetNumberChange(1234); });

    int oks = 0;
    for (int pass = 0; pass < 2; ++pass) {  // the rows are used again
        languages->SetActive(true);
        languages->SetLanguagePopup([&] { ++oks; });
        run(0.1);
        std::string names;
        for (auto* slot : languages->m_Grid->object().getComponentsInChildren<UIPopupChangeLanguageSlot>())
            names += slot->m_labelLanguage->text + (slot->m_objOn->activeSelf() ? "! " : " ");
        EXPECT_EQ(names, pass == 0 ? "English! 한국어 Deutsch French " : "English 한국어 Deutsch! French ");
        // Slots count from 0, so this is Deutsch. In the second pass it is already chosen, and
        // picking it again must leave everything as it is.
        tap(languages->m_Grid->object().find("Slot[2]/Off"));
        EXPECT_EQ(amount->text, "1.234");
        EXPECT_EQ(settings().getText("language"), "German");
        tap(languages->m_btnOk.get());
        languages->SetActive(false);
    }
    EXPECT_EQ(oks, 2);
    EXPECT_TRUE(UIPopupChangeLanguage::IsDescription(""));
    // A stored choice could otherwise set the language of later tests.
    settings().remove("language");
}

TEST_F(InterfaceTest, LabelsTakeTheSizeOfTheLanguage) {
    auto* sizes = FontSizeManager::Instance();
    const auto font = resources().load<Font>("Font/Text");
    // The first German entry counts: 30 x 1.1 x 0.9 = 29.7, while the second would give 243. The
    // Korean entry has no font and is passed over for the default, so the size becomes 30 x 1.5 =
    // 45 and not 60.
    sizes->fontSizeDatas = {{"German", 1.1f, font}, {"German", 9, font}, {"Korean", 2, nullptr}};
    SceneObject* object = SceneObject::create("label");
    object->setActive(false);
    auto* label = object->addComponent<UILabel>();
    label->fontSize = 30;
    object->addComponent<FontSizeLocal>()->specialSizeData = {{"German", 0.9f}};
    object->setActive(true);
    EXPECT_EQ(label->fontSize, 30);
    EXPECT_EQ(label->font, nullptr) << "no data for English and no default";
    Localization::Instance().setLanguage("German");
    EXPECT_EQ(label->fontSize, 30) << "29.7 rounded up";
    EXPECT_EQ(label->font, font);
    sizes->defaultData = {"", 1.5f, font};
    Localization::Instance().setLanguage("Korean");
    EXPECT_EQ(label->fontSize, 45);
}
