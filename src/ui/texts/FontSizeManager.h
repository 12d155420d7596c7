#pragma once

// A font and a size of its own for each language: some scripts need larger letters to be read well.
// The scene states them; labels with a FontSizeLocal follow.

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

    std::vector<FontSizeData> fontSizeDatas;  // of two for one language the first counts
    FontSizeData defaultData;
    FIELDS(FontSizeManager, fontSizeDatas, defaultData)

    // For the player's language; nothing when neither that nor the default has a font.
    const FontSizeData* GetFontData() const;
};

// Stands beside a label.
class FontSizeLocal : public Component {
public:
    struct SizeData {
        std::string language;
        float size = 1;
        FIELDS(SizeData, language, size)
    };

    int orgFontSize = 0;   // the label's designed size; 0: as it stands in the template
    Ref<UILabel> m_label;  // the one beside it when there is none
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
