#pragma once

#include "tools/sounds/sound.h"

/** What a large, soft room answers to a sound. A loop hears the end of its last round. */
Sound echoOfLoop(const Sound& loop);
Sound echo(const Sound& sound);
