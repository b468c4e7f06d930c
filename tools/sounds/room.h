#pragma once

#include "tools/sounds/sound.h"

/** The reverb of a large room. In a loop, the end of a round is still heard at the next beginning.
 */
Sound echoOfLoop(const Sound& loop);
Sound echo(const Sound& sound);
