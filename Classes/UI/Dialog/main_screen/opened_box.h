#pragma once

#include "Classes/UI/Dialog/main_screen/growth_card.h"
#include "framework/reference.h"

#include <vector>

namespace Hollowmere {

/** A gift that the hero opens: gathers what comes out of it, and presents it on a card. */
class OpenedBox {
public:
    /** Called when the request is sent. */
    void open(ItemAttribute& box);
    /** The hero has received something. */
    void add(const GrownThing::Content& gain);
    void update(float seconds);
    /** Whether a part of the contents has come, which the card will show soon. */
    bool isFilling() const { return box_ && !contents_.empty(); }

private:
    REF<ItemAttribute> box_; // null: none is being opened
    std::vector<GrownThing::Content> contents_;
    float waited_ = 0; // seconds since the last thing came
};

} // namespace Hollowmere
