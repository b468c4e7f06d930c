#pragma once

#include "engine/canvas.h"

/** What the GL context is believed to be set to, so that nothing is set twice. Everybody who binds
 *  a texture or a program inside the engine does it here. */
namespace pane::gl {

struct Scissor {
    int x = 0, y = 0, width = 0, height = 0;
    bool operator==(const Scissor&) const = default;
};

void useTexture(unsigned name);
void useProgram(unsigned name);
void useBlend(Blend blend);
void useScissor(const Scissor& pixels);
/** The first n vertex attributes are fed from arrays. */
void useAttributes(int count);
void deleteTexture(unsigned name);

/** The next use of anything sets it again. */
void forget();

/** Grows with every new context: names from an older one mean nothing now. */
unsigned contextAge();
void contextWasLost();

} // namespace pane::gl
