#pragma once

#include "Classes/UI/Dialog/main_screen/growth_card.h"

namespace Hollowmere {

/** A gift that the hero opens: gathers what comes out of it, and presents it on a card. */
class OpenedBox {
public:
    /** Called when the request is sent. `gift` is the card, without the contents. */
    void open(const GrownThing& gift);
    /** The hero has received something. */
    void add(const GrownThing::Content& gain);
    /** The server has answered: if nothing has come by now, it has refused. */
    void endAnswer() { awaited_ = isFilling(); }
    void update(float seconds);
    /** Whether a part of the contents has come, which the card will show soon. */
    bool isFilling() const { return awaited_ && !gift_.contents.empty(); }

private:
    GrownThing gift_;
    bool awaited_ = false;
    float waited_ = 0; // seconds since the last thing came
};

} // namespace Hollowmere
