#pragma once

// The old localization: texts in one sheet per language, and fonts for each language, named in the built-in file
// "LocalInfo". It does not have the game's own texts, which come from LocalizeUtility.
//
//     <localinfo>
//       <Font>Title</Font>                     the labels whose objects have this name
//       <German_font>Text</German_font>        show German in the font "Font/Text"
//       <German_ScaleRev>0.9</German_ScaleRev>
//     </localinfo>

#include <map>

#include "core/MonoSingleton.h"
#include "engine/base/Signal.h"
#include "engine/localization/Format.h"
#include "engine/localization/Localization.h"
#include "engine/ui/UILabel.h"

namespace archery {

class LegacyLocalizationManager : public MonoSingleton<LegacyLocalizationManager> {
public:
    std::vector<std::shared_ptr<TextAsset>> arrLanguage;  // term sheets of one language each
    std::vector<Ref<UILabel>> arrUiFont;
    FIELDS(LegacyLocalizationManager, arrLanguage, arrUiFont)

    static LegacyLocalizationManager* Instance();  // created from its template if no scene has one

    std::string Get(const std::string& strKey) const;  // a missing text is logged
    template <class... Arguments>
    std::string Get(const std::string& strKey, const Arguments&... args) const {
        return formatText(m_texts.culture(), m_texts.text(strKey), args...);
    }
    std::vector<std::string> GetLanguageList() const { return m_texts.languages(); }
    bool OnLocalize(const std::string& strLanguage);  // saves the choice; false when there are no texts

    Signal<> OnLocalizeEnd;

    void OnAwake() override;

private:
    struct LocalData {
        std::string fontName;
        float scaleRev = 0;
    };
    struct LocalInfo {
        std::string fontName;
        std::map<std::string, LocalData> languages;
    };
    void LoadLocalInfo();
    void Localize(const std::string& strFont, const LocalData& data);

    Localization m_texts;
    std::vector<LocalInfo> m_listLocalInfo;
};

namespace LocalMgr {
template <class... Arguments>
std::string Get(const std::string& strKey, const Arguments&... args) {
    return LegacyLocalizationManager::Instance()->Get(strKey, args...);
}
}  // namespace LocalMgr

// Sets the font of all its labels to one of several, chosen by number.
class sLocalInfo : public Component {
public:
    std::vector<Ref<UILabel>> arrUiFont;
    std::vector<std::string> arrFontName;
    std::vector<float> arrFontScaleRev;
    FIELDS(sLocalInfo, arrUiFont, arrFontName, arrFontScaleRev)

    void SetLocal(int iIndex);
};

// Old font sizes by language: templates may still have them, but labels use FontSizeLocal.
struct UiLabelScaleFactor {
    std::string localName;
    int32_t FontSize = 1;
    FIELDS(UiLabelScaleFactor, localName, FontSize)
};
class UILabelScale : public Component {
public:
    std::vector<UiLabelScaleFactor> arrScaleFactor;
    inline static float ms_scaleFactor = 1;  // of the font that was set last by language
    FIELDS(UILabelScale, arrScaleFactor)
};

}  // namespace archery
