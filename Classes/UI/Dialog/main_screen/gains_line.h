#pragma once

#include "engine/nine_patch.h"

#include <vector>

namespace Hollowmere {

class IconValueCtl;

/** Tells what a deed has brought or cost: all changes of the hero's values side by side on a soft
 *  band, in more lines if they are many. */
class GainsLine {
public:
    struct Place {
        pane::Vec2 middle; // of the first line, in the parent of the rows
        float width;       // for longer ones, a new line begins
        float scale;
        float nextLine;  // the way up to it; below 0: down
        bool gainsLeave; // at the end, gains fly to the hero's panel
    };

    void setBand(pane::NinePatch* band) { band_ = band; }
    bool isShown() const { return band_ && band_->visible(); }
    /** Adds the row, or lets it stay longer if it is on the line already. */
    void put(IconValueCtl& row, bool gained, const Place& place);
    void remove(IconValueCtl& row);
    /** The unscaled width of its ground if `next` also stood on the line, and nothing wrapped. */
    float widthWith(const IconValueCtl* next) const;
    /** Hides everything at once. */
    void end();
    /** Makes room while the line is shown. */
    void moveTo(const Place& place);
    /** Lets everything stay for its whole time again. */
    void prolong(const Place& place);

private:
    struct Entry {
        pane::Weak<IconValueCtl> row;
        bool gained;
    };

    void dropHidden();
    void arrange();
    void layOut(const std::vector<const Entry*>& line, float width, float y);

    std::vector<Entry> entries_; // the latest one last
    Place place_{};
    pane::Weak<pane::NinePatch> band_;
};

} // namespace Hollowmere
