#pragma once

#include "engine/geometry.h"

#include <cstddef>

namespace pane {
class Node;
}

namespace Hollowmere {

/** Animations that dialogs play once; indices in the list ImgPath of ui_data.xml. */
enum DialogEffect : size_t {
    kStampEffect = 4, // an award was taken
    kHiredEffect = 9,
    kFormationEffect = 10,
    kForgeEffect = 11,
    kGemEffect = 12,
    kFlashEffect = 13,
    kBuiltEffect = 14,
};

/** Plays the effect above the children of the node, and removes it afterwards. Null is ignored. */
void playEffect(pane::Node* node, DialogEffect effect, pane::Vec2 point = {}, float scale = 1);

/** A thing flashes in its middle. Null is ignored. */
void playFlash(pane::Node* thing, float scale);

constexpr float kGainSeconds = 1.4f, kGainFlash = 1.4f;
/** The gain rises from the middle of a thing that flashes. Null is ignored. */
void playGain(pane::Node* thing, const char* gain, float flash = kGainFlash);
void playGain(pane::Node* thing, int gain);
/** The first number is a BattleDataClassify. */
void playGain(pane::Node* thing, int statistic, int gain, float flash = kGainFlash);
/** Call it when the node shows another thing. */
void endGain(pane::Node* thing);

/** Animates a stamp such as "taken" that comes down on its place, with its effect. */
void playStamp(pane::Node* stamp);

} // namespace Hollowmere
