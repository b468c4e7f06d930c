#pragma once

#include "tools/pictures/gallery.h"

/** Prints a Markdown table of all pictures, with the data that authors of layouts need. */
void printTable(const Pictures& pictures);
