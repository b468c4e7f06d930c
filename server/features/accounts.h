#pragma once

#include "server/feature.h"

#include <list>

namespace peers {

/** The accounts and their heroes. */
class Accounts : public Feature {
public:
    explicit Accounts(World& world);
    void SerializeXml(XmlNode& node, int load) override;

    bool contains(const std::string& name) { return find(name) != nullptr; }
    /** What a player reads whose account is used on another device. If it may be a stranger, he can
     *  change the password. */
    static std::string playedElsewhere(const std::string& account);

private:
    struct Account {
        std::string name;
        std::string password;   // its hash; empty: the account is locked
        uint32_t hero = 0;      // unit of the hero; 0: none yet
        uint32_t place = 0;     // address of the last login; not saved
        std::string heir{};     // the account that a quick one was bound to; it has the hero now
        std::string entrance{}; // see GameSession, for a return after a lost connection
        void SerializeXml(XmlNode& node, int load);
    };

    void login(GameSession& session, Hollowmere::NetPacket_4String& request);
    void bind(GameSession& session, Hollowmere::NetPacket_4String& request);
    void changePassword(GameSession& session, Hollowmere::NetPacket_4String& request);
    void create(GameSession& session, Hollowmere::NetPacket_4String& request);
    void createHero(GameSession& session, Hollowmere::NetPacket_NewHero& request);
    void comeBack(GameSession& session, Hollowmere::NetPacket_StringString& request);

    Account* find(const std::string& name);
    const char* add(GameSession& session, const std::string& name, const std::string& password);
    const char* claim(GameSession& session, const std::string& name, const std::string& password);
    /** Returns the reason for a refusal; null for the account's password. */
    const char* objection(GameSession& session, Account* account, const std::string& password);
    void lockOutOthers(const GameSession& session, const Account& account);
    void tellName(GameSession& session, const std::string& name);
    void accept(GameSession& session, Account& account, Result result);
    void enterWith(GameSession& session, Account& account);

    std::list<Account> accounts_;
};

} // namespace peers
