#pragma once

#include "Classes/UI/Controller/list_cell.h"
#include "Classes/unit/Forward.h"

#include <array>

namespace Hollowmere {

class AttrRateCtrl;
class AttrSumCtrl;
class CTTFLabel;
class ItemIconCtl;

/** The statistic that a group of soul slots raises; empty for an invalid group. */
const char* SoulSlotAttr(int group);
/** The statistic that a soul gives to its wearer; empty without a soul. */
XString SoulText(const std::shared_ptr<QVGoods>& soul, const QVEquipableUnit& wearer);

/** Each group of soul slots has a spirit; a dialog shows that of its group. */
using SoulSpirits = std::array<pane::Weak<pane::Node>, 3>;
void ShowSpirit(const SoulSpirits& spirits, int group);

/** One of a unit's three groups of soul slots: the souls in its holes, and their common bonus. Its
 *  row is the group. */
class SoulGroupCell : public ListCell {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    /** Call it before the cell is first shown. Pop-ups of its icons are added to `popupParent`. */
    void begin(unsigned group, pane::Node* popupParent);
    void show(const QVEquipableUnit& unit);
    /** The selected group shows what its bonus needs, and the hole that can be opened next; the
     *  dialog shows its souls in large. */
    void setChosen(bool chosen) override;

private:
    void showTogether(const QVEquipableUnit& unit);

    std::array<pane::Weak<ItemIconCtl>, 3> holes_;
    pane::Weak<ItemIconCtl> next_; // of the holes; null if none can be opened now
    std::array<pane::Weak<CTTFLabel>, 3> statistics_;
    std::array<pane::Weak<AttrSumCtrl>, 2> sums_;
    pane::Weak<AttrRateCtrl> bonus_;
    pane::Weak<CTTFLabel> title_;
    pane::Weak<pane::Node> needed_;
};

/** Shows a worn soul, or the condition of an empty hole, in the icon and its label. */
void ShowSoulHole(ItemIconCtl* icon, CTTFLabel* statistic, const std::shared_ptr<QVGoods>& soul,
                  const QVEquipableUnit& wearer, const char* whenEmpty, bool isOpen);

} // namespace Hollowmere
