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

} // namespace Hollowmere
