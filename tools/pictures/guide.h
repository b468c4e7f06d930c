#pragma once

#include "tools/pictures/gallery.h"

/** Prints what authors of layouts need to know about the pictures, as Markdown. */
void printGuide(const Pictures& pictures);
