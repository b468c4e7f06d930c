#pragma once

#include "Classes/UI/Dialog/rankings/ranking_layer.h"

namespace Hollowmere {

/** One of the best, in a narrow list. */
class TopListUnit : public NewTopListUnit {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
};

/** The best by power, by level and by prestige, side by side. */
class TopListLayer : public RankingLayer {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    void setVisible(bool visible) override;
    void SetTopList(const NetPacket_TopList& list);

private:
    static constexpr int kFirstType = 1; // that of the arena isn't here

    std::array<pane::Weak<CommonPageScroll>, 3> lists_;
};

} // namespace Hollowmere
