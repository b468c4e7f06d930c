#pragma once

#include "Classes/att/Forward.h"
#include "framework/reference.h"

#include <utility>
#include <vector>

namespace Hollowmere {

/** A gift that the hero opens: gathers what comes out of it, and presents it on a card. */
class OpenedBox {
public:
    /** Called when the request is sent. */
    void open(ItemAttribute& box);
    /** The hero has received goods. */
    void add(ItemAttribute& item, int count);
    void update(float seconds);

private:
    REF<ItemAttribute> box_; // null: none is being opened
    std::vector<std::pair<ItemAttribute*, int>> contents_;
    float waited_ = 0; // seconds since the last thing came
};

} // namespace Hollowmere
