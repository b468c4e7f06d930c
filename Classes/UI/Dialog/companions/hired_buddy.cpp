/*
 * Puts a card about a hired buddy on a node; the card removes itself. showIn() builds and fills
 * it, update() counts its age and closes it after four seconds, and a click can close it earlier
 * through leave().
 */
#include "Classes/UI/Dialog/companions/hired_buddy.h"

#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/Controller/second_tap.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/UI/Dialog/main_screen/main_game_func_layer.h"
#include "Classes/UI/GameControls/play_effect.h"
#include "Classes/application/lead_hero.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/role_attributes.h"
#include "Classes/att/skill_attribute.h"
#include "Classes/unit/hero_unit.h"
#include "engine/sprite.h"
#include "framework/translation.h"

#include <algorithm>

namespace Hollowmere {

const LayoutNeeds HiredBuddy::kNeeds = NeedsOf<HiredBuddy>("ui/config/ui_config_hired_buddy.xml")
                                           .part(1, &HiredBuddy::portrait_)
                                           .part(2, &HiredBuddy::name_)
                                           .part(3, &HiredBuddy::skill_)
                                           .part(4, &HiredBuddy::effect_)
                                           .part(5, &HiredBuddy::info_)
                                           .part(6, &HiredBuddy::growth_);

void HiredBuddy::showIn(pane::Node& node, const BuddyAttribute& buddy, int level) {
    auto* hired = makeFromLayout<HiredBuddy>(&node);
    if (!hired) return;
    hired->arriving_.loadInto(hired->portrait_.get(), buddy.MainHeadIcon,
                              "HiredBuddy: cannot load");
    SetText(hired->name_, buddy.Name);
    SetText(hired->info_, buddy.Info.Translate());
    // If the skill is not found, the label stays as the layout made it.
    if (const auto* skill = theAtt.Find<SkillAttribute>(buddy.SkillId))
        SetText(hired->skill_, PYX::FormatTranslated("绝技 %s", skill->Name.c_str()));
    const auto hero = leadHero();
    // Said only of a buddy below the hero's level, since the text promises faster growth.
    if (hero && level < hero->get_Level())
        SetText(hired->growth_, PYX::FormatTranslated("现在%d级。带着上阵，长得比你还快。", level));
    playEffect(hired->effect_.get(), kHiredEffect);
    // Starts update(). Without it age_ would not grow, and neither time nor a click could close
    // the card.
    hired->scheduleUpdate();
}

void HiredBuddy::update(float seconds) {
    constexpr float kStays = 4;
    age_ += seconds;
    if (age_ > kStays) close();
}

/** The tap that has hired the buddy may be a double one. */
void HiredBuddy::leave() {
    constexpr float kSeen = 0.9f;
    // A click at 0.5 seconds is ignored, one at 1 second closes the card.
    if (age_ > kSeen) close();
}

/** The next companion may lie below the card. */
void HiredBuddy::close() {
    SecondTap::rest();
    // May destroy the card, so nothing may use its members afterwards.
    removeFromParent();
}

unsigned HiredBuddy::qkOnNativeTouchEvent(pane::Vec2 point, unsigned event, pane::Touch* touch) {
    // The base class comes first and its answer is kept in a local, because leave() may remove the
    // card.
    const unsigned taken = CommonLayer::qkOnNativeTouchEvent(point, event, touch);
    if (event == kTouchClick) leave();
    return taken;
}

bool HiredBuddy::isShown() {
    const CMainGameFuncLayer* layer = CMainGameFuncLayer::shared();
    // Looks at the direct children of the main layer, so a card put on another node is not found.
    return layer && std::ranges::any_of(layer->children(), [](const pane::Node* child) {
               return dynamic_cast<const HiredBuddy*>(child);
           });
}

} // namespace Hollowmere
