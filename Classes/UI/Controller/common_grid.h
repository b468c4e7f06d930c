#pragma once

#include "Classes/UI/Controller/ui_tag.h"
#include "engine/sheet.h"

#include <vector>

namespace Hollowmere {

/** The cells of a grid, as layouts define them. */
struct GridAtt {
    unsigned rows = 1;
    unsigned columns = 1;
    pane::Size unitSize{100, 100};
    pane::Size margin; // on each side
    unsigned rowGap = 0;
    unsigned columnGap = 0;
    bool centred = false; // a row that is not full stands in the middle

    /** The size of the whole grid with its margins. */
    pane::Size size() const;
};

/** Arranges nodes in rows, from the upper left corner.
 *
 *  Adding and removing units does not move them: call `placeUnits`. Units that do not fit are
 *  placed in further rows below. */
class CommonGrid : public pane::ColorSheet, public UITagProtocol {
public:
    static CommonGrid* createWithData(const GridAtt& cells);
    virtual bool initWithData(const GridAtt& cells);
    bool init(const GridAtt& cells) { return initWithData(cells); }
    using ColorSheet::init;

    const GridAtt& cells() const { return cells_; }
    /** A width or height of 0 or less is computed from the content size. */
    void setUnitSize(pane::Size size);
    /** Moves the node here from its parent. With `fit` it is scaled to the cell. */
    virtual bool addUnit(pane::Node* unit, unsigned index, int tag, bool fit);
    virtual bool removeUnit(unsigned index);
    pane::Node* getUnit(unsigned index) const;
    pane::Node* getUnitByTag(int tag) const;
    const std::vector<pane::Node*>& units() const { return units_; }
    void clear();
    /** With `resize` the grid first changes its size to fit the units. */
    virtual void placeUnits(bool resize);

    /** Applies to the units, not to the grid's own colour. */
    void setOpacity(uint8_t opacity) override;
    void removeChild(pane::Node* child, bool cleanup = true) override;
    void removeAllChildren(bool cleanup = true) override;

private:
    pane::Size neededSize() const;

    GridAtt cells_;
    std::vector<pane::Node*> units_; // children
};

/** Makes a node the content of a cell: it is moved from its parent with its running actions, placed
 *  by its lower left corner and, if a size is given, scaled to it. */
void adoptUnit(pane::Node& parent, pane::Node& unit, int tag, const pane::Size* fit);

} // namespace Hollowmere
