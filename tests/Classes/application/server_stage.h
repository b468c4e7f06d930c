/*
 * Lets the application play against servers that run inside the test. The constructor connects,
 * create() makes an account and a hero, order() changes the server's world directly, and agree()
 * waits until the client has caught up. The servers' world is shared, so direct access to it takes
 * its mutex. Whatever compares the two sides needs a lead player first.
 */
#pragma once

#include "Classes/UI/Dialog/loading/loading_layer.h"
#include "Classes/att/attribute_content.h"
#include "Classes/netpkt/common_records.h"
#include "Classes/netpkt/hero_records.h"
#include "Classes/unit/hero_unit.h"
#include "server/peers.h"
#include "tests/Classes/application/application_stage.h"
#include "tests/support/both_sides.h"
#include "tests/support/quiet_clock.h"

/** The application plays against the local servers. */
class ServerStage : public ApplicationStage {
protected:
    /* servers is a member and so already exists when this body runs, which is why its port can go
       into the profile. The profile has to be written before launch(). */
    ServerStage() {
        writeProfile(servers.gamePort());
        launch();
        application.connectToServer(nullptr);
        Hollowmere::ConfigLoaderThread();
        EXPECT_TRUE(surface.until([this] { return application.get_Connected(); }));
    }

    void account(Hollowmere::PacketId id) {
        application.netSend(id, Hollowmere::NetPacket_4String({"account", "secret", "vy", "desk"}));
    }
    bool waitForHero() {
        /* The client must have finished loading and the server must have let the hero in; either
           can happen first. */
        return surface.until([this] {
            const auto hero = application.get_LeadPlayer();
            return hero && !hero->get_Loading() && inWorld();
        });
    }
    bool inWorld() {
        /* Held for one look only, so the servers can go on between two polls. */
        const std::lock_guard lock(servers.world().mutex);
        const peers::Hero* hero = servers.world().findHero("无名");
        return hero && hero->inWorld();
    }
    void create() {
        account(Hollowmere::PacketId::CreateAccount);
        Hollowmere::NetPacket_NewHero wish;
        wish.name = "无名";
        wish.profession = 1;
        wish.sex = 2;
        application.netSend(Hollowmere::PacketId::CreateHero, wish);
        ASSERT_TRUE(waitForHero());
        skipScreens();
    }
    /** Waits until the hero has entered the world, and closes all messages on the way. */
    void skipScreens() {
        /* Gives a screen that was just asked for time to appear; otherwise the wait below could
           end before the loading has begun. */
        surface.frames(3);
        EXPECT_TRUE(surface.until([this] {
            return application.get_LeadPlayer()->get_Scene() &&
                   !Hollowmere::LoadingLayer::isShown();
        }));
        surface.frames(3);
        while (Hollowmere::MessageLayer* box = question()) box->removeFromParent();
    }
    void order(const char* words) {
        const std::lock_guard lock(servers.world().mutex);
        EXPECT_TRUE(servers.world().follow(words)) << words;
    }

    /* Built anew on each call, so that every poll in agree() compares the current data. It
       dereferences the lead player. */
    BothSides bothSides() { return {servers.world(), *application.get_LeadPlayer()}; }
    /** Waits until client and server have the same data. */
    bool agree() {
        return surface.until([this] { return bothSides().difference().empty(); });
    }
    std::string serverState() { return bothSides().server; }
    std::string clientState() { return bothSides().client; }

    peers::Peers servers{{.clock = quietClock()}};
};
