/*
 * Shows battle statistics in three small controls: a value against its requirement, a gain in per
 * cent, and a titled value that can flash when it changes. In the last one the public `setData`
 * overloads lead to the private one, which stores the value, formats it and hands the text to
 * `setDataStr`. The kind has to be set before a whole block is shown, because it selects the
 * statistic that is read.
 */
#include "Classes/UI/GameControls/statistic_ctls.h"

#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/node_util.h"
#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/Controller/progress_timer.h"
#include "Classes/UI/GameControls/icon_picture.h"
#include "Classes/UI/GameControls/text_colors.h"
#include "Classes/UI/GameControls/value_names.h"
#include "engine/motion_flow.h"
#include "engine/motion_ready.h"
#include "engine/sprite.h"

#include <algorithm>

namespace Hollowmere {

using pyx_singlebyte::XString;

namespace {

constexpr int kPicture = 3;
constexpr pane::Rgb kEnough = text_colors::kGood, kTooLow = text_colors::kBad,
                    kIdle = text_colors::kChosen;

} // namespace

const LayoutNeeds AttrSumCtrl::kNeeds =
    NeedsOf<AttrSumCtrl>("attr_sum").part(1, &AttrSumCtrl::label_).part(2, &AttrSumCtrl::bar_);

void AttrSumCtrl::setData(BattleDataClassify kind, int current, int maximum) {
    setVisible(maximum != 0);
    // The cap keeps the bar full when the requirement is exceeded: 30 of 40 gives 75, 50 of 40
    // gives 100. The test also prevents a division by zero.
    if (bar_ && maximum > 0)
        bar_->setPercentage(std::min(100 * float(current) / float(maximum), 100.f));
    if (!label_) return;
    XString text;
    text.Format("%s %d/%d", StatisticName(kind), current, maximum);
    label_->setText(text);
    // Reaching the required value exactly is enough.
    label_->setColor(current < maximum ? kTooLow : kEnough);
}

const LayoutNeeds AttrRateCtrl::kNeeds =
    NeedsOf<AttrRateCtrl>("attr_rate").part(1, &AttrRateCtrl::label_);

void AttrRateCtrl::setData(BattleDataClassify kind, int percent) {
    XString text;
    text.Format("%s+%d%%", StatisticName(kind), percent);
    SetText(label_, text);
}

void AttrRateCtrl::setEnable(bool enabled) {
    if (label_) label_->setColor(enabled ? kEnough : kIdle);
}

const LayoutNeeds BDValueCtl::kNeeds =
    NeedsOf<BDValueCtl>("bd_value").part(1, &BDValueCtl::valueLabel_).part(2, &BDValueCtl::title_);

void BDValueCtl::onAfterChildPrepared() {
    // Remembers the colour of the layout, to which a flash returns.
    if (valueLabel_) valueColor_ = valueLabel_->color();
}

void BDValueCtl::setTitle(const char* text) {
    SetText(title_, text);
    // A free text has no picture. The overload for a kind calls this one first and then shows the
    // picture again, so that order matters.
    SetShown(NodeUtil::getChildByTag<pane::Sprite>(*this, kPicture), false);
}

void BDValueCtl::setTitle(BattleDataClassify kind) {
    // An unknown kind is treated as `BattleData_None`, which gets a title but no picture.
    kind_ = BattleData::Exists(kind) ? kind : BattleData_None;
    setTitle(StatisticName(kind_, unifiedAttack_));
    if (kind_ == BattleData_None) return;
    auto* picture = NodeUtil::getChildByTag<pane::Sprite>(*this, kPicture);
    SetShown(picture, true);
    showNumberedPicture(picture, Picture_Statistic, kind_);
}

void BDValueCtl::setData(BattleDataClassify kind, int value, bool flash) {
    setTitle(kind);
    setData(value, flash);
}

void BDValueCtl::setData(int value, bool flash) {
    setData(value, value, "", flash);
}

void BDValueCtl::setData(const BattleData& block, bool flash) {
    const BattleData::Pair pair = block.Get(kind_);
    // A bonus goes before the plain value. It is kept in per mille and shown in whole per cent:
    // 125 appears as 12%, but `value_` holds 125, so a change to 128 still flashes though the text
    // stays the same.
    if (pair.bonus)
        setData(pair.bonus, pair.bonus / 10, "%", flash);
    else
        setData(pair.value, flash);
}

void BDValueCtl::setData(int value, int shown, const char* unit, bool flash) {
    // The old value is needed for the flash: an unchanged value doesn't flash, and the comparison
    // gives the direction.
    const int before = std::exchange(value_, value);
    XString text;
    text.Format(signed_ ? "%+d%s" : "%d%s", shown, unit);
    setDataStr(text, flash && value != before, before < value);
    constexpr uint8_t kFaint = 120, kFull = 255;
    // Dims all children, the title included, when a signed value is 0; any other value makes them
    // opaque again.
    NodeUtil::setChildrenOpacity(*this, signed_ && !value ? kFaint : kFull);
}

void BDValueCtl::setDataStr(const char* text, bool flash, bool rises) {
    if (!valueLabel_) return;
    valueLabel_->setText(text);
    if (!flash) return;
    constexpr float kSeconds = 0.3f;
    const pane::Rgb light = rises ? text_colors::kGood : text_colors::kBad;
    std::vector<pane::Finite*> tints;
    // Two flashes of 0.3 seconds each way, 1.2 seconds in all. The last tint has to be
    // `valueColor_`, or the label would keep the colour of the flash.
    for (pane::Rgb color : {light, valueColor_, light, valueColor_})
        tints.push_back(pane::tintTo(kSeconds, color));
    valueLabel_->run(pane::Sequence::create(tints));
}

void BDValueCtl::setValueColor(pane::Rgb color) {
    if (valueLabel_) valueLabel_->setColor(color);
}

} // namespace Hollowmere
