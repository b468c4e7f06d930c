#pragma once

#include "Classes/UI/GameControls/picture_request.h"
#include "Classes/UI/GameControls/yard_layer.h"
#include "Classes/att/Forward.h"
#include "Classes/map/Forward.h"
#include "Classes/netpkt/Forward.h"
#include "framework/delegate.h"
#include "framework/reference.h"

#include <array>

namespace Hollowmere {

class CMenuTTFLabel;
class CommonPageScroll;
class CommonSprite;
class CTTFLabel;
class QVDinnerSubject;

/** The banquet of a hundred ghosts: tables of eighteen dishes, which are won one after the other.
 *  Up to the farthest dish that the hero has reached before, he eats automatically. */
class DungeonBanquet : public YardLayer {
public:
    static const LayoutNeeds kNeeds;

    DungeonBanquet();
    ~DungeonBanquet() override;
    const LayoutNeeds* needs() const override { return &kNeeds; }
    bool initAfterCreate() override;
    void setVisible(bool visible) override;

    /** Lists the award of a dish. */
    void AddAward(const NetPacket_BattleAward& award);
    /** Shows whether something can be cooked in the kitchen. */
    void SetAnimateVisible(bool visible);

private:
    static constexpr size_t kShownDishes = 3;
    static constexpr size_t kGuests = 3; // those who differ from table to table
    enum Event { kChanged = 1, kShown = 10 };

    void ResetCallback(pane::Object*);
    void EatCallback(pane::Object*);
    void ExchangeCallback(pane::Object*);
    void MakeFoodCallback(pane::Object*);

    void Refresh(QVDinnerSubject* dinner, int event);
    void showTable(const QVDinnerSubject& dinner);
    void showGuests(const DinnerAttribute& table);
    void showGuard(const QVDinnerSubject& dinner);
    void showReset(const QVDinnerSubject& dinner);
    void SetFood(size_t slot, uint32_t dish, bool marked);
    void eatOn(const QVDinnerSubject& dinner);
    void eat();
    void stopEating();
    void leaveTable(const QVDinnerSubject& dinner);
    void AddLabel(const char* text);
    void EnableEatBtn();
    void resetForFree(const QVDinnerSubject& dinner);
    void FlushCounter();

    REF<ImageShape> marker_; // marks the next dish
    bool eatsOn_ = false;    // automatic eating is on
    PYX::Subscription ofDinner_;
    std::array<PictureRequest, kShownDishes> pictures_;
    std::array<pane::Weak<CommonSprite>, kShownDishes> dishes_;
    std::array<pane::Weak<pane::Sprite>, kGuests> guests_;
    std::array<pane::Weak<pane::Node>, kShownDishes> finished_;
    std::array<pane::Weak<CTTFLabel>, kShownDishes> names_;
    pane::Weak<CMenuTTFLabel> reset_, eat_, cook_;
    pane::Weak<CTTFLabel> table_, eaten_, resetPrice_, needed_;
    pane::Weak<CommonPageScroll> awards_;
    pane::Weak<pane::Node> steam_, noKitchen_, scroll_;
};

} // namespace Hollowmere
