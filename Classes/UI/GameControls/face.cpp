/*
 * Finds the pictures for another player's hero and puts them into sprites. Profession and sex lead
 * to a hero record, and the player's name then decides the guise of its picture. Both show
 * functions also store the face under the player's name, from where knownFace returns it later.
 * Heads are loaded at once, figures through a request that the caller keeps.
 */
#include "Classes/UI/GameControls/face.h"

#include "Classes/UI/GameControls/icon_picture.h"
#include "Classes/UI/GameControls/picture_request.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/role_attributes.h"
#include "Classes/unit/guise.h"
#include "engine/sprite.h"

#include <map>

namespace Hollowmere {

using pyx_singlebyte::XString;

Face::Face(ProfessionClassify ofProfession, SexualityClassify ofSex, const XString& name)
    : profession(ofProfession), sex(ofSex), player(name) {}

const HeroAttribute* Face::hero() const {
    return theAtt.FindHero(profession, sex);
}

// Takes the field of the record as a parameter, so that head and figure treat a missing record and
// the guise alike.
static XString pictureOf(const Face& face, XString HeroAttribute::*kind) {
    const HeroAttribute* hero = face.hero();
    return hero ? InGuise(hero->*kind, face.player) : XString();
}

XString Face::head() const {
    return pictureOf(*this, &HeroAttribute::HeadIcon);
}

XString Face::figure() const {
    return pictureOf(*this, &HeroAttribute::ProfessionSexImage);
}

static std::map<XString, Face> shownFaces;

const Face* knownFace(const XString& player) {
    const auto found = shownFaces.find(player);
    // The pointer stays valid, since map entries don't move and none is erased here; showing the
    // player again changes the face behind it.
    return found == shownFaces.end() ? nullptr : &found->second;
}

void showFace(pane::Sprite* portrait, const Face& face, bool present) {
    if (!portrait) return;
    // Stored before the picture is looked up, so the player becomes known even if the picture is
    // missing.
    shownFaces.insert_or_assign(face.player, face);
    const XString picture = face.head();
    pane::Texture* shown =
        picture.IsEmpty() ? nullptr : pane::TextureStore::shared().load(picture.c_str());
    if (shown) portrait->setTexture(shown);
    setDimmed(portrait, !present);
}

void showFigure(pane::Sprite* portrait, PictureRequest& request, const Face& face, bool present) {
    if (!portrait) return;
    shownFaces.insert_or_assign(face.player, face);
    portrait->setVisible(false); // it may show the previous player of this row
    setDimmed(portrait, !present);
    request.loadInto(portrait, face.figure(), "No figure for a player");
}

void hideFigure(pane::Sprite* portrait, PictureRequest& request) {
    // Dropped even without a sprite, and before hiding, so that a late picture can't bring the
    // figure back.
    request.drop();
    if (portrait) portrait->setVisible(false);
}

} // namespace Hollowmere
