/*
 * Places nodes in the cells of a grid. The list of units gives the order of the cells and runs
 * beside the children that the engine keeps; other children, such as a background, are not in it.
 * Adding and removing go through methods that change both, while positions are computed from the
 * list in `placeUnits` alone, which therefore has to follow such changes.
 */
#include "Classes/UI/Controller/common_grid.h"

#include "Classes/UI/Controller/node_util.h"
#include "framework/log.h"

#include <algorithm>

namespace Hollowmere {

using pane::Node;
using pane::Size;

namespace {

// There is one gap less than there are parts: 3 parts of 100 with gaps of 10 take 320. The count
// must be at least 1, because 0 would wrap around in the unsigned subtraction.
float lengthOf(unsigned count, float part, unsigned gap) {
    return float(count) * part + float((count - 1) * gap);
}

} // namespace

void adoptUnit(Node& parent, Node& unit, int tag, const Size* fit) {
    // Keeps the unit alive between leaving its old parent and joining the new one, when no parent
    // holds it.
    const pane::Own<Node> held = &unit;
    unit.removeFromParent(false);
    parent.addChild(&unit, unit.z(), tag);
    unit.setAnchor({0, 0});
    const Size size = unit.contentSize();
    // A unit that already has the size of the cell keeps its scale. A side of length 0 is left
    // unscaled, as it would mean a division by zero.
    if (!fit || size == *fit) return;
    if (size.width != 0) unit.setScaleX(fit->width / size.width);
    if (size.height != 0) unit.setScaleY(fit->height / size.height);
}

Size GridAtt::size() const {
    return {lengthOf(columns, unitSize.width, columnGap) + 2 * margin.width,
            lengthOf(rows, unitSize.height, rowGap) + 2 * margin.height};
}

CommonGrid* CommonGrid::createWithData(const GridAtt& cells) {
    return pane::pooled<CommonGrid>(cells);
}

bool CommonGrid::initWithData(const GridAtt& cells) {
    addTouchFlags(kTouchReachable | kTouchChildren);
    cells_ = cells;
    // At least one row and one column are needed, since later steps divide by these counts.
    cells_.rows = std::max(cells.rows, 1u);
    cells_.columns = std::max(cells.columns, 1u);
    return ColorSheet::init();
}

// With a content width of 320, 3 columns and gaps of 10, a missing width becomes (320 - 20) / 3 =
// 100. Units that were already scaled to a cell are not scaled again.
void CommonGrid::setUnitSize(Size size) {
    const Size content = contentSize();
    if (size.width <= 0)
        size.width =
            (content.width - lengthOf(cells_.columns, 0, cells_.columnGap)) / float(cells_.columns);
    if (size.height <= 0)
        size.height =
            (content.height - lengthOf(cells_.rows, 0, cells_.rowGap)) / float(cells_.rows);
    cells_.unitSize = size;
}

bool CommonGrid::addUnit(Node* unit, unsigned index, int tag, bool fit) {
    // An index equal to the number of units is allowed and appends.
    if (index > units_.size()) {
        PYX::Log("CommonGrid::addUnit failed: invaild nIndex[%d]", index);
        return false;
    }
    if (!unit) return false;
    // A unit listed twice would use up two cells but could stand in only one.
    if (std::find(units_.begin(), units_.end(), unit) != units_.end()) {
        PYX::Log("CommonGrid::addUnit failed: already has pUnit");
        return false;
    }
    adoptUnit(*this, *unit, tag, fit ? &cells_.unitSize : nullptr);
    units_.insert(units_.begin() + index, unit);
    return true;
}

bool CommonGrid::removeUnit(unsigned index) {
    if (index >= units_.size()) {
        PYX::Log("CommonGrid::removePage failed: invalid nIndex[%d]", index);
        return false;
    }
    // The overridden `removeChild` also takes the unit off the list, so nothing is erased here.
    removeChild(units_[index]);
    return true;
}

Node* CommonGrid::getUnit(unsigned index) const {
    return index < units_.size() ? units_[index] : nullptr;
}

Node* CommonGrid::getUnitByTag(int tag) const {
    for (Node* unit : units_)
        if (unit->tag() == tag) return unit;
    return nullptr;
}

void CommonGrid::clear() {
    while (!units_.empty()) removeChild(units_.back());
}

Size CommonGrid::neededSize() const {
    const unsigned count = unsigned(units_.size());
    // Rounds up: 7 units in 3 columns need (7 + 2) / 3 = 3 rows. Unused rows are dropped, and a
    // single row is cut to its units. If more rows are needed than the grid has, the defined size
    // stays.
    const unsigned usedRows = (count + cells_.columns - 1) / cells_.columns;
    GridAtt used = cells_;
    if (usedRows < cells_.rows)
        used.rows = usedRows;
    else if (usedRows == cells_.rows)
        used.columns = std::min(count, cells_.columns);
    return used.size();
}

void CommonGrid::placeUnits(bool resize) {
    if (units_.empty()) return;
    // The old size is kept because the background picture is adjusted by comparison with it.
    const Size before = contentSize();
    if (resize) setContentSize(neededSize());
    const Size size = contentSize();
    if (!(size == before)) NodeUtil::updateBgImageSize(this, before);
    const float stepX = float(cells_.columnGap) + cells_.unitSize.width;
    const float stepY = float(cells_.rowGap) + cells_.unitSize.height;
    // Positions count from the bottom, so this is the lower edge of the first row: for a height of
    // 230, a margin of 10 and units of 100 it is 120.
    const float top = size.height - cells_.margin.height - cells_.unitSize.height;
    const unsigned count = unsigned(units_.size());
    for (unsigned i = 0; i < count; ++i) {
        // `count - i + column` counts the units from the start of this row to the end of the list.
        // For the last of 5 units in 3 columns this is 5 - 4 + 1 = 2, so a centred row moves right
        // by half a step.
        const unsigned column = i % cells_.columns,
                       inRow = std::min(count - i + column, cells_.columns);
        const float left = cells_.centred ? float(cells_.columns - inRow) * stepX / 2 : 0;
        units_[i]->setPosition({cells_.margin.width + left + float(column) * stepX,
                                top - float(i / cells_.columns) * stepY});
    }
}

void CommonGrid::setOpacity(uint8_t opacity) {
    NodeUtil::setChildrenOpacity(*this, opacity);
}

void CommonGrid::removeChild(Node* child, bool cleanup) {
    // The list holds plain pointers, so an entry has to go before the child may be destroyed. For
    // a child that is no unit this changes nothing.
    units_.erase(std::remove(units_.begin(), units_.end(), child), units_.end());
    ColorSheet::removeChild(child, cleanup);
}

void CommonGrid::removeAllChildren(bool cleanup) {
    units_.clear();
    ColorSheet::removeAllChildren(cleanup);
}

} // namespace Hollowmere
