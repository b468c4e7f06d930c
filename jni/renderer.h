#pragma once

/** Starts the game on a surface of that size; its GL context must be current. Further calls mean
 *  that the context was lost and created again. False when the game can't start. */
bool initRenderer(int width, int height);
