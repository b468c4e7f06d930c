/*
 * Shows the state of the hero's monthly card and passes on two taps, one for the gold of the day
 * and one for the purchase. The card's subject holds the state. Its change messages and each
 * opening of the dialog lead to updateShow(), which reads everything anew, so the dialog keeps no
 * copy that could become stale.
 */
#include "Classes/UI/Dialog/gifts/monthly_card_layer.h"

#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/GameControls/ready_look.h"
#include "Classes/application/activity.h"
#include "Classes/application/lead_hero.h"
#include "Classes/subject/monthly_card_subject.h"

namespace Hollowmere {

const LayoutNeeds CMonthlyCardLayer::kNeeds =
    NeedsOf<CMonthlyCardLayer>("ui/config/activity/ui_config_monthly_card.xml")
        .part(10902, &CMonthlyCardLayer::canBuy_)
        .part(10903, &CMonthlyCardLayer::take_)
        .part(10904, &CMonthlyCardLayer::canTake_)
        .part(10906, &CMonthlyCardLayer::daysLeft_)
        .callback("btnDayGold", &CMonthlyCardLayer::btnDayGold)
        .callback("btnCharge", &CMonthlyCardLayer::btnCharge);

bool CMonthlyCardLayer::initAfterCreate() {
    // Without a subject the dialog is still created, and updateShow() then leaves the parts as
    // they are.
    if (const auto card = heroSubject<QVMonthlyCardSubject>())
        ofCard_ =
            card->MonthlyCardChanged.subscribe({this, &CMonthlyCardLayer::MonthlyCardChanged});
    updateShow();
    return true;
}

void CMonthlyCardLayer::setVisible(bool visible) {
    CommonLayer::setVisible(visible);
    if (visible) updateShow();
}

void CMonthlyCardLayer::updateShow() {
    const auto card = heroSubject<QVMonthlyCardSubject>();
    if (!card) return;
    if (canBuy_) canBuy_->setVisible(card->CanAddCard());
    const bool waits = card->TestGetDayGold(false);
    if (canTake_) canTake_->setVisible(waits);
    showReady(take_.get(), waits);
    SetText(daysLeft_, card->DaysLeft);
}

void CMonthlyCardLayer::btnDayGold(pane::Object*) {
    const auto card = heroSubject<QVMonthlyCardSubject>();
    // Tested again on the tap, because the look of the button only tells the state at the last
    // updateShow().
    if (!card || !card->TestGetDayGold(true)) return;
    card->GetDayGold();
    card->GetAll();
}

void CMonthlyCardLayer::btnCharge(pane::Object*) {
    _IAP_startPurchase();
}

} // namespace Hollowmere
