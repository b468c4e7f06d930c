#include "Classes/UI/Dialog/home_souls/soul_gains.h"

#include <algorithm>
#include <vector>

namespace Hollowmere {

namespace {

constexpr float kHeight = 35, kSmallRow = 28, kLargestRow = 44;
constexpr float kLarge = 1.06f, kSmall = 0.8f; // scales

/** The gains stand first, and share the room that the small rows below them leave. */
void place(const std::vector<BDValueCtl*>& cells, size_t gains) {
    const auto count = float(cells.size()), gained = float(gains);
    const float room = count * kHeight - (count - gained) * kSmallRow;
    const float row = gains ? std::min(room / gained, kLargestRow) : 0;
    float y = cells[0]->position().y;
    for (const BDValueCtl* cell : cells) y = std::max(y, cell->position().y);
    for (size_t i = 0; i < cells.size(); ++i) {
        const float before = cells[i]->scaleX(), anchor = cells[i]->anchor().x;
        cells[i]->setScale(i >= gains ? kSmall : row < kLargestRow ? 1 : kLarge);
        const float wider = (cells[i]->scaleX() - before) * cells[i]->contentSize().width;
        cells[i]->setPosition({cells[i]->position().x - wider * (0.5f - anchor), y});
        y -= i < gains ? row : kSmallRow;
    }
}

} // namespace

void showSoulGains(std::span<const pane::Weak<BDValueCtl>> column, const BattleData& gains,
                   bool flash) {
    std::vector<BDValueCtl*> cells, others;
    for (const auto& cell : column) {
        if (!cell) continue;
        cell->setSigned(true);
        cell->setData(gains, flash);
        (cell->value() ? cells : others).push_back(cell);
    }
    const size_t gained = cells.size();
    cells.insert(cells.end(), others.begin(), others.end());
    if (!cells.empty()) place(cells, gained);
}

} // namespace Hollowmere
