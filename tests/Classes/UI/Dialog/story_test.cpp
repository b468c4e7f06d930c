/*
 * Runs the client against local servers and compares what both sides hold. A quest is taken
 * through the character's dialog, its purpose is fulfilled by an order, a packet or a direct
 * change to the server's world, and it is handed in through a dialog again. Answers arrive later,
 * so surface.until() repeats a check until it holds. Server data is read or changed only under the
 * world's mutex. The second test uses items and moves the clock by a day.
 */
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/Dialog/missions/mission_animate_layer.h"
#include "Classes/UI/Dialog/talks/mission_functions.h"
#include "Classes/att/mission_purposes.h"
#include "Classes/map/scene_with_role.h"
#include "Classes/netpkt/map_records.h"
#include "Classes/subject/dungeons_subject.h"
#include "Classes/subject/formations_subject.h"
#include "Classes/subject/missions_subject.h"
#include "Classes/unit/populace_unit.h"
#include "server/features/missions.h"
#include "server/features/wallets.h"
#include "tests/Classes/application/server_stage.h"

using namespace Hollowmere;

namespace {

/** Plays the story against the local servers. It talks to characters as a player does, and
 *  completes the task of each quest in the shortest way. */
class Story : public ServerStage {
protected:
    // Fetches the hero anew at each call. A login replaces the lead player, so a reference kept
    // from before it would mean the former hero.
    const QVHeroUnit& hero() { return *application.get_LeadPlayer(); }
    QVMissionSubject& missions() { return *hero().get_Mission(); }

    std::shared_ptr<QVPopulaceUnit> find(const _GUID& person) {
        for (const auto& [id, unit] : application.get_Map()->get_Populace())
            if (unit->get_Attribute()->Guid == person) return unit;
        return {};
    }
    /** Selects the quest in the character's dialog, and then the command below its text. */
    bool choose(const _GUID& person, const MissionAttribute& quest) {
        // Returns false when the person is not on the current map or does not offer this quest, so
        // a failed assertion in the test covers both.
        const auto npc = find(person);
        if (!npc) return false;
        for (const auto& function : MissionFunctionsOf(*npc)) {
            // The cast is unchecked and relies on MissionFunctionsOf() returning nothing but
            // mission functions.
            const auto& text = static_cast<PopulaceFunction_Mission_Effector&>(*function);
            if (text.get_Mission() != &quest) continue;
            const bool chosen =
                text.get_Command()->OnInteraction(application.get_LeadPlayer(), npc);
            // Choosing the command may start a story scene. It is left at once, as with the back
            // key, so that it does not cover the screen for the next step.
            MissionAnimateLayer* scene = application.get_MainGameLayer()->getMissionAnimateLayer();
            if (scene->visible()) scene->keyBack();
            return chosen;
        }
        return false;
    }
    void walkTo(const _GUID& person) {
        // Takes the first place listed for the person and stops 50 units short of it in y. The
        // request is only sent here; nothing waits for the hero to arrive.
        const auto& place = theAtt.Find<PopulaceAttribute>(person)->Navigate.at(0).Location;
        NetPacket_Client_MoveTo target;
        target.x = place[0];
        target.y = place[1] - 50;
        application.netSend(PacketId::WalkTo, target);
    }
    /** Unit 0 is the hero, 1 the first companion. */
    void wear(uint32_t item, uint32_t forged, size_t unit) {
        // The goods are put directly into the server's world, so the lock is held to the end of
        // the method. The forge level must be set before put(), which hands over the finished
        // item.
        const std::lock_guard lock(servers.world().mutex);
        peers::Goods goods(*theAtt.Find<ItemAttribute>(item));
        GoodsDetails details = goods.details();
        details.Forge = forged;
        goods.setDetails(details);
        servers.world().get<peers::Wallets>().put(*servers.world().findHero("无名"), unit,
                                                  Wallet_Worn, goods.item()->Slot, goods);
    }
    void fight(const _GUID& monster) {
        // Searches the scenes in order and reports a victory over the first unit with the
        // monster's Guid, for example "won weidu.scene 4" for BID 4. FAIL is reached only if
        // neither scene has it, and it leaves this method, not the test.
        for (const char* scene : {"weidu.scene", "yinghuopo.scene"}) {
            const auto map = application.FindScene(scene);
            ASSERT_TRUE(map) << scene;
            for (const auto& [id, unit] : map->Populace)
                if (unit->get_Attribute()->Guid == monster)
                    return order(
                        ("won " + std::string(scene) + " " + std::to_string(unit->BID)).c_str());
        }
        FAIL() << "there is no monster to fight";
    }
    // Fulfils the purpose by its dynamic type. For a type not listed nothing is done, and the test
    // then depends on the quest becoming payable by itself.
    void pursue(const MissionAttribute& quest) {
        const MissionPurpose* purpose = quest.Purpose.get();
        if (const auto* kill = dynamic_cast<const MissionPurpose_KillMonster*>(purpose))
            fight(kill->NPC);
        else if (dynamic_cast<const MissionPurpose_HaveItems*>(purpose))
            order("goods 灯芯草 5");
        else if (const auto* hire = dynamic_cast<const MissionPurpose_HireBuddy*>(purpose))
            order(hire->Count > 1 ? "companion 石敢当" : "companion 阿灯");
        else if (const auto* forge = dynamic_cast<const MissionPurpose_EquipmentForge*>(purpose)) {
            // Selects the range of units to equip. With two companions, a purpose for all that is
            // not limited to buddies covers units 0 to 2; one for a buddy alone covers only unit
            // 1.
            const size_t first = forge->Buddy ? 1 : 0;
            const size_t last = forge->IsForAll() ? hero().get_Buddies().size() : first;
            for (size_t unit = first; unit <= last; ++unit)
                wear(forge->Slot == 1 ? 1001 : 1051, uint32_t(forge->Count), unit);
        } else if (dynamic_cast<const MissionPurpose_UseFormat*>(purpose)) {
            const auto& formation = *hero().get_Formation()->get_BattleFormation();
            // Looks for the first slot that the formation allows and that no living unit holds; an
            // expired weak pointer counts as free. The slot goes into the low 16 bits and 1 into
            // the bits above, so slot 4 is sent as 65540.
            uint32_t slot = 0;
            while (!formation.IsAllowed(slot) || !formation.Units[slot].expired()) ++slot;
            application.netSend(
                PacketId::JoinFormation,
                NetPacket_IntInt(int32_t(formation.Attribute->ID), int32_t(slot | 1 << 16)));
        }
    }
    const MissionAttribute* nextOfMainLine() {
        // Takes the first acceptable quest with classification 0, and null if there is none, which
        // the test reports with the number of quests told so far.
        for (const MissionAttribute* quest : missions().LookforAcceptableMission(false))
            if (quest->TaskClassify == 0) return quest;
        return nullptr;
    }
};

TEST_F(Story, TheFirstChapterCanBePlayed) {
    create();
    order("level 6");
    ASSERT_TRUE(surface.until([this] { return hero().get_Level() == 6; }));
    const int money = hero().get_Currency(Money_Paper);
    std::vector<uint32_t> told;
    while (told.size() < 10) {
        const MissionAttribute* quest = nextOfMainLine();
        ASSERT_TRUE(quest) << "after " << told.size();
        SCOPED_TRACE(quest->Name.c_str());
        walkTo(quest->AcceptNavigate);
        ASSERT_TRUE(choose(quest->AcceptNavigate, *quest));
        // The server must have recorded the acceptance before the purpose is pursued, or the
        // progress would belong to no quest. The lock lasts for one check only, so the servers can
        // work between two checks.
        ASSERT_TRUE(surface.until([&] {
            const std::lock_guard lock(servers.world().mutex);
            return servers.world().get<peers::Missions>().isAccepted(
                *servers.world().findHero("无名"), quest->ID);
        }));
        const auto mission = missions().LookforMission(quest->ID);
        ASSERT_TRUE(mission);
        pursue(*quest);
        // Here the client's view counts: it has to learn of the progress before the dialog can
        // offer to complete the quest.
        ASSERT_TRUE(surface.until([&] { return missions().IsPayable(mission.get()); }));
        walkTo(quest->CompletedNavigate);
        ASSERT_TRUE(choose(quest->CompletedNavigate, *quest));
        ASSERT_TRUE(surface.until([&] {
            const std::lock_guard lock(servers.world().mutex);
            return servers.world().get<peers::Missions>().isCompleted(
                *servers.world().findHero("无名"), quest->ID);
        })) << answer();
        told.push_back(quest->ID);
    }
    EXPECT_TRUE(agree()) << bothSides().difference();
    EXPECT_GT(hero().get_Currency(Money_Paper), money + 3000);

    // The former hero is kept for comparison: a different lead player shows that the new login has
    // taken effect. The checks after it therefore concern what the server stored, not what the
    // client remembered.
    const auto before = application.get_LeadPlayer();
    account(PacketId::Login);
    ASSERT_TRUE(surface.until([&] { return application.get_LeadPlayer() != before; }));
    ASSERT_TRUE(waitForHero());
    skipScreens();
    for (const uint32_t id : told) EXPECT_TRUE(missions().IsCompleted(id)) << id;
    EXPECT_TRUE(missions().get_Missions().empty());
    const auto& formation = *hero().get_Formation()->get_BattleFormation();
    // A place holds a weak pointer, so it is locked before use. One unit with a RankId other than
    // 0 is enough to show that the formation was restored.
    EXPECT_TRUE(std::ranges::any_of(
        formation.Units, [](const auto& place) { return place.lock() && place.lock()->RankId; }));
    EXPECT_TRUE(
        hero().QuerySubject<QVBattleSchedule>("BattleSchedule")->FindSweepable("weidu.scene", 4));
}

TEST_F(Story, FoundItemsCanBeUsed) {
    create();
    QVHeroUnit& user = *application.get_LeadPlayer();
    const auto bag = user.get_Wallet(Wallet_Backpack);
    const ItemKey box(7001), cake(5001); // three cakes are in the box
    // FindFirstSlot() is negative when the item is absent, so this must hold before the result is
    // cast to unsigned.
    ASSERT_GE(bag->FindFirstSlot(box), 0);
    const int cakes = bag->NumOfItem(cake), stamina = user.get_SingleValue(SingleValue_Stamina);
    EXPECT_TRUE(user.Wallet_UseGoods(unsigned(bag->FindFirstSlot(box)), Wallet_Backpack));
    EXPECT_TRUE(surface.until([&] { return bag->NumOfItem(cake) == cakes + 3; }));
    EXPECT_TRUE(surface.until([&] { return bag->FindFirstSlot(box) < 0; }));
    EXPECT_TRUE(surface.until([&] { // waits for the answer to the first use
        // The call is repeated until it returns true and not again after that, so exactly one cake
        // is eaten: three gained and one used leave cakes + 2.
        return user.Wallet_UseGoods(unsigned(bag->FindFirstSlot(cake)), Wallet_Backpack);
    }));
    EXPECT_TRUE(surface.until([&] { return bag->NumOfItem(cake) == cakes + 2; }));
    EXPECT_EQ(user.get_SingleValue(SingleValue_Stamina), stamina + 20);
    EXPECT_TRUE(agree()) << bothSides().difference();

    // The daily limits of dungeon fights are reset on the next day.
    order("won weidu.scene 1");
    const auto schedule = user.QuerySubject<QVBattleSchedule>("BattleSchedule");
    const auto fought = [&] { return schedule->GetSweepableAttakNum("weidu.scene", 1); };
    EXPECT_TRUE(surface.until([&] { return fought() == 1; }));
    // Moves the clock on by 86400 seconds, one day. The count of fights returns to 0, but the
    // victory itself remains, so the place can still be swept.
    order("clock 86400");
    EXPECT_TRUE(surface.until([&] { return fought() == 0; }));
    EXPECT_TRUE(schedule->FindSweepable("weidu.scene", 1));
}

} // namespace
