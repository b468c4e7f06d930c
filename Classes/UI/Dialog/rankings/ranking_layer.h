#pragma once

#include "Classes/UI/Controller/full_screen_layer.h"
#include "Classes/UI/Controller/list_cell.h"
#include "Classes/UI/GameControls/player_actions.h"
#include "Classes/netpkt/battle_records.h"
#include "engine/sprite.h"

namespace Hollowmere {

class CTTFLabel;

/** The possible actions with a player in the ranking. */
class TopListBtn : public PlayerActions {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }

private:
    void btnInfo(pane::Object* button);
    void btnChat(pane::Object* button);
    void btnAddFriend(pane::Object* button);
};

/** A row of the ranking. */
class NewTopListUnit : public ListCell {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    /** A line of the ranking of that type; `rank` counts from 1, and is 0 for a hero below all
     *  others. */
    void show(int type, const NetPacket_TopList::UnitInfo& hero, int rank);
    unsigned qkOnNativeTouchEvent(pane::Vec2 point, unsigned event, pane::Touch* touch) override;

private:
    pane::Weak<pane::Sprite> face_;
    pane::Weak<CTTFLabel> name_, value_, rank_;
    std::array<pane::Weak<pane::Node>, 3> medals_;
};

/** Base of the dialogs with rankings. A press on a row opens the possible actions with that
 *  player. */
class RankingLayer : public CommonFullScreenFuncLayer {
public:
    RankingLayer() { m_nNewbieGuideId = 26; }
    bool initAfterCreate() override;
    void setVisible(bool visible) override;
    /** Opens the actions beside that row, or closes them. */
    void toggleActions(NewTopListUnit& row, const pyx_singlebyte::XString& name);

protected:
    template <class Row = NewTopListUnit>
    void showRanking(CommonPageScroll* rows, const NetPacket_TopList& list, int page) {
        if (actions_) actions_->takeOff();
        int rank = 0;
        fillList<Row>(
            rows, list.rows, [&](Row& row, const auto& hero) { row.show(list.type, hero, ++rank); },
            page);
    }

private:
    pane::Own<TopListBtn> actions_;
};

} // namespace Hollowmere
