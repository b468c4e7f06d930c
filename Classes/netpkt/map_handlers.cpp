// The player's map, the units that stand and walk on it, and the profiles of other players.

#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/application/connections.h"
#include "Classes/application/content.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/scenes.h"
#include "Classes/application/world.h"
#include "Classes/map/action_shape.h"
#include "Classes/map/scene_with_role.h"
#include "Classes/net/tcp_client.h"
#include "Classes/netpkt/handlers.h"
#include "Classes/netpkt/map_records.h"
#include "Classes/netpkt/requests.h"
#include "Classes/unit/hero_unit.h"
#include "Classes/unit/player_unit.h"
#include "framework/log.h"

namespace Hollowmere {

namespace {

/** Finds a unit on the hero's map. An unknown unit is requested from the server. */
std::shared_ptr<QVUnit> findUnit(uint32_t id) {
    const auto hero = leadHero();
    const SceneWithRole* map = hero ? hero->get_Scene() : nullptr;
    if (!map) return {};
    const auto unit = map->FindUnit(id);
    // The caller gets null and drops its packet; the unit is only there for later ones. Without a
    // hero or a map nothing is requested.
    if (!unit) Request::Unit(int32_t(id));
    return unit;
}

/** Adds 1 without overflow, because the server may send any number. */
int next(int32_t number) {
    // Unsigned numbers wrap, so 2147483647 becomes -2147483648, where a signed sum would be
    // undefined.
    return int(uint32_t(number) + 1);
}

/** The player to whom the next answer belongs; empty for a late answer about another one. */
std::shared_ptr<QVPlayerUnit> viewedPlayer() {
    CMainGameLayer* display = mainScreen();
    if (!display) return {};
    // Each call uses up one late answer, so a handler must call this exactly once per packet. With
    // one late answer, the first call returns nothing and the second the viewed player. A handler
    // that gets nothing also sends no further request, which ends the chain of questions about the
    // earlier player.
    if (display->Profile.lateAnswers == 0) return display->ViewedPlayer;
    --display->Profile.lateAnswers;
    return {};
}

void wearGoods(QVEquipableUnit& unit, const std::vector<GoodsNetDefine>& defines) {
    const auto worn = unit.get_Wallet(Wallet_Worn);
    for (const GoodsNetDefine& define : defines)
        worn->PlaceItem(define.slot, QVGoods::make(define));
}

} // namespace

void ProcessPacket_EnterScene(TcpClient*, NetPacket_EnterScene& packet) {
    // The packet is captured by value, because the callback may run after this handler has
    // returned and the reference has ended.
    GameContent::shared()->CheckAndDownloadAssemble(
        packet.packName, [packet](const XString&, bool isThere) {
            if (isThere)
                GameScenes::shared()->SwitchTo_GameMainScene(packet, true);
            else
                GameScenes::shared()->SwitchTo_LoginScene(false);
        });
}

// Units on the map

void ProcessPacket_QueryAllUnit(TcpClient*, NetPacket_Int& page) {
    // The units come in pages: page 0 leads to the request for page 1, and so on until a negative
    // number ends the chain.
    if (page.value >= 0) Request::UnitsOfMap(next(page.value));
}

void ProcessPacket_DeleteUnit(TcpClient*, NetPacket_Int& unit) {
    GameWorld::shared()->DeletePlayer(uint32_t(unit.value));
}

void ProcessPacket_LoadPlayer(TcpClient*, NetPacket_LoadPlayer& packet) {
    GameWorld::shared()->CreatePlayer(packet);
}

void ProcessPacket_LoadPopulace(TcpClient*, NetPacket_LoadPopulace& packet) {
    GameWorld::shared()->CreatePopulace(packet);
}

void ProcessPacket_SyncPopulaceBlood(TcpClient*, NetPacket_SyncPopulaceBlood& packet) {
    GameWorld::shared()->SyncPopulaceBlood(packet);
}

void ProcessPacket_SynchPlayerGuildName(TcpClient*, NetPacket_IntString& packet) {
    // A unit that is unknown or no player yields null here; an unknown one has then been requested
    // already.
    const auto player = unit_cast<QVPlayerUnit>(findUnit(uint32_t(packet.value)));
    if (!player) return;
    player->GuildName = packet.text;
    player->SetNameLabel(false);
}

// Movements of units

void ProcessPacket_MoveTo(TcpClient*, NetPacket_Server_MoveTo& packet) {
    if (const auto unit = findUnit(packet.unitId))
        unit->get_Move().Init({float(packet.x), float(packet.y)}, nullptr, unit.get(), false);
}

void ProcessPacket_TransmitTo(TcpClient*, NetPacket_Server_TransmitTo& packet) {
    const auto unit = findUnit(packet.unitId);
    if (!unit || !unit->GetActionShape()) return;
    // A stopped figure keeps its act, and would run on the spot.
    if (unit->get_Move().get_Moving())
        unit->GetActionShape()->set_ActName(ActionShape::kIdle, true, true);
    // The walk ends before the figure is placed, so that it doesn't go on from the new point to
    // its old target.
    unit->get_Move().Stop();
    unit->GetActionShape()->set_Location({float(packet.x), float(packet.y)});
}

// The profile of another player: first the hero, then the buddies, then the goods of all.

void ProcessPacket_SynchPlayer(TcpClient* client, NetPacket_SynchPlayer& packet) {
    CMainGameLayer* display = mainScreen();
    const auto player = std::make_shared<QVPlayerUnit>();
    // If the new player can't be set up, the profile viewed so far and its loading state stay
    // untouched.
    if (!display ||
        !player->Initialize(packet.unitId, packet.name, ProfessionClassify(packet.profession),
                            SexualityClassify(packet.sex), int(packet.level)))
        return;
    *player->get_Stats() = packet.statistics;
    player->GuildName = packet.guildName;
    display->ViewedPlayer = player;
    auto& profile = display->Profile;
    const uint32_t connection = client ? client->generation() : 0;
    // Answers to requests of an earlier connection no longer arrive, so the late ones counted
    // there must not swallow answers of this one.
    if (profile.connection != connection) profile = {};
    // Only one request is open at a time while a profile loads, so an interrupted one leaves
    // exactly one late answer. If B is opened while A loads, the count is 1; if C follows before
    // any answer, it is 2.
    profile.lateAnswers += profile.isLoading;
    profile.isLoading = true;
    profile.connection = connection;
    Request::PlayerBuddies(0, packet.name);
}

void ProcessPacket_SynchBuddiesOfPlayer(TcpClient*, NetPacket_SynchBuddyOfPlayer& packet) {
    const auto player = viewedPlayer();
    if (!player) return;
    // Id 0 ends the buddies, and the goods follow, starting with those of the hero.
    if (packet.buddyId == 0) {
        Request::PlayerGoods(0, player->get_Name());
        return;
    }
    // Buddies that the tables don't know share one record, but each has its own index.
    BuddyAttribute* record = QVBuddyUnit::FindRecord(packet.buddyId);
    const auto& buddies = player->Buddies;
    // A buddy counts as present if its index or its identity is known. The identity is compared
    // only if the record has one, since otherwise all unknown buddies would look the same.
    if (std::none_of(buddies.begin(), buddies.end(), [&](const auto& buddy) {
            return buddy->RankId == packet.index ||
                   (record->Guid && buddy->GetBuddyIdentify() == record->Guid);
        })) {
        const auto buddy = QVBuddyUnit::make();
        buddy->Initialize(record, int(packet.level));
        *buddy->get_Stats() = packet.statistics;
        // The goods that arrive later find their buddy by this number.
        buddy->RankId = packet.index;
        player->Buddies.push_back(buddy);
    }
    // Also sent when the buddy was already there, or the chain would stop before the goods. The
    // index is a byte, so adding 1 can't overflow.
    Request::PlayerBuddies(packet.index + 1, player->get_Name());
}

void ProcessPacket_SynchItemOfPlayer(TcpClient*, NetPacket_SynchPlayersItems& packet) {
    const auto player = viewedPlayer();
    if (!player) return;
    if (packet.unitIndex < 0) {
        // Needs no check for null, because viewedPlayer() returns a player only if there is a main
        // screen.
        CMainGameLayer* display = mainScreen();
        display->Profile.isLoading = false;
        // The wait is cleared before the dialog opens, so one wait opens it only once.
        if (std::exchange(display->WaitsForPlayer, {}).waits()) display->openTargetDialog();
        return;
    }
    if (packet.unitIndex == 0) {
        wearGoods(*player, packet.goods);
    } else {
        for (const auto& buddy : player->Buddies) {
            if (buddy->RankId != packet.unitIndex) continue;
            // Saved and written back afterwards, so that wearing the goods can't count them a
            // second time.
            const BattleData sent = *buddy->get_Stats(); // already includes the goods
            wearGoods(*buddy, packet.goods);
            *buddy->get_Stats() = sent;
        }
    }
    // Asks on even if no buddy has this number; only a negative index from the server ends the
    // loading.
    Request::PlayerGoods(next(packet.unitIndex), player->get_Name());
}

} // namespace Hollowmere
