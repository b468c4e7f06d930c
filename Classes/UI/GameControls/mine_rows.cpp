/*
 * Fills the controls of the mine and of the sky soul points. A miner row is set up by initData,
 * which also starts watching the price; after that setEnable, setBlastsLeft and the price watcher
 * each change one flag and let showButton combine them. Pictures are loaded through requests held
 * by the controls, and both kinds of double mark share showDouble.
 */
#include "Classes/UI/GameControls/mine_rows.h"

#include "Classes/UI/Controller/common_buttons.h"
#include "Classes/UI/GameControls/changed_money.h"
#include "Classes/UI/GameControls/icon_picture.h"
#include "Classes/UI/GameControls/icon_value_ctl.h"
#include "Classes/UI/GameControls/ready_look.h"
#include "Classes/att/setting_rows.h"
#include "Classes/rules/mine_rules.h"
#include "engine/sprite.h"
#include "framework/log.h"

#include <algorithm>
#include <cstdlib>

namespace Hollowmere {

static constexpr const char* kNoPicture = "MinerCtl::setFuncImg cannot create pFuncImg";

/** Shows the mark when its picture is loaded. */
static void showDouble(PictureRequest& request, pane::Sprite* mark, int multiplier,
                       const char* complaint) {
    // Hidden first, so that the mark doesn't show an old multiplier while the new picture is
    // loading. With a multiplier of 0, or without a path, it stays hidden and the request is
    // dropped.
    if (mark) mark->setVisible(false);
    const auto path = numberedPicture(Picture_DoubleYield, multiplier);
    if (multiplier && !path.IsEmpty())
        request.loadInto(mark, path, complaint);
    else
        request.drop();
}

const LayoutNeeds MinerCtl::kNeeds = NeedsOf<MinerCtl>("miner_unit")
                                         .part(1, &MinerCtl::icon_)
                                         .part(2, &MinerCtl::yield_)
                                         .part(3, &MinerCtl::cost_)
                                         .part(4, &MinerCtl::doubleMark_)
                                         .part(5, &MinerCtl::button_);

void MinerCtl::initData(const MinerAttribute& row, unsigned index, int bonusPercent) {
    index_ = index;
    // The only place that turns the flag on again, so a row that is reused has to pass through
    // here.
    enabled_ = true;
    setDimmed(icon_, false);
    const auto path = numberedPicture(Picture_Miner, int(index));
    if (!path.IsEmpty()) picture_.loadInto(icon_, path, kNoPicture);
    // The format is kept after the first call, so a second initData can fill in new numbers
    // although the label no longer contains it.
    yieldFormat_.fill(yield_, RaisedYield(row.Yields[0], bonusPercent),
                      RaisedYield(row.Yields[1], bonusPercent));
    // The sign of the price selects the currency. A price of 50 costs 50 ingots; -300 gives a gold
    // cost of 0 and asks for 300 in paper money. Zero counts as paper money, too.
    goldCost_ = std::max(row.Price, 0);
    if (cost_) cost_->setPrice(row.Price);
    if (button_)
        button_->setString(goldCost_ ? PYX::FormatTranslated("%d元宝炸矿", int(goldCost_))
                                     : pyx_singlebyte::XString(TR("纸钱炸矿")));
    const MoneyClassify money = goldCost_ ? Money_Ingots : Money_Paper;
    // The check captures currency and amount by value, so it doesn't depend on the row after this
    // call. The second function stores the result and updates price and button.
    watchPrice(
        *this, [money, price = std::abs(row.Price)] { return canPay(money, price); },
        [this](bool payable) {
            isPayable_ = payable;
            markPrice(cost_.get(), payable);
            showButton();
        });
}

void MinerCtl::setDouble(int multiplier) {
    showDouble(doublePicture_, doubleMark_, multiplier, kNoPicture);
}

void MinerCtl::setListener(pane::Link<pane::Object*> listener) {
    if (!button_) return;
    button_->setCallback(listener);
    button_->setEnabled(true);
}

void MinerCtl::setEnable(bool enabled) {
    // Can only switch off: after one call with false, a later true has no effect until initData
    // runs again.
    enabled_ = enabled_ && enabled;
    setDimmed(icon_, !enabled_);
    showButton();
}

void MinerCtl::setNeededVip(int level) {
    // Replaces the text with the price that initData wrote, so it has to be called after it.
    if (button_) button_->setString(PYX::FormatTranslated("VIP%d开放", level));
}

void MinerCtl::setBlastsLeft(bool any) {
    hasBlasts_ = any;
    showButton();
}

void MinerCtl::showButton() {
    // All three conditions must hold, which is why each setter comes here instead of changing the
    // button itself.
    showReady(button_.get(), enabled_ && hasBlasts_ && isPayable_);
}

const LayoutNeeds MinerFielCtl::kNeeds =
    NeedsOf<MinerFielCtl>("mine_field").part(4, &MinerFielCtl::doubleMark_);

void MinerFielCtl::setDouble(int multiplier) {
    showDouble(doublePicture_, doubleMark_, multiplier,
               "MinerFielCtl::setFuncImg cannot create pFuncImg");
}

const LayoutNeeds SkySoulPointUnit::kNeeds = NeedsOf<SkySoulPointUnit>("sky_soul_point")
                                                 .part(2111, &SkySoulPointUnit::invalid_)
                                                 .part(2112, &SkySoulPointUnit::valid_)
                                                 .part(2113, &SkySoulPointUnit::point_);

void SkySoulPointUnit::setValid(bool valid) {
    // The two pictures exclude each other, so both are set on each call.
    if (valid_) valid_->setVisible(valid);
    if (invalid_) invalid_->setVisible(!valid);
}

void SkySoulPointUnit::setData(int index) {
    // The index counts from 0 but the pictures from 1: index 0 asks for picture 1. Without a path
    // the old picture remains.
    const auto path = numberedPicture(Picture_SkySoul, index + 1);
    if (path.IsEmpty())
        PYX::Log("SkySoulPointUnit::setData : not find strFormatPath of SkySoulPoint");
    else
        picture_.loadInto(point_, path, "SkySoulPointUnit::asynchImage cannot find image");
}

} // namespace Hollowmere
