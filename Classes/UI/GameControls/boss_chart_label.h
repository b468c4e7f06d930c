#pragma once

#include "Classes/UI/Controller/list_cell.h"
#include "engine/geometry.h"

namespace Hollowmere {

class CTTFLabel;

/** A line of the chart of those who hurt the world boss the most. */
class globalBossChartLable : public ListCell {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    /** On the left: who it is. */
    void setChart(const char* text);
    void setChartColor(pane::Rgb color);
    /** On the right: the damage. */
    void setName(const char* text);

private:
    pane::Weak<CTTFLabel> chart_, name_;
};

} // namespace Hollowmere
