#pragma once

#include "Classes/UI/Controller/full_screen_layer.h"
#include "Classes/UI/Controller/list_cell.h"
#include "Classes/UI/GameControls/picture_request.h"
#include "Classes/UI/GameControls/player_actions.h"
#include "Classes/rules/friends_entry.h"
#include "framework/delegate.h"
#include "framework/xstring.h"

namespace pane {
class MenuItem;
class Sprite;
} // namespace pane

namespace Hollowmere {

using pyx_singlebyte::XString;

class CTabControlButton1;
class CTTFLabel;
class CTextField;

/** The purposes of a visit to a friend. */
enum SocietyInteractiveClassify : int32_t {
    Society_NoVisit = 0,
    Society_FeedChicken = 1,
    Society_LiveInCemetery = 2,
};

/** An entry of the friends or of the black list. */
class SocietyUnitLayer : public ListCell {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    void updateSocietyAttribute(const XString& name, const SocietyAttribute& entry,
                                SocietyInteractiveClassify visit);
    const XString& name() const { return player_; }
    pane::Node* head() const { return head_; }

private:
    struct Offer {
        XString text; // empty: no visit is possible
        bool possible = false;
    };
    Offer showChicken(const SocietyAttribute& entry);
    Offer showCemetery(const SocietyAttribute& entry);

    XString player_;
    pane::Weak<pane::Node> head_, chicken_, cemetery_, livesHere_;
    pane::Weak<CTTFLabel> name_, profession_, level_, activity_, away_;
    pane::Weak<pane::Sprite> portrait_;
    PictureRequest picture_;
    pane::Weak<pane::MenuItem> visit_;
};

/** The possible actions with a player of the list. */
class SocietyUnitBtnsLayer : public PlayerActions {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    void setRelativeUnit(const SocietyUnitLayer& unit, bool friends);

private:
    void btnRemove(pane::Object*);
    void btnSort(pane::Object*) { takeOff(); }

    pane::Weak<pane::Node> fold_;
};

/** Friends and the black list. The lists change when the server answers. */
class SocietyLayer : public CommonFullScreenFuncLayer {
public:
    static const LayoutNeeds kNeeds;

    SocietyLayer() { m_nNewbieGuideId = 10; }
    const LayoutNeeds* needs() const override { return &kNeeds; }
    bool initAfterCreate() override;
    void setVisible(bool visible) override;

    void setInteractive(SocietyInteractiveClassify visit);
    /** 0: friends, 1: the black list. */
    void setState(int list);
    /** Writes the name into the field, from which it can be added. */
    void setFriendName(const XString& name);

private:
    void callback(pane::Object*);
    void FriendListCallBack(pane::Object*) { showList(0); }
    void BlackListCallBack(pane::Object*) { showList(1); }
    void btnActions(pane::Object* head);
    void btnInteract(pane::Object* button);
    void showList(int list);
    void refreshList();
    void refreshPlayer(const XString& name);

    int shown_ = 0;
    SocietyInteractiveClassify visit_ = Society_NoVisit;
    pane::Weak<CommonPageScroll> list_;
    pane::Weak<CTextField> field_;
    pane::Weak<CTabControlButton1> tabs_;
    pane::Weak<pane::Node> nobody_, few_, nobodyBlocked_;
    std::array<pane::Weak<pane::Node>, 8> seats_;    // behind the first page of friends
    pane::Own<SocietyUnitBtnsLayer> actions_;        // in the node tree while they are open
    std::array<PYX::Subscription, 3> subscriptions_; // while it is shown
};

} // namespace Hollowmere
