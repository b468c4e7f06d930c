#include "Classes/UI/GameControls/face.h"

#include "Classes/UI/GameControls/icon_picture.h"
#include "Classes/application/lead_hero.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/role_attributes.h"
#include "engine/sprite.h"

#include <string>

namespace Hollowmere {

using pyx_singlebyte::XString;

Face::Face(ProfessionClassify ofProfession, SexualityClassify ofSex, const XString& name)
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

static XString pictureOf(const Face& face, XString HeroAttribute::*kind) {
    const HeroAttribute* hero = face.hero();
    std::string file = hero ? (hero->*kind).c_str() : "";
    const size_t end = file.rfind('.');
    if (face.guise && end != std::string::npos)
        file.insert(end, "_guise" + std::to_string(face.guise));
    return file.c_str();
}

XString Face::head() const {
    return pictureOf(*this, &HeroAttribute::HeadIcon);
}

XString Face::figure() const {
    return pictureOf(*this, &HeroAttribute::ProfessionSexImage);
}

static void show(pane::Sprite* portrait, const XString& picture, bool present) {
    if (!portrait) return;
    pane::Texture* shown =
        picture.IsEmpty() ? nullptr : pane::TextureStore::shared().load(picture.c_str());
    if (shown) portrait->setTexture(shown);
    setDimmed(portrait, !present);
}

void showFace(pane::Sprite* portrait, const Face& face, bool present) {
    show(portrait, face.head(), present);
}

void showFigure(pane::Sprite* portrait, const Face& face, bool present) {
    show(portrait, face.figure(), present);
}

} // namespace Hollowmere
