#pragma once

// Tells whether the process has its one OpenGL ES 3.0 context. Pictures, fonts and batches are created without a
// context; they are sent to the graphics card when they are drawn.

#include <cstdint>
#include <utility>

namespace engine {

namespace graphics {

uint32_t context();  // 0 without a context; every new one gets its own number
inline bool isReady() {
    return context() != 0;
}

void contextCreated();  // called by the window
void contextLost();

}  // namespace graphics

// Owns an OpenGL object and deletes it. Once its context is lost, it counts as empty, and its user creates the object
// again.
class GpuObject {
public:
    using Free = void (*)(uint32_t name);

    GpuObject() = default;
    GpuObject(uint32_t name, Free free) : m_name(name), m_context(graphics::context()), m_free(free) {}
    GpuObject(GpuObject&& other) noexcept { *this = std::move(other); }
    GpuObject& operator=(GpuObject&& other) noexcept {
        std::swap(m_name, other.m_name);
        std::swap(m_context, other.m_context);
        std::swap(m_free, other.m_free);
        return *this;
    }
    ~GpuObject() {
        if (*this) m_free(m_name);
    }

    explicit operator bool() const { return m_context != 0 && m_context == graphics::context(); }
    uint32_t name() const { return m_name; }

private:
    uint32_t m_name = 0;
    uint32_t m_context = 0;
    Free m_free = nullptr;
};

}  // namespace engine
