#pragma once

#include "Classes/UI/Controller/ui_tag.h"
#include "engine/sheet.h"

#include <vector>

namespace Hollowmere {

/** The cells of a grid, as layouts describe them. */
struct GridAtt {
    unsigned rows = 1;
    unsigned columns = 1;
    pane::Size unitSize{100, 100};
    pane::Size margin; // on each side
    unsigned rowGap = 0;
    unsigned columnGap = 0;

    /** Of the whole grid, with its margins. */
    pane::Size size() const;
};

/** Lays nodes out in rows, from the upper left corner on.
 *
 * Adding and removing units moves nothing: `placeUnits` does. Units beyond the last row go on below
 * it. */
class CommonGrid : public pane::ColorSheet, public UITagProtocol {
public:
    static CommonGrid* createWithData(const GridAtt& cells);
    virtual bool initWithData(const GridAtt& cells);
    bool init(const GridAtt& cells) { return initWithData(cells); }
    using ColorSheet::init;

    const GridAtt& cells() const { return cells_; }
    /** A side of 0 or less becomes what the content size leaves for each cell. */
    void setUnitSize(pane::Size size);
    /** Takes the node from where it was. With `fit` it is scaled to the cell. */
    virtual bool addUnit(pane::Node* unit, unsigned index, int tag, bool fit);
    virtual bool removeUnit(unsigned index);
    pane::Node* getUnit(unsigned index) const;
    pane::Node* getUnitByTag(int tag) const;
    const std::vector<pane::Node*>& units() const { return units_; }
    void clear();
    /** With `resize` the grid first takes the size that its units need. */
    virtual void placeUnits(bool resize);

    /** Reaches the units, not the grid's own colour. */
    void setOpacity(uint8_t opacity) override;
    void removeChild(pane::Node* child, bool cleanup = true) override;
    void removeAllChildren(bool cleanup = true) override;

private:
    pane::Size neededSize() const;

    GridAtt cells_;
    std::vector<pane::Node*> units_; // children
};

/** Makes a node a cell's content: taken from its parent with all that runs on it, placed by its
 *  lower left corner and scaled to the size, if there is one. */
void adoptUnit(pane::Node& parent, pane::Node& unit, int tag, const pane::Size* fit);

} // namespace Hollowmere
