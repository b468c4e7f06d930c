/*
 * Shows a column of activities and, beside it, the page of the chosen one. When the dialog becomes
 * visible it downloads the list once, builds the buttons and opens a page: the one wished for by
 * openLater(), or else the first. A page may need its own file, which is fetched before the page
 * is created. Both downloads go through fetch(), whose counter fetching_ decides whether an answer
 * is still wanted; hiding or leaving the dialog raises it. Hiding also removes the buttons and the
 * page, and showing builds them again.
 */
#include "Classes/UI/Dialog/gifts/activity_list_layer.h"

#include "Classes/UI/Controller/common_buttons.h"
#include "Classes/UI/Controller/common_grid.h"
#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/container_layers.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/UI/Dialog/gifts/activity_bag_pages.h"
#include "Classes/UI/Dialog/gifts/gift_pages.h"
#include "Classes/UI/Dialog/gifts/login_award_layer.h"
#include "Classes/UI/Dialog/gifts/monthly_card_layer.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/GameControls/activity_unit_btn.h"
#include "Classes/application/content.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/later.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/messages.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/event_hours.h"
#include "Classes/rules/features.h"
#include "Classes/rules/opening_rules.h"
#include "engine/loop.h"
#include "framework/path.h"
#include "framework/translation.h"

namespace Hollowmere {

namespace {

constexpr const char* kListFile = "db/csv/activity_list.csv";
// After this time the dialog goes on without the download.
constexpr float kForList = 8, kForPage = 30; // seconds; the known list can be shown without it

// The values without a number continue the count: kBossOpens is 10912, kOwnGround 10998 and
// kOwnClose 10999.
enum : int { kMark = 20, kWayToBoss = 10911, kBossOpens, kOwnTitle = 10997, kOwnGround, kOwnClose };

bool isListed(const ActivityList& row, const QVHeroUnit& hero) {
    // The login award requires the lowest bit of ServerInfo.
    if (row.Kind == Activity_LoginAward && !(hero.ServerInfo & 1)) return false;
    if (row.Kind == Activity_Newbie && hero.NewbieEndTime == 0) return false;
    // While VIP is hidden, only the level gifts and the total login remain in the column.
    return !GameWorld::shared()->get_HidesVip() || row.Kind == Activity_LevelGifts ||
           row.Kind == Activity_TotalLogin;
}

/** Below the way to the world boss stands what the player waits for: a level, or the hour. */
void tellOpening(pane::Node& page) {
    auto* way = NodeUtil::getDeepChildByTag<CMenuTTFLabel>(&page, kWayToBoss);
    auto* opening = NodeUtil::getDeepChildByTag<CTTFLabel>(&page, kBossOpens);
    const auto hero = leadHero();
    // Pages without these two parts are left as they are, so this can be called for any page.
    if (!way || !opening || !hero) return;
    const bool isOpen = hero->IsFuncOpened(functionOf(Feature::WorldBoss));
    way->setEnabled(isOpen);
    opening->setText(isOpen ? TellHours("GlobalBoss", TR("百鬼夜行活动每天20:00开启"))
                            : PYX::FormatTranslated("%d级开放", OpeningLevel(Feature::WorldBoss)));
}

template <class Page>
CommonLayer* makePage(const char* layout, pane::Node* container) {
    return UIXMLMgr::sharedUIXMLMgr()->createLayerWithXmlByPath<Page>(layout, container);
}

} // namespace

// These buttons are in the layouts of the pages.
const LayoutNeeds CActivityListLayer::kOfPages =
    NeedsOf<CActivityListLayer>("")
        .callback("btnCharge", &CActivityListLayer::btnChargeCallBack)
        .callback("btnHunNeng", &CActivityListLayer::btnHunNengCallBack)
        .callback("btnBaigui", &CActivityListLayer::btnBaiguiCallBack)
        .callback("btnLogin", &CActivityListLayer::btnLoginCallBack)
        .callback("btnJuBaoPen", &CActivityListLayer::btnJuBaoPenCallBack);

const LayoutNeeds CActivityListLayer::kNeeds =
    NeedsOf<CActivityListLayer>("ui/config/ui_config_activity_list.xml")
        .part(30001, &CActivityListLayer::scroll_)
        .part(30002, &CActivityListLayer::columnGround_)
        .part(30003, &CActivityListLayer::buttons_)
        .part(30009, &CActivityListLayer::pageGround_)
        .part(30010, &CActivityListLayer::container_);

MenuCallback CActivityListLayer::getMenuSelectorFunc(const char* name) {
    // The dialog's own callbacks take precedence; only a name unknown to them is looked up among
    // those of the pages.
    if (MenuCallback own = CommonFullScreenFuncLayer::getMenuSelectorFunc(name)) return own;
    return kOfPages.callback(name);
}

bool CActivityListLayer::initAfterCreate() {
    if (const auto hero = leadHero()) {
        hero->ServerSimpleInfo();
        hero->SynchAllBattleSchedule();
    }
    return true;
}

void CActivityListLayer::setVisible(bool visible) {
    CommonFullScreenFuncLayer::setVisible(visible);
    if (!visible) {
        // It may only be covered, and then comes back with the page that the player has left.
        if (page_) openLater(pageTitle_, 0);
        // Makes the answer and the timer of a running fetch stale, so that neither fills a hidden
        // dialog.
        ++fetching_;
        endFetching();
        if (buttons_) buttons_->clear();
        if (page_) page_->removeFromParent();
    } else if (fetched_) {
        // The list has been loaded before, so only the column and the page are built again.
        showButtons();
    } else {
        showGrounds(false); // empty frames would look broken
        fetch(kListFile, false, [this] {
            // This also runs after a timeout; the list is then not requested again by this dialog.
            fetched_ = true;
            reloadActivities();
            showButtons();
        });
    }
}

// Downloads a file behind a loading layer and calls `then` once, at the answer or at the timeout,
// whichever comes first. It isn't called if the dialog is left or another fetch begins before
// that.
void CActivityListLayer::fetch(const char* path, bool ofPage, std::function<void()> then) {
    // If this fetch has number 5, the first call of `end` raises the counter to 6. The second
    // call, from the timer or a late answer, finds 6 instead of 5 and does nothing.
    const unsigned number = ++fetching_;
    loading_ = LoadingLayer::createAlways("");
    // The back key must reach hearEvent() while the loading layer is shown.
    if (auto* dispatcher = pane::Loop::shared().getNativeTouchDispatcher())
        dispatcher->hookEvents(this, kKeyBack);
    // The pointer is weak because the answer or the timer may come after the dialog is gone.
    // `then` runs last: it may start the next fetch, whose loading layer endFetching() would
    // otherwise remove.
    const auto end = [self = pane::Weak<CActivityListLayer>(this), number, then = std::move(then)] {
        if (!self || self->fetching_ != number) return; // closed, or timed out
        ++self->fetching_;
        self->endFetching();
        then();
    };
    // The result isn't examined. Whatever the answer, the dialog continues with the data it has.
    const auto answer = [end](bool, const XString&) { end(); };
    if (ofPage)
        GameContent::shared()->DownListFile(path, answer);
    else
        GameContent::shared()->DownFile(path, answer);
    callLater(ofPage ? kForPage : kForList, end);
}

void CActivityListLayer::endFetching() {
    if (loading_) loading_->removeFromParent();
    loading_ = nullptr;
    if (auto* dispatcher = pane::Loop::shared().getNativeTouchDispatcher())
        dispatcher->unhookEvents(this);
}

void CActivityListLayer::exit() {
    // As in setVisible(), the counter makes later answers stale before the base class closes the
    // dialog.
    ++fetching_;
    endFetching();
    CommonFullScreenFuncLayer::exit();
}

bool CActivityListLayer::hearEvent(pane::Vec2, unsigned event) {
    // Only the back key during a fetch is handled here: it closes the dialog, which also ends the
    // waiting.
    if (event != kKeyBack || !loading_) return false;
    btnCloseCallback(nullptr);
    return true;
}

/** If the new list is invalid, the old one is kept. */
void CActivityListLayer::reloadActivities() {
    // A copy is kept because loading replaces the list in place; an empty result counts as
    // invalid.
    std::vector<ActivityList> before = theAtt.ActivityLists;
    theAtt.LoadActivityLists();
    if (theAtt.ActivityLists.empty()) theAtt.ActivityLists = std::move(before);
}

// Column of activities

void CActivityListLayer::showGrounds(bool visible) {
    SetShown(columnGround_.get(), visible);
    SetShown(pageGround_.get(), visible);
}

void CActivityListLayer::showButtons() {
    showGrounds(true);
    initBtns();
    // The wish is taken out before it is carried out, so it applies once and doesn't return when
    // the dialog is shown again.
    if (const auto open = std::exchange(pendingOpener_, nullptr))
        open();
    else if (buttons_)
        openDescLayer(dynamic_cast<ActivityUnitBtn*>(buttons_->getUnit(0)), true);
}

void CActivityListLayer::initBtns() {
    const auto hero = leadHero();
    if (!scroll_ || !buttons_ || !hero) return;
    buttons_->clear();
    for (const ActivityList& row : theAtt.ActivityLists) {
        if (!isListed(row, *hero)) continue;
        auto* button = UIXMLMgr::sharedUIXMLMgr()->createNodeFromCommonCtlName<ActivityUnitBtn>(
            "activity_btn", this);
        if (!button) return;
        button->fetchedFile = row.FetchedFile;
        button->setData(row.Kind, row.Name, row.Icon, row.Layout);
        button->setListener({this, &CActivityListLayer::onActivityUnitClicked});
        // The place is the number of buttons so far, so rows that aren't listed leave no gap.
        const auto place = unsigned(buttons_->units().size());
        buttons_->addUnit(button, place, int(place), false);
    }
    // The buttons must be placed first, because the scroll area takes its size from the result.
    buttons_->placeUnits(true);
    scroll_->setContentSize(buttons_->contentSize());
    scroll_->updateDefaultOffset();
    VisibleBtnAnima();
}

// Updates the marks of the activities that can hold something to collect. The marks of other kinds
// are not touched.
void CActivityListLayer::VisibleBtnAnima() {
    const auto hero = leadHero();
    if (!buttons_ || !hero) return;
    for (pane::Node* unit : buttons_->units()) {
        auto* button = dynamic_cast<ActivityUnitBtn*>(unit);
        pane::Node* mark = button ? button->childByTag(kMark) : nullptr;
        if (!mark) continue;
        if (button->kind() == Activity_TotalLogin) mark->setVisible(HasTotalLoginGift());
        if (button->kind() == Activity_LevelGifts) mark->setVisible(HasLevelGift());
        if (button->kind() == Activity_LoginAward) mark->setVisible(HasLoginAward());
        if (button->kind() == Activity_MonthlyCard) mark->setVisible(HasCardGold());
        if (button->kind() == Activity_VipBags || button->kind() == Activity_TaskBags)
            mark->setVisible(hero->Buddy_TestActBagHasHire(true));
    }
}

// Stores which activity to open when the column is next built. A title takes precedence over the
// kind; without a title, kind 0 accepts the first button.
void CActivityListLayer::openLater(const char* name, int kind) {
    // The title is copied because the wish may outlive the text that `name` points to.
    const XString title = name ? name : "";
    pendingOpener_ = [this, title, kind] {
        openDescLayer([&](const ActivityUnitBtn& button) {
            return title.IsEmpty() ? kind == 0 || button.kind() == kind : button.title() == title;
        });
    };
}

void CActivityListLayer::onActivityUnitClicked(pane::Object* title) {
    // The listener receives the title that was pressed; the button is its parent.
    const auto* pressed = dynamic_cast<pane::Node*>(title);
    openDescLayer(pressed ? dynamic_cast<ActivityUnitBtn*>(pressed->parent()) : nullptr, true);
}

// Page

void CActivityListLayer::openDescLayer(const std::function<bool(const ActivityUnitBtn&)>& wanted) {
    if (!buttons_) return;
    for (pane::Node* unit : buttons_->units())
        if (auto* button = dynamic_cast<ActivityUnitBtn*>(unit); button && wanted(*button)) {
            // The button may lie outside the visible part of the column if it wasn't chosen by a
            // click.
            if (scroll_) scrollTo(*scroll_, *button);
            return openDescLayer(button, true);
        }
    // The wanted one is over.
    if (!page_) openDescLayer(dynamic_cast<ActivityUnitBtn*>(buttons_->getUnit(0)), true);
}

// Opens the page of a button. With fetchFile it first downloads the button's file, if there is
// one, and then calls itself again with false; otherwise it would download forever.
void CActivityListLayer::openDescLayer(ActivityUnitBtn* button, bool fetchFile) {
    if (!button || !container_) return;
    if (fetchFile && !button->fetchedFile.IsEmpty()) {
        // The column may be rebuilt during the download. A button that is gone arrives as null,
        // and the call then does nothing.
        fetch(button->fetchedFile, true, [this, wanted = pane::Weak<ActivityUnitBtn>(button)] {
            openDescLayer(wanted.get(), false);
        });
        return;
    }
    for (pane::Node* unit : buttons_->units())
        if (auto* each = dynamic_cast<ActivityUnitBtn*>(unit)) each->setChosen(each == button);
    // The old page goes before the new one is made, so after a refused layout the container is
    // empty.
    if (page_) page_->removeFromParent();
    page_ = createPage(button->kind(), button->layout());
    if (!page_) return;
    pageTitle_ = button->title();
    // A page may be a full dialog, with a background and a close button; it ignores the back key.
    page_->setTouchFlags(page_->touchFlags() & ~unsigned(kKeyBack));
    NodeUtil::setPosWithRefNode(page_.get(), container_.get(), container_.get(), {5, 5, {}, {}});
    // The dialog has its own title, ground and close button, so those of the page are hidden.
    for (const int own : {kOwnTitle, kOwnGround, kOwnClose})
        if (pane::Node* part = NodeUtil::getDeepChildByTag(page_.get(), own))
            part->setVisible(false);
    tellOpening(*page_);
    page_->setVisible(true);
}

/** The server sends the list, so only layouts of the game are accepted. */
CommonLayer* CActivityListLayer::createPage(int kind, const char* layout) {
    // The comparison covers the 10 characters of the directory. A path such as ui/config/../x
    // would pass it, so ".." is refused separately.
    if (strncmp(layout, "ui/config/", 10) != 0 || strstr(layout, "..")) return nullptr;
    pane::Node* container = container_.get();
    switch (kind) {
    case Activity_LevelGifts:
        return makePage<CActivityLevelGiftLayer>(layout, container);
    case Activity_LoginAward:
        return makePage<CLoginAwardLayer>(layout, container);
    case Activity_TotalLogin:
        return makePage<CTotalLoginAwardLayer>(layout, container);
    case Activity_MonthlyCard:
        return makePage<CMonthlyCardLayer>(layout, container);
    case Activity_VipBags:
    case Activity_TaskBags: {
        auto* bags =
            UIXMLMgr::sharedUIXMLMgr()->createLayerWithXmlByPath<CActivityCommonPageScroll>(
                layout, container);
        if (bags) {
            // The kind must be set before the update, because it decides which companions and
            // cards are shown.
            bags->addUintName(unsigned(kind));
            bags->updateShow();
        }
        return bags;
    }
    default:
        // Other kinds need no class of their own; their buttons find their actions through
        // kOfPages.
        return makePage<CommonLayer>(layout, container);
    }
}

// Actions of the pages

void CActivityListLayer::btnChargeCallBack(pane::Object*) {
    if (auto* display = mainScreen()) display->openVIPDialog();
}

static void openEvent(Feature feature) {
    const auto hero = leadHero();
    auto* display = mainScreen();
    if (!hero || !display) return;
    // The level may be too low although the page is open, so the feature is tested again at the
    // click and the player is told.
    if (hero->IsFuncOpened(functionOf(feature)))
        display->openFeature(feature);
    else
        refuse(TR("无法开启活动，未达到指定要求"));
}

void CActivityListLayer::btnHunNengCallBack(pane::Object*) {
    openEvent(Feature::SoulRobbing);
}

void CActivityListLayer::btnBaiguiCallBack(pane::Object*) {
    openEvent(Feature::WorldBoss);
}

void CActivityListLayer::btnLoginCallBack(pane::Object*) {
    if (auto* display = mainScreen()) display->btnLoginAwardCallback();
}

void CActivityListLayer::btnJuBaoPenCallBack(pane::Object*) {
    if (auto* display = mainScreen()) display->openNewbicActivityTreasureBowlDialog();
}

} // namespace Hollowmere
