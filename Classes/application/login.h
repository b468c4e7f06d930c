#pragma once

#include "Classes/netpkt/Forward.h"
#include "framework/xstring.h"

#include <cstdint>
#include <utility>
#include <vector>

namespace Hollowmere {

using pyx_singlebyte::XString;

/** A game server as described by the server-list server. */
struct ServerInfo {
    XString name;
    XString address;
    uint32_t port;
    uint8_t flags;
};

/** The way into the game: accounts, passwords and the choice of a server. */
class GameLogin {
public:
    static GameLogin* shared();

    // Accounts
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
    /** The same for an account that has not logged in on this device. */
    void changePasswordOutGame(const char* account, const char* password, const char* newPassword);
    bool clearAccountInfo();
    /** The server has accepted or refused a login or a new account. */
    void loginAnswered() { awaitsAnswer_ = false; }
    /** Whether the server may still answer, or sends the hero. After a while the connection is
     *  probably dead. */
    bool isUnderWay() const;
    /** On the title page, ends a login that is under way: the player wants something else. */
    void giveUp();
    /** Runs the steps that were waiting for the login. `bound`: the player only bound his account
     *  and was in the game already. */
    void loginSucceeded(bool bound);
    /** The server has accepted a new password, or a name for a quick account. */
    void accountChanged();
    const XString& get_AccountName() const { return accountName_; }
    void set_AccountId(const char* id) { accountId_ = id; }
    const XString& get_AccountId() const { return accountId_; }
    void set_PlatformAccountKey(const char* key) { platformAccountKey_ = key; }
    const XString& get_PlatformAccountKey() const { return platformAccountKey_; }

    // Servers
    /** Opens the selection if no server is known. Each way into the game begins with this. */
    bool choosesServer() const;
    void set_ServerList(std::vector<ServerInfo> servers) { servers_ = std::move(servers); }
    const std::vector<ServerInfo>& get_ServerList() const { return servers_; }
    void updateServerList(unsigned index);
    void updateLoginLayerState();
    void chooseServer(const char* name);
    const ServerInfo& get_LastServer() const { return lastServer_; }
    /** Reads the last server from the profile. */
    void loadLastServer();
    void keepLastServer();

private:
    /** Sends the account. A new password is stored only after the server has accepted it. */
    void requestLogin(const RequestOf<NetPacket_4String>& request, const char* waitText,
                      const XString& newPassword = {});

    // The account is kept in memory only: neither the profile nor the log may contain it.
    XString accountName_;
    XString password_;
    XString newPassword_; // set during the login that precedes its change
    struct {
        XString account; // empty if only the password changes
        XString oldPassword, newPassword;
    } change_; // the last request of this kind
    bool awaitsAnswer_ = false;
    int64_t requestTime_ = 0; // ms of the engine's clock
    XString platformAccountKey_;
    XString accountId_;

    std::vector<ServerInfo> servers_;
    ServerInfo lastServer_{};
};

} // namespace Hollowmere
