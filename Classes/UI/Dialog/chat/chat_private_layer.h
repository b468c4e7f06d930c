#pragma once

#include "Classes/UI/Controller/common_layer.h"
#include "Classes/unit/chat.h"

#include <array>
#include <map>
#include <set>
#include <vector>

namespace Hollowmere {

class CMenuTTFLabel;
class CommonPageScroll;
class CTextField;
class CTTFLabel;

/** The conversation with another player, as stored in the profile, and a list of former
 *  partners. */
class ChatPrivateLayer : public CommonLayer {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    bool initAfterCreate() override;
    void setVisible(bool visible) override;
    void setTargetName(const XString& name);
    const XString& getTargetName() const { return target_; }

private:
    static constexpr size_t kMostNames = 6;

    void btnSent(pane::Object*);
    void takeBack(const XString& text, const XString& partner);
    void btnFriend(pane::Object*);
    void btnDetail(pane::Object*);
    void btnBlackList(pane::Object*);
    void btnClose(pane::Object*);
    void btnTalkedName(pane::Object* button);
    void showFriendship();
    void remember(const XString& name);
    void hearFrom(const XString& name);
    void updateTalkedNames();
    /** `vip` is only used until the partner has written: then the profile has the level. */
    void updateContent(unsigned vip);
    void addMsg(const XString& text, bool own, unsigned vip);

    XString target_;
    std::vector<XString> talked_;       // the last one is the target
    std::set<XString> unread_;          // of these, who has written since the last talk
    std::map<XString, XString> unsent_; // what was typed, by partner
    bool isHeard_ = false;              // the server has sent the last line back
    pane::Weak<CommonPageScroll> list_;
    pane::Weak<CTextField> field_;
    pane::Weak<CTTFLabel> title_;
    pane::Weak<CMenuTTFLabel> befriend_;
    std::array<pane::Weak<CMenuTTFLabel>, kMostNames> names_;
    PYX::Subscription ofChat_, ofSociety_;
};

} // namespace Hollowmere
