// Messages to the player: chat, tips, notices and the temporary states of the hero.

#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/Dialog/main_screen/main_game_scene.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/scenes.h"
#include "Classes/application/world.h"
#include "Classes/map/scene_with_role.h"
#include "Classes/netpkt/common_records.h"
#include "Classes/netpkt/handlers.h"
#include "Classes/netpkt/session_records.h"
#include "Classes/subject/hero_states_subject.h"
#include "Classes/unit/hero_unit.h"

namespace Hollowmere {

void ProcessPacket_SynchMsg(TcpClient*, NetPacket_Msg& packet) {
    // One number holds both: the low byte is the type, the next one the flags. The flags are
    // masked but not shifted, so 0x0203 gives type 3 and flags 0x0200. Higher bits are ignored.
    constexpr uint32_t kType = 0xFF, kFlags = 0xFF00;
    if (const auto hero = leadHero())
        hero->Chat_receivedNewMsg({.type = ChatType(packet.chatType & kType),
                                   .text = packet.text,
                                   .sender = packet.sender,
                                   .target = packet.receiver,
                                   .flags = packet.chatType & kFlags,
                                   .vip = packet.vipLevel});
}

void ProcessPacket_TipinfoAdd(TcpClient*, NetPacket_Tipinfo& packet) {
    enum Flags { kUnique = 1, kSecondRow = 2 };
    const auto hero = leadHero();
    if (!hero) return;
    const auto entry = std::make_shared<QVTipinfoEntry>();
    entry->id = packet.tipId;
    // The two bits are independent: with flags 3 the entry gets its mark and is also added as
    // unique.
    entry->flag = packet.flags & kSecondRow;
    entry->kind = packet.kind;
    entry->title = packet.texts[0];
    entry->text = packet.texts[1];
    entry->param = packet.texts[2];
    hero->get_Tipinfo().AddTipinfo(entry, packet.flags & kUnique);
}

void ProcessPacket_TipinfoDel(TcpClient*, NetPacket_Int64& packet) {
    if (const auto hero = leadHero()) hero->get_Tipinfo().DelTipinfo(packet.value);
}

void ProcessPacket_Notice(TcpClient*, NetPacket_String& packet) {
    // Without a main screen the notice is dropped, not kept for later.
    if (CMainGameLayer* display = mainScreen()) display->notification(packet.text);
}

void ProcessPacket_EnterGame(TcpClient*, NetPacket_4Int& packet) {
    const auto& values = packet.values;
    // Stored before the scene is looked up, so the values are kept even if the main scene doesn't
    // exist yet. The fourth number isn't used.
    GameWorld::shared()->set_EnterGameValues({values[0], values[1], values[2]});
    MainGameScene* scene = GameScenes::shared()->get_MainGameScene();
    if (!scene) return;
    // Updates the VIP levels that are already on the screen.
    scene->updateRoleAttribute();
    // Each unit gets its present blood setting back, so that only the label is renewed and the
    // display of blood stays as it was.
    if (const SceneWithRole* map = GameWorld::shared()->get_Map())
        for (const auto& [id, unit] : map->get_Units()) unit->SetNameLabel(unit->get_ShowsBlood());
}

void ProcessPacket_SynchHeroState(TcpClient*, NetPacket_IntInt64& packet) {
    // The first number holds two: the kind of state in the upper 32 bits and a signed number in
    // the lower ones. For example, 0x0000000200000005 means state 2 with number 5.
    if (const auto states = heroSubject<QVHeroStateSubject>())
        states->ModifyState(HeroStateClassify(packet.first >> 32), int32_t(packet.first),
                            uint64_t(packet.second));
}

} // namespace Hollowmere
