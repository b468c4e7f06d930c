#pragma once

#include "Classes/UI/Controller/common_layer.h"
#include "Classes/UI/Dialog/SceneMainGame/dialog_stack.h"
#include "Classes/UI/Forward.h"
#include "Classes/att/Forward.h"
#include "Classes/subject/Forward.h"
#include "Classes/unit/Forward.h"
#include "framework/guid.h"
#include "framework/reference.h"

#include <functional>
#include <map>
#include <memory>
#include <typeindex>
#include <vector>

namespace Hollowmere {

class BuyFromStore;
class CMainGameLayer;
class InteractiveLayer;
class SidePanel;
class PopulaceFunction_Shop_Effector;
enum HomeFuncClassify : int32_t;
enum MineralClassify : int32_t;
enum SocietyInteractiveClassify : int32_t;

#define DIALOG(Class, getter, kept, layout) class Class;
#include "Classes/UI/Dialog/SceneMainGame/dialogs.inl"

/** The part of the main screen that makes the dialogs and opens them.
 *
 * A dialog is made when it is first asked for, and stays hidden until it is opened. When it is
 * closed it goes, but for a few that are kept. dialogs.inl lists all of them. As long as a class
 * does not exist its getter answers null, and its openers do nothing. */
class DialogCatalogue : public ScreenCorners {
public:
    // CEquipLayer* getEquipLayer(bool onlyExisting = false); and so on. With true it is not made.
#define DIALOG(Class, getter, kept, layout) Class* getter(bool onlyExisting = false);
// void openFormationDialog(); and so on.
#define OPENER(opener, getter, way, corners, guide) void opener();
#include "Classes/UI/Dialog/SceneMainGame/dialogs.inl"

    /** Lets go of a dialog that has been closed, unless it is kept. */
    void removeExistLayer(pane::Node* dialog);
    /** Clears the view of the map, when the player selects somebody there. */
    void CloseOtherUI();
    /** Folds away what had taken the place of the list of quests, when the player walks on. */
    void LookAtTown();

    // The world
    void openOrCloseBigMap(bool open);
    void openOrCloseDungeonSelect(bool open);
    void openOrCloseDungeon(bool open, const XString& scene);
    void openEliteDungeonDialog();
    /** Shows who is there for the hero now on the maps in dialogs. */
    void FlushOpenMaps(const std::shared_ptr<QVHeroUnit>& hero);
    /** Tells that the elite twin of a dungeon is open now. */
    void showEliteOpen();
    /** Offers to fight somebody again. False without such a dialog. */
    bool openDungeonAttackDialog(const std::shared_ptr<QVPopulaceUnit>& monster,
                                 const REF<PopulaceFunctionEffector>& battle);
    /** Fights it many times without showing the fights. */
    void openDungeonSweepDialog(const std::shared_ptr<QVPopulaceUnit>& monster,
                                const REF<PopulaceFunctionEffector>& battle);
    void PlayMissionAnimate(const _GUID& animation);
    /** Without somebody, or without a mission where only those are wanted, it closes the dialog and
     *  answers false. */
    bool showNpcInteraction(const std::shared_ptr<QVPopulaceUnit>& npc, bool missionsOnly);
    void showMissionInteraction(const std::shared_ptr<QVPopulaceUnit>& npc,
                                PopulaceFunction_Mission_Effector* mission);
    /** Made once; null as long as there is none. */
    InteractiveLayer* getInteractiveLayer();

    // Equipment, bags and shops
    void openEquipKitbagDialog();
    void openRoleAttDialog();
    /** Shows other values, if the panel is there. */
    void notifyRoleAttDialog(const BattleAttribute* attributes);
    void openTargetDialog();
    void openShopKitbagDialog(PurchaseInterface* goods);
    void openShopKitbagDialog(const PopulaceFunction_Shop_Effector* shop, unsigned value,
                              const _GUID& npc);
    void openTreasureShopKitbagDialog();
    /** The hero knows when new goods come. */
    void notifyTreasureShop();
    // On the page of one unit: 0 is the hero, n its n-th buddy. Below 0 on no page.
    void openEquipForgeDialg(int rankId);
    void openEquipGemDialg(int rankId);
    /** Worn equipment has a new hole; shown where gems are set, if that dialog is there. */
    void showDigHole(int rankId, int wornSlot);
    void openFoodsDialog(int tab);
    /** With the records of those who can be hired; null offers to send the hero's own away. */
    void openBuddyExchangeDialog(const std::vector<_GUID>* offered);
    /** On the page where souls are drawn. */
    void openJuHunDialog();

    // The home
    void openFarmDialog(HomeFuncClassify page);
    void openKitchenDialog(unsigned recipe);
    void openMineFieldDialog(MineralClassify mineral);
    void openSkillDialog();
    /** Whether something cooks, in the kitchen of the farm and of the banquet. */
    void SetCokeAnimate(bool visible);

    // People, shops and the account
    void openSocietyDialog(int state, const XString& friendName, SocietyInteractiveClassify mode);
    void openPrivateChatDialog(const XString& name);
    void openShareDiag(const XString& text);
    void openStoreDialog();
    void openVIPDialog();
    void openNewChargeDialog(PurchaseInterface* goods);
    /** Marks what was recharged before, if the dialog is open. */
    void refreshNewChargeDialog();
    /** On the page of that name, else on that of a kind, else on the first. */
    void openActivityListDialog(const char* name = nullptr, int kind = 0);

    // Dialogs that also have a button on the main screen
    void btnExpCallback(pane::Object* = nullptr);
    void btnDailyMissionCallback(pane::Object* = nullptr) {
        openCanDODialog();
    }
    void btnDailyMissionLayerCallback(pane::Object* = nullptr);
    void btnLoginAwardCallback(pane::Object* = nullptr);
    void btnTotalLoginAwardCallback(pane::Object* = nullptr);
    void btnScdbtnhometownCallback(pane::Object* = nullptr);
    void btnskyLampCallback(pane::Object* = nullptr);
    void btnPaiHangBang(pane::Object* = nullptr);
    void btnScdAthleticsCallback(pane::Object* = nullptr);
    void btnScdRobSoul(pane::Object* = nullptr);
    void btnScdDungeonFriend(pane::Object* = nullptr);
    void btnScdbtnFriendCallback(pane::Object* = nullptr);
    // These first ask for the packs that they need.
    void btnScdDungeonBanquetCallback(pane::Object* = nullptr);
    void btnScdDungeonHellRoadCallback(pane::Object* = nullptr);
    void btnScdDungeonSamsaraCallback(pane::Object* = nullptr);
    void btnScdGlobalBossCallback(pane::Object* = nullptr);
    void btnScdMatch1v1(pane::Object* = nullptr);
    void btnScdGuildWar(pane::Object* = nullptr);
    void btnGhostSoul(pane::Object* = nullptr);

    /** Whom the player looks at; buddies and goods come one after the other. */
    std::shared_ptr<QVPlayerUnit> ViewedPlayer;
    WaitingPlayer WaitsForPlayer; // for the equipment of that one
    bool RobSoulOpen = false;     // souls can be fought for now

protected:
    DialogCatalogue() = default;
    ~DialogCatalogue() = default;

private:
    enum Way { Centred, Fullscreen };
    enum Guide { Unguided, Guided };

    CMainGameLayer& display(); // of which this is a part
    template <class Dialog>
    Dialog* get(const char* layout, bool kept, bool onlyExisting);
    void show(CommonLayer& dialog, Way way, unsigned corners, Guide guide);
    /** A panel stands beside one dialog at a time: closes it with the one that has it now. */
    void freeSidePanels();
    void showBeside(SidePanel& panel, CommonLayer& partner);
    /** Calls once the packs are here that heroes need up to that level, if the player loads them.
     */
    void whenLoaded(int level, std::function<void()> open);
    void showBackpack(CommonLayer& partner, WalletClassify wallet);

    std::map<std::type_index, pane::Own<CommonLayer>> dialogs_; // by their class
    pane::Own<CommonLayer> interactive_;
};

} // namespace Hollowmere
