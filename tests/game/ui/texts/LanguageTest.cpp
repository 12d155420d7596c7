/*
 * Switches the language through a popup, through the localization singleton and through the legacy
 * manager, and checks what then arrives in labels, fonts and stored settings. Localization, the
 * font sizes and the glyph atlas are shared through Instance(), so a change reaches labels that
 * were built before it. The legacy test instead swaps the fixture's resource folder for one it
 * writes itself, which has to happen before its manager is first asked for.
 */
#include "engine/base/SettingsStore.h"
#include "engine/object/ObjectDocument.h"
#include "engine/render/GlyphAtlas.h"
#include "game/ui/InterfaceFixture.h"
#include "ui/controls/UIUtility.h"
#include "ui/panels/UIPopupChangeLanguage.h"
#include "ui/texts/FontBugFix.h"
#include "ui/texts/FontSizeManager.h"
#include "ui/texts/LegacyLocalizationManager.h"
#include "ui/texts/LocalizeUtility.h"

using namespace archery;

TEST_F(InterfaceTest, PickedLanguageReachesOpenScreensAndIsRemembered) {
    // The header cell has blanks around French, yet the row expected below reads "French" with
    // single spaces. The third column must not turn up as a fifth language.
    Localization::Instance().import("notes", "Key, French ,비고\nFrench,Français,x\n");
    SceneObject* list = resources().load<ObjectDocument>("UI/Common/ChangeLanguage")->build(factory->m_tfParent.get());
    auto* languages = list->getComponent<UIPopupChangeLanguage>();
    UILabel* amount = SceneObject::create("amount")->addComponent<UILabel>();
    // This label belongs to no popup and stands for a screen that is already open. Its text comes
    // from code, so only a new call of the observer can turn it into the German "1.234".
    LocalizeUtility::ObserveLocalizeEvent(amount, "amount", [&] { amount->text = UIUtility::GetNumberChange(1234); });

    int oks = 0;
    for (int pass = 0; pass < 2; ++pass) {  // the rows are used again
        languages->SetActive(true);
        // Each pass hands over its own callback, which must replace the earlier one. If both
        // stayed registered, the second pass would count twice and oks would end at 3.
        languages->SetLanguagePopup([&] { ++oks; });
        run(0.1);
        std::string names;
        for (auto* slot : languages->m_Grid->object().getComponentsInChildren<UIPopupChangeLanguageSlot>())
            names += slot->m_labelLanguage->text + (slot->m_objOn->activeSelf() ? "! " : " ");
        EXPECT_EQ(names, pass == 0 ? "English! 한국어 Deutsch French " : "English 한국어 Deutsch! French ");
        // Slot numbers start at 0, so this is Deutsch. The setting is checked before OK is tapped,
        // because the tap on the row already stores the choice.
        tap(languages->m_Grid->object().find("Slot[2]/Off"));
        EXPECT_EQ(amount->text, "1.234");
        EXPECT_EQ(settings().getText("language"), "German");
        tap(languages->m_btnOk.get());
        languages->SetActive(false);
    }
    EXPECT_EQ(oks, 2);
    EXPECT_TRUE(UIPopupChangeLanguage::IsDescription(""));
    settings().remove("language");
}

TEST_F(InterfaceTest, LabelsTakeTheSizeOfTheLanguage) {
    auto* sizes = FontSizeManager::Instance();
    const auto font = resources().load<Font>("Font/Text");
    // German is listed twice and the first entry must win: 30 * 1.1 * 0.9 = 29.7, whereas the
    // factor 9 would give 243. The Korean entry has no font and must count as no data at all.
    sizes->fontSizeDatas = {{"German", 1.1f, font}, {"German", 9, font}, {"Korean", 2, nullptr}};
    SceneObject* object = SceneObject::create("label");
    // The object sleeps while it is put together, so that the special sizes and the label's own
    // size are in place when the components wake.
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
    // Korean now falls back to the default, 30 * 1.5 = 45. Its own entry without a font would have
    // given 60, and the German special size must not linger.
    sizes->defaultData = {"", 1.5f, font};
    Localization::Instance().setLanguage("Korean");
    EXPECT_EQ(label->fontSize, 45);
}

TEST_F(InterfaceTest, TheGlyphAtlasGrowsInAdvanceForLargeFonts) {
    const TexturePointer& atlas = GlyphAtlas::Instance().texture();
    // Without this precondition the last check could pass on an atlas that was large from the
    // start. The null among the big fonts below must be skipped.
    ASSERT_LT(atlas->height(), 400);
    SceneObject::create("fonts")->addComponent<FontBugFix>()->bigFonts = {nullptr, resources().load<Font>("Font/Text")};
    run(0.1);
    EXPECT_GT(atlas->height(), 400);
}

TEST_F(InterfaceTest, OlderScenesBringTextsAndFontsOfTheirOwn) {
    const fs::path folder = fs::path(BINARY_DIR) / "legacy_language";
    fs::remove_all(folder);
    fs::create_directories(folder);
    // The link target has to be absolute, since a relative one would be resolved from the new
    // folder.
    fs::create_symlink(fs::absolute(resources().folder() / "Font"), folder / "Font");
    writeFile(folder / "English.csv", "Key,English\nHits,{0} hits\n");
    writeFile(folder / "German.csv", "Key,German\nHits,{0} Treffer\n");
    writeFile(folder / "LocalInfo.txt", R"(<localinfo><Font>Title</Font><English_font>Title</English_font>
        <German_font>TextBold</German_font><German_ScaleRev>0.9</German_ScaleRev></localinfo>
        <localinfo><Font>Nobody</Font><German_font>Korean</German_font></localinfo>)");
    writeFile(folder / "LegacyLocalizationManager.obj.json", R"({"format": 1, "components": [
        {"type": "LegacyLocalizationManager", "data": {"arrLanguage": ["res:English", "res:German"],
            "arrUiFont": ["#Title", "#Text"]}}], "children": [
        {"name": "Title", "components": [{"type": "UILabel"}]}, {"name": "Text", "components": [{"type": "UILabel"}]}]})");
    resources().clear();
    resources().setFolder(folder);
    // The stored language must be there before the first Instance() call, which builds the manager
    // and applies it.
    settings().setText("legacylanguage", "German");

    LegacyLocalizationManager& manager = *LegacyLocalizationManager::Instance();
    const auto look = [&] {
        const auto* title = manager.arrUiFont.at(0).get();
        return LocalMgr::Get("Hits", 3) + (title->font ? " in " + title->font->name : "");
    };
    EXPECT_EQ(look(), "3 Treffer in Font/TextBold");
    EXPECT_EQ(UILabelScale::ms_scaleFactor, 0.9f);
    // No localinfo entry names the label "Text", so it keeps having no font.
    EXPECT_FALSE(manager.arrUiFont.at(1)->font);
    EXPECT_FALSE(manager.OnLocalize("French"));
    EXPECT_TRUE(manager.OnLocalize("English"));
    EXPECT_EQ(look(), "3 hits in Font/Title");
    EXPECT_EQ(settings().getText("legacylanguage"), "English");
    EXPECT_EQ(Localization::Instance().text("Hits"), "") << "the game's own texts are separate";

    auto* fonts = manager.object().addComponent<sLocalInfo>();
    fonts->arrUiFont = manager.arrUiFont;
    fonts->arrFontName = {"Title", "Korean"};
    fonts->arrFontScaleRev = {1, 0.8f};
    // The last number, -1, is no index into the lists, so the Korean font set before it must
    // survive.
    for (const int number : {1, 2, -1}) fonts->SetLocal(number);
    EXPECT_EQ(manager.arrUiFont.at(1)->font->name, "Font/Korean");
    // The factor is static and would otherwise go on scaling labels after this test.
    UILabelScale::ms_scaleFactor = 1;
    settings().remove("legacylanguage");
}
