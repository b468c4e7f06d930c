#pragma once

#include "tools/figures/film.h"

/** Paints a burst of light, fire, ice and so on that a text describes. Its anchor is where the
 *  pictures' 0,0 is. */
Film effectFilm(const Entry& effect);
