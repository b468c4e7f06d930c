#pragma once

#include "Classes/UI/Controller/list_cell.h"
#include "engine/geometry.h"

namespace Hollowmere {

class CTTFLabel;

/** A row in the chart of the highest damage to the world boss. */
class globalBossChartLable : public ListCell {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    /** Sets the text on the left: the name. */
    void setChart(const char* text);
    void setChartColor(pane::Rgb color);
    /** Sets the text on the right: the damage. */
    void setName(const char* text);

private:
    pane::Weak<CTTFLabel> chart_, name_;
};

} // namespace Hollowmere
