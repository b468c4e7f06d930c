/*
 * Finds the first thing that keeps a buddy from joining and words it for the player. OpenWish
 * checks the VIP level, then the missions in their listed order, then the item; GetTitle and
 * GetText turn its result into text, which is empty for a fulfilled wish.
 */
#include "Classes/rules/hiring_rules.h"

#include "Classes/att/attribute_content.h"
#include "Classes/att/item_attribute.h"
#include "Classes/att/mission_attributes.h"
#include "Classes/att/role_attributes.h"
#include "framework/translation.h"

#include <algorithm>

namespace Hollowmere {

using pyx_singlebyte::XString;

XString HiringWish::GetTitle() const {
    if (vipLevel) return PYX::FormatTranslated("VIP%d才肯来", int(vipLevel));
    if (mission) return PYX::FormatTranslated("先做「%s」", mission->Name.c_str());
    return item ? PYX::FormatTranslated("先找「%s」", item->Name.c_str()) : XString();
}

XString HiringWish::GetText() const {
    if (vipLevel) return PYX::FormatTranslated("到了VIP%d，它才肯跟你走", int(vipLevel));
    if (mission)
        return PYX::FormatTranslated("先做完任务「%s」，它才肯跟你走", mission->Name.c_str());
    return item ? PYX::FormatTranslated("先找到「%s」，它才肯跟你走", item->Name.c_str())
                : XString();
}

HiringWish OpenWish(const BuddyAttribute& buddy, const Employer& hero) {
    if (hero.vipLevel < buddy.Vip) return {.vipLevel = buddy.Vip};
    // Stops at the first mission that is not completed, so a later one shows up as a wish only
    // after the earlier ones are done.
    const auto open = std::ranges::find_if_not(buddy.CompleteMission, hero.hasCompleted);
    if (open != buddy.CompleteMission.end())
        return {.mission = theAtt.Find<MissionAttribute>(*open)};
    const auto* item = theAtt.Find<ItemAttribute>(buddy.NeedItem);
    return item && !hero.has(*item) ? HiringWish{.item = item} : HiringWish();
}

} // namespace Hollowmere
