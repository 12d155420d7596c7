/*
 * Holds the old texts and switches them, together with the fonts of the labels in arrUiFont, to
 * one language. OnAwake() loads the font table and the sheets before it chooses a language,
 * because OnLocalize() draws on both. A change sets the texts, then the fonts, then tells the
 * listeners, so they find both in place. sLocalInfo works without the manager and shares only
 * setFont() with it.
 */
#include "ui/texts/LegacyLocalizationManager.h"

#include <boost/property_tree/xml_parser.hpp>
#include <sstream>

#include "assets/ResourceManager.h"
#include "engine/base/Log.h"
#include "engine/base/SettingsStore.h"
#include "engine/object/ComponentRegistry.h"
#include "platform/Device.h"

namespace archery {

REGISTER_COMPONENT(LegacyLocalizationManager);
REGISTER_COMPONENT(sLocalInfo);
REGISTER_COMPONENT(UILabelScale);

static constexpr const char* LanguageSetting = "legacylanguage";

// A font that cannot be loaded leaves the label and the shared scale factor as they were.
static void setFont(UILabel& label, const std::string& fontName, float scale) {
    const auto font = resources().load<Font>("Font/" + fontName);
    if (!font) return;
    label.font = font;
    UILabelScale::ms_scaleFactor = scale;
}

LegacyLocalizationManager* LegacyLocalizationManager::Instance() {
    // A manager that already exists wins over the template.
    if (!Existing())
        if (const AssetObject original = ResourceManager::Load("LegacyLocalizationManager", true); original.object)
            SceneObject::instantiate(*original.object)->setActive(true);
    return SceneSingleton::Instance();
}

void LegacyLocalizationManager::OnAwake() {
    LoadLocalInfo();
    for (const auto& sheet : arrLanguage)
        if (sheet) m_texts.import(sheet->name, sheet->bytes);
    const std::string_view ofDevice = Culture::ofCode(Device::LanguageCode()).language;
    // The device's language is only the default for a missing setting. If the language has no
    // texts, English is tried, and when that works it is saved as the choice.
    if (!OnLocalize(settings().getText(LanguageSetting, std::string(ofDevice)))) OnLocalize("English");
}

void LegacyLocalizationManager::LoadLocalInfo() {
    const auto description = resources().load<TextAsset>("LocalInfo");
    if (!description) return;
    boost::property_tree::ptree tree;
    try {
        std::istringstream text(description->bytes);
        read_xml(text, tree);
    } catch (const boost::property_tree::xml_parser_error& error) {
        // The tree is parsed in full before any entry is added, so a syntax error means no font
        // changes at all, while the texts still work.
        return log::error("LocalInfo, line ", error.line(), ": ", error.message());
    }
    for (const auto& [tag, element] : tree) {
        if (tag != "localinfo") continue;
        LocalInfo info{element.get("Font", ""), {}};
        // OnLocalize() looks up its language under these exact names. A language without tags
        // still gets an entry, with an empty font name and a scale of 0.
        for (const std::string language : {"English", "French", "Spanish", "Portuguese", "Italian", "Russian",
                                           "Japanese", "Chinese", "Turkish", "German", "Korean"})
            info.languages[language] = {element.get(language + "_font", ""), element.get(language + "_ScaleRev", 0.0f)};
        m_listLocalInfo.push_back(std::move(info));
    }
}

bool LegacyLocalizationManager::OnLocalize(const std::string& strLanguage) {
    // Returns before fonts, listeners or the saved setting are touched.
    if (!m_texts.setLanguage(strLanguage)) return false;
    for (const LocalInfo& info : m_listLocalInfo)
        if (const auto data = info.languages.find(strLanguage); data != info.languages.end())
            Localize(info.fontName, data->second);
    OnLocalizeEnd();
    settings().setText(LanguageSetting, strLanguage);
    return true;
}

void LegacyLocalizationManager::Localize(const std::string& strFont, const LocalData& data) {
    // Labels are matched by the name of their object, so one entry can serve several of them.
    for (const auto& label : arrUiFont)
        if (label && label->object().name == strFont) setFont(*label, data.fontName, data.scaleRev);
}

std::string LegacyLocalizationManager::Get(const std::string& strKey) const {
    std::string text = m_texts.text(strKey);
    // A term whose text is empty is logged as well.
    if (text.empty()) log::warning("there is no text for ", strKey);
    return text;
}

void sLocalInfo::SetLocal(int iIndex) {
    const auto index = static_cast<size_t>(iIndex);
    // The number must fit both lists: with three fonts and two scales, only 0 and 1 have an
    // effect.
    if (iIndex < 0 || index >= std::min(arrFontName.size(), arrFontScaleRev.size())) return;
    for (const auto& label : arrUiFont)
        if (label) setFont(*label, arrFontName[index], arrFontScaleRev[index]);
}

}  // namespace archery
