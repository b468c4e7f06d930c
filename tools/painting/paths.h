#pragma once

#include "tools/painting/canvas.h"

/** Outlines written as text: M, L, C, Q and Z with absolute coordinates, as in SVG. */
Path outline(std::string commands);

Path line(double fromX, double fromY, double toX, double toY);
Path box(double x, double y, double width, double height, double radius = 0);
/** A plaque: a rectangle with concave corners. */
Path plaque(double x, double y, double width, double height, double bite);
Path disc(double x, double y, double radius);
Path oval(double x, double y, double horizontal, double vertical);
Path star(double x, double y, double outer, double inner, int points);

enum class Weight { regular, bold };
/** Text centred on (x, y). */
Path lettering(std::string text, double x, double y, double size, Weight weight = Weight::bold);

Path both(Path first, Path second);
/** The path mirrored at the vertical line through x. */
Path mirrorImage(Path path, double x);
/** The path together with its mirror image. */
Path mirrored(Path half, double x);
/** The path scaled so that a unit is `width` wide and `height` high, with its origin at (x, y). */
Path stretched(Path path, double x, double y, double width, double height);
Path moved(Path path, double x, double y, double scale = 1, double degrees = 0);
