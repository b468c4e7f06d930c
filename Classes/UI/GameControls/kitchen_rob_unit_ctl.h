#pragma once

#include "Classes/UI/Controller/list_cell.h"
#include "framework/xstring.h"

namespace Hollowmere {

class CTTFLabel;

/** A player whose kitchen can be raided; a click calls its listener. */
class KitchenRobUnitCtl : public ListCell {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    void setData(const char* player, unsigned level, bool firstMark, bool secondMark);
    const pyx_singlebyte::XString& player() const { return player_; }

private:
    pyx_singlebyte::XString player_;
    pane::Weak<CTTFLabel> name_, level_;
    pane::Weak<Node> firstMark_, secondMark_;
};

} // namespace Hollowmere
