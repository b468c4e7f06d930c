#pragma once

#include "Classes/UI/Controller/list_cell.h"
#include "Classes/unit/Forward.h"

#include <array>

namespace Hollowmere {

class AttrRateCtrl;
class AttrSumCtrl;
class CTTFLabel;
class ItemIconCtl;

/** The statistic that a group of soul slots raises; empty for a group that doesn't exist. */
const char* SoulSlotAttr(int group);
/** What a soul gives to the one that wears it; nothing without a soul. */
XString SoulText(const std::shared_ptr<QVGoods>& soul, const QVEquipableUnit& wearer);

/** One of the three groups of soul slots of a unit: what lies in its holes, and what the souls
 *  reach together. Its row is the group. */
class SoulGroupCell : public ListCell {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    /** Before it is shown the first time. The pop-ups of its icons lie below the parent. */
    void begin(unsigned group, pane::Node* popupParent);
    void show(const QVEquipableUnit& unit);

private:
    void showTogether(const QVEquipableUnit& unit);

    std::array<pane::Weak<ItemIconCtl>, 3> holes_;
    std::array<pane::Weak<CTTFLabel>, 3> statistics_;
    std::array<pane::Weak<AttrSumCtrl>, 2> sums_;
    pane::Weak<AttrRateCtrl> bonus_;
    pane::Weak<CTTFLabel> title_;
};

/** Shows a worn soul, or what the empty hole waits for, in the icon and the label below it. */
void ShowSoulHole(ItemIconCtl* icon, CTTFLabel* statistic, const std::shared_ptr<QVGoods>& soul,
                  const QVEquipableUnit& wearer, const char* whenEmpty, bool isOpen);

} // namespace Hollowmere
