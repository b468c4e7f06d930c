/*
 * Compares each requested GL setting with the last one sent and calls GL only when they differ. An
 * empty entry means unknown and counts as different from every value, which is how forgetting and
 * a lost context cause settings to be sent again.
 */
#include "engine/gl_state.h"

#include <GLES2/gl2.h>

#include <optional>

namespace pane::gl {
namespace {

struct {
    std::optional<unsigned> texture, program;
    std::optional<Blend> blend;
    std::optional<Scissor> scissor;
    std::optional<int> attributes;
} known;
unsigned age = 1;

/** Stores the value; true when it differs from the stored one. */
template <class T>
bool changes(std::optional<T>& place, const T& value) {
    if (place == value) return false;
    place = value;
    return true;
}

} // namespace

void useTexture(unsigned name) {
    if (changes(known.texture, name)) glBindTexture(GL_TEXTURE_2D, name);
}

void useProgram(unsigned name) {
    if (changes(known.program, name)) glUseProgram(name);
}

void useBlend(Blend blend) {
    if (!changes(known.blend, blend)) return;
    glEnable(GL_BLEND);
    glBlendFunc(blend.source, blend.destination);
}

void useScissor(const Scissor& pixels) {
    if (!changes(known.scissor, pixels)) return;
    glEnable(GL_SCISSOR_TEST);
    glScissor(pixels.x, pixels.y, pixels.width, pixels.height);
}

void useAttributes(int count) {
    constexpr int kMost = 3;
    if (!changes(known.attributes, count)) return;
    // Goes through all three, since the previous count may have been larger: from 3 to 2, array 2
    // must be disabled.
    for (int i = 0; i < kMost; ++i)
        i < count ? glEnableVertexAttribArray(i) : glDisableVertexAttribArray(i);
}

void deleteTexture(unsigned name) {
    // GL unbinds a deleted texture and may hand out its name again; if the entry stayed, binding
    // the new texture would be skipped.
    if (known.texture == name) known.texture.reset();
    glDeleteTextures(1, &name);
}

void forget() {
    known = {};
}

unsigned contextAge() {
    return age;
}

void contextWasLost() {
    ++age;
    forget();
}

} // namespace pane::gl
