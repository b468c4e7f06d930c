/*
 * Checks how a hero is loaded, first against a running server and then with packets made by hand.
 * A loading goes from LoadHero through the pages of buddies, wallets and subjects, each asked for
 * by the client, and ends with a subject page whose count and index are -1. The server tests
 * compare the states of both sides; the others look at log, requests and remaining hero. Several
 * tests hold on to an earlier hero or loading, which must not affect the next one.
 */
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/map/action_shape.h"
#include "Classes/map/scene_with_role.h"
#include "Classes/netpkt/map_records.h"
#include "Classes/subject/hero_states_subject.h"
#include "Classes/unit/interaction.h"
#include "Classes/unit/populace_unit.h"
#include "server/features/hero_states.h"
#include "server/features/wallets.h"
#include "tests/Classes/application/server_stage.h"
#include "tests/Classes/unit/hero_stage.h"

using namespace Hollowmere;
using testing::HasSubstr;

namespace {

using HeroLoading = ServerStage;

TEST_F(HeroLoading, LoadsTheStateOfTheServer) {
    create();
    EXPECT_STREQ(application.get_LeadPlayer()->get_Name(), "无名");
    EXPECT_TRUE(agree()) << bothSides().difference();

    // Changes arrive at once, and are also loaded at the next login.
    for (const char* words : {"companion 石敢当", "companion 阿灯", "goods 灯花糕 30", "money 2 50",
                              "level 12", "value 26 1000"})
        order(words);
    {
        // The server works on the same world, so it is locked while being changed. The block ends
        // before the waiting below, during which the server needs the mutex again.
        const std::lock_guard lock(servers.world().mutex);
        peers::World& world = servers.world();
        peers::Hero& hero = *world.findHero("无名");
        world.get<peers::HeroStates>().set(hero, peers::HeroStates::MoreExperience, 5, 0);
        world.get<peers::Wallets>().put(hero, 2, Wallet_Worn, 1,
                                        peers::Goods(*theAtt.Find<ItemAttribute>(5001)));
    }
    // The arena gives newcomers a place within a second.
    const auto hasPlace = [&] {
        return application.get_LeadPlayer()->get_SingleValue(SingleValue_ArenaRank) != 0;
    };
    ASSERT_TRUE(surface.until(hasPlace));
    // Taken after the arena rank has arrived; otherwise the rank could still change the state
    // between this comparison and the one after the second login.
    const std::string expected = serverState();
    EXPECT_TRUE(surface.until([&] { return clientState() == expected; })) << clientState();

    // Dialogs may still hold the old hero.
    const auto old = application.get_LeadPlayer();
    const auto oldBuddy = old->get_Buddies()[0];
    const auto oldWorn = oldBuddy->get_Wallet(Wallet_Worn);
    const auto oldState = old->get_HeroState();
    // No currency event of the old hero may come any more, not even from the ChgCurrency call
    // below.
    const auto listening = old->CurrencyChanged.subscribe([](auto...) { FAIL(); });
    const auto gift = std::make_shared<QVTipinfoEntry>();
    gift->kind = "LevelGift";
    gift->text = "一份贺礼";
    old->get_Tipinfo().AddTipinfo(gift, false);
    // The gift opens a question that belongs to the old hero. It is answered after the new one has
    // been loaded.
    gift->executor(*old, *gift);
    const pane::Own<MessageLayer> asking = question();
    ASSERT_TRUE(asking);
    account(PacketId::Login);
    // The old hero is still held here, so the new one can't get the same address and comparing
    // pointers is reliable.
    ASSERT_TRUE(surface.until([&] { return application.get_LeadPlayer() != old; }));
    ASSERT_TRUE(waitForHero());
    // From here to the answered question everything acts on objects of the old hero. The state
    // compared afterwards must still be the one the server had before the login.
    old->update(1);
    old->ChgCurrency(Money_Paper, 1, ValueChanged_Shown);
    oldBuddy->AddExp(5);
    oldWorn->SwapItem(0, QVGoods::make(ItemKey(5001)), WalletSynch_Single);
    oldState->StrikeDirty();
    asking->m_closeDelegate(Message_Button1);

    const auto hero = application.get_LeadPlayer();
    EXPECT_EQ(clientState(), expected);
    EXPECT_EQ(hero->get_SingleValue(SingleValue_TotalGold), 1000);
    EXPECT_EQ(hero->get_HeroState()->get_States()[HeroState_MoreExperience].value, 5);
    EXPECT_STREQ(hero->get_Buddies()[0]->get_Name(), "石敢当");
    const std::string secret = _Guid2StringA(hero->get_HeroGuid()).c_str();
    // The Guid of the hero counts as a secret and must not be written to the log.
    EXPECT_THAT(log(), testing::Not(HasSubstr(secret)));
}

/** The player logs out with a walk, a conversation, a question and a map change still pending. */
TEST_F(HeroLoading, KeepsNothingOfThePreviousLogin) {
    create();
    // The number of frames shifts the moment of the logout: with 0 the scene change and the logout
    // follow each other without a frame between them, with 4 both have had time to proceed.
    for (int frames = 0; frames < 5; ++frames) {
        const auto hero = application.get_LeadPlayer();
        ASSERT_TRUE(hero->get_Scene());
        const auto person = hero->get_Scene()->get_Populace().begin()->second;
        hero->MoveAndSend(person->GetActionShape()->get_Location(),
                          PopulaceInteractionAction::create(person));
        application.showNpcInteraction(person, false);
        application.get_MainGameLayer()->openOrCloseBigMap(true);
        hero->PressBackPackAdd(1);
        hero->SubjectDirtyMask = 1;
        NetPacket_EnterScene other;
        other.sceneFile = "wugang.scene";
        application.SwitchTo_GameMainScene(other, true);
        surface.frames(frames);
        application.SwitchTo_LoginScene(false);
        surface.frames(frames);
        application.connectToServer(nullptr);
        ASSERT_TRUE(surface.until([this] { return application.get_Connected(); }));
        account(PacketId::Login);
        ASSERT_TRUE(waitForHero());
        skipScreens();
        ASSERT_NE(application.get_LeadPlayer(), hero);
        EXPECT_TRUE(agree()) << bothSides().difference();
    }
}

TEST_F(HeroLoading, HasATimeLimit) {
    create();
    application.SwitchTo_LoginScene(false);
    surface.frames(1);
    application.connectToServer(nullptr);
    ASSERT_TRUE(surface.until([this] { return application.get_Connected(); }));
    // The server leaves the request for the wallets unanswered, so the loading stops halfway, with
    // a hero already present.
    servers.script().Add("Wallets", {peers::Fault::Silence, 0, {}});
    account(PacketId::Login);
    ASSERT_TRUE(surface.until([this] { return application.get_LeadPlayer() != nullptr; }));
    surface.frames(40, 1);
    EXPECT_THAT(answer(), HasSubstr("读取角色数据超时"));
    // Running out of time also removes the half-loaded hero.
    EXPECT_EQ(application.get_LeadPlayer(), nullptr);
}

/** After a lost connection the hero is loaded without requests. */
TEST_F(HeroStage, TheTimeLimitOfTheLoginDoesNotEndALaterLoading) {
    NetPacket_LoadHero packet;
    packet.profession = 1;
    packet.sex = Sexuality_Male;
    receive(PacketId::LoadHero, packet);
    NetPacket_SynchSubject last;
    last.pageCount = last.pageIndex = -1;
    receive(PacketId::Subjects, last);
    // The first loading is complete, so its limit must be cancelled. After the next 10 frames 35
    // have passed since the first LoadHero but 10 since the second; a limit still counting from
    // the first could end the second.
    surface.frames(25, 1);
    packet.sex |= NetPacket_LoadHero::kNoCompanionPull;
    receive(PacketId::LoadHero, packet);
    surface.frames(10, 1);
    EXPECT_EQ(question(), nullptr);
    EXPECT_TRUE(application.get_LeadPlayer());
}

/** The server sends invalid data while the hero is loading. */
class WrongPackets : public HeroStage {
protected:
    WrongPackets() { QVSubjectFactory::RegisterAllFactory(); }

    static NetPacket_SynchBuddy buddy(uint32_t id, uint8_t index, uint8_t flags) {
        NetPacket_SynchBuddy packet;
        packet.buddyId = id;
        packet.index = index;
        packet.flags = flags;
        // Every buddy record also carries an impossible level, which must do no harm in any of the
        // cases.
        packet.level = UINT32_MAX;
        return packet;
    }
};

TEST_F(WrongPackets, AreLogged) {
    NetPacket_WalletSynchClient goods;
    goods.wallet = Wallet_Backpack;
    // One unknown item, and one known item in a slot far beyond the wallet. Both complaints are
    // looked for with the same packet.
    goods.goods = {{.itemId = 999999}, {.itemId = 5001, .slot = 4000000000}};
    NetPacket_WalletSynchClient nowhere = goods;
    nowhere.unit = 3;
    NetPacket_SynchSubject feature;
    feature.name = "Nothing";
    NetPacket_SynchSubject broken;
    broken.name = "HeroState";
    broken.document = "<a><b></a>";

    const struct {
        PacketId id;
        // The temporary packets live as long as the array, because braces bind them directly to
        // this member. A constructor taking the reference would leave it dangling.
        const NetPacket& packet;
        // An empty text is found in any log, so such a case checks just the requests and that the
        // packet is survived.
        const char* line;
        // Both subject packets ask for the next page although they fail; otherwise one bad
        // document would halt the loading.
        const char* asked = "";
    } cases[] = {
        {PacketId::Buddies, buddy(999999, 1, 1), "There is no buddy 999999"},
        {PacketId::Buddies, buddy(buddyRecord(0)->ID, 0, 2), ""},
        {PacketId::Buddies, buddy(buddyRecord(0)->ID, 9, 2), ""},
        {PacketId::FireBuddy, NetPacket_Int(1), ""},
        {PacketId::Wallets, goods, "There is no item 999999"},
        {PacketId::Wallets, goods, "has no slot 4000000000"},
        {PacketId::Wallets, nowhere, "Unit 3 has no wallet 1"},
        {PacketId::Subjects, feature, "There is no subject Nothing", "Subjects "},
        {PacketId::Subjects, broken, "The document of HeroState can't be read", "Subjects "},
        {PacketId::SynchBuddyLevel, NetPacket_IntInt(5, 3), "The hero has no unit 5"},
        {PacketId::SynchBuddyExp, NetPacket_IntInt(-1, 3), "The hero has no unit -1"},
        {PacketId::SynchBuddySoulSlotLv, NetPacket_4Int({0, 99, 3, 0}), ""},
    };
    const int slots = hero->get_Wallet(Wallet_Backpack)->get_SlotCount();
    for (const auto& [id, packet, line, requests] : cases) {
        log().clear();
        receive(id, packet);
        EXPECT_THAT(log(), HasSubstr(line)) << NameOf(id);
        EXPECT_EQ(asked(), requests) << NameOf(id);
    }
    EXPECT_TRUE(hero->get_Buddies().empty());
    EXPECT_EQ(hero->get_Wallet(Wallet_Backpack)->get_NumItemSlot(), 0);
    EXPECT_EQ(hero->get_Wallet(Wallet_Backpack)->get_SlotCount(), slots);
    hero->update(0);
}

TEST_F(WrongPackets, DoNotPreventTheLoadingOfTheHero) {
    NetPacket_LoadHero packet;
    packet.profession = 1;
    packet.sex = Sexuality_Male;
    receive(PacketId::LoadHero, packet);
    // LoadHero has created a new hero, so the pointer of the stage must follow or the checks would
    // look at the old one.
    hero = application.get_LeadPlayer();
    receive(PacketId::Buddies, buddy(999999, 1, 0));
    receive(PacketId::Buddies, buddy(999998, 2, 0));
    receive(PacketId::Buddies, buddy(buddyRecord(0)->ID, 3, 0));
    receive(PacketId::Buddies, buddy(buddyRecord(1)->ID, 4, NetPacket_SynchBuddy::kFired));
    receive(PacketId::Buddies, buddy(999997, 5, NetPacket_SynchBuddy::kFired));
    // One request follows LoadHero and one each of the five records, whether or not the buddy is
    // known.
    EXPECT_EQ(asked(), "Buddies Buddies Buddies Buddies Buddies Buddies ");
    ASSERT_EQ(hero->get_Buddies().size(), 3u) << "the server counts the unknown ones, too";
    // An unknown buddy gets a substitute under this name, so that the units after it keep their
    // numbers.
    EXPECT_STREQ(hero->get_Buddies()[0]->get_Name(), "未知伙伴");
    EXPECT_EQ(hero->get_FiredBuddies().size(), 2u);
    // An empty record ends the buddies, which leads to the request for the wallets; kAllSent then
    // leads to the subjects.
    receive(PacketId::Buddies, NetPacket_SynchBuddy());
    NetPacket_WalletSynchClient end;
    end.unit = NetPacket_WalletSynchClient::kAllSent;
    receive(PacketId::Wallets, end);
    NetPacket_SynchSubject last;
    last.pageCount = last.pageIndex = -1;
    receive(PacketId::Subjects, last);
    EXPECT_EQ(asked(), "Wallets Subjects MoreTips ");
    EXPECT_FALSE(hero->get_Loading());
    // Buddy 3 moves to the dismissed ones, which leaves two of three.
    receive(PacketId::Buddies, buddy(buddyRecord(0)->ID, 3, NetPacket_SynchBuddy::kFired));
    EXPECT_EQ(hero->get_Buddies().size(), 2u);
    EXPECT_EQ(asked(), "") << "later it is a change, not a page";

    packet.profession = 9;
    receive(PacketId::LoadHero, packet);
    receive(PacketId::Subjects, last);
    EXPECT_FALSE(application.get_LeadPlayer()) << "there are no such heroes";
}

} // namespace
