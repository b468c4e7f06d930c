/*
 * Shows the rows of guild donations and the icons of ceremonies. A donation row combines two
 * states, whether it is enabled and whether the player can pay, and setEnable applies both to the
 * mark and the button. initData fills the row and registers a watch on its price, which stores the
 * second state and runs setEnable again. A ceremony icon only switches and fills its two parts.
 */
#include "Classes/UI/GameControls/guild_rows.h"

#include "Classes/UI/Controller/common_buttons.h"
#include "Classes/UI/GameControls/changed_money.h"
#include "Classes/UI/GameControls/icon_picture.h"
#include "Classes/UI/GameControls/icon_value_ctl.h"
#include "Classes/UI/GameControls/ready_look.h"
#include "Classes/att/setting_rows.h"
#include "engine/sprite.h"

#include <algorithm>
#include <cstdlib>

namespace Hollowmere {

const LayoutNeeds ContributionCtl::kNeeds = NeedsOf<ContributionCtl>("guild_contribution_unit")
                                                .part(1, &ContributionCtl::icon_)
                                                .part(2, &ContributionCtl::contribution_)
                                                .part(3, &ContributionCtl::prestige_)
                                                .part(4, &ContributionCtl::button_)
                                                .part(5, &ContributionCtl::cost_)
                                                .part(6, &ContributionCtl::mark_);

void ContributionCtl::initData(const GuildContributionAtt& row, unsigned index) {
    index_ = index;
    setEnable(true);
    const auto path = numberedPicture(Picture_Donation, int(index));
    if (!path.IsEmpty())
        picture_.loadInto(icon_, path, "ContributionCtl::setFuncImg cannot create pFuncImg");
    contributionFormat_.fill(contribution_, row.Contribution);
    prestigeFormat_.fill(prestige_, row.Prestige);
    // The sign of Price selects the money: 20 means 20 ingots, -5000 means 5000 in paper money and
    // leaves goldCost_ at 0. The button names a price only for ingots.
    goldCost_ = std::max(row.Price, 0);
    if (cost_) cost_->setPrice(row.Price);
    if (button_)
        button_->setString(goldCost_ ? PYX::FormatTranslated("捐献 %d元宝", int(goldCost_))
                                     : pyx_singlebyte::XString(TR("捐献")));
    const MoneyClassify kind = row.Price > 0 ? Money_Ingots : Money_Paper;
    watchPrice(
        *this, [kind, price = std::abs(row.Price)] { return canPay(kind, price); },
        [this](bool payable) {
            // Has to be stored before setEnable runs, which reads it; passing `enabled_` keeps the
            // state that was set last.
            payable_ = payable;
            markPrice(cost_.get(), payable);
            setEnable(enabled_);
        });
}

void ContributionCtl::setEnable(bool enabled) {
    enabled_ = enabled;
    // The picture is dimmed only for a disabled row. One that is merely too expensive keeps its
    // bright picture but loses the mark.
    setDimmed(icon_, !enabled);
    if (mark_) mark_->setVisible(enabled && payable_);
    showReady(button_.get(), enabled && payable_);
}

void ContributionCtl::setListener(pane::Link<pane::Object*> listener) {
    // Without a button the listener is not kept, so the row must have its parts before this call.
    if (!button_) return;
    button_->setCallback(listener);
    button_->setEnabled(true);
}

const LayoutNeeds CCeremonyIconCtl::kNeeds = NeedsOf<CCeremonyIconCtl>("ceremony_icon_unit")
                                                 .part(1, &CCeremonyIconCtl::icon_)
                                                 .part(2, &CCeremonyIconCtl::name_);

void CCeremonyIconCtl::setVisible(bool visible) {
    // Switches the parts, not the node itself, which keeps its own visibility. Hiding also drops
    // the picture request.
    if (icon_) icon_->setVisible(visible);
    if (name_) name_->setVisible(visible);
    if (!visible) picture_.drop();
}

void CCeremonyIconCtl::setIcon(const char* picture) {
    picture_.loadInto(icon_, picture, "CCeremonyIconCtl::setFuncImg cannot create pFuncImg");
}

void CCeremonyIconCtl::setName(const char* name) {
    if (!name_) return;
    name_->setText(name);
    // Shows the label again even after setVisible(false), so a caller that wants it hidden must
    // hide it after setting the name.
    name_->setVisible(true);
}

} // namespace Hollowmere
