/*
 * Collects what a gift yields and hands it to celebrate() in one go. Gains count only between
 * open() and the end of the wait; at other times add() drops them.
 */
#include "Classes/UI/Dialog/main_screen/opened_box.h"

#include <algorithm>
#include <cstdint>

namespace Hollowmere {

void OpenedBox::open(const GrownThing& gift) {
    gift_ = gift;
    awaited_ = true;
    waited_ = 0;
}

void OpenedBox::add(const GrownThing::Content& gain) {
    if (!awaited_) return;
    auto& contents = gift_.contents;
    // Equal item and value share one entry: counts 3 and 2 become 5, capped at INT32_MAX.
    const auto known = std::ranges::find_if(contents, [&](const GrownThing::Content& one) {
        return one.item == gain.item && one.value == gain.value;
    });
    if (known == contents.end())
        contents.push_back(gain);
    else
        known->count = int(std::min<int64_t>(int64_t(known->count) + gain.count, INT32_MAX));
    waited_ = 0;
}

/** All contents come within a few frames. An answer that stays away is no longer awaited. */
void OpenedBox::update(float seconds) {
    // Measured from the last gain, or from open() while nothing has come.
    constexpr float kComplete = 0.15f, kPatience = 5;
    if (!awaited_) return;
    waited_ += seconds;
    if (waited_ < (gift_.contents.empty() ? kPatience : kComplete)) return;
    awaited_ = false;
    if (!gift_.contents.empty()) celebrate(gift_);
}

} // namespace Hollowmere
