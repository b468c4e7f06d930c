#pragma once

#include "Classes/UI/Controller/common_node.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/att/battle_data.h"
#include "engine/geometry.h"

namespace Hollowmere {

class CProgressTimer;
class CTTFLabel;

/** A statistic and its required value, with a bar: red while it is too low. Hidden when no value is
 *  required. */
class AttrSumCtrl : public CommonNode, public LayoutOwner {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    void setData(BattleDataClassify kind, int current, int maximum);

private:
    pane::Weak<CTTFLabel> label_;
    pane::Weak<CProgressTimer> bar_;
};

/** The gain of a statistic in per cent; green while it is active. */
class AttrRateCtrl : public CommonNode, public LayoutOwner {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    void setData(BattleDataClassify kind, int percent);
    void setEnable(bool enabled);

private:
    pane::Weak<CTTFLabel> label_;
};

/** A statistic with its title and its picture, which is optional. A gain of 0 is faint. It can
 *  flash after a change: green for more, red for less. */
class BDValueCtl : public CommonNode, public LayoutOwner {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    void onAfterChildPrepared();
    /** Shows a plus sign before gains. */
    void setSigned(bool on) { signed_ = on; }
    /** Uses the same title for both kinds of damage. */
    void setUnifiedAttack(bool on) { unifiedAttack_ = on; }

    BattleDataClassify kind() const { return kind_; }
    int value() const { return value_; }
    void setTitle(const char* text);
    void setTitle(BattleDataClassify kind);
    void setData(BattleDataClassify kind, int value, bool flash);
    void setData(int value, bool flash);
    /** Shows its statistic of the block; bonuses are shown in per cent. */
    void setData(const BattleData& block, bool flash);
    void setDataStr(const char* text, bool flash, bool rises);
    void setValueColor(pane::Rgb color);

private:
    void setData(int value, int shown, const char* unit, bool flash);

    BattleDataClassify kind_ = BattleData_None;
    int value_ = 0; // the value, or the bonus in per mille
    bool signed_ = true;
    bool unifiedAttack_ = true;
    pane::Rgb valueColor_;
    pane::Weak<CTTFLabel> valueLabel_, title_;
};

} // namespace Hollowmere
