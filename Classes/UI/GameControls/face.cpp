#include "Classes/UI/GameControls/face.h"

#include "Classes/UI/GameControls/icon_picture.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/role_attributes.h"
#include "engine/sprite.h"

namespace Hollowmere {

const HeroAttribute* Face::hero() const {
    return theAtt.FindHero(profession, sex);
}

void showFace(pane::Sprite* portrait, Face face, bool present) {
    if (!portrait) return;
    const HeroAttribute* hero = face.hero();
    pane::Texture* head = hero ? pane::TextureStore::shared().load(hero->HeadIcon) : nullptr;
    if (head) portrait->setTexture(head);
    setDimmed(portrait, !present);
}

void showFigure(pane::Sprite* portrait, Face face) {
    const HeroAttribute* hero = portrait ? face.hero() : nullptr;
    if (pane::Texture* figure =
            hero ? pane::TextureStore::shared().load(hero->ProfessionSexImage) : nullptr)
        portrait->setTexture(figure);
}

} // namespace Hollowmere
