/*
 * Lays out the column of statistics that souls raise, and sets the state of the button to another
 * kind of souls. Cells with nothing to show are hidden, and the rest close up from the top.
 */
#include "Classes/UI/Dialog/home_souls/soul_gains.h"

#include "Classes/UI/GameControls/obstacle.h"
#include "Classes/rules/home_buildings.h"
#include "Classes/subject/home_subject.h"
#include "framework/translation.h"

#include <algorithm>
#include <cfloat>
#include <vector>

namespace Hollowmere {

void showSoulGains(std::span<const pane::Weak<BDValueCtl>> column, const BattleData& gains,
                   const BattleData& later, pane::Node* spirit, bool flash) {
    constexpr float kLargestRow = 44, kSmallestRow = 35;
    std::vector<BDValueCtl*> cells;
    float top = -FLT_MAX;
    for (const auto& cell : column) {
        if (!cell) continue;
        // Hidden cells count here as well, so the list keeps its upper end whichever statistics
        // are shown.
        top = std::max(top, cell->position().y);
        cell->setSigned(true);
        cell->setData(gains, flash);
        cell->setVisible(cell->value() || later.Get(cell->kind()));
        if (cell->visible()) cells.push_back(cell);
    }
    const float room = kSmallestRow * float(column.size());
    // Fewer rows get more space, up to 44. In a column of ten cells the room is 350: ten rows are
    // 35 apart, eight are 43.75, and seven would be 50 but get 44.
    const float row = cells.empty() ? 0 : std::min(room / float(cells.size()), kLargestRow);
    for (size_t i = 0; i < cells.size(); ++i)
        cells[i]->setPosition({cells[i]->position().x, top - float(i) * row});
    const float foot = cells.empty() ? top : cells.back()->position().y;
    if (spirit) spirit->setVisible(foot > spirit->position().y + spirit->contentSize().height / 2);
}

void showWayTo(HomeFuncClassify souls, pane::MenuItem* button, const QVHomeSubject& home) {
    enableUnless(button, home.GetHomeFuncData(souls)
                             ? pyx_singlebyte::XString()
                             : QVHomeMainFuncUnit::WhereOpens(souls) + TR("开放"));
}

} // namespace Hollowmere
