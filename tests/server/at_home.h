#pragma once

#include "Classes/netpkt/home_records.h"
#include "server/features/home.h"
#include "tests/server/on_server.h"

/** A player whose home has all functions, with access to its state on the server. */
struct AtHome : PlayerOnServer {
    AtHome() {
        for (const char* order :
             {"level 45", "money 0 1000000", "money 1 1000", "home 0 40", "home 1 40", "home 3 40"})
            follow(order);
    }

    void act(Hollowmere::HomeFuncEvent what, int32_t how = 0) {
        ask(Hollowmere::PacketId::Home, Hollowmere::NetPacket_IntInt(what, how));
    }
    Hollowmere::HomeState& home() { return servers.world().get<peers::Home>().of(hero()); }
};
