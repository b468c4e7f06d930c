/*
 * Shows rankings side by side: becoming visible requests the data of each list, and an arriving
 * packet fills the list that its type selects.
 */
#include "Classes/UI/Dialog/rankings/top_list_layer.h"

#include "Classes/netpkt/requests.h"

namespace Hollowmere {

const LayoutNeeds TopListUnit::kNeeds =
    NeedsOf<TopListUnit>("toplist_narrow_unit").with(NewTopListUnit::kNeeds);

const LayoutNeeds TopListLayer::kNeeds =
    NeedsOf<TopListLayer>("ui/config/ui_config_toplist_singlelist.xml")
        .part(1, &TopListLayer::lists_);

void TopListLayer::setVisible(bool visible) {
    RankingLayer::setVisible(visible);
    if (!visible) return;
    for (size_t list = 0; list < lists_.size(); ++list) Request::Rankings(kFirstType + int(list));
}

void TopListLayer::SetTopList(const NetPacket_TopList& list) {
    // Types 1 to 3 give places 0 to 2; type 0 gives -1, which turns into a huge size_t and fails
    // the range check.
    const auto place = size_t(int64_t(list.type) - kFirstType);
    if (place < lists_.size())
        showRanking<TopListUnit>(lists_[place].get(), list, CommonPageScroll::kKeepPlace);
}

} // namespace Hollowmere
