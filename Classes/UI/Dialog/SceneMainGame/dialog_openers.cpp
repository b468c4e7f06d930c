/*
 * Opens the dialogs that need data, a condition or a download first, and updates those already
 * there. An opener asks a getter for its dialog and gives `with` a function that fills and shows
 * it; where there is no dialog, that function does not run. Getters called with true find a dialog
 * but do not make one. The bag and the role values are side panels shared by several dialogs, so
 * openers that use them free them first and set the kitbag mode before showBeside reads it.
 * Activities that need more packs go through whenLoaded, which checks the player again when the
 * packs have come.
 */
#include "Classes/UI/Dialog/Function/purchase_interface.h"
#include "Classes/UI/Dialog/SceneLoading/loading_layer.h"
#include "Classes/UI/Dialog/SceneMainGame/dialogs.h"
#include "Classes/UI/Dialog/SceneMainGame/main_game_layer.h"
#include "Classes/UI/Dialog/SceneMainGame/main_game_scene.h"
#include "Classes/application/content.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/payment.h"
#include "Classes/application/world.h"
#include "Classes/subject/global_boss_subject.h"
#include "Classes/subject/guild_subject.h"
#include "Classes/subject/guild_war_subject.h"
#include "Classes/subject/home_subject.h"
#include "Classes/subject/match_1v1_subject.h"
#include "Classes/unit/hero_unit.h"
#include "Classes/unit/player_unit.h"
#include "Classes/unit/refuse.h"
#include "framework/translation.h"

// The dialogs that are told something before they are shown, or are not always open.

namespace Hollowmere {

// Null while there is no lead player, so callers have to test the result.
static std::shared_ptr<QVHeroUnit> hero() {
    return GameWorld::shared()->get_LeadPlayer();
}

template <class Subject>
static std::shared_ptr<Subject> subject(const char* name) {
    const auto owner = hero();
    return owner ? owner->QuerySubject<Subject>(name) : nullptr;
}

// showBeside hands this mode to the panel, so a change made after the panel is placed does not
// reach that call.
static void setMode(KitbagMode mode) {
    GameDialogs::shared()->kitbagMode = mode;
}

void DialogCatalogue::CloseOtherUI() {
    bool fightsBoss = false;
    with(getGlobalBossLayer(true), [&](auto& boss) { fightsBoss = boss.visible(); });
    // While the boss dialog is visible nothing is closed and no corner is hidden.
    if (fightsBoss) return;
    // This is read before closeAllUI, since closing may change what is visible.
    const bool talks = interactive_ && interactive_->visible();
    display().closeAllUI(!talks);
    // The mask takes the tool bars and the quest tracker out of the corners to hide. If the
    // tracker and one corner outside these groups are showing, only that other corner is hidden.
    display().showCorner(display().currentCorners() & ~(kBothToolBars | kMissionTracker), false);
    display().closeScdBtns(true);
}

void DialogCatalogue::LookAtTown() {
    with(getMissionTrackLayer(true), [this](const auto& quests) {
        if (quests.isHidden()) display().setFuncBtnOpenOrCloseShowChat(false);
    });
}

// The world

void DialogCatalogue::openOrCloseBigMap(bool open) {
    // Opening makes the map if need be. Closing passes true for onlyExisting, so no map is made
    // just to be taken away.
    with(getBigMap(!open), [&](auto& map) {
        if (open)
            display().replaceFullscreenUI(&map, kNoCorner);
        else
            display().popTopmostUI(&map);
    });
}

void DialogCatalogue::openOrCloseDungeonSelect(bool open) {
    with(getDungeonSelectLayer(!open), [&](auto& zones) {
        if (open)
            display().replaceFullscreenUI(&zones, kNoCorner);
        else
            display().popTopmostUI(&zones);
    });
}

void DialogCatalogue::openOrCloseDungeon(bool open, const XString& scene) {
    with(getDungeonLayer(!open), [&](auto& dungeon) {
        if (!open) return display().popTopmostUI(&dungeon);
        // The scene is set first, so that the dialog already knows it when it comes up.
        dungeon.SceneFile = scene;
        display().replaceFullscreenUI(&dungeon, kChatAndTools | kSideToolBar | kMissionTracker);
    });
    // This stands outside `with`, so closing clears the scene name even where there is no dungeon
    // dialog.
    if (!open) display().showSceneName("");
}

void DialogCatalogue::openEliteDungeonDialog() {
    constexpr unsigned kSecondZone = 1;
    // The zone list is opened because it is the one that knows the scene file. This call makes it,
    // so the getter with true finds it just below.
    openOrCloseDungeonSelect(true);
    XString scene;
    with(getDungeonSelectLayer(true),
         [&](auto& zones) { scene = zones.getSceneFile(kSecondZone); });
    // Without a scene file the zone list stays open and no dungeon follows.
    if (scene.IsEmpty()) return;
    openOrCloseDungeonSelect(false);
    openOrCloseDungeon(true, scene);
    // The dungeon dialog has to be open before it can be switched, and the getter with true relies
    // on the line above having made it.
    with(getDungeonLayer(true), [](auto& dungeon) { dungeon.SwitchChannelCallback(nullptr); });
}

void DialogCatalogue::FlushOpenMaps(const std::shared_ptr<QVHeroUnit>& hero) {
    // One generic function serves three unrelated classes; it asks of them only that they have
    // get_Map.
    const auto flush = [&](auto& dialog) {
        MainGameScene::FlushSingleSceneUnitVisible(hero, dialog.get_Map());
    };
    with(getDungeonLayer(true), flush); // also below the result of a fight
    with(getBigMap(true), [&](auto& world) {
        if (world.visible()) flush(world);
    });
    with(getDungeonFriendMap(true), [&](auto& map) {
        if (!map.visible()) return;
        flush(map);
        map.FreshDungeon();
    });
}

void DialogCatalogue::showEliteOpen() {
    // The getter is called without true, so the dungeon dialog is made if it is not there yet. It
    // is told the news but not shown here.
    with(getDungeonLayer(), [](auto& dungeon) { dungeon.EliteOpen(); });
}

bool DialogCatalogue::openDungeonAttackDialog(const std::shared_ptr<QVPopulaceUnit>& monster,
                                              const REF<PopulaceFunctionEffector>& battle) {
    bool shown = false;
    with(getDungeonAttackLayer(), [&](auto& attack) {
        // The dialog gets its monster before it is shown, because its attack button works on the
        // monster stored by this call.
        attack.OnShow(monster, battle);
        show(attack, Centred, kDefaultCorners, Guided);
        shown = true;
    });
    return shown;
}

void DialogCatalogue::openDungeonSweepDialog(const std::shared_ptr<QVPopulaceUnit>& monster,
                                             const REF<PopulaceFunctionEffector>& battle) {
    with(getDungeonSweepLayer(), [&](auto& sweep) {
        sweep.OnShow(monster, battle);
        show(sweep, Centred, kDefaultCorners, Guided);
    });
}

void DialogCatalogue::PlayMissionAnimate(const _GUID& animation) {
    with(getMissionAnimateLayer(), [&](auto& stage) {
        show(stage, Fullscreen, kNoCorner, Unguided);
        // SetId plays the script, so the stage has to be on the screen before it.
        stage.SetId(animation);
    });
}

InteractiveLayer* DialogCatalogue::getInteractiveLayer() {
    InteractiveLayer* found = nullptr;
    // Talk is InteractiveLayer as a template parameter, so its members are needed only when the
    // body is instantiated. The layer is held in interactive_ and not in dialogs_, so
    // removeExistLayer does not find it and it is used again for the next talk.
    ifExists<InteractiveLayer>([&]<class Talk>() {
        if (!interactive_) interactive_ = Talk::create();
        found = static_cast<Talk*>(interactive_.get());
    });
    return found;
}

bool DialogCatalogue::showNpcInteraction(const std::shared_ptr<QVPopulaceUnit>& npc,
                                         bool missionsOnly) {
    bool shown = false;
    with(getInteractiveLayer(), [&](auto& talk) {
        // A missing npc is sorted out first, so hasMissions is not asked about null. With
        // missionsOnly, somebody without missions also ends in the other branch, which closes a
        // talk that is still open from before.
        if (npc && (!missionsOnly || talk.hasMissions(npc))) {
            talk.setNpcUnit(npc);
            display().replaceCenterUI(&talk);
            shown = true;
        } else {
            display().popTopmostUI(&talk);
        }
    });
    return shown;
}

void DialogCatalogue::showMissionInteraction(const std::shared_ptr<QVPopulaceUnit>& npc,
                                             PopulaceFunction_Mission_Effector* mission) {
    with(getInteractiveLayer(), [&](auto& talk) {
        // The talk gets its contents before it takes the centre of the screen.
        talk.setNpcMission(npc, mission);
        display().replaceCenterUI(&talk);
    });
}

// Equipment, bags and shops

void DialogCatalogue::showBackpack(CommonLayer& partner, WalletClassify wallet) {
    with(getKitbagLayer(), [&](auto& bag) {
        showBeside(bag, partner);
        // Without a hero the bag still appears beside its partner, but its wallet is left as it
        // was.
        if (const auto owner = hero()) bag.BindWallet(owner->get_Wallet(wallet));
    });
}

void DialogCatalogue::openEquipKitbagDialog() {
    // This has to come before the equipment dialog is shown. That dialog may itself be the partner
    // of a panel from an earlier opening, and would then be closed together with it.
    freeSidePanels();
    setMode(Kitbag_Equipment);
    with(getEquipLayer(), [&](auto& equipment) {
        show(equipment, Fullscreen, kNoCorner, Unguided);
        showBackpack(equipment, Wallet_Backpack);
        // The dialog is shown unguided and the guide opened by hand, so that it comes after the
        // bag has been placed.
        display().openNewbieGuidLayer(&equipment, true, 0, 0);
    });
}

void DialogCatalogue::openRoleAttDialog() {
    freeSidePanels();
    setMode(Kitbag_RoleAttributes);
    with(getEquipLayer(), [&](auto& equipment) {
        show(equipment, Fullscreen, kNoCorner, Unguided);
        const auto owner = hero();
        // Without a hero the equipment dialog stays open, only without the values beside it.
        if (!owner) return;
        const auto unit = owner->get_EquipableUnit(owner->curEquipUnitIndex);
        with(getRoleAttLayer(), [&](auto& values) {
            // The values are those of the unit chosen in the equipment dialog, and they are filled
            // in before the panel is shown.
            values.refresh(unit->get_BattleAttribute());
            showBeside(values, equipment);
        });
    });
}

void DialogCatalogue::notifyRoleAttDialog(const BattleAttribute* attributes) {
    with(getRoleAttLayer(true), [&](auto& values) { values.refresh(attributes); });
}

void DialogCatalogue::openTargetDialog() {
    // ViewedPlayer has to be set beforehand; without one nothing is closed or opened.
    if (!ViewedPlayer) return;
    display().setTargetRoleDataShowOrHide(false); // else it shows dimly behind the dialog
    freeSidePanels();
    with(getTargetEquipLayer(), [&](auto& equipment) {
        equipment.showTargetEquip(ViewedPlayer);
        setMode(Kitbag_OtherPlayer);
        show(equipment, Fullscreen, kNoCorner, Unguided);
        with(getRoleAttLayer(), [&](auto& values) {
            values.refresh(ViewedPlayer->get_BattleAttribute());
            showBeside(values, equipment);
        });
        display().openNewbieGuidLayer(&equipment, true, 0, 0);
    });
}

void DialogCatalogue::openShopKitbagDialog(PurchaseInterface* goods) {
    freeSidePanels();
    with(getShopLayer(), [&](auto& shop) {
        setMode(Kitbag_Store);
        shop.setShopAtt(goods);
        show(shop, Fullscreen, kNoCorner, Unguided);
        // The goods decide which wallet stands beside the shop. Without goods it is the backpack.
        showBackpack(shop, goods ? goods->getWallet() : Wallet_Backpack);
    });
}

void DialogCatalogue::openShopKitbagDialog(const PopulaceFunction_Shop_Effector* shop,
                                           unsigned value, const _GUID& npc) {
    // Wraps the npc's shop as goods and leaves the rest to the other overload. The template
    // parameter puts off the use of BuyFromStore's members until the body is instantiated.
    ifExists<BuyFromStore>(
        [&]<class Store>() { openShopKitbagDialog(Store::create(shop, value, npc)); });
}

void DialogCatalogue::openTreasureShopKitbagDialog() {
    freeSidePanels();
    setMode(Kitbag_TreasureShop);
    with(getTreasureShopLayer(), [&](auto& shop) {
        show(shop, Fullscreen, kNoCorner, Unguided);
        showBackpack(shop, Wallet_Backpack);
        display().openNewbieGuidLayer(&shop, true, 0, 0);
    });
}

void DialogCatalogue::notifyTreasureShop() {
    with(getTreasureShopLayer(true), [](auto& shop) { shop.updateSecs(); });
}

void DialogCatalogue::openEquipForgeDialg(int rankId) {
    with(getEquipForgeLayer(), [&](auto& forge) {
        show(forge, Fullscreen, kNoCorner, Unguided);
        // The page is turned after the dialog is shown and before the guide opens, so the guide
        // meets the page that was asked for. A rankId of -1 leaves the page alone.
        if (rankId >= 0) forge.OnBuddyClicked(rankId, 1);
        display().openNewbieGuidLayer(&forge, true, 0, 0);
    });
}

void DialogCatalogue::openEquipGemDialg(int rankId) {
    with(getEquipGemLayer(), [&](auto& gems) {
        show(gems, Fullscreen, kNoCorner, Unguided);
        if (rankId >= 0) gems.OnBuddyClicked(rankId, 1);
        display().openNewbieGuidLayer(&gems, true, 0, 0);
    });
}

void DialogCatalogue::showDigHole(int rankId, int wornSlot) {
    with(getEquipGemLayer(true), [&](auto& gems) { gems.showDigHoleAnimation(rankId, wornSlot); });
}

void DialogCatalogue::openFoodsDialog(int tab) {
    with(getFoodsLayer(), [&](auto& foods) {
        show(foods, Fullscreen, kNoCorner, Unguided);
        // Tab 0 is a real tab, so a negative number has to be used to leave the choice to the
        // dialog.
        if (tab >= 0) foods.SwitchTab(tab);
    });
}

void DialogCatalogue::openBuddyExchangeDialog(const std::vector<_GUID>* offered) {
    with(getBuddyExchangeLayer(), [&](auto& exchange) {
        // setBuddies can turn the offer down. The dialog has been made by then, but it is not
        // shown.
        if (exchange.setBuddies(offered)) show(exchange, Fullscreen, kNoCorner, Guided);
    });
}

void DialogCatalogue::btnGhostSoul(pane::Object*) {
    // The pointer is weak because the loading layer can be gone before the download ends.
    const pane::Weak<LoadingLayer> wait = LoadingLayer::createAlways(nullptr);
    const WaitingPlayer player(&display());
    // The callback does not look at its arguments, so it goes the same way whatever the download
    // reports. It holds its own copies of the weak pointer and of the waiting player.
    GameContent::shared()->DownFile("db/plateform_config.xml", [=, this](bool, const XString&) {
        // A loading layer that is gone or no longer running means that the wait is over, and a
        // late download opens nothing.
        if (!wait || !wait->running()) return;
        wait->removeFromParent();
        // This is tested after the loading layer has been removed, so the layer goes even if the
        // player no longer waits.
        if (!player.waits()) return;
        with(getGhostSoulLayer(),
             [&](auto& souls) { display().pushFullscreenUI(&souls, kNoCorner); });
    });
}

void DialogCatalogue::openJuHunDialog() {
    btnGhostSoul();
    // The download may still be running here, so the getter is called without true. It makes the
    // dialog if necessary and turns the page while it is hidden; the callback later pushes the
    // same dialog, as the getter finds it again.
    with(getGhostSoulLayer(), [](auto& souls) { souls.btnTabRand(nullptr); });
}

// The home

void DialogCatalogue::openFarmDialog(HomeFuncClassify page) {
    with(getFarmLayer(), [&](auto& farm) {
        show(farm, Fullscreen, kChatAndTools, Unguided);
        // Each of the three named pages opens its own dialog and skips the guide. Any other value
        // stays on the farm itself, and only then does the guide open.
        if (page == HomeFunc_Fields)
            farm.openFarmlandDialog();
        else if (page == HomeFunc_Hunting)
            farm.openHuntDialog();
        else if (page == HomeFunc_Fishing)
            farm.OpenFishDialog();
        else
            display().openNewbieGuidLayer(&farm, true, 0, 0);
    });
}

void DialogCatalogue::openKitchenDialog(unsigned recipe) {
    with(getKitchenLayer(), [&](auto& kitchen) {
        // The recipe is set first, because show also opens the guide and the kitchen should be
        // ready by then.
        kitchen.setRecipe(recipe);
        show(kitchen, Fullscreen, kTools, Guided);
    });
}

void DialogCatalogue::openMineFieldDialog(MineralClassify mineral) {
    with(getMineFieldLayer(), [&](auto& mines) {
        show(mines, Fullscreen, kChatAndTools, Unguided);
        // The page is chosen before the guide opens, so the guide is not laid over another
        // mineral's page.
        mines.setPage(mineral);
        display().openNewbieGuidLayer(&mines, true, 0, 0);
    });
}

void DialogCatalogue::openSkillDialog() {
    const auto owner = hero();
    if (!owner) return;
    // A hero without a home is refused just like one whose home has no data for skills. The home
    // is tested first, since the second test goes through it.
    if (!owner->get_Home() || !owner->get_Home()->GetHomeFuncData(HomeFunc_Skills)) {
        refuse(TR("自宅20级后可用"));
        return;
    }
    with(getSkillLayer(), [&](auto& skills) { show(skills, Fullscreen, kNoCorner, Guided); });
}

void DialogCatalogue::SetCokeAnimate(bool visible) {
    // Both getters may make their dialog here, still hidden, so the state is already right when
    // the player opens it for the first time.
    with(getDungeonBanquet(), [&](auto& banquet) { banquet.SetAnimateVisible(visible); });
    with(getFarmLayer(), [&](auto& farm) { farm.SetFarmAnimateVisible(visible); });
}

void DialogCatalogue::btnScdbtnhometownCallback(pane::Object*) {
    display().closeScdBtns(false);
    with(getCoinExchangeLayer(), [&](auto& exchange) {
        exchange.setData();
        show(exchange, Centred, kDefaultCorners, Guided);
    });
}

// Missions and activities

void DialogCatalogue::openActivityListDialog(const char* name, int kind) {
    with(getActivityListLayer(), [&](auto& activities) {
        if (const auto owner = hero()) owner->ServerSimpleInfo();
        // An empty name counts as none. With the name "" and kind 3 the page is still requested,
        // with null and 0 it is not. The request is made before the dialog is shown.
        if ((name && *name) || kind) activities.openLater(name, kind);
        show(activities, Fullscreen, kNoCorner, Unguided);
    });
}

void DialogCatalogue::btnExpCallback(pane::Object*) {
    with(getExpAccumulatorLayer(),
         [&](auto& experience) { show(experience, Centred, kDefaultCorners, Unguided); });
}

void DialogCatalogue::btnDailyMissionLayerCallback(pane::Object*) {
    with(getDailyMissionLayer(),
         [&](auto& missions) { show(missions, Fullscreen, kNoCorner, Unguided); });
}

void DialogCatalogue::btnLoginAwardCallback(pane::Object*) {
    display().closeScdBtns(false);
    with(getLoginAwardLayer(),
         [&](auto& award) { show(award, Centred, kDefaultCorners, Unguided); });
}

void DialogCatalogue::btnTotalLoginAwardCallback(pane::Object*) {
    display().closeScdBtns(false);
    with(getTotalLoginAwardLayer(),
         [&](auto& award) { show(award, Centred, kDefaultCorners, Unguided); });
}

void DialogCatalogue::btnskyLampCallback(pane::Object*) {
    display().closeScdBtns(false);
    with(getSkyLampLayer(), [&](auto& lamps) {
        lamps.synchCard();
        lamps.refreshData();
        show(lamps, Centred, kDefaultCorners, Guided);
    });
}

// People, shops and the account

void DialogCatalogue::openSocietyDialog(int state, const XString& friendName,
                                        SocietyInteractiveClassify mode) {
    with(getSocietyLayer(), [&](auto& society) {
        society.setInteractive(mode);
        society.setState(state);
        show(society, Fullscreen, kNoCorner, Unguided);
        // An empty name leaves the friend's name in the dialog untouched.
        if (!friendName.IsEmpty()) society.setFriendName(friendName);
        display().openNewbieGuidLayer(&society, true, 0, 0);
    });
}

void DialogCatalogue::btnScdbtnFriendCallback(pane::Object*) {
    const auto person = display().getInterestUnit().lock();
    // The unit of interest is held weakly and may be gone. The name is then empty, and the dialog
    // opens without a friend filled in.
    openSocietyDialog(0, person ? person->get_Name() : XString(), SocietyInteractiveClassify(0));
}

void DialogCatalogue::openPrivateChatDialog(const XString& name) {
    // A private chat needs somebody to talk to, so an empty name opens nothing.
    if (name.IsEmpty()) return;
    with(getChatPrivateLayer(), [&](auto& chat) {
        chat.setTargetName(name);
        show(chat, Centred, kChatAndTools | kPanels, Unguided);
    });
}

void DialogCatalogue::openShareDiag(const XString& text) {
    with(getShareConfirmLayer(), [&](auto& share) {
        share.SetShareContent(text);
        show(share, Centred, kNoCorner, Unguided);
    });
}

void DialogCatalogue::openStoreDialog() {
    setMode(Kitbag_Store);
    with(getStoreLayer(), [&](auto& store) { show(store, Fullscreen, kNoCorner, Unguided); });
}

void DialogCatalogue::openVIPDialog() {
    // Where VIP is hidden the player is led to the recharge instead, and the VIP dialog is not
    // even made.
    if (GameWorld::shared()->get_HidesVip()) {
        GamePayment::shared()->onRechargeCallback(nullptr);
        return;
    }
    with(getNewVipLayer(), [&](auto& vip) { show(vip, Fullscreen, kNoCorner, Unguided); });
}

void DialogCatalogue::openNewChargeDialog(PurchaseInterface* goods) {
    with(getNewChargeLayer(), [&](auto& charge) {
        if (!goods || !goods->getCount()) {
            refuse(TR("未从应用商店取得商品信息"));
            return;
        }
        charge.setShopAtt(goods);
        show(charge, Fullscreen, kNoCorner, Unguided);
    });
}

void DialogCatalogue::refreshNewChargeDialog() {
    with(getNewChargeLayer(true), [](auto& charge) {
        if (charge.visible()) charge.refreshDoubleState();
    });
}

// Fights

void DialogCatalogue::btnPaiHangBang(pane::Object*) {
    // This has to be asked before openTopListDialog, which makes the list if it is missing. A list
    // that was already there goes back to type 0, while a new one is left as it was made.
    const bool wasThere = getNewTopListLayer(true);
    openTopListDialog();
    if (wasThere) with(getNewTopListLayer(true), [](auto& list) { list.selectTopType(0); });
}

void DialogCatalogue::btnScdAthleticsCallback(pane::Object*) {
    with(getAthleticsLayer(), [&](auto& arena) { show(arena, Fullscreen, kNoCorner, Guided); });
}

void DialogCatalogue::btnScdRobSoul(pane::Object*) {
    // The flag is read at the moment of the press. If it is false, the player is told the hours
    // and the dialog is not made.
    if (!RobSoulOpen) {
        refuse(TR("争夺魂能活动每天12:30和晚上22:00开启"));
        return;
    }
    with(getRobSoulLayer(),
         [&](auto& souls) { show(souls, Fullscreen, kTools | kSideToolBar, Guided); });
}

void DialogCatalogue::btnScdDungeonFriend(pane::Object*) {
    if (const auto owner = hero()) {
        const auto guild = owner->get_Guild();
        if (!guild) return;
        // Neither branch returns: a hero without a guild gets the message and still sees the map.
        // For a guild whose member list is empty the list is requested, and the map opens without
        // waiting for it.
        if (!guild->HasGuild())
            refuse(TR("此副本只能邀请相同鬼盟的成员协助"));
        else if (guild->GetGuild()->Members.empty())
            guild->AskMemberList();
    }
    with(getDungeonFriendMap(), [&](auto& map) { show(map, Fullscreen, kNoCorner, Guided); });
}

void DialogCatalogue::whenLoaded(int level, std::function<void()> open) {
    // The answer can come long after the button was pressed, so the callback carries its own
    // WaitingPlayer, made now, to tell whether the player still waits.
    GameContent::shared()->CheckAndDownloadAssemble(
        level, [this, open, player = WaitingPlayer(&display())](const XString&, bool ok) {
            // For a player who no longer waits nothing happens, not even to the buttons.
            if (!player.waits()) return;
            display().closeScdBtns(!ok);
            // `open` runs only after a successful load, so conditions tested inside it are judged
            // at that time and not when the button was pressed.
            if (ok) open();
        });
}

void DialogCatalogue::btnScdDungeonBanquetCallback(pane::Object*) {
    // The level chooses the packs to load; the hero's own level is not compared with 23 here.
    whenLoaded(23, [this] {
        with(getDungeonBanquet(), [&](auto& meal) { show(meal, Fullscreen, kTools, Guided); });
    });
}

void DialogCatalogue::btnScdDungeonHellRoadCallback(pane::Object*) {
    whenLoaded(28, [this] {
        with(getDungeonHellRoad(), [&](auto& road) { show(road, Fullscreen, kNoCorner, Guided); });
    });
}

void DialogCatalogue::btnScdDungeonSamsaraCallback(pane::Object*) {
    whenLoaded(45, [this] {
        with(getDungeonSamsara(), [&](auto& tower) { show(tower, Fullscreen, kNoCorner, Guided); });
    });
}

void DialogCatalogue::btnScdGlobalBossCallback(pane::Object*) {
    whenLoaded(31, [this] {
        const auto event = subject<QVGlobalBossSubject>("GlobalBoss");
        // The state is read once the packs are here, so an event that ended during the download is
        // refused. State 1 still gets in, state 2 does not, and a missing subject counts as
        // closed.
        if (!event || event->get_State() > 1) {
            refuse(TR("百鬼夜行活动每天20:00开启"));
            return;
        }
        with(getGlobalBossLayer(),
             [&](auto& boss) { show(boss, Fullscreen, kChatAndTools, Guided); });
    });
}

void DialogCatalogue::btnScdMatch1v1(pane::Object*) {
    whenLoaded(60, [this] {
        const auto event = subject<QVMatch1V1Subject>("Match1V1");
        // Without a hero or the subject the match counts as not begun, and the player gets the
        // same message.
        if (!event || !event->get_Open()) {
            refuse(TR("鬼道会暂未开始"));
            return;
        }
        with(getMatch1v1Layer(),
             [&](auto& match) { show(match, Fullscreen, kNoCorner, Unguided); });
    });
}

void DialogCatalogue::btnScdGuildWar(pane::Object*) {
    // This loads for the same level as btnScdMatch1v1, so after one of them has loaded its packs
    // the other asks for the same set. Whether the war is on is again asked only afterwards.
    whenLoaded(60, [this] {
        const auto event = subject<QVGuildWarSubject>("GuildWar");
        if (!event || !event->get_Open()) {
            refuse(TR("巅峰盟战暂未开始"));
            return;
        }
        with(getGuildWarLayer(), [&](auto& war) { show(war, Fullscreen, kNoCorner, Unguided); });
    });
}

} // namespace Hollowmere
