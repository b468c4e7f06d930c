#pragma once

#include "Classes/UI/Controller/full_screen_layer.h"
#include "Classes/UI/GameControls/picture_request.h"
#include "Classes/UI/GameControls/standing_figure.h"
#include "engine/sprite.h"
#include "framework/delegate.h"
#include "framework/xstring.h"

#include <array>

namespace Hollowmere {

class CommonGrid;
class CommonPageScroll;
class CMenuTTFLabel;
class CTTFLabel;
class PopulaceFunction_Battle_Effector;
class QVFriendBattle;
enum GuildEvent : int32_t;

/** The friends who help in a battle, and their positions. */
class DungeonFriend : public CommonFullScreenFuncLayer {
public:
    static const LayoutNeeds kNeeds;

    DungeonFriend() { m_nNewbieGuideId = 20; }
    const LayoutNeeds* needs() const override { return &kNeeds; }
    bool initAfterCreate() override;
    void setVisible(bool visible) override;
    /** `doublePrice` is the price in ingots for the double award; below 1 there is none. */
    void SetDungeonInfo(const pyx_singlebyte::XString& scene, uint32_t unitId,
                        const pyx_singlebyte::XString& picture, int doublePrice);
    void ShowOpponent(const pyx_singlebyte::XString& actFile,
                      const PopulaceFunction_Battle_Effector& fight);

private:
    void InviteCallback(pane::Object*);
    void StartCallback(pane::Object*);
    void DoubleStartCallback(pane::Object*);
    static bool endsTeam(GuildEvent event, const pyx_singlebyte::XString& name);
    void FreshFriends(QVFriendBattle* battles, int event);
    void showFriends(const QVFriendBattle& battles);
    void showPower();
    void SendAttack(bool doubled);

    pyx_singlebyte::XString scene_; // path below the scene folder
    uint32_t unitId_ = 0;
    int doublePrice_ = 0;
    int recommendedPower_ = 0;
    ptrdiff_t fighters_ = 0;                       // with the hero
    std::array<pane::Weak<CTTFLabel>, 12> labels_; // name, level and profession of each ally
    std::array<pane::Weak<pane::Sprite>, 4> faces_;
    pane::Weak<CommonPageScroll> pages_;
    pane::Weak<pane::Sprite> picture_;
    pane::Weak<CTTFLabel> recommended_; // the fight power
    pane::Weak<CMenuTTFLabel> double_, invite_;
    pane::Weak<CommonGrid> prize_;
    PictureRequest arriving_;
    pane::Weak<pane::Node> ground_; // of the opponent
    StandingFigure opponent_;
    PYX::Subscription ofBattles_, ofGuild_;
};

} // namespace Hollowmere
