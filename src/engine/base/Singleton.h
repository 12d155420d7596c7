#pragma once

// Process-wide plain objects, created on first use and kept until the process ends. Tests and an orderly exit call
// destroySingletons(), which destroys the newest first.

#include <functional>
#include <memory>
#include <mutex>

namespace engine {

void onDestroySingletons(std::function<void()> destroy);
void destroySingletons();

// Main thread only.
template <class T>
class Singleton {
public:
    static T& Instance() {
        if (!s_instance) {
            s_instance = std::make_unique<T>();
            onDestroySingletons([] { s_instance.reset(); });
        }
        return *s_instance;
    }
    static bool exists() { return s_instance != nullptr; }

private:
    inline static std::unique_ptr<T> s_instance;
};

// Instance() is thread-safe: the lock protects creating and finding the object, but not the object itself.
template <class T>
class CSingleton {
public:
    static T& Instance() {
        std::lock_guard guard(s_lock);
        if (!s_instance) {
            s_instance = std::make_unique<T>();
            onDestroySingletons([] {
                std::unique_ptr<T> last;  // destroyed after the lock is released
                std::lock_guard inner(s_lock);
                last.swap(s_instance);
            });
        }
        return *s_instance;
    }
    static bool exists() {
        std::lock_guard guard(s_lock);
        return s_instance != nullptr;
    }

private:
    inline static std::recursive_mutex s_lock;
    inline static std::unique_ptr<T> s_instance;
};

}  // namespace engine
