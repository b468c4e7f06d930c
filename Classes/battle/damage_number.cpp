#include "Classes/battle/damage_number.h"

#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/game_actions.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/battle/battle_scene.h"
#include "Classes/battle/crowd.h"
#include "Classes/battle/escort.h"
#include "Classes/battle/fight_config.h"
#include "Classes/battle/fight_scene.h"
#include "Classes/battle/fight_stage.h"
#include "Classes/map/action_shape.h"
#include "engine/motion_ease.h"
#include "engine/motion_flow.h"
#include "engine/motion_ready.h"

#include <algorithm>

namespace Hollowmere {

using pane::Vec2;

namespace {

using Blow = DamageAction::Blow;

bool isCrowded(const FightScene& fight) {
    return Limelight::IsCrowd(fight.get_BattleScene()->get_States());
}

pane::Finite* looks(CTTFLabel& label, pane::Rgb color, float size) {
    return InvokeAction::create([&label, color, size] { // the action runs on the label
        label.setColor(color);
        label.setFontSize(size);
    });
}

/** Shows a word above the number of a critical hit for a moment. */
void addCriticalWord(CTTFLabel& number) {
    auto* word = pane::Sprite::create(FightConfig("fightscene/CriticalWord"));
    if (!word) return;
    const pane::Size digits = number.contentSize();
    word->setPosition({digits.width / 2, digits.height + word->contentSize().height / 4});
    word->setVisible(false);
    number.addChild(word);
    word->run(pane::Sequence::create(
        {pane::delay(0.2f), pane::show(), pane::delay(0.9f), pane::fadeOut(0.2f)}));
}

/** Lets a number appear, rise with its unit and fade. */
void present(CTTFLabel& number, const std::shared_ptr<QVBattleUnit>& unit) {
    const float size = number.fontSize();
    const pane::Rgb color = number.color();
    number.setOpacity(126);
    number.run(pane::Sequence::create({pane::delay(0.1f), looks(number, color, size * 1.4f),
                                       pane::delay(0.1f), looks(number, color, size),
                                       pane::fadeTo(0.1f, 255), pane::delay(0.8f),
                                       pane::fadeOut(0.1f), pane::removeSelf()}));
    number.run(NumberEscort::create(unit, 1.2f, 26));
}

/** The same for a critical hit, whose number is larger and stays longer. */
void presentCritical(CTTFLabel& number, const std::shared_ptr<QVBattleUnit>& unit) {
    // It keeps its full size until all numbers of the attack have found their places.
    constexpr float kHidden = 0.02f; // seconds
    const float size = number.fontSize();
    const pane::Rgb color = number.color();
    number.setVisible(false);
    number.run(
        pane::Sequence::create({pane::delay(kHidden), looks(number, color, size / 4), pane::show(),
                                pane::delay(0.1f - kHidden), looks(number, color, size * 1.4f),
                                pane::delay(0.1f), looks(number, color, size)}));
    number.run(pane::Sequence::create({pane::delay(0.4f),
                                       pane::Ease::create(pane::fadeOut(2), pane::ease::rateOut, 3),
                                       pane::removeSelf()}));
    number.run(NumberEscort::create(unit, 2.4f, 0));
}

/** Beside the chest, on the side to which the blow drives the figure: name and face remain free. In
 *  a crowd, and when a skill hits many, below the chin, so that one sees to whom the number
 *  belongs. */
Vec2 placeOf(const Blow& blow, pane::Size number, bool fromRight, bool crowded) {
    constexpr float kChest = 0.5f, kChin = 0.42f, kBelly = 0.22f,
                    kOverlap = 0.12f; // parts of the height and of the number
    const pane::Size body = BodyBox(*blow.state->unit).size;
    if (blow.oneOfMany || crowded)
        return {0, std::min(body.height * kBelly, body.height * kChin - number.height)};
    const float aside = body.width / 2 + number.width * (0.5f - kOverlap);
    return {fromRight ? -aside : aside, body.height * kChest};
}

float scaleOf(const Blow& blow, const FightScene& fight) {
    constexpr float kAlone = 1.2f, kWatched = 1, kAside = 0.6f, kOfSkill = 1.3f;
    const bool watched = fight.get_Stage()->get_Light().IsOn(blow.state->unit);
    const float usual = !isCrowded(fight) ? kAlone : watched ? kWatched : kAside;
    const bool great = !blow.effect.IsEmpty() && !blow.oneOfMany;
    return usual * (great ? kOfSkill : 1) / fight.get_Stage()->get_Zoom();
}

/** `ofLayout` is the colour for critical hits on enemies. */
pane::Rgb colorOf(const Blow& blow, const FightScene* fight, pane::Rgb ofLayout) {
    if (blow.amount <= 0) return FightColor("fightscene/RestoreBloodColor");
    if (fight && blow.state->side == fight->get_BattleScene()->get_HomeSide())
        return FightColor("fightscene/OwnBloodColor");
    return blow.critical ? ofLayout : FightColor("fightscene/ABloodColor");
}

} // namespace

void ShowNumber(const Blow& blow, const ActionShape& figure, bool fromRight) {
    pane::Node* effects = blow.state->unit->get_Scene()->get_EffectNode();
    auto* label = UIXMLMgr::sharedUIXMLMgr()->createNodeFromCommonCtlName<CTTFLabel>(
        blow.critical ? "common_label_CriticalDamage" : "common_label_Damage", effects);
    if (!label) return;
    XString text;
    text.Format("%+d", -blow.amount);
    label->setDimensions({});
    label->setText(text);
    if (blow.critical) addCriticalWord(*label);

    const FightScene* fight = FightScene::around(effects);
    label->setAnchor({0.5f, 0});
    if (fight) label->setScale(scaleOf(blow, *fight));
    label->setPosition(figure.get_Location() + placeOf(blow, label->contentSize() * label->scaleX(),
                                                       fromRight, fight && isCrowded(*fight)));
    if (fight) PutBesideOtherNumbers(*label, fight->get_Stage()->WindowOf(*effects));
    label->setZ(kNumberZ);
    label->setColor(colorOf(blow, fight, label->color()));
    if (blow.critical)
        presentCritical(*label, blow.state->unit);
    else
        present(*label, blow.state->unit);
}

} // namespace Hollowmere
