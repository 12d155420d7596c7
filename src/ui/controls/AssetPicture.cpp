/*
 * Asks a source for a picture by name and puts it into the widget when the answer comes, provided
 * that name is still the latest one asked for.
 */
#include "ui/controls/AssetPicture.h"

namespace archery {

void AssetPicture::Show(const Ref<UITexture>& widget, const std::string& name, const Source& source) {
    m_name = name;
    // m_name is already replaced here, so even a call without a name makes answers to earlier
    // requests be ignored.
    if (!widget || name.empty()) return;
    source(name, {this, "picture", [this, widget](bool, const std::string& given, AssetEnum, const AssetObject& icon) {
                      // If "a" and then "b" are requested, m_name is "b", and an "a" that arrives
                      // late is dropped. The widget is tested again because it may be gone by
                      // then.
                      if (icon && widget && given == m_name) widget->mainTexture = icon.as<Texture>();
                  }});
}

}  // namespace archery
