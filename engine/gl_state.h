#pragma once

#include "engine/canvas.h"

/** A copy of the GL context's state, so that no state is set twice. Inside the engine every texture
 *  and program is bound through these functions. */
namespace pane::gl {

struct Scissor {
    int x = 0, y = 0, width = 0, height = 0;
    bool operator==(const Scissor&) const = default;
};

void useTexture(unsigned name);
void useProgram(unsigned name);
void useBlend(Blend blend);
void useScissor(const Scissor& pixels);
/** Enables the arrays of the first n vertex attributes. */
void useAttributes(int count);
void deleteTexture(unsigned name);

/** Forgets the copy: the next call of each function sets the state again. */
void forget();

/** Increases with every new context. GL names from an older context are invalid. */
unsigned contextAge();
void contextWasLost();

} // namespace pane::gl
