#pragma once

#include "Classes/UI/Dialog/rankings/ranking_layer.h"

namespace Hollowmere {

/** A row in a narrow list. */
class TopListUnit : public NewTopListUnit {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
};

/** The rankings by power, level and prestige, side by side. */
class TopListLayer : public RankingLayer {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    void setVisible(bool visible) override;
    void SetTopList(const NetPacket_TopList& list);

private:
    static constexpr int kFirstType = 1; // the arena's ranking is not shown here

    std::array<pane::Weak<CommonPageScroll>, 3> lists_;
};

} // namespace Hollowmere
