/*
 * Gathers the settings that belong to a skill's effect file and plays what surrounds it: darkness
 * and a light under the caster, a trace under the target, a lamp that goes out. The constructor
 * reads everything under the file's title, and the other methods work from those values alone.
 * Nodes go onto the ground that holds the figures, with z values that put the shade lowest and
 * lights and traces above it.
 */
#include "Classes/battle/skill_look.h"

#include "Classes/battle/battle_scene.h"
#include "Classes/battle/escort.h"
#include "Classes/battle/fight_config.h"
#include "Classes/map/action_shape.h"
#include "Classes/map/image_shape.h"
#include "Classes/map/shape_function.h"
#include "Classes/map/tpxml_animate.h"
#include "engine/motion_flow.h"
#include "engine/motion_ready.h"
#include "engine/sheet.h"
#include "framework/data_file.h"
#include "framework/path.h"

#include <cstdio>
#include <cstdlib>

namespace Hollowmere {

using pane::Vec2;

namespace {

// All figures have higher z values.
constexpr int kShade = -0x200000, kOnGround = -0x100000;

pane::Node* groundOf(const ActionShape& figure) {
    return figure.get_Sprite() ? figure.get_Sprite()->parent() : nullptr;
}

} // namespace

SkillLook::SkillLook(const XString& effect) : effect_(effect) {
    const XString name = _pyxFileGetTitleA(effect);
    light_ = FightColor("SkillLight/" + name);
    // Text that is no number counts as no roll, 0.
    roll_ = float(atof(FightConfig("SkillRoll/" + name)));
    trace_ = FightConfig("SkillTrace/" + name);
    lamp_ = FightConfig("PutOut/" + name);
}

void SkillLook::prepare() const {
    for (const XString& file : {effect_, trace_}) {
        XmlParse document;
        // Starts loading the textures ahead of use. Many skills may lack a trace, and a file that
        // does not load is simply passed over.
        if (!file.IsEmpty() && LoadXmlFromFile(document, file, true, true))
            pane::TextureStore::shared().loadAsync(tpxmlTexturePath(file, document));
    }
}

void SkillLook::illuminate(const ActionShape& caster, float seconds) const {
    constexpr float kChange = 0.2f, kReach = 4000; // seconds; larger than any ground
    constexpr uint8_t kDark = 150, kTinted = 9;    // opacity; the divisor of the light
    pane::Node* ground = groundOf(caster);
    // A caster without a sprite has no ground, and then neither shade nor light appears.
    if (!ground) return;
    const auto faint = [](uint8_t part) { return uint8_t(part / kTinted); };
    // It starts invisible and faded in with a ninth of the light's colour: a red of 180 becomes
    // 20.
    auto* shade = pane::ColorSheet::create({faint(light_.r), faint(light_.g), faint(light_.b), 0},
                                           {2 * kReach, 2 * kReach});
    shade->setPosition({-kReach, -kReach});
    ground->addChild(shade, kShade);
    // The two fades are part of the given time: 2 seconds are 0.2 of fading, 1.6 of darkness and
    // 0.2 of fading. The time should therefore be at least 0.4.
    shade->run(
        pane::Sequence::create({pane::fadeTo(kChange, kDark), pane::delay(seconds - 2 * kChange),
                                pane::fadeTo(kChange, 0), pane::removeSelf()}));
    if (pane::Sprite* light = ShapeFunction::AddDelayRemoveShape(
            ground, FightConfig("fightscene/FloorLight"), caster.get_Location(), kOnGround,
            caster.get_Scale(), false)) {
        light->setColor(light_);
        // Only a battle unit can be escorted; under any other caster the light gets no such
        // motion.
        if (const auto unit = std::dynamic_pointer_cast<QVBattleUnit>(caster.get_Unit()))
            light->run(Escort::create(unit, seconds));
    }
}

void SkillLook::leaveTrace(const ActionShape& target) const {
    if (!trace_.IsEmpty())
        ShapeFunction::AddDelayRemoveShape(groundOf(target), trace_, target.get_Location(),
                                           kOnGround, target.get_Scale(), false);
}

void SkillLook::putOutLamp(const QVBattleScene& stage) const {
    constexpr float kDying = 0.35f; // seconds
    char map[64] = "", picture[64] = "";
    Vec2 place;
    // The setting reads map;x;y;picture. All four parts must be found, so an empty setting ends
    // here. The limit of 63 leaves room for the closing zero in each buffer.
    if (std::sscanf(lamp_, "%63[^;];%f;%f;%63s", map, &place.x, &place.y, picture) != 4) return;
    if (stage.get_SceneName() != map) return;
    Layer* layer = stage.get_Layer(MapLayer_Characters);
    const REF<Shape> shape = Shape::makeShapeFromClassID(layer, ImageShape::kClassID);
    if (!shape) return;
    // The cast holds because the shape was made with the class ID of ImageShape.
    auto& dark = static_cast<ImageShape&>(*shape);
    dark.set_Location(place);
    layer->AddShape(shape);
    dark.set_SpriteFile(picture);
    // The dark picture fades in over the lit lamp, and nothing here takes it away again.
    if (dark.get_Sprite()) dark.get_Sprite()->run(pane::fadeIn(kDying));
}

} // namespace Hollowmere
