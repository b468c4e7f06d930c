/*
 * Fills the two texts of a chart row; a label that is gone is skipped, and setting a text also
 * makes its label visible, even if it was hidden before.
 */
#include "Classes/UI/GameControls/boss_chart_label.h"

#include "Classes/UI/Controller/common_label.h"

namespace Hollowmere {

const LayoutNeeds globalBossChartLable::kNeeds = NeedsOf<globalBossChartLable>("common_label_dq1")
                                                     .part(1, &globalBossChartLable::chart_)
                                                     .part(2, &globalBossChartLable::name_);

static void show(CTTFLabel* label, const char* text) {
    if (!label) return;
    label->setText(text);
    label->setVisible(true);
}

void globalBossChartLable::setChart(const char* text) {
    show(chart_, text);
}

// Colours the left text only; the right one keeps its colour.
void globalBossChartLable::setChartColor(pane::Rgb color) {
    if (chart_) chart_->setColor(color);
}

void globalBossChartLable::setName(const char* text) {
    show(name_, text);
}

} // namespace Hollowmere
