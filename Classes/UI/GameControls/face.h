#pragma once

#include "Classes/att/classify.h"
#include "framework/xstring.h"

namespace pane {
class Sprite;
}

namespace Hollowmere {

struct HeroAttribute;
class PictureRequest;

/** The appearance of another player's hero, in the guise that belongs to the name. */
struct Face {
    ProfessionClassify profession;
    SexualityClassify sex;
    pyx_singlebyte::XString player;

    Face(ProfessionClassify ofProfession, SexualityClassify ofSex,
         const pyx_singlebyte::XString& name = {});
    /** In packets, the profession is in the low bits and the sex starts at the fifth bit. */
    static Face of(int code, const pyx_singlebyte::XString& name = {}) {
        return {ProfessionClassify(code & 7), SexualityClassify(code >> 4), name};
    }
    /** The record from which such a hero is created; null when there is none. */
    const HeroAttribute* hero() const;
    /** The picture of the head; empty when there is none. */
    pyx_singlebyte::XString head() const;
    pyx_singlebyte::XString figure() const;
};

/** The player's face, if it has been shown before; else null. */
const Face* knownFace(const pyx_singlebyte::XString& player);

/** Shows the head of such a hero in the sprite, grey when the player is away. If there is no such
 *  hero, the sprite is not changed. */
void showFace(pane::Sprite* portrait, const Face& face, bool present = true);
/** The same with the whole figure. It appears when another thread has decoded it: many figures in a
 *  dialog would stop the game. */
void showFigure(pane::Sprite* portrait, PictureRequest& request, const Face& face,
                bool present = true);
/** Hides the figure, also when it is still being loaded. */
void hideFigure(pane::Sprite* portrait, PictureRequest& request);

} // namespace Hollowmere
