#pragma once

#include "Classes/UI/Dialog/rankings/ranking_layer.h"
#include "Classes/UI/GameControls/picture_request.h"

namespace Hollowmere {

class CommonGrid;
class CommonScrollLayer;

/** Rankings: arena, power, level and prestige. A list is kept until the server sends a newer
 *  one. */
class NewTopListLayer : public RankingLayer {
public:
    static const LayoutNeeds kNeeds;
    static constexpr int kTypes = 4;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    bool initAfterCreate() override;
    void setVisible(bool visible) override;
    void SetTopList(const NetPacket_TopList& list);
    void selectTopType(int type);

private:
    void initBtns();
    void onTopTypeUnitClicked(pane::Object* title);
    void refreshToplist(int page);
    void showOwn();

    int type_ = 0;
    std::array<NetPacket_TopList, kTypes> lists_;
    pane::Weak<CommonScrollLayer> scroll_;
    pane::Weak<CommonGrid> buttons_;
    pane::Weak<CommonPageScroll> rows_;
    std::array<pane::Weak<pane::Sprite>, 3> figures_; // of the first three
    std::array<PictureRequest, 3> pictures_;
    pane::Weak<CTTFLabel> firstName_;
    pane::Weak<pane::Node> ownPlace_;
    pane::Weak<NewTopListUnit> own_;
};

} // namespace Hollowmere
