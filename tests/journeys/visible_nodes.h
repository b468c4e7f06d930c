#pragma once

#include "engine/node.h"
#include "engine/sprite.h"

#include <functional>
#include <string>

// What a player can see on the screen, and where he can tap it.

using Matches = std::function<bool(pane::Node& node)>;

/** The topmost visible node in this subtree that matches. */
pane::Node* findBelow(pane::Node& node, const Matches& matches);
/** How far a player gets with a node. */
enum class Reach {
    OutOfSight, // beyond an edge of the screen or of a list
    Covered,    // by an opaque picture
    Shaded,     // seen behind a dialog
    Notice,     // part of a short notice, which takes no tap
    Disabled,
    Free, // takes a tap
};
/** The same for the whole screen, but only if a player gets at least so far with the node. */
pane::Node* findOnScreen(const Matches& matches, Reach least = Reach::Shaded);
/** Whether the node is a label that contains the text, or with `nothingElse` has just this text. */
bool says(const pane::Node& node, const std::string& text, bool nothingElse = false);

/** Whether the node may move: an action runs on it or on one of its ancestors. */
bool isAnimated(const pane::Node* node);

/** Converts a world point to screen coordinates, with y downward. */
pane::Vec2 inPixels(pane::Vec2 world);
/** A point of the node's visible part, in pixels of the screen. The place is 0 to 1 from the left
 *  and from the top. */
pane::Vec2 pointOf(const pane::Node& node, pane::Vec2 place);
pane::Vec2 middleOf(const pane::Node& node);
/** The sprite above which a name is shown. */
pane::Node* figureAbove(pane::Node* name);
/** An opaque point of a figure, as near to its middle as possible. */
pane::Vec2 solidPointOf(const pane::Sprite& figure);
