#include "Classes/UI/Dialog/main_screen/opened_box.h"

#include "Classes/UI/Dialog/main_screen/growth_card.h"
#include "Classes/att/item_attribute.h"
#include "Classes/unit/goods.h"

#include <algorithm>

namespace Hollowmere {

void OpenedBox::open(ItemAttribute& box) {
    box_ = REF<ItemAttribute>::share(&box);
    contents_.clear();
    waited_ = 0;
}

void OpenedBox::add(ItemAttribute& item, int count) {
    if (!box_) return;
    const auto known =
        std::ranges::find(contents_, &item, [](const auto& one) { return one.first; });
    if (known == contents_.end())
        contents_.emplace_back(&item, count);
    else
        known->second += count;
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
