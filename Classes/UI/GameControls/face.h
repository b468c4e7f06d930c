#pragma once

#include "Classes/att/classify.h"

namespace pane {
class Sprite;
}

namespace Hollowmere {

struct HeroAttribute;

/** What another player's hero looks like: the client knows its profession and sex only. */
struct Face {
    ProfessionClassify profession;
    SexualityClassify sex;

    /** As records pack it: the profession in the low bits, the sex from the fifth one on. */
    static Face of(int code) {
        return {ProfessionClassify(code & 7), SexualityClassify(code >> 4)};
    }
    /** What all heroes of its kind are made from; null when there are none. */
    const HeroAttribute* hero() const;
};

/** Puts the head of such a hero into the sprite, grey for somebody who is away. A sprite keeps what
 *  it shows when there are no such heroes. */
void showFace(pane::Sprite* portrait, Face face, bool present = true);

} // namespace Hollowmere
