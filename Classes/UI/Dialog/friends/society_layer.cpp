/*
 * Lists either friends or blocked players and keeps the list current while the layer is on screen.
 * Showing the layer subscribes to the hero's society and home subjects, whose events lead to
 * refreshPlayer for one row or refreshList for a rebuild. The shown list and the purpose of the
 * visit are the state that both draw from. Taps on a row or on the name field send a request and
 * redraw nothing themselves; the change comes back as an event.
 */
#include "Classes/UI/Dialog/friends/society_layer.h"

#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/Controller/second_tap.h"
#include "Classes/UI/Controller/tab_bars.h"
#include "Classes/UI/Controller/text_field.h"
#include "Classes/UI/GameControls/player_actions.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/messages.h"
#include "Classes/netpkt/requests.h"
#include "Classes/rules/names.h"
#include "Classes/subject/friends_subject.h"
#include "Classes/subject/home_subject.h"
#include "framework/translation.h"

#include <algorithm>

namespace Hollowmere {

const LayoutNeeds SocietyLayer::kNeeds =
    NeedsOf<SocietyLayer>("ui/config/society/ui_config_society.xml")
        .part(11401, &SocietyLayer::list_)
        .part(11404, &SocietyLayer::field_)
        .part(11407, &SocietyLayer::tabs_)
        .part(11408, &SocietyLayer::nobody_)
        .part(11409, &SocietyLayer::few_)
        .part(11410, &SocietyLayer::nobodyBlocked_)
        .part(11420, &SocietyLayer::seats_)
        .callback("callback", &SocietyLayer::callback)
        .callback("FriendListCallBack", &SocietyLayer::FriendListCallBack)
        .callback("BlackListCallBack", &SocietyLayer::BlackListCallBack)
        .callback("btnActions", &SocietyLayer::btnActions)
        .callback("btnInteract", &SocietyLayer::btnInteract);

bool SocietyLayer::initAfterCreate() {
    actions_ = makeFromLayout<SocietyUnitBtnsLayer>(nullptr);
    return true;
}

void SocietyLayer::setVisible(bool visible) {
    CommonFullScreenFuncLayer::setVisible(visible);
    if (actions_) actions_->takeOff();
    // The old handles go before new ones are made, so a second setVisible(true) does not leave two
    // subscriptions to one event, and a hidden layer keeps none.
    subscriptions_ = {};
    if (!visible) return;
    if (const auto society = heroSubject<QVSocietySubject>())
        subscriptions_[0] = society->SocietyChanged.subscribe(
            [this](QVSocietySubject*, SocietyEvent event, const XString& name) {
                // An updated player is redrawn in place, even if a new level would now sort him
                // elsewhere. Other events can change who is listed, so they rebuild the list.
                event == Society_Updated ? refreshPlayer(name) : refreshList();
                // The comparison protects a different name that was typed while the request was on
                // its way.
                if (event == Society_Added && field_ && IsSameName(field_->typedText(), name)) {
                    field_->setString("");
                    SecondTap::rest(); // a second tap would ask for a name
                }
            });
    if (const auto home = heroSubject<QVHomeSubject>()) {
        subscriptions_[2] =
            home->CemeteryChanged.subscribe([this](HomeFuncEvent event, int, const XString&) {
                // Rows compare their player with the cemetery's host, so one event can change both
                // the former host's row and the new one's.
                if (event == Home_FireLives || event == Home_FireEnds) refreshList();
            });
        subscriptions_[1] =
            home->HomeFuncChanged.subscribe([this](HomeMainFuncClassify, HomeFuncEvent event, int,
                                                   int, const XString& name, ValueChangedEvent) {
                if (event == Home_FedChicken) refreshPlayer(name);
                if (event == Home_NewDay) refreshList(); // each chicken can be fed again
            });
    }
    // Catches up with what changed while the layer had no subscriptions.
    refreshList();
}

void SocietyLayer::setInteractive(SocietyInteractiveClassify visit) {
    if (visit == visit_) return;
    visit_ = visit;
    refreshList();
}

// Goes through the tab bar, so without tabs the shown list stays as it is.
void SocietyLayer::setState(int list) {
    if (tabs_) tabs_->activateBtn(unsigned(list), true);
}

void SocietyLayer::setFriendName(const XString& name) {
    if (field_) field_->setString(name);
}

void SocietyLayer::showList(int list) {
    if (list == shown_) return;
    shown_ = list;
    refreshList();
}

/** Players who are online come first, then those with a higher level. */
void SocietyLayer::refreshList() {
    // The buttons stand beside the head of one row, and after the refill that place may belong to
    // another player.
    if (actions_) actions_->takeOff();
    const auto society = heroSubject<QVSocietySubject>();
    std::vector<std::pair<XString, SocietyAttribute>> people;
    // Both lists come from one collection, told apart by the friend flag. With shown_ at 1, an
    // entry without the flag gives false == false and is taken.
    if (society)
        for (const auto& each : society->get_Societies())
            if (bool(each.second.flags & SocietyAttribute::kFriend) == (shown_ == 0))
                people.push_back(each);
    // Pairs compare the online flag before the level: (true, 10) ranks above (false, 60). Equal
    // ranks keep the order of the collection, because the sort is stable.
    std::ranges::stable_sort(people, [](const auto& one, const auto& other) {
        const auto rank = [](const SocietyAttribute& entry) {
            return std::pair(bool(entry.flags & SocietyAttribute::kOnline), entry.level);
        };
        return rank(one.second) > rank(other.second);
    });
    fillList<SocietyUnitLayer>(list_, people, [this](SocietyUnitLayer& row, const auto& each) {
        row.updateSocietyAttribute(each.first, each.second, visit_);
    });
    // At most one seat is shown, the first free one: with 3 friends it is seats_[3], with 8 or
    // more there is none.
    for (size_t place = 0; place < seats_.size(); ++place)
        SetShown(seats_[place].get(), shown_ == 0 && place == people.size());
    SetShown(nobody_.get(), shown_ == 0 && people.empty());
    SetShown(nobodyBlocked_.get(), shown_ != 0 && people.empty());
    // Holds for 1 to 7 friends; an empty list has its own notice.
    SetShown(few_.get(), shown_ == 0 && !people.empty() && people.size() < seats_.size());
}

// Leaves order and membership alone. A name that is no longer known, or that belongs to the list
// not shown, changes nothing.
void SocietyLayer::refreshPlayer(const XString& name) {
    const auto society = heroSubject<QVSocietySubject>();
    const SocietyAttribute* entry = society ? society->FindSociety(name) : nullptr;
    for (unsigned i = 0; entry && list_ && i < list_->getUnitCounts(); ++i)
        if (auto* row = dynamic_cast<SocietyUnitLayer*>(list_->getUnit(i));
            row && row->name() == name)
            row->updateSocietyAttribute(name, *entry, visit_);
}

// Empty names and the hero's own are refused before anything is sent. The list on screen then
// decides whether the player is befriended or blocked.
void SocietyLayer::callback(pane::Object*) {
    const auto hero = leadHero();
    const XString name = field_ ? field_->typedText() : XString();
    if (!hero || !field_) return;
    if (name.IsEmpty())
        refuse(TR("请输入玩家的名字"));
    else if (name == hero->get_Name())
        refuse(TR("这是你自己的名字"));
    else if (shown_ == 0)
        Request::AddFriend(name); // the name stays until the answer, because it may be misspelt
    else
        blockPlayer(name);
}

void SocietyLayer::btnActions(pane::Object* head) {
    const auto* row = dynamic_cast<SocietyUnitLayer*>(ListCell::around(head));
    if (row && actions_) actions_->setRelativeUnit(*row, shown_ == 0);
}

// Without a purpose of the visit neither request is made. A fed chicken is redrawn later, by the
// Home_FedChicken event.
void SocietyLayer::btnInteract(pane::Object* button) {
    const auto* row = dynamic_cast<SocietyUnitLayer*>(ListCell::around(button));
    const auto home = heroSubject<QVHomeSubject>();
    if (!row || !home) return;
    if (visit_ == Society_FeedChicken) home->FeedChicken(row->name());
    if (visit_ == Society_LiveInCemetery) home->Cemetery_LiveInCemetery(row->name());
}

} // namespace Hollowmere
