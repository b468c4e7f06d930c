#include "Classes/UI/GameControls/face.h"

#include "Classes/UI/GameControls/icon_picture.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/role_attributes.h"
#include "engine/sprite.h"

namespace Hollowmere {

const HeroAttribute* Face::hero() const {
    return theAtt.FindHero(profession, sex);
}

namespace {

void show(pane::Sprite* portrait, Face face, bool present,
          pyx_singlebyte::XString HeroAttribute::*picture) {
    if (!portrait) return;
    const HeroAttribute* hero = face.hero();
    pane::Texture* shown = hero ? pane::TextureStore::shared().load(hero->*picture) : nullptr;
    if (shown) portrait->setTexture(shown);
    setDimmed(portrait, !present);
}

} // namespace

void showFace(pane::Sprite* portrait, Face face, bool present) {
    show(portrait, face, present, &HeroAttribute::HeadIcon);
}

void showFigure(pane::Sprite* portrait, Face face, bool present) {
    show(portrait, face, present, &HeroAttribute::ProfessionSexImage);
}

} // namespace Hollowmere
