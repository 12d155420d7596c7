/*
 * Chooses a font and a size rate by the current language and applies them to labels. A
 * FontSizeLocal finds its label in awake(), before onEnable() registers OnLocalize(), which runs
 * at once and after each change of language. Each run computes the size from orgFontSize, not from
 * the label's present size, so repeated changes do not add up.
 */
#include "ui/texts/FontSizeManager.h"

#include <algorithm>
#include <cmath>

#include "engine/object/ComponentRegistry.h"
#include "ui/texts/LocalizeUtility.h"

namespace archery {

REGISTER_COMPONENT(FontSizeManager);
REGISTER_COMPONENT(FontSizeLocal);

template <class Data>
static const Data* ofCurrentLanguage(const std::vector<Data>& all) {
    const auto found = std::find_if(
        all.begin(), all.end(), [](const Data& data) { return data.language == Localization::Instance().language(); });
    return found == all.end() ? nullptr : &*found;
}

const FontSizeManager::FontSizeData* FontSizeManager::GetFontData() const {
    const FontSizeData* own = ofCurrentLanguage(fontSizeDatas);
    // An entry without a font counts as missing, and its rate is ignored too: font and rate come
    // from the same entry.
    if (own && own->font) return own;
    return defaultData.font ? &defaultData : nullptr;
}

void FontSizeLocal::LinkLocalize() {
    if (!m_label) m_label = object().getComponent<UILabel>();
    // Has to be read before OnLocalize() first overwrites the label's size.
    if (m_label && orgFontSize == 0) orgFontSize = static_cast<int>(m_label->fontSize);
}

void FontSizeLocal::onEnable() {
    LocalizeUtility::ObserveLocalizeEvent(this, "size", [this] { OnLocalize(); });
}

void FontSizeLocal::onDisable() {
    if (Localization::exists()) LocalizeUtility::DropLocalizeEvents(this);
}

float FontSizeLocal::GetSpecialSize() const {
    const SizeData* special = ofCurrentLanguage(specialSizeData);
    return special ? special->size : 1;
}

void FontSizeLocal::OnLocalize() {
    const auto* data = FontSizeManager::Instance() ? FontSizeManager::Instance()->GetFontData() : nullptr;
    if (!data || !m_label) return;
    // Rounds up: an orgFontSize of 25 at a rate of 0.9, with no special size, gives 22.5 and so
    // 23.
    m_label->fontSize = std::ceil(GetSpecialSize() * (data->fontSizeRate * static_cast<float>(orgFontSize)));
    m_label->font = data->font;
}

}  // namespace archery
