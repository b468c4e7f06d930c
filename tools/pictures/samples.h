#pragma once

#include "tools/pictures/gallery.h"

/** Paints sample screens that show how the pictures look together. They are not in the package. */
void saveSamples(const Pictures& pictures, const std::string& folder);
