#pragma once

#include "tools/pictures/gallery.h"

/** Prints what authors of layouts need to know about each picture, as a table in Markdown. */
void printTable(const Pictures& pictures);
