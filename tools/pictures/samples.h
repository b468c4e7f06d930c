#pragma once

#include "tools/pictures/gallery.h"

/** Paints screens as layouts compose them, to judge the kit by; they are no part of the package. */
void saveSamples(const Pictures& pictures, const std::string& folder);
