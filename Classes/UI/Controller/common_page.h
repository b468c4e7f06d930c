#pragma once

#include "engine/node.h"
#include "engine/texture.h"

namespace Hollowmere {

/** The row of dots that shows the number of pages and the present one. Pages count from 1 here; 0
 *  means none. */
class CommonPage : public pane::Node {
public:
    static CommonPage* createWithData(const char* chosenImage, const char* otherImage,
                                      pane::Size dotSize, unsigned gap);
    bool initWithData(const char* chosenImage, const char* otherImage, pane::Size dotSize,
                      unsigned gap);
    bool init(const char* chosenImage, const char* otherImage, pane::Size dotSize, unsigned gap) {
        return initWithData(chosenImage, otherImage, dotSize, gap);
    }

    void setPage(unsigned count, unsigned chosen);
    unsigned getChoosePageIndex() const { return chosen_; }
    void reset();

private:
    pane::Own<pane::Texture> chosenImage_, otherImage_;
    pane::Size dotSize_;
    unsigned gap_ = 0;
    unsigned count_ = 0;
    unsigned chosen_ = 0;
};

} // namespace Hollowmere
