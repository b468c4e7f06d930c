#pragma once

/** The start: there is a surface of this size to draw on, and its GL context is current. A further
 *  call tells that the context was lost and made anew. False when the game can't start. */
bool initRenderer(int width, int height);
