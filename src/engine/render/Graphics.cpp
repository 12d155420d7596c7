/*
 * Counts contexts up without resetting on loss, so that an object of a lost context never matches
 * the next one.
 */
#include "engine/render/Graphics.h"

namespace engine::graphics {

namespace {
uint32_t s_context = 0;
uint32_t s_contextsMade = 0;
}  // namespace

uint32_t context() {
    return s_context;
}
void contextCreated() {
    s_context = ++s_contextsMade;
}
void contextLost() {
    s_context = 0;
}

}  // namespace engine::graphics
