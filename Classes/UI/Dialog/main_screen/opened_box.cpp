#include "Classes/UI/Dialog/main_screen/opened_box.h"

#include "Classes/att/item_attribute.h"
#include "Classes/unit/goods.h"

#include <algorithm>

namespace Hollowmere {

void OpenedBox::open(ItemAttribute& box) {
    box_ = REF<ItemAttribute>::share(&box);
    contents_.clear();
    waited_ = 0;
}

void OpenedBox::add(const GrownThing::Content& gain) {
    if (!box_) return;
    const auto known = std::ranges::find_if(contents_, [&](const GrownThing::Content& one) {
        return one.item == gain.item && one.value == gain.value;
    });
    if (known == contents_.end())
        contents_.push_back(gain);
    else
        known->count += gain.count;
    waited_ = 0;
}

/** All contents come within a few frames. An answer that stays away is no longer awaited. */
void OpenedBox::update(float seconds) {
    constexpr float kComplete = 0.15f, kPatience = 5;
    if (!box_) return;
    waited_ += seconds;
    if (waited_ < (contents_.empty() ? kPatience : kComplete)) return;
    if (!contents_.empty())
        celebrate({.title = box_->Name, .contents = contents_, .goods = QVGoods::make(box_->ID)});
    box_ = {};
}

} // namespace Hollowmere
