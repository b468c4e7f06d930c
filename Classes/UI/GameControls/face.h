#pragma once

#include "Classes/att/classify.h"

namespace pane {
class Sprite;
}

namespace Hollowmere {

struct HeroAttribute;

/** The appearance of another player's hero: the client only knows its profession and sex. */
struct Face {
    ProfessionClassify profession;
    SexualityClassify sex;

    /** In packets, the profession is in the low bits and the sex starts at the fifth bit. */
    static Face of(int code) {
        return {ProfessionClassify(code & 7), SexualityClassify(code >> 4)};
    }
    /** The record from which such a hero is created; null when there is none. */
    const HeroAttribute* hero() const;
};

/** Shows the head of such a hero in the sprite, grey when the player is away. If there is no such
 *  hero, the sprite is not changed. */
void showFace(pane::Sprite* portrait, Face face, bool present = true);
/** The same with the whole figure. */
void showFigure(pane::Sprite* portrait, Face face, bool present = true);

} // namespace Hollowmere
