#pragma once

#include "tools/painting/noise.h"

double wave(double x, double y, uint32_t seed, int octaves = 3);

/** The brightness of the ground by material: around 1, and less at the joints between stones. */
namespace pattern {

/** Rows of blocks with joints; a row is `high` deep and a block about `wide` long. */
double blocks(double x, double y, double high, double wide, double joint);

double slabs(double x, double y);
double tiles(double x, double y);
/** The x of the middle of the stone that covers a point. */
double middleOfSlab(double x, double y);
double middleOfTile(double x, double y);
double planks(double x, double y);
double carpet(double x, double y);
/** The side of a cell of the samsara tower. */
constexpr double kCell = 96;
/** Its stones, which are painted in tower_floor.cpp. */
double cells(double x, double y);
double earth(double x, double y);
double grass(double x, double y);
double ripples(double x, double y);
double drifts(double x, double y);
double snow(double x, double y);
double cracked(double x, double y);
/** A wall. */
double bricks(double x, double y);

} // namespace pattern
