// The world bosses, which all players fight together.

#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/Dialog/world_boss/global_boss_layer.h"
#include "Classes/UI/GameControls/main_func_btn.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/screen_marks.h"
#include "Classes/netpkt/battle_records.h"
#include "Classes/netpkt/common_records.h"
#include "Classes/netpkt/handlers.h"
#include "Classes/rules/features.h"
#include "Classes/subject/world_boss_subject.h"
#include "framework/translation.h"

namespace Hollowmere {

// Stores the new state of the event first, then tells the player in the chat, updates the mark and
// finally closes the dialog if the event is over. The state is stored even when the later steps
// are skipped.
void ProcessPacket_GlobalBossStart(TcpClient*, NetPacket_Int& packet) {
    // The state from the message is the index here, so the order of the lines matters. The
    // parentheses join two literals into one entry.
    static constexpr const char* kLines[] = {
        "百鬼夜行准备开始，请各盟主组织盟内勇士奋勇杀敌！",
        ("十八层地狱大门开启，被镇压在狱中的恶鬼争相而出，一群恶鬼逃窜到三界为非作歹，"
         "请各位英雄前往镇压！"),
        "百鬼夜行结束,残余恶鬼逍遥遁去",
        "百鬼夜行所有恶鬼已被击杀,恶鬼惊恐万分,明天将派出更强恶鬼来挑战",
    };
    const auto hero = leadHero();
    const auto boss = heroSubject<QVGlobalBossSubject>();
    // Has to be read before FlushState() replaces the old state. Without a subject it is false, so
    // a message about the end goes no further than the check below.
    const bool wasOn = boss && boss->get_State() <= QVGlobalBossSubject::kRunning;
    if (boss) boss->FlushState(packet.value);
    // A player who comes after the end has not seen the event.
    if (packet.value > QVGlobalBossSubject::kRunning && !wasOn) return;
    CMainGameLayer* screen = mainScreen();
    const MainFuncBtn* button = screen ? screen->findButton(buttonOf(Feature::WorldBoss)) : nullptr;
    // Does nothing while the feature is not open to the hero; the button may be folded away.
    if (!hero || !button || !button->getValid()) return;
    // A state without a line, such as 4, posts nothing in the chat, but the mark and the dialog
    // are still handled.
    if (packet.value >= 0 && size_t(packet.value) < std::size(kLines))
        hero->Chat_receivedNewMsg({.type = Chat_System, .text = TR(kLines[packet.value])});
    // The mark is on for each state up to kRunning and goes off with the states after it.
    ShowEventState(Mark_GlobalBoss, packet.value <= QVGlobalBossSubject::kRunning);
    // The screen can't be null here, since a button was found on it. The dialog may be, and then
    // there is nothing to leave.
    if (GlobalBossLayer* dialog = screen->getGlobalBossLayer(true);
        dialog && packet.value > QVGlobalBossSubject::kRunning)
        dialog->leaveCallback(nullptr);
}

// Like the handlers below, this only hands the message to the hero's boss subject, which keeps the
// data. Without a subject the message is dropped.
void ProcessPacket_GlobalBossInfo(TcpClient*, NetPacket_GlobalBoss_Info& packet) {
    if (const auto boss = heroSubject<QVGlobalBossSubject>()) boss->FlushInfo(packet);
}

void ProcessPacket_GlobalBossAdd(TcpClient*, NetPacket_IntString& packet) {
    if (const auto boss = heroSubject<QVGlobalBossSubject>()) boss->FlushAdd(packet);
}

void ProcessPacket_GlobalBossSelfAdd(TcpClient*, NetPacket_Int& packet) {
    if (const auto boss = heroSubject<QVGlobalBossSubject>()) boss->FlushSelfAdd(packet);
}

void ProcessPacket_GlobalBossGuild(TcpClient*, NetPacket_GlobalBoss_Guild& packet) {
    if (const auto boss = heroSubject<QVGlobalBossSubject>()) boss->FlushGuild(packet);
}

// The message has no contents, so its arrival is the whole news and the subject gets a fixed 0.
void ProcessPacket_GlobalBossRevive(TcpClient*, NetPacket_Null&) {
    if (const auto boss = heroSubject<QVGlobalBossSubject>()) boss->FlushRevive(0);
}

void ProcessPacket_GlobalBossCircle(TcpClient*, NetPacket_IntInt& packet) {
    if (const auto boss = heroSubject<QVGlobalBossSubject>()) boss->FlushCircle(packet);
}

// Here too the message is empty: it carries no reason for the failure that could be passed on.
void ProcessPacket_GlobalBossAddFail(TcpClient*, NetPacket_Null&) {
    if (const auto boss = heroSubject<QVGlobalBossSubject>()) boss->FlushAddFailed();
}

void ProcessPacket_GlobalBossHero(TcpClient*, NetPacket_GlobalBoss_Hero& packet) {
    if (const auto boss = heroSubject<QVGlobalBossSubject>()) boss->FlushHero(packet);
}

void ProcessPacket_GlobalBossSelfHero(TcpClient*, NetPacket_GlobalBoss_SelfHero& packet) {
    if (const auto boss = heroSubject<QVGlobalBossSubject>()) boss->FlushSelfHero(packet);
}

// The subject receives the whole record, as with the hero's own record above, and takes from it
// what it needs.
void ProcessPacket_GlobalBossSelfGuild(TcpClient*, NetPacket_GlobalBoss_SelfGuild& packet) {
    if (const auto boss = heroSubject<QVGlobalBossSubject>()) boss->FlushSelfGuild(packet);
}

} // namespace Hollowmere
