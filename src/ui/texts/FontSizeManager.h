#pragma once

// The font and text size for each language, as some scripts need larger letters to be read well. They are set in the
// scene; labels with a FontSizeLocal use them.

#include <memory>
#include <string>
#include <vector>

#include "core/MonoSingleton.h"
#include "engine/render/Font.h"
#include "engine/ui/UILabel.h"

namespace archery {

class FontSizeManager : public MonoSingleton<FontSizeManager> {
public:
    struct FontSizeData {
        std::string language;
        float fontSizeRate = 1;
        std::shared_ptr<Font> font;
        FIELDS(FontSizeData, language, fontSizeRate, font)
    };

    std::vector<FontSizeData> fontSizeDatas;  // only the first for each language is used
    FontSizeData defaultData;
    FIELDS(FontSizeManager, fontSizeDatas, defaultData)

    // For the player's language, or else the default. Null when neither has a font.
    const FontSizeData* GetFontData() const;
};

// Sets the font and size of the label on its object.
class FontSizeLocal : public Component {
public:
    struct SizeData {
        std::string language;
        float size = 1;
        FIELDS(SizeData, language, size)
    };

    int orgFontSize = 0;   // the label's designed size; 0: as it stands in the template
    Ref<UILabel> m_label;  // null: the one on the same object
    std::vector<SizeData> specialSizeData;
    FIELDS(FontSizeLocal, orgFontSize, m_label, specialSizeData)

    void OnLocalize();
    float GetSpecialSize() const;

    void awake() override { LinkLocalize(); }
    void onEnable() override;
    void onDisable() override;

private:
    void LinkLocalize();
};

}  // namespace archery
