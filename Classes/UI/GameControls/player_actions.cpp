#include "Classes/UI/GameControls/player_actions.h"

#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/application/connections.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/lead_hero.h"
#include "Classes/netpkt/common_records.h"
#include "Classes/subject/society_subject.h"
#include "Classes/unit/refuse.h"
#include "engine/menu.h"
#include "engine/motion_flow.h"
#include "engine/motion_ready.h"
#include "framework/translation.h"

namespace Hollowmere {

using pane::Node;
using pane::Size;
using pane::Vec2;
using pyx_singlebyte::XString;

static void ask(uint16_t request, const XString& name) {
    if (!name.IsEmpty()) GameConnections::shared()->netSend(request, NetPacket_String(name));
}

void lookAtPlayer(const XString& name) {
    if (CMainGameLayer* display = GameDialogs::shared()->get_MainGameLayer())
        display->WaitsForPlayer = WaitingPlayer(display);
    ask(51, name);
}

void talkToPlayer(const XString& name) {
    CMainGameLayer* display = GameDialogs::shared()->get_MainGameLayer();
    if (display && !name.IsEmpty()) display->openPrivateChatDialog(name);
}

void befriendPlayer(const XString& name) {
    const auto society = heroSubject<QVSocietySubject>();
    const SocietyAttribute* known = society ? society->FindSociety(name) : nullptr;
    if (known && known->flags & SocietyAttribute::kFriend)
        refuse(TR("目标已经在好友列表中"));
    else if (society && society->GetFriendsCount() >= QVSocietySubject::kMostFriends)
        refuse(TR("好友数已达到上限"));
    else
        ask(124, name);
}

void blockPlayer(const XString& name) {
    ask(126, name);
}

void spreadAround(const Node& picture, const std::array<Node*, 4>& buttons) {
    constexpr float kGap = 6;
    constexpr Vec2 kSides[] = {{0, 1}, {1, 0}, {-1, 0}, {0, -1}};
    const Size face = picture.contentSize();
    const Vec2 middle = picture.toWorld({face.width / 2, face.height / 2});
    std::vector<Node*> shown;
    for (size_t i = 0; i < buttons.size(); ++i) {
        Node* button = buttons[i];
        if (!button || !button->parent()) continue;
        const Size size = button->contentSize();
        button->setAnchor({0.5f, 0.5f});
        button->setPosition(button->parent()->toLocal(middle) +
                            Vec2{kSides[i].x * (face.width / 2 + kGap + size.width / 2),
                                 kSides[i].y * (face.height / 2 + kGap + size.height / 2)});
        shown.push_back(button);
    }
    popIn(shown);
}

void popIn(const std::vector<Node*>& buttons) {
    constexpr float kOneAfterTheOther = 0.05f, kFrom = 1.5f, kSeconds = 0.2f;
    float wait = 0;
    for (Node* button : buttons) {
        button->stopAllMotions();
        button->setVisible(false);
        button->setScale(kFrom);
        button->run(pane::Sequence::create(
            {pane::delay(wait), pane::show(), pane::scaleTo(kSeconds, 1, 1)}));
        wait += kOneAfterTheOther;
    }
}

void PlayerActions::toggleOn(Node& row, const XString& name, float x) {
    constexpr int kOverTheRow = 999;
    const bool hangsThere = parent() == &row;
    const pane::Own<PlayerActions> held = this;
    takeOff();
    if (hangsThere) return;
    setPlayer(name);
    row.addChild(this, kOverTheRow, tag());
    setAnchor({0, 0});
    setPosition({x, (row.contentSize().height - contentSize().height) / 2});
    setVisible(true);
    std::vector<Node*> buttons;
    for (Node* child : children())
        if (child->visible() && dynamic_cast<pane::MenuItem*>(child)) buttons.push_back(child);
    popIn(buttons);
}

void PlayerActions::takeOff() {
    removeFromParent();
}

void PlayerActions::btnLook(pane::Object*) {
    lookAtPlayer(player_);
}

void PlayerActions::btnTalk(pane::Object*) {
    talkToPlayer(player_);
}

void PlayerActions::btnBefriend(pane::Object*) {
    befriendPlayer(player_);
}

void PlayerActions::btnBlock(pane::Object*) {
    blockPlayer(player_);
}

} // namespace Hollowmere
