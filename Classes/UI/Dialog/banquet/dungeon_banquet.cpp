/*
 * Runs the banquet dialog, where the player eats the dishes of a table in order, moves on to the
 * next table or resets the current one. Every change of the dinner subject arrives in Refresh,
 * which redraws the table and the reset button. Eating on by itself is a loop over the server: a
 * dish is requested, the change triggers eatOn, and after a pause eat() requests the next one.
 * `eatsOn_` keeps this loop alive; stopEating ends it and gives the button back.
 */
#include "Classes/UI/Dialog/banquet/dungeon_banquet.h"

#include "Classes/UI/Controller/common_buttons.h"
#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/common_page_scroll.h"
#include "Classes/UI/Controller/common_sprites.h"
#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/Dialog/shops/goods_exchange.h"
#include "Classes/UI/GameControls/await_answer.h"
#include "Classes/UI/GameControls/fight_preview.h"
#include "Classes/UI/GameControls/icon_picture.h"
#include "Classes/application/config.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/messages.h"
#include "Classes/application/payment.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/feature_attributes.h"
#include "Classes/map/image_shape.h"
#include "Classes/netpkt/battle_records.h"
#include "Classes/subject/banquet_subject.h"
#include "Classes/subject/home_subject.h"
#include "engine/motion_flow.h"
#include "engine/motion_ready.h"
#include "framework/path.h"
#include "framework/translation.h"

namespace Hollowmere {

namespace {

constexpr float kBite = 2;   // seconds
// Lets eatOn find a wait that is still running and stop it.
constexpr int kNextBite = 1; // tag of a motion
constexpr unsigned kMostLines = 60;
constexpr uint32_t kGreatOnes = 6; // every sixth dish is a large one

// A dinner's table number is an index into these records, so it must be compared with their size
// before use.
const auto& tables() {
    return theAtt.List<DinnerAttribute>().Records();
}

XString configured(const char* key) {
    return GameConfig::shared()->get_ConfigText(XString("DungeonBanquet/") + key);
}

} // namespace

const LayoutNeeds DungeonBanquet::kNeeds =
    NeedsOf<DungeonBanquet>("ui/config/ui_config_dungeon_banquet.xml")
        .part(80401, &DungeonBanquet::dishes_)
        .part(80404, &DungeonBanquet::reset_)
        .part(80405, &DungeonBanquet::eat_)
        .part(80406, &DungeonBanquet::table_)
        .part(80407, &DungeonBanquet::names_)
        .part(80410, &DungeonBanquet::awards_)
        .part(80412, &DungeonBanquet::cook_)
        .part(80414, &DungeonBanquet::steam_)
        .part(80415, &DungeonBanquet::eaten_)
        .part(80416, &DungeonBanquet::resetPrice_)
        .part(80417, &DungeonBanquet::noKitchen_)
        .part(80418, &DungeonBanquet::needed_)
        .part(80419, &DungeonBanquet::scroll_)
        .part(80421, &DungeonBanquet::finished_)
        .part(80431, &DungeonBanquet::guests_)
        .callback("ResetCallback", &DungeonBanquet::ResetCallback)
        .callback("EatCallback", &DungeonBanquet::EatCallback)
        .callback("ExchangeCallback", &DungeonBanquet::ExchangeCallback)
        .callback("MakeFoodCallback", &DungeonBanquet::MakeFoodCallback);

DungeonBanquet::DungeonBanquet() {
    m_nNewbieGuideId = 22;
}

DungeonBanquet::~DungeonBanquet() = default;

// Adds the marker above the other parts and subscribes once for the dialog's lifetime. So Refresh
// runs while the dialog is hidden, too, which is why eatOn asks for visible().
bool DungeonBanquet::initAfterCreate() {
    constexpr int kInFront = 1000;
    marker_ = REF<ImageShape>(new ImageShape);
    marker_->set_SpriteFile(configured("select"));
    marker_->set_ShowSize({240, 240});
    addChild(marker_->get_Node(), kInFront);
    if (const auto dinner = heroSubject<QVDinnerSubject>())
        ofDinner_ = dinner->DinnerChanged.subscribe({this, &DungeonBanquet::Refresh});
    const auto home = heroSubject<QVHomeSubject>();
    SetAnimateVisible(home && home->testCanCook());
    showYard("scene/banquet.scene");
    return true;
}

/** An answer may have been lost, so a reopened dialog always allows another try. */
void DungeonBanquet::setVisible(bool visible) {
    // Must be read before the base class changes the visibility. Showing a dialog that is visible
    // already must not interrupt the eating.
    const bool opens = visible && !this->visible();
    YardLayer::setVisible(visible);
    if (!opens) return;
    // Comes before Refresh and the player's first click, so that nothing is left of an earlier
    // round and the button can be used.
    stopEating();
    if (const auto dinner = heroSubject<QVDinnerSubject>()) Refresh(dinner.get(), kShown);
    const auto home = heroSubject<QVHomeSubject>();
    const bool hasKitchen = home && home->GetHomeMainFuncLev(Home_Kitchen) != 0;
    if (cook_) cook_->setEnabled(hasKitchen);
    SetShown(noKitchen_, !hasKitchen);
}

void DungeonBanquet::SetAnimateVisible(bool visible) {
    SetShown(steam_, visible);
}

// Dishes on the table

void DungeonBanquet::Refresh(QVDinnerSubject* dinner, int event) {
    if (event != kChanged && event != kShown) return;
    showTable(*dinner);
    showReset(*dinner);
    // Only a real change carries the eating on. Opening the dialog just draws.
    if (eatsOn_ && event == kChanged) eatOn(*dinner);
}

void DungeonBanquet::showTable(const QVDinnerSubject& dinner) {
    constexpr uint32_t kDishes = DinnerState::kDishes;
    // The text follows what EatCallback will do. With 7 dishes eaten now and 20 at most so far, it
    // offers automatic eating; at 20 of 20 the next dish is a new one; at an empty table it offers
    // the next table.
    if (eat_)
        eat_->setString(dinner.IsTableEmpty()               ? TR("下一桌")
                        : dinner.Dishes < dinner.MostDishes ? TR("自动吃")
                                                            : TR("开吃"));
    if (dinner.Table < tables().size()) {
        SetText(table_, tables()[dinner.Table]->Name);
        showGuests(*tables()[dinner.Table]);
    }
    SetText(eaten_, PYX::FormatTranslated("已吃 %d 道，共 %d 道",
                                          int(std::min(dinner.Dishes, kDishes)), int(kDishes)));
    showGuard(dinner);
    // The next dish is shown in the middle, except for the first and the last one.
    const uint32_t next = std::min(dinner.Dishes + 1, kDishes);
    // Dishes count from 1. With three places, next = 1 gives first = 1 and shows 1 to 3; next = 5
    // gives 4 and shows 4 to 6; for the last dish the row ends with it, so no number beyond
    // kDishes appears.
    const uint32_t first = std::clamp(next, 2u, kDishes - 1) - 1;
    for (size_t slot = 0; slot < kShownDishes; ++slot) {
        const uint32_t dish = first + uint32_t(slot);
        SetFood(slot, dish, dish == next);
        SetShown(finished_[slot].get(), dish <= dinner.Dishes);
        setDimmed(dishes_[slot].get(), dish <= dinner.Dishes);
    }
}

/** Those who guard the large dishes sit at the table. */
void DungeonBanquet::showGuests(const DinnerAttribute& table) {
    constexpr size_t kLeader = 4; // slot of the formation
    for (size_t i = 0; i < guests_.size(); ++i) {
        // Stages count from 0 and dishes from 1: the first guest belongs to dish 6, which is
        // Stages[5], the second to dish 12, which is Stages[11].
        const ActivityBattleAttribute& fight = table.Stages[(i + 1) * kGreatOnes - 1];
        const auto* guest = theAtt.Find<BattleNpcAttribute>(fight.Formation[kLeader]);
        if (guest && guests_[i])
            replacePicture(*guests_[i], "ui/image/guest/" + _pyxFileGetNameA(guest->MainHeadIcon));
    }
}

/** Dishes that were eaten once are not guarded any more. */
void DungeonBanquet::showGuard(const QVDinnerSubject& dinner) {
    const bool guarded = !dinner.IsTableEmpty() && dinner.Dishes >= dinner.MostDishes &&
                         dinner.Table < tables().size();
    SetShown(needed_, guarded);
    // The count of eaten dishes is also the index of the next one: after 5 dishes, Stages[5] is
    // the sixth. The test for an empty table above is what keeps this index within the list.
    if (guarded) showNeededPower(needed_, tables()[dinner.Table]->Stages[dinner.Dishes].Recommend);
}

// Dishes 6, 12 and so on get the large picture. The name is configured by number, as "FoodName7"
// for dish 7, and then translated.
void DungeonBanquet::SetFood(size_t slot, uint32_t dish, bool marked) {
    const bool great = dish % kGreatOnes == 0;
    CommonSprite* sprite = dishes_[slot];
    pictures_[slot].loadInto(sprite, configured(great ? "GreatFoodImage" : "OrdinaryFoodImage"),
                             "DungeonBanquet: no picture of the dish");
    if (names_[slot]) {
        XString key;
        key.Format("FoodName%u", dish);
        names_[slot]->setText(ConvertLanguageString(configured(key)));
    }
    // The marker is a child of the dialog and not of the dish, so the position goes through world
    // coordinates.
    if (marked && sprite)
        marker_->get_Node()->setPosition(toLocal(sprite->toWorld(sprite->anchorInPoints())));
}

void DungeonBanquet::showReset(const QVDinnerSubject& dinner) {
    const auto hero = leadHero();
    if (!hero) return;
    const int vip = hero->get_SingleValue(SingleValue_VipLevel);
    const auto price = dinner.ResetPrice();
    // Without a price there is no further reset. The button needs MayReset as well, so the price
    // can be readable while the button is disabled.
    const bool more = price && dinner.HasReset(vip);
    if (reset_) reset_->setEnabled(more && dinner.MayReset(vip));
    if (!resetPrice_) return;
    // The first case must stay first: the price may be read only if there is one, and `more`
    // includes that.
    resetPrice_->setText(!more         ? TR("明天再重置")
                         : *price == 0 ? TR("今天免费重置")
                                       : PYX::FormatTranslated("重置要%d元宝", *price).c_str());
}

// Eating

void DungeonBanquet::EatCallback(pane::Object*) {
    // Starts with one dish. If it was eaten in an earlier round, the others up to that point
    // follow by themselves; at 7 of 20 the eating goes on, at 20 of 20 it is a single dish and the
    // button comes back after kBite seconds.
    const auto dinner = heroSubject<QVDinnerSubject>();
    if (!dinner) return;
    if (dinner->IsTableEmpty()) return leaveTable(*dinner);
    if (!dinner->FeedNextDish()) return;
    // Disabled only after the request was made, so a request that fails leaves the button usable.
    // It prevents a second request during the first.
    if (eat_) eat_->setEnabled(false);
    eatsOn_ = dinner->Dishes != dinner->MostDishes;
    if (eatsOn_)
        awaitAnswerOrRefusal(*this, {this, &DungeonBanquet::stopEating});
    else
        run(pane::Sequence::create(
            {pane::delay(kBite), pane::call({this, &DungeonBanquet::EnableEatBtn})}));
}

// The common end of eating, whether the goal is reached, a request fails or the dialog is opened
// anew. It doesn't stop a pause that is still running; eat() takes care of that.
void DungeonBanquet::stopEating() {
    answerCame(*this);
    eatsOn_ = false;
    EnableEatBtn();
}

/** If the table was reset meanwhile, the running wait restarts; there is never a second one. */
void DungeonBanquet::eatOn(const QVDinnerSubject& dinner) {
    stopMotionByTag(kNextBite);
    // Goes on up to the most dishes eaten so far, and not behind the back of a player who has
    // closed the dialog.
    if (dinner.Dishes < dinner.MostDishes && visible()) {
        run(pane::Sequence::create({pane::delay(kBite), pane::call({this, &DungeonBanquet::eat})}))
            ->setTag(kNextBite);
        return awaitAnswer(*this, {this, &DungeonBanquet::stopEating});
    }
    stopEating();
}

void DungeonBanquet::eat() {
    const auto dinner = heroSubject<QVDinnerSubject>();
    // The eating may have been stopped during the pause, whose motion runs on regardless. Then
    // this bite must not be requested.
    if (!dinner || !eatsOn_) return;
    if (!dinner->FeedNextDish()) return stopEating();
    awaitAnswerOrRefusal(*this, {this, &DungeonBanquet::stopEating});
}

void DungeonBanquet::EnableEatBtn() {
    if (eat_) eat_->setEnabled(true);
}

// Table numbers count from 0: with 10 tables, number 9 is the last and has no next one. The
// player's level is compared with what the next table demands, and the move is confirmed first
// because it can't be undone.
void DungeonBanquet::leaveTable(const QVDinnerSubject& dinner) {
    const size_t next = size_t(dinner.Table) + 1;
    if (next >= tables().size()) {
        refuse(TR("已通关"));
        return;
    }
    const int level = tables()[next]->MinLevel;
    if (leadHero()->get_Level() < level)
        refuse(PYX::FormatTranslated("当前桌已通过,下桌%d级解锁", level));
    else
        ask(this, TR("是否前往下一桌？(前往之后将无法返回本桌)"),
            [] {
                // Fetched again, because the answer comes later and the subject passed to this
                // method may be gone by then.
                if (const auto held = heroSubject<QVDinnerSubject>()) held->FeedNextTable();
            },
            {.title = TR("换下一桌"), .picture = "ui/image/icon/item/meat.png"});
}

// Reset

void DungeonBanquet::ResetCallback(pane::Object*) {
    const auto dinner = heroSubject<QVDinnerSubject>();
    if (!dinner) return;
    const auto price = dinner->ResetPrice();
    // The same conditions as in showReset, so `*price` below is known to exist.
    if (!price || !dinner->HasReset(leadHero()->get_SingleValue(SingleValue_VipLevel))) return;
    if (*price == 0) return resetForFree(*dinner);
    // Who has too few ingots is offered to buy some and doesn't see the question about the reset.
    if (leadHero()->get_Currency(Money_Ingots) < *price)
        return GamePayment::shared()->notifyChargeGold(
            PYX::FormatTranslated("重置需要%d元宝,当前元宝不足,是否前往充值", *price));
    XString question = PYX::FormatTranslated("要花费%d元宝重置吗?", *price);
    AskNoMore choice{"DungeonBanquet/reset"};
    if (dinner->Dishes < dinner->MostDishes) { // the others of this round would be lost
        question = PYX::FormatTranslated("才吃了%d道。", int(dinner->Dishes)) + "\n" + question;
        // An empty choice takes away the option to skip this question in future. So a player who
        // switched it off is still warned when, for example, he has eaten 4 of 12 dishes again.
        choice = {};
    }
    askToPay(
        this, question, unsigned(*price), choice, {this, &DungeonBanquet::FlushCounter},
        {.yes = TR("确 定"), .title = TR("重开宴席"), .picture = "ui/image/icon/item/meat.png"});
}

/** Without VIP there is no second reset that day. */
void DungeonBanquet::resetForFree(const QVDinnerSubject& dinner) {
    constexpr uint32_t kFew = 5;
    // Doesn't ask if little is wasted: 7 of 7 dishes resets at once, while 3 of 3 is too few and 7
    // of 12 is an unfinished round, so both ask first.
    if (dinner.Dishes >= dinner.MostDishes && dinner.Dishes >= kFew) return FlushCounter();
    ask(this,
        PYX::FormatTranslated("才吃了%d道，今天的免费重置现在就用？",
                              int(std::min(dinner.Dishes, DinnerState::kDishes))),
        {this, &DungeonBanquet::FlushCounter},
        {.title = TR("重开宴席"), .picture = "ui/image/icon/item/meat.png"});
}

// All ways to a reset end here, with or without a question, so the subject is fetched anew.
void DungeonBanquet::FlushCounter() {
    if (const auto dinner = heroSubject<QVDinnerSubject>()) dinner->FlushCounter();
}

// Awards

void DungeonBanquet::AddAward(const NetPacket_BattleAward& award) {
    // Writes a line for each kind of award that there is. Items whose id isn't in the tables are
    // left out.
    if (award.experience) AddLabel(PYX::FormatTranslated("获得了%d经验", award.experience));
    if (award.money > 0) AddLabel(PYX::FormatTranslated("纸钱 +%d", award.money));
    for (const auto& [id, count] : award.items)
        if (const auto* item = theAtt.Find<ItemAttribute>(id))
            AddLabel(PYX::FormatTranslated("获得%s%d个", item->Name.c_str(), int(count)));
}

void DungeonBanquet::AddLabel(const char* text) {
    if (!awards_) return;
    auto* label = UIXMLMgr::sharedUIXMLMgr()->createNodeFromCommonCtlName<CTTFLabel>(
        "common_label_f2", awards_);
    if (!label) return;
    label->setText(text);
    // Room is made before the new line is added: the 61st line pushes out the oldest, so the list
    // stays at 60. Comparing with == is enough, as lines come one at a time.
    if (awards_->getUnitCounts() == kMostLines) awards_->removeUnit(0);
    awards_->addUnit(label, CommonPageScroll::kAppend, false, false);
    awards_->placePages(true, true, CommonPageScroll::kShowLast);
    // The frame around the awards appears with a line to show.
    SetShown(scroll_.get(), true);
}

void DungeonBanquet::ExchangeCallback(pane::Object*) {
    const auto dinner = heroSubject<QVDinnerSubject>();
    CMainGameLayer* display = mainScreen();
    // The table's number plus one is a count: at table 2 the goods of the first three tables are
    // offered, the current one included.
    if (dinner && display)
        display->openShopKitbagDialog(
            GoodsExchange::ofFirst<DungeonBanquetExchange>(tables(), size_t(dinner->Table) + 1));
}

void DungeonBanquet::MakeFoodCallback(pane::Object*) {
    if (CMainGameLayer* display = mainScreen()) display->openKitchenDialog(0);
}

} // namespace Hollowmere
