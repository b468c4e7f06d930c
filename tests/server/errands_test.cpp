/*
 * Plays errands and other daily business of one hero against the server. The fixture prepares the
 * hero with orders, then the tests send the requests a client would send and look at the packets
 * told or at the state of the world. Accepting and handing in a quest need the hero beside the
 * right character, so both go through the same helper that moves the hero there and finds the
 * character's number. Rewards, tips and states that depend on time appear only after the clock has
 * moved.
 */
#include "Classes/att/mission_purposes.h"
#include "Classes/att/populace_attribute.h"
#include "Classes/rules/plain_equipment.h"
#include "framework/path.h"
#include "server/features/companions.h"
#include "server/features/formations.h"
#include "server/features/hero_states.h"
#include "server/features/home.h"
#include "server/features/missions.h"
#include "server/features/wallets.h"
#include "server/map_file.h"
#include "server/reach.h"
#include "tests/server/on_server.h"

using namespace Hollowmere;
using namespace peers;

namespace {

/** A player in the first town who has quests elsewhere. */
struct Errands : PlayerOnServer {
    Errands() {
        for (const char* order : {"level 45", "money 0 100000", "dressed 100", "done 苇渡水声",
                                  "done 萤火坡的老邻居", "clock 1"})
            followAndTick(order);
    }

    const MissionAttribute& quest(const char* name) { return *record<MissionAttribute>(name); }
    /** Moves the hero to a character and returns its number. */
    int32_t person(const _GUID& record) {
        // Uses the first place listed for the character. The hero has to stand there before the
        // search, because only characters within reach are found.
        const auto& place = theAtt.Find<PopulaceAttribute>(record)->Navigate.front();
        followAndTick("place " + std::string(_pyxFileGetNameA(place.Scene).c_str()) + " " +
                      std::to_string(place.Location[0]) + " " + std::to_string(place.Location[1]));
        const std::lock_guard lock(servers.world().mutex);
        // The packets name a character by its unit on the map, which the record does not tell, so
        // the numbers are tried one after the other. The result is 0 if none of the first 999
        // fits.
        for (uint32_t number = 1; number < 1000; ++number) {
            const uint32_t unit = MapFile::unitOf(number);
            const Reached found = reach(servers.world(), hero(), hero().scene, unit);
            if (found && found->record->Guid == record) return int32_t(unit);
        }
        return 0;
    }
    void getAndUse(const char* item) {
        followAndTick(std::string("goods ") + item);
        const auto& slots = servers.world().get<Wallets>().of(hero(), Wallet_Backpack).slots;
        // The item may land in any slot, so its index is looked up after the order. Were it not in
        // the backpack, the index would equal the number of slots.
        const auto slot = std::ranges::find(slots, record<ItemAttribute>(item)->ID, &Goods::itemId);
        ask(PacketId::UseGoods,
            NetPacket_WalletUseGoods(0, Wallet_Backpack, NetPacket_WalletUseGoods::kUse,
                                     uint32_t(slot - slots.begin())));
    }
    void accept(const MissionAttribute& quest) {
        ask(PacketId::AcceptMission,
            NetPacket_IntInt(person(quest.AcceptNavigate), int32_t(quest.ID)));
    }
    std::vector<Player::Packet> handIn(const MissionAttribute& quest) {
        // The packets are returned instead of being checked here, because the answer tells whether
        // the quest was completed or goes on.
        player.Ask(PacketId::HandInMission,
                   NetPacket_IntInt(person(quest.CompletedNavigate), int32_t(quest.ID)));
        return player.Settle();
    }
    bool isDone(const MissionAttribute& quest) {
        return servers.world().get<Missions>().isCompleted(hero(), quest.ID);
    }
    bool has(const std::vector<Player::Packet>& packets, PacketId id) {
        return std::ranges::count(packets, id, &Player::Packet::id) != 0;
    }
    void fightInArena() {
        // Every call moves the clock by an hour, so three fights in a row do not fail for lack of
        // rest.
        followAndTick("clock 3600"); // rested
        player.Ask(PacketId::ArenaOpponents, NetPacket_Null());
        ask(PacketId::ArenaChallenge, NetPacket_Int(6));
    }
};

TEST_F(Errands, CanBeHandedInWhenTheyAreDone) {
    const struct {
        const char* quest;
        int times;
        std::function<void()> play;
    } errands[] = {
        {"修修老屋", 1, [&] { ask(PacketId::RaiseBuilding, NetPacket_Int(Home_Hall)); }},
        {"上擂台看看", 3, [&] { fightInArena(); }},
        {"地狱一日游", 1, [&] { ask(PacketId::NextHurdles, NetPacket_Null()); }},
    };
    for (const auto& [name, times, play] : errands) {
        const MissionAttribute& quest = this->quest(name);
        accept(quest);
        ASSERT_TRUE(servers.world().get<Missions>().isAccepted(hero(), quest.ID)) << name;
        // Handing in too early is answered with the packet of an accepted quest, and the quest
        // stays open. After the errand is played as often as needed, the same request completes
        // it.
        EXPECT_TRUE(has(handIn(quest), PacketId::AcceptMission)) << name << " goes on";
        EXPECT_FALSE(isDone(quest)) << name;
        for (int i = 0; i < times; ++i) play();
        EXPECT_TRUE(has(handIn(quest), PacketId::HandInMission)) << name;
        EXPECT_TRUE(isDone(quest)) << name;
    }
}

TEST_F(Errands, SomeFoodHelpsInDungeons) {
    const auto sweep = [this] {
        // Repeats battle 1 of the scene, which the order below marks as won.
        ask(PacketId::Sweep,
            NetPacket_IntIntString(1, int32_t(MapFile::unitOf(1)), XString("weidu.scene")));
    };
    const auto state = [this](HeroStates::Kind kind) {
        return servers.world().get<HeroStates>().get(hero(), kind).value;
    };
    followAndTick("won weidu.scene 1");
    followAndTick("value 20 12");
    getAndUse("灯鱼汤");
    getAndUse("孟婆家的汤");
    const int32_t saved = state(HeroStates::SavesStamina);
    const int32_t taught = state(HeroStates::MoreExperience);
    ASSERT_GT(saved, 5);
    ASSERT_GT(taught, 1);
    const int32_t stamina = hero().value(Value_Stamina), usual = 5;
    sweep();
    EXPECT_EQ(hero().value(Value_Stamina), stamina);
    EXPECT_EQ(state(HeroStates::SavesStamina), saved - usual);
    EXPECT_EQ(state(HeroStates::MoreExperience), taught - 1);
    // The first sweep took 5 from the store, so these are one more than the rest can pay for. With
    // a store of 50, the first sweep and nine of these ten use it up, and the last one costs the
    // hero 5 stamina.
    for (int i = 0; i < saved / usual; ++i) sweep();
    EXPECT_EQ(state(HeroStates::SavesStamina), 0);
    EXPECT_EQ(hero().value(Value_Stamina), stamina - usual);
}

TEST_F(Errands, AScrollCallsACompanionOnlyForAHeroOfItsRank) {
    // A reference to the list in the world, so its size follows each hiring.
    const auto& hired = servers.world().get<Companions>().hired(hero());
    const size_t before = hired.size();
    getAndUse("唤灯帖");
    EXPECT_EQ(hired.size(), before);
    // Sets the rank that the scroll asks for; before this the same scroll adds nobody.
    follow("value 25 4");
    getAndUse("唤灯帖");
    EXPECT_EQ(hired.size(), before + 1);
}

TEST_F(Errands, ACompanionComesWithItsGift) {
    const auto& gifts = theAtt.TotalLoginGifts;
    // The gift is searched in the table, so the test does not depend on which row brings a
    // companion.
    const auto row = std::ranges::find_if(gifts, [](const auto& gift) { return bool(gift.Buddy); });
    ASSERT_NE(row, gifts.end());
    const _GUID buddy = row->Buddy;
    const auto isHired = [&] { return servers.world().get<Companions>().find(hero(), buddy) != 0; };
    ask(PacketId::HireBuddy, NetPacket_Guid(buddy));
    EXPECT_FALSE(isHired()) << "is not for hire";
    followAndTick("value 32 " + std::to_string(row->Days));
    // The gift is asked for by its row, after the hero has been given the number of login days it
    // requires.
    player.Ask(PacketId::TotalLoginGift, NetPacket_Int(int32_t(row - gifts.begin())));
    player.Settle();                                        // the message names the gift
    player.Ask(PacketId::HireBuddy, NetPacket_Guid(buddy)); // as the client does
    EXPECT_FALSE(has(player.Settle(), PacketId::Error));
    EXPECT_TRUE(isHired());
    // Once the companion has come with the gift, it can be dismissed and hired again without
    // another gift.
    ask(PacketId::FireBuddy, NetPacket_Guid(buddy));
    ask(PacketId::HireBuddy, NetPacket_Guid(buddy));
    EXPECT_TRUE(isHired()) << "comes back";
}

TEST_F(Errands, EquipmentIsNotSoldToWhoeverGetsItFromAQuest) {
    const auto& hat = *record<ItemAttribute>("竹斗笠");
    const auto& giver = quest("萤火的亲戚");
    const auto never = [](uint32_t) { return false; };
    const auto done = [&giver](uint32_t id) { return id == giver.ID; };
    // The quest counts as a source of the hat only while it is not done and the hero's level is
    // not far beyond it.
    EXPECT_EQ(FindQuestThatGives(hat, 1, never), &giver);
    EXPECT_EQ(FindQuestThatGives(hat, 1, done), nullptr);
    EXPECT_EQ(FindQuestThatGives(hat, 45, never), nullptr) << "the quest is far behind";
}

TEST_F(Errands, EquipmentIsSuggestedToFighters) {
    for (const char* order : {"done 一件趁手的兵器", "companion 石敢当", "companion 阿灯"})
        follow(order);
    const auto& formation = *servers.world().get<Formations>().current(hero());
    const auto has = [&](const char* name) {
        return std::ranges::count(formation.slots, record<BuddyAttribute>(name)->ID) != 0;
    };
    // Not every slot has to accept a companion, so they are tried in turn until one does. The
    // second number holds the companion in its upper half and the slot in its lower half: 2 << 16
    // | 3 asks for companion 2 in slot 3.
    for (int slot = 0; slot < int(Formations::kSlots) && !has("阿灯"); ++slot)
        ask(PacketId::JoinFormation, NetPacket_IntInt(int32_t(formation.id), 2 << 16 | slot));
    ASSERT_TRUE(has("阿灯"));
    ASSERT_FALSE(has("石敢当"));
    // Moves the clock second by second until a tip suggests equipment, and returns the companion
    // it names. An empty text means that thirty seconds brought no such tip.
    const auto suggested = [this] {
        XString unit;
        // It is checked every ten seconds; one such second may pass while the test works.
        for (int second = 0; second < 30 && unit.IsEmpty(); ++second) {
            followAndTick("clock 1");
            for (const Player::Packet& packet : player.Settle())
                if (packet.id == PacketId::MoreTips)
                    if (const auto tip = Player::Read<NetPacket_Tipinfo>(packet);
                        tip.kind == "BuyEquip")
                        unit = tip.texts[2];
        }
        return unit;
    };
    EXPECT_EQ(suggested(), _Guid2StringA(record<BuddyAttribute>("阿灯")->Guid));
    // Once companion 2 has all ordinary pieces, the tips must stop, although the other companion
    // was given none.
    for (int slot = EquipSlot_FirstOrdinary; slot <= EquipSlot_LastOrdinary; ++slot)
        ask(PacketId::BuyEquipment, NetPacket_IntInt(2, slot));
    EXPECT_EQ(suggested(), "") << "石敢当 rests";
}

TEST_F(Errands, CompanionsFollowTheHeroIntoANewFormation) {
    for (const char* order : {"companion 石敢当", "formation 雁灯"}) follow(order);
    auto& formations = servers.world().get<Formations>();
    // Counts the taken slots of the formation that is current at the time of the call, so it can
    // be used before and after the change.
    const auto fighters = [&] {
        const auto& slots = formations.current(hero())->slots;
        return slots.size() - size_t(std::ranges::count(slots, Formations::kNobody));
    };
    const auto first = int32_t(formations.current(hero())->id);
    const auto next = int32_t(record<FormationIntensifyAttribute>("雁灯")->ID);
    ask(PacketId::JoinFormation, NetPacket_IntInt(first, 1 << 16));
    // The hero and companion 1; the same number must stand in the new formation.
    ASSERT_EQ(fighters(), 2u);
    ask(PacketId::ChooseFormation, NetPacket_Int(next));
    EXPECT_EQ(formations.current(hero())->id, uint32_t(next));
    EXPECT_EQ(fighters(), 2u);
}

TEST_F(Errands, AQuestionIsAskedInATalk) {
    const MissionAttribute& errand = quest("纸马吃什么");
    follow("done 空棺");
    accept(errand);
    // The cast to a reference throws if the quest has another kind of purpose, so a changed quest
    // ends the test here.
    const _GUID coachman = dynamic_cast<const MissionPurpose_TalkWithNpc&>(*errand.Purpose).NPC;
    ASSERT_TRUE(person(coachman));
    EXPECT_FALSE(has(handIn(errand), PacketId::HandInMission)) << "the hero has only passed by";
    // Handing in has moved the hero to another character, so the coachman is visited again before
    // the talk.
    ask(PacketId::Interact, NetPacket_IntInt(person(coachman), -1));
    EXPECT_TRUE(has(handIn(errand), PacketId::HandInMission));
}

TEST_F(Errands, TipsDisappearWithTheirReason) {
    // Returns the number of the first new tip of this kind, or 0. Reading takes the waiting
    // packets away, so each call sees only what came since the last one.
    const auto told = [this](const char* kind) {
        for (const Player::Packet& packet : player.Settle())
            if (packet.id == PacketId::MoreTips) {
                const auto tip = Player::Read<NetPacket_Tipinfo>(packet);
                if (tip.kind == kind) return tip.tipId;
            }
        return int64_t(0);
    };
    // The egg is put there directly, without waiting for the chicken; the next tick finds it and
    // sends the tip.
    servers.world().get<Home>().of(hero()).Farm.ChickenState = HomeFarm::kEggReady;
    followAndTick("clock 1");
    const int64_t egg = told("GoldEgg");
    EXPECT_NE(egg, 0);
    followAndTick("clock 1");
    EXPECT_EQ(told("GoldEgg"), 0) << "the tip is not repeated";
    player.Ask(PacketId::FeedChicken, NetPacket_String("甲"));
    player.Settle();
    followAndTick("clock 1");
    // Feeding removes the reason, and the next tick withdraws the tip by the number under which it
    // was sent.
    EXPECT_EQ(player.Expect<NetPacket_Int64>(PacketId::FollowTip).value, egg);
}

} // namespace
