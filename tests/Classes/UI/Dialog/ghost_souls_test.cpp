/*
 * Tests ghost souls, from the hours of their activity and the price of a draw to the dialogs that
 * raise them, put them on and take them off. Tests put souls into the hero's bag with hold, press
 * a dialog's buttons through the callbacks it finds by name, and play the server by passing
 * answers to receive. What the client sent is compared as text through asked(), which also empties
 * the record, so each comparison covers just the requests since the last one. A test therefore has
 * to read or drop earlier requests before the step it wants to examine.
 */
#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/common_page_scroll.h"
#include "Classes/UI/Dialog/ghost_souls/ghost_soul_bag.h"
#include "Classes/UI/Dialog/ghost_souls/ghost_soul_layer.h"
#include "Classes/UI/Dialog/ghost_souls/ghost_soul_take_off.h"
#include "Classes/UI/Dialog/ghost_souls/ghost_soul_trio.h"
#include "Classes/UI/GameControls/item_icon_ctl.h"
#include "Classes/att/setting_rows.h"
#include "Classes/netpkt/event_records.h"
#include "Classes/rules/ghost_souls_rules.h"
#include "Classes/subject/free_places.h"
#include "Classes/subject/ghost_souls_subject.h"
#include "framework/xml_document.h"
#include "tests/Classes/UI/GameControls/things_stage.h"

using namespace Hollowmere;

namespace {

// Gives each test a hero together with his soul subject and his soul bag. Both pointers belong to
// that hero, so what hold puts into Wallet_GhostSouls can be read through bag at once.
class GhostSouls : public ThingsStage {
protected:
    GhostSouls() {
        // The factories come first, because the subject is looked up by its name on the hero a few
        // steps later.
        QVSubjectFactory::RegisterAllFactory();
        hero = takeHero();
        souls = hero->QuerySubject<QVGhostSoulSubject>("GhostSoul");
        bag = hero->get_Wallet(Wallet_GhostSouls);
        item(kSoul).RequireLevel = 1;
        // Drops the requests that the set-up itself caused; otherwise they would appear in the
        // first comparison of a test.
        asked();
    }

    std::shared_ptr<QVGhostSoulSubject> souls;
    std::shared_ptr<QVWallet> bag;
};

TEST_F(GhostSouls, TheActivityHasItsHours) {
    const struct {
        uint64_t now, repeat;
        // The window is half open: with start 100 and duration 50, 100 and 149 are inside and 150
        // is not. A repeat of 1000 moves the same window to 1100 up to 1149. With a repeat of 0
        // the activity is off even at its start.
        bool on;
    } cases[] = {
        {99, 1000, false},  {100, 1000, true},   {149, 1000, true}, {150, 1000, false},
        {1100, 1000, true}, {1150, 1000, false}, {100, 0, false},
    };
    for (const auto& [now, repeat, on] : cases) {
        GhostSoulActivityAttribute activity;
        activity.start = 100;
        activity.duration = 50;
        activity.repeat = repeat;
        EXPECT_EQ(IsSoulActivityOn(activity, now), on) << now << " every " << repeat;
    }
}

TEST_F(GhostSouls, ADrawNeedsMoneyAndRoomInTheBag) {
    ASSERT_TRUE(souls);
    souls->CopperCost = 500;
    // Ten draws are charged as nine, so they cost 9 * 500 = 4500, and 4499 is one coin short.
    hero->ChgCurrency(Money_Paper, 4499, ValueChanged_Silent);
    // Ten places are just enough for a draw of ten while the bag is empty. The single soul held
    // further down leaves nine, which stops the draw of ten but not a draw of one.
    bag->ResizeSlot(10);
    souls->Rand(QVGhostSoulSubject::kTenForMoney);
    EXPECT_EQ(asked(), "") << "ten cost as much as nine";
    hero->ChgCurrency(Money_Paper, 4500, ValueChanged_Silent);
    souls->Rand(QVGhostSoulSubject::kTenForMoney);
    EXPECT_EQ(asked(), "DrawGhostSouls ");
    hold(kSoul, 1, Wallet_GhostSouls);
    souls->Rand(QVGhostSoulSubject::kTenForMoney);
    EXPECT_EQ(asked(), "") << "nine places are free";
    souls->Rand(QVGhostSoulSubject::kOneForMoney);
    EXPECT_EQ(asked(), "DrawGhostSouls ");
    // A result with its default values counts as a draw for copper and leaves the mark for gold
    // unset.
    receive(PacketId::DrawGhostSouls, NetPacket_GhostSoul_RandSoulResult());
    EXPECT_TRUE(souls->HaveUseCopper());
    EXPECT_FALSE(souls->HaveUseGold());
}

/** The bag must show what the server did, also when it has refused. */
TEST_F(GhostSouls, DevourOneAnother) {
    // The souls land in slots 0, 1 and 2. The list shows slot 2 first, so the icons 1 and 2 belong
    // to the slots 0 and 1.
    for (const uint32_t id : {4001u, 4001u, 4002u}) hold(id, 1, Wallet_GhostSouls);
    auto* shown = UIXMLMgr::sharedUIXMLMgr()->createLayerWithXmlByPath<GhostSoulBag>(
        GhostSoulBag::kNeeds.source().c_str(), stage);
    ASSERT_TRUE(shown);
    shown->initBag(stage);
    // Finds the unit anew at each call, so that the checks after an answer also hold if the list
    // has replaced its units.
    const auto icon = [&](int place) {
        auto* list = NodeUtil::getDeepChildByTag<CommonPageScroll>(shown, 103);
        return dynamic_cast<ItemIconCtl*>(list->getUnit(unsigned(place)));
    };
    EXPECT_EQ(icon(0)->goods(), (*bag)[2]) << "the best one comes first";
    shown->raise((*bag)[0]);
    // The soul of the other id can't be chosen as food for the one in slot 0, so only the icon of
    // slot 1 remains for the button that selects all.
    EXPECT_EQ(icon(0)->soulState(), Soul_Barred);
    EXPECT_FALSE(icon(1)->goods()) << "it is the one that is raised";
    EXPECT_EQ(icon(2)->soulState(), Soul_NotChosen);
    // The dialog turns the name from the layout into a pointer to a member function, which is then
    // called as a button would call it, but without a sender.
    const auto press = [&](const char* name) {
        (shown->*shown->getMenuSelectorFunc(name))(nullptr);
    };
    press("btnAllSel");
    EXPECT_EQ(textOf(shown, 16003), "10");
    press("btnEat");
    // The second press comes before any answer and must not send a second request for the same
    // souls.
    press("btnEat");
    EXPECT_EQ(asked(), "RaiseGhostSoul ") << "one at a time";
    // An answer without eaten slots is a refusal. It must end the waiting and release the choice,
    // or the next attempt below would send nothing.
    NetPacket_GhostSoulLevelUpRt answer;
    answer.wallet = Wallet_GhostSouls;
    receive(PacketId::RaiseGhostSoul, answer);
    EXPECT_EQ(icon(2)->soulState(), Soul_NotChosen) << "nothing was eaten";
    press("btnAllSel");
    press("btnEat");
    // Slot 1 is the soul behind icon 2. Its icon becomes empty, and two of the three souls are
    // left in the bag.
    answer.eatenSlots = {1};
    receive(PacketId::RaiseGhostSoul, answer);
    EXPECT_FALSE(icon(2)->goods());
    EXPECT_EQ(bag->get_NumItemSlot(), 2);
}

TEST_F(GhostSouls, AFreeHoleGetsWhatHelpsItsWearer) {
    enum Kind : uint32_t { kPhysicDamage = 1, kMagicDamage = 3 };
    const auto& records = theAtt.List<BuddyAttribute>().Records();
    // Takes the buddy from the game's own table by profession, as the choice of a soul depends on
    // what kind of damage its wearer deals.
    const auto sage =
        std::ranges::find(records, Profession_GhostFlame, &BuddyAttribute::Profession);
    const auto buddy = QVBuddyUnit::make();
    buddy->Initialize(hero, sage->get());
    hero->Buddy_Add__(buddy, false);
    // Both souls have the same item and level and differ only in their kind, so nothing else can
    // decide the choice.
    const auto holdSoul = [this](Kind kind) {
        const auto soul = hold(kSoul, 1, Wallet_GhostSouls);
        soul->GhostSoulAttType = kind;
        soul->set_GhostSoulLv(1);
        return soul;
    };
    const auto strong = holdSoul(kPhysicDamage);
    EXPECT_EQ(BestSoulFor(*hero), strong);
    // A soul of the wrong kind is not offered as a second best: the buddy gets none until one of
    // his kind is in the bag.
    EXPECT_FALSE(BestSoulFor(*buddy));
    const auto wise = holdSoul(kMagicDamage);
    EXPECT_EQ(BestSoulFor(*hero), strong);
    EXPECT_EQ(BestSoulFor(*buddy), wise);
}

TEST_F(GhostSouls, OnlyAFilledHoleLeadsToTheNextOne) {
    auto* dialog = UIXMLMgr::sharedUIXMLMgr()->createLayerWithXmlByPath<GhostSoulLayer>(
        GhostSoulLayer::kNeeds.source().c_str(), stage);
    // Hides the dialog first, so that showing it is a real change and runs what belongs to opening
    // it.
    dialog->setVisible(false);
    dialog->setVisible(true);
    const auto soul = hold(kSoul, 1, Wallet_GhostSouls);
    soul->set_GhostSoulLv(1);
    const auto worn = hero->get_Wallet(Wallet_Worn);
    // Plays one whole exchange: the callback must send UseGoods, then the soul is put into the
    // worn wallet in the server's place, and 45 frames let the dialog follow before its text is
    // read. The leading asked() drops requests left from the steps before.
    const auto putOn = [&](const char* callback, ItemIconCtl* icon) {
        asked();
        (dialog->*dialog->getMenuSelectorFunc(callback))(icon);
        EXPECT_EQ(asked(), "UseGoods ");
        worn->SwapItem(EquipSlot_GhostSoul, QVGoods::make(kSoul), WalletSynch_Single);
        surface.frames(45);
        return textOf(dialog, 5001);
    };
    auto* ofBag = make<ItemIconCtl>("common_item_icon");
    ofBag->setItem(soul);
    EXPECT_EQ(putOn("itemcallback_GhostSoul_Equip", ofBag), "1阶气力") << "chosen in the bag";
    // Empties the hole, so that the second way starts as the first one did. Both put the same item
    // into the same slot, yet the dialog must end on different texts.
    worn->DelSlot(EquipSlot_GhostSoul);
    EXPECT_EQ(putOn("itemcallback_SelGhostSoulSolt",
                    NodeUtil::getDeepChildByTag<ItemIconCtl>(dialog, 5003)),
              "1阶身法");
}

TEST_F(GhostSouls, ARequestContainsALimitedNumberOfSouls) {
    NetPacket_GhostSoulLevelUp request;
    // A full list still packs. One slot more makes the whole request fail with an empty result,
    // rather than being cut to the limit.
    request.eatenSlots.resize(request.kMostEaten);
    EXPECT_FALSE(PackRecord(PacketId::RaiseGhostSoul, request).empty());
    request.eatenSlots.push_back(1);
    EXPECT_TRUE(PackRecord(PacketId::RaiseGhostSoul, request).empty());
}

TEST_F(GhostSouls, ThreeSoulsRaiseAnotherOne) {
    // Slot 0 is to be raised, slots 1 to 3 are its material, and slot 4 is one too many.
    for (int i = 0; i < 5; ++i) hold(kSoul, 1, Wallet_GhostSouls);
    auto* trio = UIXMLMgr::sharedUIXMLMgr()->createLayerWithXmlByPath<GhostSoulTrio>(
        GhostSoulTrio::kNeeds.source().c_str(), stage);
    ASSERT_TRUE(trio);
    const auto icon = [&](int tag) { return NodeUtil::getDeepChildByTag<ItemIconCtl>(trio, tag); };
    const auto add = [&](size_t slot) {
        auto* offered = make<ItemIconCtl>("common_item_icon");
        offered->setItem((*bag)[slot]);
        trio->btnBag_LevelUp_add(offered);
    };
    const auto raise = [&] { (trio->*trio->getMenuSelectorFunc("btnLvUp"))(nullptr); };
    add(1);
    EXPECT_FALSE(icon(1006)->goods()) << "no soul is selected for raising";
    raise();
    EXPECT_EQ(tip(), "请放置要升级的魂魄");
    icon(1005)->setItem((*bag)[0]);
    // Slot 0 is the soul itself and the second 1 a repetition, so only slots 1 and 2 are taken and
    // the third place stays empty. With two of three, the button sends nothing.
    for (const size_t slot : {0, 1, 1, 2}) add(slot);
    EXPECT_FALSE(icon(1008)->goods()) << "not the soul itself, and no soul twice";
    raise();
    EXPECT_EQ(asked(), "");
    add(3);
    add(4);
    EXPECT_EQ(tip(), "材料已满");
    raise();
    EXPECT_EQ(asked(), "RaiseGhostSoul ");
    // The place is cleared as soon as the request is sent, without waiting for an answer.
    EXPECT_FALSE(icon(1005)->goods());
}

TEST_F(GhostSouls, AWornSoulCanBeTakenOff) {
    auto* dialog = UIXMLMgr::sharedUIXMLMgr()->createLayerWithXmlByPath<GhostSoulLayer>(
        GhostSoulLayer::kNeeds.source().c_str(), stage);
    ASSERT_TRUE(dialog);
    // Imitates a hole of the dialog: the button and the label with tag 2004 share a parent, and
    // the label's text tells btnSelectEquip which hole was pressed. The text -1 opens nothing.
    pane::Node* entry = pane::Node::create();
    entry->setPosition({600, 300});
    entry->setContentSize({96, 96});
    stage->addChild(entry);
    auto* code = make<CTTFLabel>("hole_text");
    // A node has one parent at a time, so the label must leave its first one before it joins the
    // entry.
    code->removeFromParent();
    entry->addChild(code, 0, 2004);
    pane::Node* button = pane::Node::create();
    entry->addChild(button);
    asked();
    code->setText("-1");
    dialog->btnSelectEquip(button);
    EXPECT_FALSE(stage->childByTag(GhostSoulTakeOff::kTag));
    code->setText("2");
    dialog->btnSelectEquip(button);
    pane::Node* popup = stage->childByTag(GhostSoulTakeOff::kTag);
    ASSERT_TRUE(popup);
    surface.tap(20, 20);
    EXPECT_FALSE(popup->visible()) << "a press elsewhere";
    // The popup is only hidden by the press elsewhere, and the same node is expected to serve
    // again: the last check still uses the first pointer.
    dialog->btnSelectEquip(button);
    tap(entry);
    EXPECT_EQ(asked(), "UseGoods ");
    EXPECT_FALSE(popup->visible());
}

} // namespace
