// The ghost fire, which trains in this cemetery or in that of a friend.

#include "Classes/application/messages.h"
#include "Classes/att/attribute_content.h"
#include "Classes/netpkt/requests.h"
#include "Classes/rules/cemetery_rules.h"
#include "Classes/subject/friends_subject.h"
#include "Classes/subject/home_subject.h"
#include "Classes/unit/hero_unit.h"
#include "Classes/unit/vip.h"
#include "framework/translation.h"

#include <algorithm>

namespace Hollowmere {

// Keeps the state of the hero's own fire and of the guest fire in this cemetery, and sends the
// requests that change it. The test methods change nothing; the acting methods check first and
// then only send a request. Cemetery itself is written in OnCemeterySynchClientData, which stores
// what an event reports and then raises CemeteryChanged. Reading and writing both go through
// numberOf, so an event means the same field in both directions.
constexpr unsigned kNoticeSeconds = 5;

/** The number that an event reports; null when it reports something else. */
static uint32_t HomeCemetery::*numberOf(HomeFuncEvent event) {
    switch (event) {
    case Home_FireExp:
        return &HomeCemetery::FireExp;
    case Home_FireLevel:
        return &HomeCemetery::FireLevel;
    case Home_FireSaved:
        return &HomeCemetery::Saved;
    case Home_FireMinutes:
        return &HomeCemetery::MinutesLeft;
    case Home_FireIngots:
        return &HomeCemetery::IngotsUsed;
    case Home_Phosphor:
        return &HomeCemetery::Phosphor;
    case Home_GuestLevel:
        return &HomeCemetery::GuestLevel;
    case Home_GuestSaved:
        return &HomeCemetery::GuestSaved;
    case Home_GuestMinutes:
        return &HomeCemetery::GuestMinutes;
    case Home_GuestSeconds:
        return &HomeCemetery::GuestSeconds;
    default:
        return nullptr;
    }
}

// The event serves as the key of the field. An event without a number gives 0, which a caller
// cannot tell from a stored zero.
int QVHomeSubject::Cemetery_GetData(HomeFuncEvent value) const {
    const auto number = numberOf(value);
    return number ? int(Cemetery.*number) : 0;
}

// The hero's own cemetery depends on two opened functions and on the timers, that of a friend on
// the flags of the society entry. Without an Owner, timers or a society the answer is false and no
// reason is shown.
bool QVHomeSubject::Cemetery_TestLiveInCemetery(const XString& owner) const {
    if (!Owner) return false;
    if (isHero(owner)) {
        if (!GetHomeFuncData(HomeFunc_Skills) || !GetHomeFuncData(HomeFunc_FireTime))
            return refuse(TR("入住功能尚未开启"));
        return timers() != nullptr;
    }
    if (!Owner->get_Society()) return false;
    const SocietyAttribute* entry = Owner->get_Society()->FindSociety(owner);
    if (!entry || !(entry->flags & SocietyAttribute::kFriend)) return refuse(TR("未找到好友信息"));
    // The entry must be a friend by now. The bit test binds tighter than ||, so refuse runs only
    // when the free flag is missing.
    return entry->flags & SocietyAttribute::kCemeteryFree || refuse(TR("好友家已经有住户了"));
}

bool QVHomeSubject::Cemetery_LiveInCemetery(const XString& owner) {
    return Cemetery_TestLiveInCemetery(owner) && Request::Cemetery(Home_FireLives, owner);
}

bool QVHomeSubject::Cemetery_EndExpAward(bool expelGuest) {
    if (expelGuest && Cemetery.Guest.IsEmpty()) return refuse(TR("没有可驱赶的鬼火"));
    if (!expelGuest && Cemetery.Host.IsEmpty()) return refuse(TR("你的鬼火尚未开始修行"));
    return Request::Cemetery(expelGuest ? Home_ExpelGuest : Home_FireEnds, "");
}

// With pay false the price is not looked at, only the objection of the rules. Phosphor never
// reaches testPay, because that price is in ingots.
bool QVHomeSubject::Cemetery_TestSpeedUpExpAward(bool ingots, bool pay) const {
    if (!Owner) return false;
    if (const char* reason = FireSpeedUpObjection(Cemetery, ingots, VipOf(Owner)))
        return refuse(TR(reason));
    return !ingots || !pay || testPay(0, FireSpeedUpPrice(Cemetery));
}

bool QVHomeSubject::Cemetery_SpeedUpExpAward(bool ingots) {
    return Cemetery_TestSpeedUpExpAward(ingots, true) &&
           Request::SpeedUpFire(ingots ? Home_FireIngots : Home_Phosphor, "");
}

// Shows no reason when the answer is false, unlike the tests above.
bool QVHomeSubject::Cemetery_IsGuestRoomEmpty() const {
    return GetHomeMainFuncLev(Home_Cemetery) && GetHomeFuncData(HomeFunc_FireTime) &&
           Cemetery.Guest.IsEmpty() && timers();
}

void QVHomeSubject::OnCemeterySynchClientData(HomeFuncEvent event, int value, const XString& name) {
    const auto number = uint32_t(value);
    // Both kinds of stay start with this number of minutes: a function value of 7200 gives 120.
    const auto training = uint32_t(GetHomeFuncData(HomeFunc_FireTime) / 60);
    // The name that listeners will receive; some events replace or empty it.
    XString told = name;
    switch (event) {
    case Home_FireLives:
        Cemetery.Host = name;
        Cemetery.Saved = 0;
        Cemetery.MinutesLeft = training;
        break;
    case Home_GuestCame:
        Cemetery.Guest = name;
        Cemetery.GuestSaved = 0;
        Cemetery.GuestMinutes = training;
        break;
    case Home_FireEnds:
        // Moves the name to LastHost and leaves Host empty in one step. It must come before the
        // check below, which may empty LastHost again.
        Cemetery.LastHost = std::exchange(Cemetery.Host, {});
        // A name that is neither empty nor the hero's own belongs to the player who drove the fire
        // out.
        if (!name.IsEmpty() && !isHero(name)) {
            inform(PYX::FormatTranslated("修行中的鬼火被%s驱赶了出来", name.c_str()),
                   kNoticeSeconds);
            Cemetery.LastHost.Empty(); // else the fire would return there at once
        }
        Cemetery.Saved = Cemetery.MinutesLeft = 0;
        told.Empty();
        break;
    case Home_GuestLeft:
        // The notice needs the guest's name, so it is built before Guest is emptied below. A value
        // other than 0 means that the guest was expelled, 0 that it left.
        if (const XString& guest = Cemetery.Guest; !guest.IsEmpty())
            inform(value ? PYX::FormatTranslated("成功驱逐了%s的鬼火", guest.c_str())
                         : PYX::FormatTranslated("%s的鬼火离开了你的墓地", guest.c_str()),
                   kNoticeSeconds);
        Cemetery.Guest.Empty();
        Cemetery.GuestLevel = Cemetery.GuestSeconds = 0;
        Cemetery.GuestSaved = Cemetery.GuestMinutes = 0;
        break;
    case Home_FireLevel:
        // The level is at least 1, so a reported 0 is stored as 1.
        Cemetery.FireLevel = std::max(number, 1u);
        break;
    case Home_Phosphor: // the low byte: minutes that were just saved
        // A value of 4611 is 18 * 256 + 3, so the new amount of phosphor is 18.
        setAmount(Cemetery.Phosphor, number >> 8, event, Home_Cemetery);
        break;
    case Home_FireIngots:
        // Packed like the phosphor: the count sits above the low byte, so 517 stores 2.
        Cemetery.IngotsUsed = number >> 8;
        break;
    case Home_FireGained:
        inform(PYX::FormatTranslated("鬼火获得经验%d", value), kNoticeSeconds);
        break;
    case Home_GuestLevel:
        // Listeners get the stored guest's name in place of the one in the message; the number
        // itself is stored by the default case.
        if (!Cemetery.Guest.IsEmpty()) told = Cemetery.Guest;
        [[fallthrough]];
    default:
        const auto reported = numberOf(event);
        // An event that belongs to no field ends here, without CemeteryChanged.
        if (!reported) return;
        Cemetery.*reported = number;
    }
    // Listeners receive the value as it came, so for packed events the low byte is still in it.
    CemeteryChanged(event, value, told);
}

} // namespace Hollowmere
