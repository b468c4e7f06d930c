/*
 * Fills pages of cards with buddies on offer or with the hero's own, and previews further buddies
 * on the seats that stay free. setBuddies() chooses between the two, and shownBuddies() supplies
 * the list both for the cards and for finding the free seats. While visible, the layer follows
 * changes of the hero's buddies, buddy rank and paper money; hiding it drops these subscriptions.
 */
#include "Classes/UI/Dialog/companions/buddy_exchange_layer.h"

#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/Controller/money_text.h"
#include "Classes/UI/Controller/node_util.h"
#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/UI/Dialog/companions/servant_unit_layer.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/GameControls/ready_look.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/screen_marks.h"
#include "Classes/application/world.h"
#include "Classes/att/attribute_content.h"
#include "Classes/rules/features.h"
#include "Classes/unit/hero_unit.h"
#include "engine/sprite.h"

#include <algorithm>

namespace Hollowmere {

const LayoutNeeds BuddyExchangeLayer::kNeeds =
    NeedsOf<BuddyExchangeLayer>("ui/config/ui_config_servant_exchange.xml")
        .part(11301, &BuddyExchangeLayer::money_)
        .part(11302, &BuddyExchangeLayer::rank_)
        .part(11303, &BuddyExchangeLayer::cards_)
        .part(11310, &BuddyExchangeLayer::seats_)
        .callback("ShowBuddyRankCallback", &BuddyExchangeLayer::onBuddyRankCallback);

bool BuddyExchangeLayer::initAfterCreate() {
    // Creation fails without the cards, since refreshBuddies() and showNextGuests() use them
    // unchecked.
    if (!cards_) return false;
    ofPages_ = cards_->m_pageEvent.subscribe([this](unsigned) { showNextGuests(); });
    return true;
}

/** The hero's buddies and money may change while another dialog covers this one. */
void BuddyExchangeLayer::setVisible(bool visible) {
    CommonLayer::setVisible(visible);
    // Cleared on each call, so that showing the layer twice doesn't subscribe twice and a hidden
    // layer doesn't react.
    subscriptions_.clear();
    const auto hero = leadHero();
    if (!visible || !hero) return;
    subscriptions_.push_back(hero->BuddyChanged.subscribe(
        [this](const std::shared_ptr<QVBuddyUnit>& buddy, BuddyEvent event, int) {
            if (event == Buddy_Added && buddy)
                ShowHiredBuddy(*buddy->get_BuddyAttribute(), buddy->get_Level());
            refresh();
        }));
    subscriptions_.push_back(hero->SingleValueChanged.subscribe(
        [this](SingleValueClassify kind, int, int, ValueChangedEvent) {
            if (kind == SingleValue_BuddyRank) refreshHeroAtt();
        }));
    subscriptions_.push_back(
        hero->CurrencyChanged.subscribe([this](MoneyClassify kind, int, int, ValueChangedEvent) {
            if (kind == Money_Paper) refresh();
        }));
    refresh();
}

bool BuddyExchangeLayer::setBuddies(const std::vector<_GUID>* offered) {
    constexpr int kHiringGuide = 34;
    if (offered) m_nNewbieGuideId = kHiringGuide;
    // Null and an empty list differ: null selects the hero's own buddies, while an empty list
    // offers nobody, and the result is then false.
    fires_ = !offered;
    offered_ = offered ? *offered : std::vector<_GUID>();
    if (visible()) refresh();
    return !shownBuddies().empty();
}

/** Buddies one rank above the hero's are shown, too, but can't be hired yet. */
std::vector<REF<BuddyAttribute>> BuddyExchangeLayer::shownBuddies() const {
    std::vector<REF<BuddyAttribute>> shown;
    const auto hero = leadHero();
    if (!hero) return shown;
    // An id without a record is skipped, so the list has no gaps and no null entries.
    const auto add = [&shown](const _GUID& guid, auto fits) {
        auto* record = theAtt.Find<BuddyAttribute>(guid);
        if (record && fits(*record)) shown.push_back(REF<BuddyAttribute>::share(record));
    };
    if (fires_)
        for (const auto& buddy : hero->get_Buddies())
            add(buddy->GetBuddyIdentify(), [](const BuddyAttribute&) { return true; });
    // With a rank of 3 highest is 4: an offered buddy of quality 4 is listed, one of quality 5 is
    // not. Employed ones are left out, so a card disappears with the first refresh after hiring.
    // For the hero's own buddies offered_ is empty and the loop below adds nothing.
    const int64_t highest = int64_t(hero->get_SingleValue(SingleValue_BuddyRank)) + 1;
    for (const _GUID& guid : offered_)
        add(guid, [&](const BuddyAttribute& buddy) {
            return buddy.ShowType == 0 && buddy.Quality <= highest && !hero->IsBuddyEmployed(guid);
        });
    return shown;
}

void BuddyExchangeLayer::refresh() {
    refreshHeroAtt();
    refreshBuddies();
}

void BuddyExchangeLayer::refreshHeroAtt() {
    const auto hero = leadHero();
    if (!hero) return;
    SetText(money_, MoneyConvert(hero->get_Currency(Money_Paper)));
    const auto* rank = RowOrLast(theAtt.BuddyRanks, hero->get_SingleValue(SingleValue_BuddyRank));
    if (!rank_ || !rank) return;
    rank_->setString(rank->Name);
    showReady(rank_.get(),
              GameWorld::shared()->checkMainBtnFuncOpen(functionOf(Feature::BuddyRank), false));
}

/** The seats beside the last cards show the shadows of those who can be hired next, and what brings
 *  them. */
void BuddyExchangeLayer::showNextGuests() {
    constexpr int kShadow = 1, kInvitation = 2;
    const auto hero = leadHero();
    if (!hero) return;
    const auto shown = shownBuddies();
    std::vector<const BuddyAttribute*> next;
    for (const auto& buddy : theAtt.List<BuddyAttribute>().Records())
        if (buddy->ShowType == 0 && !hero->IsBuddyEmployed(buddy->Guid) &&
            !std::ranges::count(shown, buddy->Guid, &BuddyAttribute::Guid))
            next.push_back(buddy.get());
    // Lowest quality first; among equals the order of the records stays, so the previews don't
    // change places between calls.
    std::ranges::stable_sort(next, {}, &BuddyAttribute::Quality);
    const size_t firstCard = cards_->getChoosedPageIndex() * seats_.size();
    for (size_t place = 0; place < seats_.size(); ++place) {
        pane::Node* seat = seats_[place].get();
        // Places are counted through all pages, and guests follow directly after the last card.
        // With 6 cards the second page starts at 4: places 0 and 1 hold cards, places 2 and 3 get
        // guests 0 and 1. For a place with a card the unsigned difference wraps round, which is
        // harmless because the next line tests for that first.
        const size_t guest = firstCard + place - shown.size();
        const bool isShown = firstCard + place >= shown.size() && guest < next.size();
        SetShown(seat, isShown);
        if (!isShown) continue;
        guests_[place].loadInto(NodeUtil::getDeepChildByTag<pane::Sprite>(seat, kShadow),
                                next[guest]->MainHeadIcon, "BuddyExchangeLayer: cannot load");
        SetText(NodeUtil::getDeepChildByTag<CTTFLabel>(seat, kInvitation),
                ServantUnitLayer::invitation(*hero, *next[guest]));
    }
}

/** The present page stays selected. */
void BuddyExchangeLayer::refreshBuddies() {
    const auto hero = leadHero();
    const auto buddies = shownBuddies();
    // This also covers a missing hero, for whom shownBuddies() is empty, so hero can be
    // dereferenced below.
    if (buddies.empty()) return btnCloseCallback(nullptr);
    // The page has to be read before clear() removes the cards.
    const unsigned page = cards_->getPageCounts() ? cards_->getChoosedPageIndex() : 0;
    cards_->clear();
    for (const auto& buddy : buddies) {
        auto* card = makeFromLayout<ServantUnitLayer>(cards_);
        if (!card) continue;
        card->checkOutData(buddy, *hero, fires_);
        cards_->addUnit(card, CommonPageScroll::kAppend, false, false);
    }
    if (!cards_->getPageCounts()) return;
    // The old page may be gone. With 9 cards and the third page (index 2) selected, losing one
    // card leaves two pages, and index 1 is taken. The check for no pages above keeps the unsigned
    // subtraction from wrapping.
    cards_->placePages(true, false, int(std::min(page, cards_->getPageCounts() - 1)));
}

void BuddyExchangeLayer::onBuddyRankCallback(pane::Object*) {
    CMainGameLayer* display = mainScreen();
    if (display && GameWorld::shared()->checkMainBtnFuncOpen(functionOf(Feature::BuddyRank), true))
        display->openBuddyRankDialog();
}

} // namespace Hollowmere
