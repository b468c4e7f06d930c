/*
 * Builds the pages of companion cards from the configuration and keeps them up to date. The owner
 * sets the kind first and then calls updateShow(), which reads the companions of that kind, reuses
 * or creates a card for each and fills it. Changes of companions or missions lead to the same
 * update. Cards with quests call back accept(), which remembers what it has requested, since
 * updates may come before the server has answered.
 */
#include "Classes/UI/Dialog/gifts/activity_bag_pages.h"

#include "Classes/UI/Controller/common_page_scroll.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/UI/Dialog/gifts/activity_bag_cards.h"
#include "Classes/UI/Dialog/gifts/activity_list_layer.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/application/config.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/lead_hero.h"
#include "Classes/netpkt/requests.h"

#include <cstdlib>

namespace Hollowmere {

namespace {

struct Praised {
    unsigned id;
    XString picture;
};

/** The companions in the configuration: those with quests, or those of the VIP gifts. */
std::vector<Praised> praisedCompanions(bool withQuests) {
    const auto read = [](const char* name, int entry) {
        XString key;
        key.Format("GuiPuID/%s%d", name, entry);
        return GameConfig::shared()->get_ConfigText(key);
    };
    std::vector<Praised> found;
    // The entries are numbered from 0, with keys such as GuiPuID/str0, class0 and img0. The first
    // empty id ends the list, so entries behind a gap are not found.
    for (int entry = 0;; ++entry) {
        const XString id = read("str", entry);
        if (id.IsEmpty()) return found;
        // A class other than 0 marks a companion with quests. Text that isn't a number counts as
        // 0.
        if ((atoi(read("class", entry)) != 0) == withQuests)
            found.push_back({unsigned(atoi(id)), read("img", entry)});
    }
}

/** The present card, or a new one. */
template <class Card>
Card* cardAt(CommonPageScroll& cards, size_t place, size_t count) {
    enum { kPrevious = 111, kNext = 112 };
    if (auto* known = dynamic_cast<Card*>(cards.getUnit(unsigned(place)))) return known;
    auto* card = makeFromLayout<Card>(&cards);
    if (!card) return nullptr;
    // The arrows are set only when a card is made. That suffices because updateShow() clears the
    // cards when their number changes.
    if (pane::Node* arrow = card->childByTag(kPrevious)) arrow->setVisible(place > 0);
    if (pane::Node* arrow = card->childByTag(kNext)) arrow->setVisible(place + 1 < count);
    cards.addUnit(card, unsigned(place), false, false);
    return card;
}

} // namespace

const LayoutNeeds CActivityCommonPageScroll::kNeeds =
    NeedsOf<CActivityCommonPageScroll>("ui/config/activity/ui_config_task_bag.xml")
        .part(100, &CActivityCommonPageScroll::cards_);

bool CActivityCommonPageScroll::initAfterCreate() {
    if (const auto hero = leadHero())
        ofBuddies_ =
            hero->BuddyChanged.subscribe({this, &CActivityCommonPageScroll::onBuddyChanged});
    if (const auto missions = heroSubject<QVMissionSubject>())
        ofMissions_ = missions->MissionChanged.subscribe(
            {this, &CActivityCommonPageScroll::onSingleValueChanged});
    return true;
}

void CActivityCommonPageScroll::accept(uint32_t mission) {
    // The insertion succeeds only the first time, so repeated updates don't send the request
    // again.
    if (asked_.insert(mission).second) Request::AcceptBuddyMission(int32_t(mission));
}

void CActivityCommonPageScroll::updateShow() {
    if (!cards_) return;
    // The page is read before the cards may be cleared, so that the player returns to it at the
    // end.
    const unsigned shown = cards_->getChoosedPageIndex();
    const bool withQuests = kind_ == Activity_TaskBags;
    const std::vector<Praised> companions = praisedCompanions(withQuests);
    // The cards stay, because a stamp may be falling on one of them.
    if (cards_->getUnitCounts() != companions.size()) cards_->clear();
    for (size_t place = 0; place < companions.size(); ++place) {
        const auto& [id, picture] = companions[place];
        if (withQuests) {
            auto* card = cardAt<CActivityTaskBagPageScrollUnit>(*cards_, place, companions.size());
            if (!card) return;
            card->fill(id, picture, *this);
        } else {
            auto* card = cardAt<CActivityVipBagPageScrollUnit>(*cards_, place, companions.size());
            if (!card) return;
            card->fill(id, picture);
        }
    }
    cards_->placePages(true, false, int(shown));
}

void CActivityCommonPageScroll::onBuddyChanged(const std::shared_ptr<QVBuddyUnit>&, BuddyEvent,
                                               int) {
    // Hiring changes both the cards and the marks on the main screen.
    updateShow();
    if (auto* display = mainScreen()) display->showGiftMarks();
}

} // namespace Hollowmere
