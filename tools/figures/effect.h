#pragma once

#include "tools/figures/film.h"

/** Paints an effect, such as light, fire or ice, by its description. The anchor is at the origin of
 *  the pictures. */
Film effectFilm(const Entry& effect);
