#pragma once

#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/common_layer.h"
#include "Classes/UI/Dialog/talks/mission_functions.h"
#include "Classes/UI/GameControls/picture_request.h"
#include "Classes/map/action_shape.h"
#include "framework/delegate.h"

#include <array>
#include <map>
#include <optional>

namespace Hollowmere {

/** The conversation with a character on the map: its portrait and text, and up to four answers of
 *  the player. Quests use the same dialog, with one answer. */
class InteractiveLayer : public CommonLayer {
public:
    static const LayoutNeeds kNeeds;

    /** Created hidden; null when its layout or the icons can't be loaded. */
    static InteractiveLayer* create(pane::Node* parent);

    const LayoutNeeds* needs() const override { return &kNeeds; }
    void setVisible(bool visible) override;
    void keyBack() override;
    unsigned qkOnNativeTouchEvent(pane::Vec2 point, unsigned event, pane::Touch* touch) override;

    void setNpcUnit(const std::shared_ptr<QVPopulaceUnit>& npc);
    void refreshNpcUnit();
    void setNpcMission(const std::shared_ptr<QVPopulaceUnit>& npc,
                       PopulaceFunction_Mission_Effector* mission);
    /** Whom the player talks to. */
    const QVPopulaceUnit* get_Npc() const { return npc_.get(); }
    /** Whether the player reads the text of a quest. */
    bool tellsMission() const { return tellsMission_; }
    /** Whether the painted portrait hides most of this unit, so that the rest would seem to belong
     *  to whom it shows. Of a bystander, also the panel may hide most. */
    bool hidesMostOf(const QVUnit& unit) const;
    static bool hasMissions(const std::shared_ptr<QVPopulaceUnit>& npc) {
        return npc && !MissionFunctionsOf(*npc).empty();
    }

private:
    static constexpr size_t kCommands = 4;
    /** The parts of a command: the button with its icon and title. */
    enum Place { kButton, kIcon, kTitle, kPlaces };

    void btnCallback(pane::Object* button);
    void onNews(unsigned mission);
    const LString& nextGreeting();
    void talkOn();
    bool goesOn() const;
    void show(const XString& talk, const PopulaceFunctions& commands);
    void showTalk(const XString& talk);
    void pointOn();
    void showCommand(size_t index, const PopulaceFunctionEffector* command);
    void centreCommands(size_t shown);
    void leaveViewOnHero();
    void SetNpcImage();

    std::shared_ptr<QVPopulaceUnit> npc_;
    bool tellsMission_ = false;                   // shows a quest, not the character's own text
    REF<PopulaceFunction_Mission_Effector> told_; // that quest, or the last one
    bool decides_ = false;                        // its answer accepts the quest or hands it in
    bool goesOnSoon_ = false; // a quest was told; the next one may need the level that it gives
    XString greeting_;
    std::map<_GUID, size_t> visits_, talksOn_; // of each character
    REF<ActionShape> portrait_;
    std::array<REF<PopulaceFunctionEffector>, kCommands> commands_;
    std::vector<PYX::Subscription> subscriptions_; // only while the dialog is visible

    pane::Weak<pane::Node> frame_;
    pane::Weak<pane::Sprite> painting_;
    PictureRequest paintingPicture_;
    pane::Weak<pane::Node> arrow_;
    pane::Weak<CTTFLabel> talker_, content_, wages_;
    std::array<pane::Weak<pane::Node>, kCommands * kPlaces> controls_;
    std::optional<pane::Vec2> firstPlace_; // of the first command
    bool portraitAtRight_ = false;
};

} // namespace Hollowmere
