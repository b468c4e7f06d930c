#include "Classes/UI/Dialog/home_souls/soul_gains.h"

#include <algorithm>
#include <vector>

namespace Hollowmere {

void showSoulGains(std::span<const pane::Weak<BDValueCtl>> column, const BattleData& gains,
                   bool flash) {
    constexpr float kLarge = 1.12f, kSmall = 0.8f; // scales
    constexpr float kRow = 35, kSmallRow = 27, kLargestRow = 44;
    std::vector<BDValueCtl*> cells;
    for (const auto& cell : column)
        if (cell) cells.push_back(cell);
    if (cells.empty()) return;
    float top = cells[0]->position().y;
    for (BDValueCtl* cell : cells) {
        top = std::max(top, cell->position().y);
        cell->setSigned(true);
        cell->setData(gains, flash);
    }
    const auto small = std::stable_partition(cells.begin(), cells.end(),
                                             [](BDValueCtl* cell) { return cell->value() != 0; });
    const auto gained = float(small - cells.begin()), others = float(cells.end() - small);
    const float room = float(cells.size()) * kRow - others * kSmallRow;
    const float row = gained > 0 ? std::min(room / gained, kLargestRow) : 0;
    float y = top;
    for (BDValueCtl* cell : cells) {
        const bool rose = cell->value() != 0;
        const float width = cell->contentSize().width, before = cell->scaleX();
        cell->setScale(!rose ? kSmall : row == kLargestRow ? kLarge : 1);
        const float wider = (cell->scaleX() - before) * width * (0.5f - cell->anchor().x);
        cell->setPosition({cell->position().x - wider, y});
        y -= rose ? row : kSmallRow;
    }
}

} // namespace Hollowmere
