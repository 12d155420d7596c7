#pragma once

// Base of everything that a panel draws. Its looks are plain fields: set them, and the panel notices before it draws.

#include <bit>
#include <functional>
#include <string>

#include "engine/ui/UIRect.h"

namespace engine {

class UIPanel;

class UIWidget : public UIRect {
public:
    Color color;
    int depth = 0;
    float width = 100;
    float height = 100;
    UIPivot pivot = UIPivot::Center;
    FIELDS_DERIVED(UIWidget, UIRect, color, depth, width, height, pivot)

    // Multiplied into the colour; set by buttons and others to shade the widgets that they contain.
    Color tint;

    ~UIWidget() override;
    void onEnable() override;
    void onDisable() override;
    void onParentChanged() override { joinPanel(); }

    float alpha() const { return color.a; }

    void setArea(const Rect& area) override;
    Rect localRect() const override;
    UIPanel* panel() const { return m_panel.get(); }

    // Resizes the widget to its picture's own size.
    virtual void MakePixelPerfect() {}

protected:
    friend class UIPanel;

    // A hash that changes whenever the widget would be drawn differently.
    virtual uint64_t appearanceHash() const = 0;
    virtual void fill(UICanvas& canvas) = 0;
    virtual TexturePointer picture() const { return nullptr; }  // null for text
    virtual TexturePointer mask() const { return nullptr; }

private:
    void joinPanel();
    bool refresh(const UIPanel& panel);  // true when its vertices changed

    Ref<UIPanel> m_panel;
    int m_panelIndex = -1;
    int m_drawnDepth = 0;
    uint32_t m_placeVersion = 0;
    uint64_t m_drawnHash = 0;
    Transform2D m_place;
    bool m_isStretching = false;  // its scale or rotation has changed since the last frame
    std::vector<QuadVertex> m_vertices;
};

// Hashes all FIELDS of a widget that affect its looks into one number. Its position and anchors do not.
class UIAppearanceHash {
public:
    template <class Widget>
    static uint64_t of(const Widget& widget) {
        UIAppearanceHash hash;
        hash.add(widget.tint);
        Widget::eachField([&]<class Value, class Owner>(std::string_view, Value Owner::*member) {
            if constexpr (!std::is_same_v<Owner, UIRect>) hash.add(widget.*member);
        });
        return hash.m_mixed;
    }

    template <class... Values>
    static uint64_t ofValues(const Values&... values) {
        UIAppearanceHash hash;
        (hash.add(values), ...);
        return hash.m_mixed;
    }

private:
    void mix(uint64_t bits) {
        m_mixed = (m_mixed ^ bits) * 0x9E3779B97F4A7C15ull;
        m_mixed ^= m_mixed >> 32;
    }
    void add(float value) { mix(std::bit_cast<uint32_t>(value)); }
    void add(const std::string& text) { mix(std::hash<std::string>()(text)); }
    void add(const Color& c) { add(Vec4(c.r, c.g, c.b, c.a)); }
    void add(const Rect& r) { add(Vec4(r.x, r.y, r.width, r.height)); }
    void add(const Vec2& v) { mix(std::bit_cast<uint64_t>(v)); }
    void add(const Vec4& v) {
        add(Vec2(v.x, v.y));
        add(Vec2(v.z, v.w));
    }
    template <class T>
    void add(const std::shared_ptr<T>& asset) {
        mix(reinterpret_cast<uintptr_t>(asset.get()));
    }
    template <class T>
    requires(std::is_integral_v<T> || std::is_enum_v<T>) void add(T value) { mix(static_cast<uint64_t>(value)); }

    uint64_t m_mixed = 0;
};

}  // namespace engine
