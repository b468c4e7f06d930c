/*
 * Builds the pictures of the title from an XML description and then either animates them or puts
 * them straight into their final look. build() has to come first, since the other two public
 * methods work on the sprites it stored; a part that could not be made stays null and is skipped.
 * play() and showFinal() are alternatives: both start the endless turn of the flower and raise the
 * large logo from where it stands, so calling both would raise it twice.
 */
#include "Classes/UI/Dialog/login/title_parts.h"

#include "Classes/UI/Controller/game_actions.h"
#include "Classes/map/tpxml_animate.h"
#include "engine/canvas.h"
#include "engine/loop.h"
#include "engine/motion_flow.h"
#include "engine/motion_ready.h"
#include "framework/data_file.h"
#include "framework/path.h"

#include <cstdio>
#include <cstdlib>
#include <strings.h>

namespace Hollowmere {

namespace {

using pyx_singlebyte::XmlNode;
using pyx_singlebyte::XmlParse;
using pyx_singlebyte::XString;

constexpr const char* kFolder = "ui/image/login/";
// Node names in the XML, in the order of the enum Part, because build() uses one index for both.
constexpr const char* kNames[TitleParts::Count] = {
    "Fuzzy",       "Clearly", "Flower",  "LogoLarge", "LogoSmall", "LogoCloud",
    "CloudFilter", "Smoke01", "Smoke02", "LineLeft",  "LineRight"};
constexpr int kFramesTag = -2;
constexpr float kLogoRise = 30;
constexpr pane::Rgb kWhite{255, 255, 255}, kBlack{0, 0, 0};

/** Returns how many numbers the attribute has; the other variables are not changed. */
int readNumbers(const XmlNode& node, const char* name, float& first, float& second) {
    // Blanks, commas or semicolons may separate the numbers: "0.5, 0.7" gives 2, while "2" gives 1
    // and leaves `second` as it was.
    return sscanf(node.FindAttribValue(name), "%f%*[ \t,;]%f", &first, &second);
}

/** Reads a pair in points; negative numbers are fractions of the screen. */
bool readPoint(const XmlNode& node, const char* name, pane::Size screen, pane::Vec2& point) {
    if (readNumbers(node, name, point.x, point.y) < 2) return false;
    // On a screen 800 wide, -0.5 becomes 400. The minus sign only marks a fraction, so a negative
    // coordinate cannot be described.
    if (point.x < 0) point.x *= -screen.width;
    if (point.y < 0) point.y *= -screen.height;
    return true;
}

pane::Sprite* makeAnimated(const char* path) {
    XmlParse document;
    if (!LoadXmlFromFile(document, path, true, true)) return nullptr;
    pane::Texture* texture = loadTpxmlTexture(path, document);
    TpxmlAnimate* animation = texture ? TpxmlAnimate::create(document, texture) : nullptr;
    if (!animation) return nullptr;
    animation->setTag(kFramesTag);
    pane::Sprite* sprite = pane::Sprite::create();
    sprite->run(animation);
    return sprite;
}

// play() has hidden the node, so it must become visible when the fade begins.
pane::Finite* appear(float fadeSeconds) {
    return pane::Together::create({pane::show(), pane::fadeIn(fadeSeconds)});
}

} // namespace

void TitleParts::build(pane::Node& layer) {
    XmlParse document;
    if (!LoadXmlFromFile(document, XString(kFolder) + "login_animate.xml", true, true)) return;
    for (int part = 0; part < Count; ++part) {
        const XmlNode* description = document.FindFirstNode(kNames[part]);
        if (!description) continue;
        parts_[part] = make(*description, layer.contentSize());
        if (parts_[part]) layer.addChild(parts_[part]);
    }
}

pane::Sprite* TitleParts::make(const XmlNode& description, pane::Size screen) {
    const XString file = description.FindAttribValue("File");
    if (file.IsEmpty()) return nullptr;
    const XString path = _pyxFileFixupPathA(XString(kFolder) + file);
    const bool animated = strcasecmp(_pyxFileGetExtA(path), "tpxml") == 0;
    pane::Sprite* sprite = animated ? makeAnimated(path) : pane::Sprite::create(path.c_str());
    if (!sprite) return nullptr;

    sprite->setZ(atoi(description.FindAttribValue("Z")));
    pane::Vec2 anchor, position, scale{1, 1}, size;
    readNumbers(description, "Anchor", anchor.x, anchor.y);
    sprite->setAnchor(anchor);
    readPoint(description, "Position", screen, position);
    sprite->setPosition(position);
    // One number scales both ways: "2" gives 2 x 2. Without any number the scale stays 1 x 1.
    if (readNumbers(description, "Scale", scale.x, scale.y) == 1) scale.y = scale.x;
    const pane::Size picture = sprite->contentSize();
    // A size replaces the scale: a picture of 200 x 100 with the size 400 x 300 gets 2 x 3. An
    // empty picture is left out to avoid dividing by zero.
    if (readPoint(description, "Size", screen, size) && picture.width > 0 && picture.height > 0)
        scale = {size.x / picture.width, size.y / picture.height};
    // Pictures of the whole valley are as wide as the design, and some screens are wider.
    const float width = picture.width * scale.x;
    // With a window 960 wide and a screen 1200 wide, a picture 960 wide grows by 1.25 in both
    // directions and so keeps its proportions.
    if (width >= pane::Loop::shared().windowSize().width && width < screen.width)
        scale = scale * (screen.width / width);
    sprite->setScaleX(scale.x);
    sprite->setScaleY(scale.y);
    if (const XString* visible = description.FindAttrib("Visible"))
        sprite->setVisible(atoi(*visible) != 0);
    // Opacity is read after Alpha, so it wins if both are given.
    for (const char* name : {"Alpha", "Opacity"})
        if (const XString* opacity = description.FindAttrib(name))
            sprite->setOpacity(uint8_t(atoi(*opacity)));
    if (const XString* program = description.FindAttrib("Shader"))
        if (const auto* found = pane::programByName(*program)) sprite->setProgram(found);
    return sprite;
}

void TitleParts::turnFlower() {
    if (parts_[Flower]) parts_[Flower]->run(pane::Forever::create(pane::rotateBy(3.9f, -360)));
}

void TitleParts::play() {
    // The steps of one part follow each other, but the parts all start together, so a first delay
    // is the time counted from this call.
    const auto run = [this](Part part, const std::vector<pane::Finite*>& steps) {
        if (parts_[part]) parts_[part]->run(pane::Sequence::create(steps));
    };
    using pane::delay, pane::hide, pane::scaleTo, pane::show;

    for (int part = 0; part < Count; ++part)
        if (parts_[part]) parts_[part]->setVisible(part == Smoke01);
    run(Smoke01, {delay(0.85f), hide()});
    run(Smoke02, {delay(0.85f), show(), delay(2), hide()});
    run(Flower, {delay(0.9f), show(), TintColorAction::create(2, kWhite, kBlack)});
    turnFlower();

    if (parts_[LogoSmall]) parts_[LogoSmall]->setScale(0.1f);
    // The steps add up to 2.3 seconds, so the small logo disappears just when Fuzzy and LogoCloud
    // begin to appear.
    run(LogoSmall, {delay(1.6f), show(), scaleTo(0.15f, 4, 4), scaleTo(0.15f, 2, 2),
                    scaleTo(0.15f, 2.3f, 2.3f), scaleTo(0.05f, 2, 2), delay(0.2f), hide()});
    run(LineLeft, {delay(1.95f), show(), scaleTo(0.05f, -3.6f, 0.4f), scaleTo(0.05f, -1, 0.7f),
                   scaleTo(0.1f, -1.8f, 0.25f), scaleTo(0.05f, -0.8f, 0.25f), hide()});
    run(LineRight, {delay(1.95f), show(), scaleTo(0.05f, 3.6f, 0.5f), scaleTo(0.05f, 1, 1),
                    scaleTo(0.1f, 1.6f, 0.8f), scaleTo(0.05f, 0.9f, 0.25f), hide()});
    if (parts_[LogoLarge])
        run(LogoLarge,
            {delay(2.05f), appear(0.25f),
             pane::moveTo(0.6f, parts_[LogoLarge]->position() + pane::Vec2{0, kLogoRise})});
    // Fuzzy goes at 2.3 + 0.55 + 0.65 = 3.5 seconds, the moment when the fade of Clearly, started
    // at 2.85, is complete.
    run(Fuzzy, {delay(2.3f), appear(0.55f), delay(0.65f), hide()});
    run(LogoCloud, {delay(2.3f), appear(0.55f)});
    run(Clearly, {delay(2.85f), appear(0.65f)});
    run(CloudFilter, {delay(2.85f), appear(0.65f)});
}

void TitleParts::showFinal() {
    for (int part = 0; part < Count; ++part) {
        const bool stays = part == Clearly || part == Flower || part == LogoLarge ||
                           part == LogoCloud || part == CloudFilter;
        if (parts_[part]) parts_[part]->setVisible(stays);
    }
    for (const Part part : {Clearly, LogoCloud, CloudFilter})
        if (parts_[part]) parts_[part]->setOpacity(255);
    if (parts_[LogoLarge])
        parts_[LogoLarge]->setPosition(parts_[LogoLarge]->position() + pane::Vec2{0, kLogoRise});
    if (parts_[Flower]) parts_[Flower]->setColor(kBlack);
    turnFlower();
}

} // namespace Hollowmere
