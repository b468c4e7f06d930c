#include "Classes/UI/GameControls/face.h"

#include "Classes/UI/GameControls/icon_picture.h"
#include "Classes/application/lead_hero.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/role_attributes.h"
#include "engine/sprite.h"

#include <string>

namespace Hollowmere {

Face::Face(ProfessionClassify ofProfession, SexualityClassify ofSex,
           const pyx_singlebyte::XString& name)
    : profession(ofProfession), sex(ofSex) {
    constexpr unsigned kGuises = 5, kSpreads = 33;
    const auto hero = leadHero();
    if (hero && name == hero->get_Name()) return;
    for (const char letter : std::string_view(name.c_str()))
        guise = guise * kSpreads + uint8_t(letter);
    guise %= kGuises;
}

const HeroAttribute* Face::hero() const {
    return theAtt.FindHero(profession, sex);
}

namespace {

void show(pane::Sprite* portrait, const Face& face, bool present,
          pyx_singlebyte::XString HeroAttribute::*picture) {
    if (!portrait) return;
    const HeroAttribute* hero = face.hero();
    std::string file = hero ? (hero->*picture).c_str() : "";
    const size_t end = file.rfind('.');
    if (face.guise && end != std::string::npos)
        file.insert(end, "_guise" + std::to_string(face.guise));
    pane::Texture* shown = hero ? pane::TextureStore::shared().load(file.c_str()) : nullptr;
    if (shown) portrait->setTexture(shown);
    setDimmed(portrait, !present);
}

} // namespace

void showFace(pane::Sprite* portrait, const Face& face, bool present) {
    show(portrait, face, present, &HeroAttribute::HeadIcon);
}

void showFigure(pane::Sprite* portrait, const Face& face, bool present) {
    show(portrait, face, present, &HeroAttribute::ProfessionSexImage);
}

} // namespace Hollowmere
