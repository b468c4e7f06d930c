#pragma once

#include "Classes/UI/Controller/full_screen_layer.h"
#include "Classes/UI/Controller/list_cell.h"
#include "Classes/UI/GameControls/player_actions.h"
#include "Classes/netpkt/battle_records.h"
#include "engine/sprite.h"

namespace Hollowmere {

class CommonGrid;
class CommonScrollLayer;
class CTTFLabel;

/** What can be done with somebody of the ranking. */
class TopListBtn : public PlayerActions {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }

private:
    void btnInfo(pane::Object* button);
    void btnChat(pane::Object* button);
    void btnAddFriend(pane::Object* button);
};

/** One of the best. */
class NewTopListUnit : public ListCell {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    /** `rank` counts from 1. */
    void show(const NetPacket_TopList::UnitInfo& hero, const pyx_singlebyte::XString& value,
              int rank);
    unsigned qkOnNativeTouchEvent(pane::Vec2 point, unsigned event, pane::Touch* touch) override;

private:
    pane::Weak<pane::Sprite> face_;
    pane::Weak<CTTFLabel> name_, value_, rank_;
    std::array<pane::Weak<pane::Node>, 3> medals_;
};

/** Who is the best in the arena, by power, by level and by prestige. Each list stays until the
 *  server sends a newer one. */
class NewTopListLayer : public CommonFullScreenFuncLayer {
public:
    static const LayoutNeeds kNeeds;
    static constexpr int kTypes = 4;

    NewTopListLayer() { m_nNewbieGuideId = 26; }
    const LayoutNeeds* needs() const override { return &kNeeds; }
    bool initAfterCreate() override;
    void setVisible(bool visible) override;
    void SetTopList(const NetPacket_TopList& list);
    void selectTopType(int type);
    /** Opens the actions beside that row, or closes them. */
    void toggleActions(NewTopListUnit& row, const pyx_singlebyte::XString& name);

private:
    void initBtns();
    void onTopTypeUnitClicked(pane::Object* title);
    void refreshToplist(int page);

    int type_ = 0;
    std::array<NetPacket_TopList, kTypes> lists_;
    pane::Weak<CommonScrollLayer> scroll_;
    pane::Weak<CommonGrid> buttons_;
    pane::Weak<CommonPageScroll> rows_;
    pane::Own<TopListBtn> actions_;
};

} // namespace Hollowmere
