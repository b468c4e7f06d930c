#pragma once

#include "Classes/UI/Forward.h"
#include "Classes/net/tcp_client.h"
#include "Classes/netpkt/Forward.h"
#include "Classes/subject/Forward.h"
#include "Classes/unit/Forward.h"
#include "engine/app.h"
#include "engine/node.h"
#include "framework/delegate.h"
#include "framework/xml_document.h"

#include <array>
#include <cstdint>
#include <future>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

namespace pane {
class Finite;
}

namespace Hollowmere {

using pyx_singlebyte::XmlParse;
using pyx_singlebyte::XString;

class AssembleManager;
class CommonScene;
class DownFileManager;
class QVCacheFileUtils;

/** A game server as the server-list server tells it. */
struct ServerInfo {
    XString name;
    XString address;
    uint32_t port;
    uint8_t flags;
};

/** The application: owns the two connections, the configuration, the profile and the player's hero,
 *  and is the only one to change the running scene.
 *
 * Everything here belongs to the engine's thread, except the authentication query. What leads into
 * the world answers null or does nothing while the player is not in it. */
class GameApplication : public pane::App {
public:
    static constexpr int kClientVersion = 20335;
    static constexpr int kProtocolVersion = 20300;
    static constexpr const char* kChannel = "vy";

    GameApplication();
    ~GameApplication() override;
    static GameApplication* shared();

    // Launch, frames and end
    bool launch() override;
    void enterBackground() override;
    void enterForeground() override;
    void exitCleanUp() override;
    void mainLoop();
    /** Chooses the frame interval, unless a screen holds its own. */
    void customAnimationInterval();
    /** Screens that load run at a pace of their own: the last one to let go restores the usual. */
    void holdFrameInterval(double seconds);
    void releaseFrameInterval();
    void DelayEndGame(int seconds);
    bool initializeConfig();
    bool initializeGame(bool firstStart);
    /** Loads the tables on a thread of its own, if none is at it. */
    void initializeGlobalAtt();
    void reloadGlobalAttr();
    void initializePak2FileSystem();
    void PostRunMeNotify();
    /** The client's version as the player reads it. */
    static XString get_VersionText();

    // Configuration and profile; keys are slash paths ending in an attribute
    const XmlParse& get_Config() const { return config_; }
    XmlParse& get_Profile() { return profile_; }
    XString get_ConfigText(const char* key) const { return config_.FindAttribValueEx(key); }
    int get_ProfileNumber(const char* key) const;
    void set_ProfileText(const char* key, const char* value) { profile_.AddAttribEx(key) = value; }
    bool saveProfile();
    void set_LowEnergyModel(bool on);
    bool get_LowEnergyModel() const { return lowEnergy_; }

    // Accounts and servers
    bool quickLoginGameServer(bool withoutAccount = false);
    void LoginThirdAuth(int code, const char* message, const char* token, const char* label);
    bool loginGameServer(const char* account, const char* password);
    bool loginGameServer();
    void createNewAccount(const char* account, const char* password);
    void createNewAccount();
    void BindAccount(const char* account, const char* password);
    void ChangePassword(const char* oldPassword, const char* newPassword);
    void changePasswordOutGame();
    void changePasswordOutGame(const char* newPassword);
    /** The same for an account that need not have logged in here. */
    void changePasswordOutGame(const char* account, const char* password, const char* newPassword);
    bool clearAccountInfo();
    void loginSucceeded(bool) {}
    const XString& get_AccountName() const { return accountName_; }
    void set_AccountId(const char* id) { accountId_ = id; }
    const XString& get_AccountId() const { return accountId_; }
    const XString& get_PlatformAccountKey() const { return platformAccountKey_; }
    /** Asks for the servers, after connecting if need be. */
    bool getServerList();
    void requestServerList();
    void updateServerList(unsigned index);
    void updateLoginLayerState();
    void chooseServer(const char* name);
    const std::vector<ServerInfo>& get_ServerList() const { return servers_; }
    void set_ServerList(std::vector<ServerInfo> servers) { servers_ = std::move(servers); }
    const ServerInfo& get_LastServer() const { return lastServer_; }
    /** Blocks until the server's answer: never on the engine's thread. */
    bool QueryAuthResult(XString& answer, const char* first, const char* key, bool ask);
    void PostAuthResult(const char* answer, const char* key);

    // Connections
    bool connectToServer(const PYX::Delegate<void()>& continuation);
    bool connectToSvrlist();
    /** Runs what waits for the connection, once. The login scene calls it. */
    void runConnectContinuation();
    void dropConnectContinuation() { connectContinuation_ = nullptr; }
    /** Sends a request to the game server. Dropped while there is no connection. */
    void netSend(uint16_t id, const NetPacket& packet);
    bool get_Connected() const;
    /** The closing is not told to any scene. */
    void closeGameConnection();
    void closeSvrlistConnection();
    void set_PingValue(uint64_t value) { pingValue_ = value; }

    // Scenes
    void SwitchTo_LoginScene(bool askList);
    void SwitchTo_ServerSelectScene(bool first);
    void SwitchTo_RoleCreationScene();
    void SwitchTo_CreateAccountScene();
    void SwitchTo_GameMainScene(const NetPacket_EnterScene& packet, bool viaLoading);
    void SwitchTo_GameFightScene(NetReadStream& stream);
    void PlayBattleRecord(NetReadStream& stream, const char* title);
    /** A loading screen is gone: unless another has taken its place, what waited goes on. */
    void onLoadingEnded();
    MainGameScene* get_MainGameScene() const { return mainGameScene_; }
    CMainGameLayer* get_MainGameLayer() const { return hudLayer_; }

    // Dialogs, stacked by the heads-up display
    void pushCenterUI(pane::Node* dialog);
    void pushCenterUI(pane::Node* dialog, unsigned cornerMask);
    void replaceCenterUI(pane::Node* dialog);
    void replaceCenterUI(pane::Node* dialog, unsigned cornerMask);
    void pushFullscreenUI(pane::Node* dialog, unsigned cornerMask);
    void replaceFullscreenUI(pane::Node* dialog, unsigned cornerMask);
    void popTopmostUI(pane::Node* dialog);
    void closeTopmostUI();

    // Sound: names are relative to the download folders
    XString GetAudioRealPath(const char* name) const;
    void PlayMusic(const char* name);
    unsigned PlaySound(const char* name, bool loop) override;
    void StopSound(unsigned id);
    void set_CanPlaySound(bool on) { soundAllowed_ = on; }
    void set_CanPlayMusic(bool on);
    bool get_CanPlayMusic() const { return musicAllowed_; }

    // Money
    void PaymentSucceeded(const char* order, int hundredths);
    void ReportSdkUpdate(int code, const char* message);
    void IAB_ListInventory(const char* json);
    void IAB_BuyInventory(bool succeeded, const char* message, const char* title);
    void onRechargeCallback(pane::Object* sender);
    /** The text is ready to be shown: translate and format it first. */
    void notifyChargeGold(const char* text);
    void notifyGetCopper(const char* text);
    void onChargeGoldCallback();
    void onGetCopperCallback();
    void notifyBuyStamina(bool isShort);
    void onBuyStaminaCallback();
    void set_AuthPurchase(std::unique_ptr<PurchaseInterface> goods);

    // The player's hero and the units of the world
    std::shared_ptr<QVHeroUnit> get_LeadPlayer() const { return leadPlayer_; }
    bool CreateLeadRole(const NetPacket_LoadHero& packet);
    void CreatePopulace(const NetPacket_LoadPopulace& packet);
    void SyncPopulaceBlood(const NetPacket_SyncPopulaceBlood& packet);
    void CreatePlayer(const NetPacket_LoadPlayer& packet);
    bool showNpcInteraction(const std::shared_ptr<QVPopulaceUnit>& npc, bool missionsOnly);
    void showMissionInteraction(const std::shared_ptr<QVPopulaceUnit>& npc,
                                MissionEffector* mission);
    bool NavigateTo(const char* scene, int x, int y, pane::Finite* onArrival);
    bool checkSpecFuncOpen(int id, bool tip);
    bool checkMainBtnFuncOpen(int index, bool tip);
    void set_EnterGameValues(const std::array<int, 3>& values) { enterGameValues_ = values; }

    // Files that come later: packs over HTTP, single files over the game connection
    using ContentAnswer = PYX::Delegate<void(const XString& text, bool goOn)>;
    using FileAnswer = PYX::Delegate<void(bool ok, const XString& path)>;
    /** Asks the player to load the pack if it is missing. False when it refused at once. */
    bool CheckAndDownloadAssemble(const char* pack, const ContentAnswer& answer);
    /** The same for all packs that are needed up to a level. */
    bool CheckAndDownloadAssemble(int level, const ContentAnswer& answer);
    void DownFile(const char* path, const FileAnswer& answer);
    void DownListFile(const char* path, const FileAnswer& answer);
    void uncacheFile(const char* path);
    QVCacheFileUtils* get_FileCache() const { return fileCache_.get(); }
    const std::shared_ptr<DownFileManager>& get_DownFileManager() const { return downFiles_; }
    const std::shared_ptr<AssembleManager>& get_AssembleManager() const { return assembles_; }

private:
    using TcpClient = Iocp::Android::TcpClient;
    struct AuthQuery;

    void loadProfile();
    void stageWhenLoaded(const PYX::Delegate<void()>& step);
    void enterWorld(const NetPacket_EnterScene& packet);
    void showFirstFightGuide(CommonScene& fight);
    void stageFight(CommonScene* fight, bool replaces);
    void sendAuthQueries();
    void runOnGameConnection(const PYX::Delegate<void()>& step);
    void onNewClientConnect(TcpClient* client, void*, int connected);
    void onCloseClientConnect(TcpClient* client, void*, int wasConnected);
    void onReceiveClientData(TcpClient* client, void* packet, int length);
    void onNewSvrlistConnect(TcpClient* client, void*, int connected);
    void onCloseSvrlistConnect(TcpClient* client, void*, int wasConnected);
    void onReceiveSvrlistData(TcpClient* client, void* packet, int length);

    TcpClient gameClient_;
    TcpClient svrlistClient_;
    Thread worker_; // loads the translation table at launch
    std::future<void> tableLoader_;
    std::unique_ptr<AuthQuery> auth_;
    XmlParse config_;
    XmlParse profile_;
    PYX::Delegate<void()> connectContinuation_;

    // The account lives in memory only: neither the profile nor the log may hold it.
    XString accountName_;
    XString password_;
    XString platformAccountKey_;
    XString accountId_;

    std::vector<ServerInfo> servers_;
    ServerInfo lastServer_{};
    uint64_t pingValue_ = 0;

    std::shared_ptr<QVHeroUnit> leadPlayer_;
    MainGameScene* mainGameScene_ = nullptr; // belongs to the scene tree, as the layer does
    CMainGameLayer* hudLayer_ = nullptr;
    std::vector<PYX::Delegate<void()>> afterLoading_; // switches that wait for a loading screen
    std::array<int, 3> enterGameValues_{};

    std::unique_ptr<QVCacheFileUtils> fileCache_;
    std::shared_ptr<DownFileManager> downFiles_;
    std::shared_ptr<AssembleManager> assembles_;
    std::unique_ptr<InAppPurchaseInterface> inAppPurchase_;
    std::unique_ptr<PurchaseInterface> authPurchase_;

    XString currentMusic_;
    std::unordered_map<std::string, int64_t> soundTimes_; // path to milliseconds
    bool musicAllowed_ = true;
    bool soundAllowed_ = true;
    int intervalHolds_ = 0;
    bool lowEnergy_ = false;
    bool runNotified_ = false;
};

} // namespace Hollowmere
