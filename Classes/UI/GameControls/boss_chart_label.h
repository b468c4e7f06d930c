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
    void setChart(const char* damage);
    void setChartColor(pane::Rgb color);
    void setName(const char* name);

private:
    pane::Weak<CTTFLabel> damage_, name_;
};

} // namespace Hollowmere
