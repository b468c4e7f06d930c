/*
 * Runs the screen of the soul-robbing event, where the hero picks an opponent from a grid and
 * fights for souls. Taps send requests, and the packets that come back are handed to methods here,
 * which store the few numbers needed later and write them to the labels. roundNumber_ ties the
 * parts together: Flush and FlushInfo set it, and a purchase that was asked about in an earlier
 * round is dropped. Fights left and fights bought together decide whether btnRob fights or offers
 * a purchase, and which price the opponents show.
 */
#include "Classes/UI/Dialog/soul_robbing/rob_soul_layer.h"

#include "Classes/UI/Controller/common_grid.h"
#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/common_page_scroll.h"
#include "Classes/UI/Controller/money_text.h"
#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/Controller/progress_timer.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/UI/Dialog/main_screen/growth_card.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/Dialog/soul_robbing/rob_soul_unit.h"
#include "Classes/UI/GameControls/changed_money.h"
#include "Classes/UI/GameControls/icon_value_ctl.h"
#include "Classes/UI/GameControls/ready_look.h"
#include "Classes/UI/GameControls/time_count_ctl.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/hold_player.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/messages.h"
#include "Classes/application/payment.h"
#include "Classes/netpkt/battle_records.h"
#include "Classes/netpkt/requests.h"
#include "Classes/rules/event_rules.h"
#include "framework/translation.h"

#include <algorithm>

namespace Hollowmere {

namespace {

void addLine(CommonPageScroll* news, const char* row, const char* text) {
    if (!news) return;
    pane::Node* line = UIXMLMgr::sharedUIXMLMgr()->createCommonCtrlByName(row, news);
    if (!line) return;
    // The oldest lines make room before the new one is added: at 50 lines the first is removed, so
    // the list stays at 50.
    constexpr unsigned kMost = 50;
    constexpr int kText = 1;
    SetText(dynamic_cast<CTTFLabel*>(line->childByTag(kText)), text);
    while (news->getUnitCounts() >= kMost) news->removeUnit(0);
    news->addUnit(line, CommonPageScroll::kAppend, false, false);
    // The line was added without placing it, so the pages are placed here, and the list moves to
    // the newest line.
    news->placePages(true, true, CommonPageScroll::kShowLast);
}

} // namespace

const LayoutNeeds RobSoulLayer::kNeeds = NeedsOf<RobSoulLayer>("ui/config/ui_config_robsoul.xml")
                                             .part(10, &RobSoulLayer::targets_)
                                             .part(11, &RobSoulLayer::shadows_)
                                             .part(100, &RobSoulLayer::timeLeft_)
                                             .part(102, &RobSoulLayer::round_)
                                             .part(103, &RobSoulLayer::streak_)
                                             .part(105, &RobSoulLayer::wonMoney_)
                                             .part(106, &RobSoulLayer::wonPrestige_)
                                             .part(107, &RobSoulLayer::wonSouls_)
                                             .part(201, &RobSoulLayer::bonus_)
                                             .part(205, &RobSoulLayer::inspirePrice_)
                                             .part(206, &RobSoulLayer::inspire_)
                                             .part(207, &RobSoulLayer::best_)
                                             .part(301, &RobSoulLayer::news_)
                                             .part(321, &RobSoulLayer::othersNews_)
                                             .part(400, &RobSoulLayer::menu_)
                                             .part(501, &RobSoulLayer::progress_)
                                             .part(502, &RobSoulLayer::soulsText_)
                                             .callback("btnRob", &RobSoulLayer::btnRob)
                                             .callback("btnGoldAdd", &RobSoulLayer::btnGoldAdd)
                                             .callback("btnCharge", &RobSoulLayer::btnCharge)
                                             .with(kPlayerMenu);

bool RobSoulLayer::initAfterCreate() {
    if (inspirePrice_) {
        inspirePrice_->initData(ValueIcon_GoldIngots, RobSoulRules::kInspirePrice);
        // The price mark and the ready look of the button follow one condition: the event is open
        // and the ingots are enough.
        watchPrice(
            *inspirePrice_,
            [] { return isOpen() && canPay(Money_Ingots, RobSoulRules::kInspirePrice); },
            [this](bool payable) {
                markPrice(inspirePrice_.get(), payable);
                showReady(inspire_.get(), payable);
            });
    }
    // Puts the icons and the present totals in place before the first award arrives.
    SetReward();
    AddFightTip(TR("挑一位对手，夺走他的魂能。"));
    AddOtherFightTip(TR("三连胜，全场都会知道。"));
    return true;
}

void RobSoulLayer::setVisible(bool shown) {
    PlayerMenuLayer::setVisible(shown);
    // The selection is dropped both on showing and on hiding, so a later tap can't use an opponent
    // chosen earlier.
    CancelSelect();
    if (!shown) return;
    Request::RobbingTargets();
    Request::RobberiesLeft();
}

// Opponents

void RobSoulLayer::Flush(const NetPacket_RobSoulFlushList& list) {
    // The exchange stores the new round and compares the old one. Going from 3 to 4 is announced,
    // while a second list for round 4 only refills the grid.
    const bool isNew = std::exchange(roundNumber_, list.round) != list.round;
    // The selection is an index into the old list and would point to somebody else in the new one.
    CancelSelect();
    SetShown(shadows_.get(), list.targets.empty());
    if (targets_) {
        targets_->clear();
        for (const RobSoulFlushListUnitInfo& target : list.targets) {
            auto* unit = makeFromLayout<RobSoulUnit>(targets_);
            if (!unit) break;
            unit->SetUnitInfo(target);
            // The index comes from the address within the list, so the loop has to use references
            // and not copies. It is also given to the grid as the tag by which FlushChallenge
            // finds the unit.
            const auto index = unsigned(&target - list.targets.data());
            unit->showStrength(index);
            targets_->addUnit(unit, index, int(index), false);
        }
        targets_->placeUnits(false);
    }
    SetRound(PYX::FormatTranslated("第%d轮", list.round), list.secondsLeft);
    if (isNew) refuse(PYX::FormatTranslated("争夺魂能 第%d轮开始", list.round));
}

void RobSoulLayer::FlushChallenge(const NetPacket_RobSoulFlushChallenge& change) {
    // Replaces one opponent in place. A negative index, or one without a unit, is ignored.
    auto* unit = targets_ && change.index >= 0
                     ? dynamic_cast<RobSoulUnit*>(targets_->getUnitByTag(change.index))
                     : nullptr;
    if (unit) unit->SetUnitInfo(change.target);
}

void RobSoulLayer::SetSelect(RobSoulUnit& unit, bool menu) {
    if (menu)
        choosePlayer(unit.player(), unit);
    else
        CancelSelect();
    // Has to come last, because CancelSelect above sets it to kNobody.
    selected_ = unit.index();
}

void RobSoulLayer::CancelSelect() {
    PlayerMenuLayer::CancelSelect();
    selected_ = kNobody;
}

std::array<pane::Node*, 4> RobSoulLayer::menuButtons() const {
    return {menu_[0].get(), menu_[1].get(), menu_[2].get(), menu_[3].get()};
}

std::array<CommonGrid*, 2> RobSoulLayer::cardGrids() const {
    // There is one grid of players here, so the second place stays empty.
    return {targets_.get(), nullptr};
}

bool RobSoulLayer::isOpen() {
    const CMainGameLayer* display = mainScreen();
    // Without a main screen the event counts as closed.
    return display && display->RobSoulOpen;
}

void RobSoulLayer::btnRob(pane::Object*) {
    // Taken before CancelSelect, which would erase it. It also means that a second tap without a
    // new selection does nothing.
    const int target = std::exchange(selected_, kNobody);
    CancelSelect();
    if (target == kNobody) return;
    if (!isOpen()) {
        refuse(TR("活动已结束"));
    } else if (fights_ > 0) {
        holdPlayer(Request::RobSouls(target));
    } else {
        // Without a fight left, one is offered for sale. Buying doesn't start the fight: the
        // selection is already gone, and FlushFight asks the player to tap again.
        const int price = RobSoulRules::FightPrice(bought_);
        askInRound(PYX::FormatTranslated("要花费%d元宝购买吗?", price), unsigned(price),
                   {"RobSoul/FlushFight"}, TR("再夺一次"), [] { Request::BuyRobbery(); });
    }
}

void RobSoulLayer::askInRound(const char* text, unsigned ingots, const AskNoMore& choice,
                              const char* title, const std::function<void()>& onYes) {
    // The round is copied when the question appears and compared when it is answered. If the
    // question was asked in round 3 and confirmed in round 4, nothing is bought and a message
    // tells that the opponents have changed. onYes is copied too, as it has to outlive this call.
    askToPay(this, text, ingots, choice,
             [this, onYes, round = roundNumber_] {
                 if (round == roundNumber_)
                     onYes();
                 else
                     refuse(TR("新的一轮开始了，对手都换了"));
             },
             {.yes = TR("确 定"), .title = title, .picture = "ui/image/icon/matter/soul_jar.png"});
}

// The hero

void RobSoulLayer::FlushInfo(const NetPacket_RobSoulFlushInfo& info) {
    SetSoul(info.soul);
    // Has to be stored before SetAdd, which works out the bonus from it.
    inspires_ = info.inspires;
    SetAdd();
    bought_ = info.chancesBought;
    SetProgress(info.progress);
    // A whole-number division: a time below kBegun gives 0 and is the seconds of preparation left.
    // From kBegun on, the round and the clock are left to Flush.
    if (info.time / RobSoulRules::kBegun != 0) return;
    // The preparation is announced once, when it replaces another round. The changed number also
    // makes open questions of that round invalid.
    if (std::exchange(roundNumber_, kPreparing) != kPreparing) refuse(TR("争夺魂能准备开始"));
    SetRound(TR("准备中"), info.time);
}

void RobSoulLayer::SetRound(const char* text, int seconds) {
    SetText(round_, text);
    // A negative time would become a huge unsigned number, so it is shown as 0.
    if (timeLeft_)
        timeLeft_->setSecs(unsigned(std::max(seconds, 0)), TimeCountCtl::kCountDown,
                           TimeFormat_Clock);
}

// Shows the hero's number of wins in a row. It isn't stored here.
void RobSoulLayer::SetSoul(int streak) {
    SetText(streak_, streak);
}

void RobSoulLayer::SetAdd() {
    // The bonus grows evenly: with three inspirations it is three times kBonus percent.
    SetText(bonus_, PYX::FormatTranslated("当前属性增加%d%%", inspires_ * RobSoulRules::kBonus));
}

void RobSoulLayer::SetProgress(int progress) {
    // The same number fills the bar as a percentage and appears in the text as the hero's souls.
    if (progress_) progress_->setPercentage(float(progress));
    SetText(soulsText_, PYX::FormatTranslated("我的魂能 %d", progress));
}

// Checks the event, then the limit, then the money, so the player is told the first reason that
// applies. A missing hero is treated like missing ingots. The bonus doesn't change here but in
// AddResult, when the server has answered.
void RobSoulLayer::btnGoldAdd(pane::Object*) {
    const auto hero = leadHero();
    if (!isOpen())
        refuse(TR("活动已结束"));
    else if (inspires_ >= RobSoulRules::kMostInspires)
        refuse(TR("鼓舞已满"));
    else if (!hero || !hero->TestChgCurrency(Money_Ingots, -RobSoulRules::kInspirePrice, false))
        refuse(TR("元宝不足"));
    else
        askToPay(this,
                 PYX::FormatTranslated("是否花费%d元宝鼓舞?", RobSoulRules::kInspirePrice) + "\n" +
                     PYX::FormatTranslated("这场争夺里，属性再加%d%%。", RobSoulRules::kBonus),
                 RobSoulRules::kInspirePrice, {"RobSoul/Inspire"},
                 [] { Request::InspireRobber(1); },
                 {.yes = TR("确 定"),
                  .title = TR("鼓舞士气"),
                  .picture = "ui/image/icon/matter/drum.png"});
}

void RobSoulLayer::btnCharge(pane::Object*) {
    GamePayment::shared()->onRechargeCallback(nullptr);
}

void RobSoulLayer::AddResult(const NetPacket_Int& inspires) {
    // A value other than 0 is the new number of inspirations, not an increase. 0 means failure and
    // keeps the old number.
    if (inspires.value) {
        inspires_ = inspires.value;
        SetAdd();
    }
    refuse(TR(inspires.value ? "鼓舞成功" : "鼓舞失败"));
}

void RobSoulLayer::FlushFight(const NetPacket_IntInt& fights) {
    // Both numbers have to be stored before showPrices, which computes the next price from them.
    fights_ = fights.first;
    bought_ = fights.second;
    showPrices();
    AddFightTip(TR("购买次数成功"));
    inform(TR("买到一次，再点夺魂"));
}

void RobSoulLayer::SetFightChance(const NetPacket_Int& fights) {
    fights_ = fights.value;
    showPrices();
}

void RobSoulLayer::showPrices() {
    // While a fight is left the opponents cost nothing. Otherwise they show the price of the next
    // purchase, which depends on how many were bought.
    const int price = fights_ > 0 ? 0 : RobSoulRules::FightPrice(bought_);
    if (!targets_) return;
    // The cast to a reference throws for another type, so the grid may hold nothing but
    // RobSoulUnit. Flush keeps to this.
    for (pane::Node* unit : targets_->units()) dynamic_cast<RobSoulUnit&>(*unit).showPrice(price);
}

void RobSoulLayer::setPrize(const char* text) {
    // Kept until showOver, so the prize has to arrive before the end of the event is shown.
    prize_ = text;
    AddFightTip(text);
}

void RobSoulLayer::showOver() {
    AddFightTip(TR("活动结束"));
    SetRound(TR("已结束"), 0);
    // The prize is taken out, so it is celebrated at most once. If the layer is hidden it is
    // dropped, and the line in the news remains.
    const XString prize = std::exchange(prize_, {});
    if (visible() && !prize.IsEmpty())
        celebrate(
            {.title = TR("争夺魂能"), .note = prize, .picture = "ui/image/soul_robbing/urn.png"});
}

void RobSoulLayer::SetFight(const NetPacket_RobSoulAward& fight) {
    // The fight is used up. A new number comes through SetFightChance or FlushFight.
    fights_ = 0;
    // A streak below 1 means that the fight was lost, and a negative one is shown as 0.
    SetSoul(std::max(fight.streak, 0));
    SetProgress(fight.value);
    AddFightTip(fight.streak < 1
                    ? PYX::FormatTranslated("你挑战%s,你失败了,连胜为零", fight.opponent.c_str())
                    : PYX::FormatTranslated("你挑战%s,你胜利了,取得了%d连胜",
                                            fight.opponent.c_str(), fight.streak));
}

void RobSoulLayer::SetFightFail(const NetPacket_IntString& robber) {
    // The packet carries the hero's own streak after the defeat, and the name of the robber as its
    // text.
    SetSoul(robber.value);
    AddFightTip(PYX::FormatTranslated("%s挑战了你,你失败了", robber.text.c_str()));
}

void RobSoulLayer::SetAward(const NetPacket_RobSoulCircleAward& award) {
    // An award holds the gain of one streak, so it is added to the totals shown by SetReward. The
    // news names paper money and life souls, while the prestige appears in the totals alone.
    money_ += award.paperMoney;
    prestige_ += award.secondReward;
    souls_ += award.lifeSouls;
    SetReward();
    AddFightTip(award.endedAnother
                    ? PYX::FormatTranslated("你获得终结%d连胜奖励%d纸钱,%d命魂", award.streak,
                                            award.paperMoney, award.lifeSouls)
                    : PYX::FormatTranslated("你获得%d连胜奖励%d纸钱,%d命魂", award.streak,
                                            award.paperMoney, award.lifeSouls));
}

void RobSoulLayer::SetReward() {
    if (wonMoney_) {
        wonMoney_->initData(ValueIcon_PaperMoney, money_);
        // Replaces the number from initData with its converted form, so it has to come second.
        wonMoney_->setString(MoneyConvert(money_));
    }
    if (wonPrestige_) wonPrestige_->initData(ValueIcon_Prestige, prestige_);
    if (wonSouls_) wonSouls_->initData(ValueIcon_LifeSoul, souls_);
}

// News

void RobSoulLayer::AddFightTip(const char* text) {
    addLine(news_.get(), "common_label_RobSoul", text);
}

void RobSoulLayer::AddOtherFightTip(const char* text) {
    addLine(othersNews_.get(), "common_label_RobSoul2", text);
}

void RobSoulLayer::SetOtherFightInfo(const NetPacket_IntStringString& news) {
    const char *beaten = news.first.c_str(), *winner = news.second.c_str();
    // Without a beaten player the news is about the streak alone.
    AddOtherFightTip(news.first.IsEmpty()
                         ? PYX::FormatTranslated("%s已经 %d连胜，无人可挡", winner, news.value)
                         : PYX::FormatTranslated("%s战胜了%s %d连胜", winner, beaten, news.value));
}

void RobSoulLayer::SetTopOne(const NetPacket_IntString& best) {
    SetText(best_, PYX::FormatTranslated("夺魂王:%s\r\n连胜:%d", best.text.c_str(), best.value));
}

} // namespace Hollowmere
