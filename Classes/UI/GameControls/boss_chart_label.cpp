#include "Classes/UI/GameControls/boss_chart_label.h"

#include "Classes/UI/Controller/common_label.h"

namespace Hollowmere {

const LayoutNeeds globalBossChartLable::kNeeds = NeedsOf<globalBossChartLable>("common_label_dq1")
                                                     .part(1, &globalBossChartLable::damage_)
                                                     .part(2, &globalBossChartLable::name_);

static void show(CTTFLabel* label, const char* text) {
    if (!label) return;
    label->setText(text);
    label->setVisible(true);
}

void globalBossChartLable::setChart(const char* damage) {
    show(damage_, damage);
}

void globalBossChartLable::setChartColor(pane::Rgb color) {
    if (damage_) damage_->setColor(color);
}

void globalBossChartLable::setName(const char* name) {
    show(name_, name);
}

} // namespace Hollowmere
