/*
 * Keeps the state of the fight against the world bosses and shows a fallen hero's waiting time on
 * the figure. Add and Revive check the conditions, ask the player and send a request; they change
 * no state themselves. The Flush functions take the server's messages, store the values first and
 * then call the listeners, who can therefore read the new state. ReviveTime links both sides: it
 * is set from the messages and compared with the clock wherever the figure or the price of waiting
 * matters.
 */
#include "Classes/subject/world_boss_subject.h"

#include "Classes/application/messages.h"
#include "Classes/map/action_shape.h"
#include "Classes/map/scene_with_role.h"
#include "Classes/netpkt/battle_records.h"
#include "Classes/netpkt/requests.h"
#include "Classes/unit/hero_unit.h"
#include "engine/clock.h"
#include "framework/translation.h"

namespace Hollowmere {

namespace {

constexpr unsigned kTipSeconds = 5;

} // namespace

// Constructor and destructor are defined here because the header only declares
// GlobalBossRankEntry, and the vectors need the complete type to destroy their elements.
QVGlobalBossSubject::QVGlobalBossSubject() = default;
QVGlobalBossSubject::~QVGlobalBossSubject() = default;

void QVGlobalBossSubject::Add() {
    if (!Owner || !Owner->get_Guild()) return;
    // The price depends on how often the hero has been inspired already, so it follows the count
    // that the server sent last.
    const int price = InspirePrice(Inspires);
    if (!Owner->TestChgCurrency(Money_Ingots, -price, false)) {
        refuse(TR("元宝不足"), kTipSeconds);
        return;
    }
    const XString gain =
        PYX::FormatTranslated("这场百鬼夜行里，攻击力再加%d%%。", WorldBossRules::kBonus);
    askToPay(
        get_Master(), PYX::FormatTranslated("是否花费%d元宝鼓舞?", price) + "\n" + gain,
        unsigned(price), {"globalBoss/Inspiring"}, [] { Request::BossInspire(); },
        {.yes = TR("确 定"), .title = TR("鼓舞士气"), .picture = "ui/image/icon/matter/drum.png"});
}

void QVGlobalBossSubject::Revive() {
    if (!Owner) return;
    // From this second on the hero can fight, so there is nothing to pay for. Past this check, the
    // remaining seconds shown below are positive.
    if (pane::Clock::seconds() >= ReviveTime) {
        refuse(TR("已经冷却,可以战斗"), kTipSeconds);
        return;
    }
    if (!Owner->TestChgCurrency(Money_Ingots, -kRevivePrice, false)) {
        refuse(TR("元宝不足"), kTipSeconds);
        return;
    }
    const XString otherwise = PYX::FormatTranslated("不花钱的话，再歇%d秒也能打。",
                                                    int(ReviveTime - pane::Clock::seconds()));
    askToPay(
        get_Master(), PYX::FormatTranslated("是否花费%d元宝冷却?", kRevivePrice) + "\n" + otherwise,
        kRevivePrice, {"globalBoss/Revive"}, [] { Request::BossRevive(); },
        {.yes = TR("确 定"), .title = TR("即刻再战"), .picture = "ui/image/icon/matter/ogre.png"});
}

void QVGlobalBossSubject::QueryInfo() {
    Request::BossInfo();
}

void QVGlobalBossSubject::CheckCoolDown() {
    ActionShape* figure = Owner ? Owner->GetActionShape() : nullptr;
    // Only ever turns grey into colour, and only once the time has come, so it can be called
    // repeatedly.
    if (figure && figure->get_Gray() && pane::Clock::seconds() >= ReviveTime)
        figure->SetGray(false);
}

void QVGlobalBossSubject::CheckGray(const XString& scene) {
    ActionShape* figure = Owner ? Owner->GetActionShape() : nullptr;
    // The counterpart of the check in CheckCoolDown: at ReviveTime itself the hero is ready. On
    // other maps the figure is left as it is.
    if (figure && scene == kScene) figure->SetGray(pane::Clock::seconds() < ReviveTime);
}

// Zero or less only brings the colour back. A positive time also sends the hero to the start of
// the map: the movement is stopped before the figure is placed, and the camera then follows to the
// same spot.
void QVGlobalBossSubject::CheckRevive(int seconds) {
    ActionShape* figure = Owner ? Owner->GetActionShape() : nullptr;
    if (!figure) return;
    figure->SetGray(seconds > 0);
    SceneWithRole* map = Owner->get_Scene();
    if (seconds <= 0 || !map) return;
    Owner->get_Move().Stop();
    figure->set_Location(map->BornLocation);
    if (Camera* camera = map->get_Camera()) camera->LookAt(map->BornLocation, figure->GetHitY());
    map->UpdateCamera();
}

void QVGlobalBossSubject::FlushInfo(const NetPacket_GlobalBoss_Info& packet) {
    AttackBonus = packet.attackBonus;
    SecondsLeft = packet.secondsLeft;
    // The message carries a duration; as an end time it stays valid without being counted down.
    // With 30 seconds at clock time 1000, the hero is ready at 1030.
    ReviveTime = pane::Clock::seconds() + packet.reviveSeconds;
    Wave = packet.wave;
    Inspires = packet.inspires;
    GlobalBossChanged(this, kInfoCame);
    // Listeners have already run at this point, so they still see the figure in its former colour
    // and place.
    CheckRevive(packet.reviveSeconds);
}

// The first number is the wave, the second the seconds left in it. Waiting time and bonus are
// untouched.
void QVGlobalBossSubject::FlushCircle(const NetPacket_IntInt& packet) {
    Wave = packet.first;
    SecondsLeft = packet.second;
    GlobalBossChanged(this, kInfoCame);
}

void QVGlobalBossSubject::FlushAdd(const NetPacket_IntString& packet) {
    // The value is the whole bonus, not an increase, so it replaces the old one.
    AttackBonus = packet.value;
    inform(PYX::FormatTranslated("鼓舞成功,攻击力增加10%%!"), kTipSeconds);
    GlobalBossChanged(this, kInspired);
}

void QVGlobalBossSubject::FlushRevive(int seconds) {
    ReviveTime = pane::Clock::seconds() + seconds;
    GlobalBossChanged(this, kReviveChanged);
    CheckRevive(seconds);
}

void QVGlobalBossSubject::FlushGuild(const NetPacket_GlobalBoss_Guild& packet) {
    // Each message brings a complete ranking that replaces the previous one; FlushHero works the
    // same way.
    Guilds = packet.ranking;
    GlobalBossChanged(this, kGuildsCame);
}

void QVGlobalBossSubject::FlushHero(const NetPacket_GlobalBoss_Hero& packet) {
    Heroes = packet.ranking;
    GlobalBossChanged(this, kHeroesCame);
}

void QVGlobalBossSubject::FlushSelfGuild(const NetPacket_GlobalBoss_SelfGuild& packet) {
    SelfGuild = {packet.rank, packet.damage};
    GlobalBossChanged(this, kOwnGuildCame);
}

void QVGlobalBossSubject::FlushSelfHero(const NetPacket_GlobalBoss_SelfHero& packet) {
    Self = {packet.rank, packet.damage};
    GlobalBossChanged(this, kOwnRowCame);
}

void QVGlobalBossSubject::FlushSelfAdd(const NetPacket_Int& packet) {
    // Updates the count from which Add computes its next price, without calling the listeners.
    Inspires = packet.value;
}

void QVGlobalBossSubject::FlushAddFailed() {
    // Nothing was stored for the request, so there is nothing to take back; listeners only learn
    // of the refusal.
    GlobalBossChanged(this, kInspireRefused);
}

} // namespace Hollowmere
