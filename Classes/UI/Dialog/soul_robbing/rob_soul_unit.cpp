/*
 * Shows one opponent as a card. SetUnitInfo copies the server's data into the labels, the figure
 * and the progress bar, while showStrength and showPrice set the parts that depend on the round.
 * The card keeps no state of the round: its taps go to the RobSoulLayer found among its parents,
 * which holds the selection and starts fights. Both priced buttons take their look from a
 * condition that combines the event being on with the hero's ingots.
 */
#include "Classes/UI/Dialog/soul_robbing/rob_soul_unit.h"

#include "Classes/UI/Controller/common_buttons.h"
#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/progress_timer.h"
#include "Classes/UI/Dialog/soul_robbing/rob_soul_layer.h"
#include "Classes/UI/GameControls/changed_money.h"
#include "Classes/UI/GameControls/face.h"
#include "Classes/UI/GameControls/ready_look.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/messages.h"
#include "Classes/netpkt/battle_records.h"
#include "Classes/netpkt/requests.h"
#include "Classes/rules/event_rules.h"
#include "engine/sprite.h"
#include "framework/translation.h"

namespace Hollowmere {

const LayoutNeeds RobSoulUnit::kNeeds = NeedsOf<RobSoulUnit>("ui/config/ui_config_robsoul_unit.xml")
                                            .part(2, &RobSoulUnit::figure_)
                                            .part(3, &RobSoulUnit::name_)
                                            .part(4, &RobSoulUnit::level_)
                                            .part(5, &RobSoulUnit::streak_)
                                            .part(6, &RobSoulUnit::fight_)
                                            .part(7, &RobSoulUnit::strength_)
                                            .part(8, &RobSoulUnit::change_)
                                            .part(10, &RobSoulUnit::progress_)
                                            .callback("btnFlush", &RobSoulUnit::btnFlush)
                                            .callback("btnFlushEx", &RobSoulUnit::btnFlushEx);

// The name is stored first, because the picture and the label below read it from player_. The tag,
// which index() returns, isn't set here.
void RobSoulUnit::SetUnitInfo(const RobSoulFlushListUnitInfo& target) {
    player_ = target.name;
    showFigure(figure_.get(), picture_, Face::of(target.face, player_));
    XString level;
    level.Format("Lv%d", target.level);
    SetText(name_, player_);
    SetText(level_, level);
    SetText(streak_, PYX::FormatTranslated("连胜:%d", target.streak));
    if (progress_) progress_->setPercentage(float(target.progress));
    if (change_) {
        XString price;
        price.Format("%d", RobSoulRules::kRefreshPrice);
        changeFormat_.fill(change_.get(), price);
        watchPrice(
            *change_,
            [] {
                return RobSoulLayer::isOpen() && canPay(Money_Ingots, RobSoulRules::kRefreshPrice);
            },
            [button = change_.get()](bool payable) { showReady(button, payable); });
    }
}

void RobSoulUnit::showStrength(size_t place) {
    constexpr pane::Rgb kColors[] = {{150, 236, 160}, {255, 231, 173}, {255, 150, 120}};
    // The check covers the colours only, so kOpponents must have at least as many entries as
    // kColors.
    if (!strength_ || place >= std::size(kColors)) return;
    SetText(strength_, TR(RobSoulRules::kOpponents[place].name));
    strength_->setColor(kColors[place]);
}

void RobSoulUnit::showPrice(int ingots) {
    if (!fight_) return;
    fight_->setString(ingots ? PYX::FormatTranslated("再夺 %d元宝", ingots).c_str() : TR("夺魂"));
    // The condition keeps its own copy of the price, so another price takes another call of this
    // method.
    watchPrice(
        *fight_, [ingots] { return RobSoulLayer::isOpen() && canPay(Money_Ingots, ingots); },
        [button = fight_.get()](bool payable) { showReady(button, payable); });
}

// Walks up through the parents, so the card may lie at any depth inside the dialog. The result is
// null while the card is in no such dialog, and the callers check for that.
RobSoulLayer* RobSoulUnit::dialog() const {
    for (pane::Node* node = parent(); node; node = node->parent())
        if (auto* found = dynamic_cast<RobSoulLayer*>(node)) return found;
    return nullptr;
}

unsigned RobSoulUnit::qkOnNativeTouchEvent(pane::Vec2, unsigned event, pane::Touch*) {
    if (event == kTouchClick)
        if (RobSoulLayer* souls = dialog()) souls->SetSelect(*this, true);
    return event & touchFlags();
}

void RobSoulUnit::btnFlush(pane::Object*) {
    RobSoulLayer* souls = dialog();
    if (!souls) return;
    // btnRob acts on the dialog's selected opponent, so this one must be selected before the call.
    // The menu stays out of it, unlike after a tap on the card itself.
    souls->SetSelect(*this, false);
    souls->btnRob(nullptr);
}

/** Replaces the opponent by another one. */
void RobSoulUnit::btnFlushEx(pane::Object*) {
    constexpr unsigned kLong = 10;
    const auto hero = leadHero();
    RobSoulLayer* souls = dialog();
    if (!hero || !souls) return;
    // The end of the event is tested before the ingots, so a player who is short of them isn't
    // told to get more for an event that is over.
    if (!RobSoulLayer::isOpen()) {
        refuse(TR("活动已结束"));
        return;
    }
    if (!hero->TestChgCurrency(Money_Ingots, -RobSoulRules::kRefreshPrice, false)) {
        refuse(TR("元宝数量不足"), kLong);
        return;
    }
    constexpr int kPrice = RobSoulRules::kRefreshPrice;
    // The callback holds a copy of the index instead of this card, so a late answer doesn't depend
    // on the card still being there.
    souls->askInRound(PYX::FormatTranslated("要花费%d元宝刷新吗?", kPrice), kPrice,
                      {"RobSoul/FlushChallengeEx"}, TR("换个对手"),
                      [target = index()] { Request::RefreshTarget(target); });
}

} // namespace Hollowmere
