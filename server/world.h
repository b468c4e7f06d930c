#pragma once

#include "framework/guid.h"

#include <cstdint>
#include <map>
#include <mutex>
#include <optional>
#include <string>

namespace peers {

struct Hero {
    std::string name;
    uint8_t profession = 0;
    uint8_t sex = 0;
    int32_t level = 1;
    int32_t paperMoney = 10000;
    int32_t goldIngots = 100;
    _GUID guid;
    _GUID awardToken;
    std::string scene = "dengshi.scene"; // the first town
    int32_t x = 600, y = 400;
};

struct Account {
    std::string password;
    std::optional<Hero> hero;
};

/** An award that waits for a player who is not in the game. */
struct WaitingAward {
    int32_t id;
    std::string title, content;
};

/** All that the game server knows. It lives in memory and ends with the server. */
struct World {
    /** The stand-in for a channel's login service names accounts like this. Such an account comes
     *  into being with its first login; it can be bound to a name of the player's own later. */
    static constexpr const char* kQuickAccount = "quick-";

    std::mutex mutex; // guards what follows
    std::map<std::string, Account> accounts;
    std::map<std::string, WaitingAward> awards; // by the hero's name
    std::map<std::string, int> payments;        // by their order, in hundredths

    Hero* FindHero(const std::string& name) {
        for (auto& [account, content] : accounts)
            if (content.hero && content.hero->name == name) return &*content.hero;
        return nullptr;
    }
};

} // namespace peers
