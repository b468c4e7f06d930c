#pragma once

#include "tools/sounds/sound.h"

/** The reverb of a large room. In a loop, the reverb of the end is heard at the beginning. */
Sound echoOfLoop(const Sound& loop);
Sound echo(const Sound& sound);
