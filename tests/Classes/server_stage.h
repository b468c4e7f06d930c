/*
 * Runs the whole application against servers in the same process and gives tests the steps to get
 * a hero into the world. The constructor ends with a connection; create() then makes an account
 * and a hero and waits until both sides have it. After that, order() changes the world on the
 * server, and serverState() and clientState() describe both sides in the same form, so that a test
 * can compare them. Whatever touches the server's world holds its mutex.
 */
#pragma once

#include "Classes/UI/Dialog/loading/loading_layer.h"
#include "Classes/att/attribute_content.h"
#include "Classes/netpkt/common_records.h"
#include "Classes/netpkt/hero_records.h"
#include "Classes/unit/hero_unit.h"
#include "server/features/companions.h"
#include "server/features/wallets.h"
#include "server/peers.h"
#include "tests/Classes/application_stage.h"

/** The application plays against the local servers. */
class ServerStage : public ApplicationStage {
protected:
    ServerStage() {
        /* The application learns the port from the profile, so this comes before the launch. The
           servers are a member of this class and therefore already exist here. */
        writeProfile(servers.gamePort());
        launch();
        application.connectToServer(nullptr);
        Hollowmere::ConfigLoaderThread();
        EXPECT_TRUE(surface.until([this] { return application.get_Connected(); }));
    }

    void account(uint16_t id) {
        application.netSend(id, Hollowmere::NetPacket_4String({"account", "secret", "vy", "desk"}));
    }
    /* Both sides must be ready: the client has loaded its hero and the server has put it into the
       world. inWorld() takes the lock anew for each poll, so the servers can go on in between. */
    bool waitForHero() {
        return surface.until([this] {
            const auto hero = application.get_LeadPlayer();
            return hero && !hero->get_Loading() && inWorld();
        });
    }
    bool inWorld() {
        const std::lock_guard lock(servers.world().mutex);
        const peers::Hero* hero = servers.world().findHero("无名");
        return hero && hero->inWorld();
    }
    void create() {
        account(37);
        Hollowmere::NetPacket_NewHero wish;
        /* inWorld() and serverState() look the hero up by this name. */
        wish.name = "无名";
        wish.profession = 1;
        wish.sex = 2;
        application.netSend(39, wish);
        /* A failure ends only create(), not the test that called it. */
        ASSERT_TRUE(waitForHero());
        skipScreens();
    }
    /** Lets the way into the world come to its end, and closes what screens said on it. */
    void skipScreens() {
        /* Without these frames the wait could end before a loading screen has come up. The ones
           after it give message boxes time to open, and the loop closes them one by one. */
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

    /** What the server knows of the hero and what the client has, as one text each. */
    std::string serverState() {
        const std::lock_guard lock(servers.world().mutex);
        peers::World& world = servers.world();
        /* The hero must exist, so call this after create(). */
        const peers::Hero& hero = *world.findHero("无名");
        std::string state = std::to_string(hero.level());
        for (int kind = 0; kind < Hollowmere::Money_Count; ++kind)
            state += " " + std::to_string(hero.money(Hollowmere::MoneyClassify(kind)));
        const size_t buddies = world.get<peers::Companions>().hired(hero).size();
        /* Unit 0 is the hero with all its wallets, the units after it are the buddies with wallet
           0 only. */
        for (size_t unit = 0; unit <= buddies; ++unit) {
            for (int kind = 0; kind < (unit ? 1 : Hollowmere::Wallet_None); ++kind) {
                const peers::Wallet& wallet = *world.get<peers::Wallets>().find(hero, unit, kind);
                state += "\n" + std::to_string(wallet.slots.size()) + ":";
                /* Empty slots are left out but still count in the number before the colon. */
                for (size_t slot = 0; slot < wallet.slots.size(); ++slot)
                    if (const peers::Goods& goods = wallet.slots[slot])
                        state += describe(slot, goods.itemId, goods.stack, goods.xml.c_str());
            }
        }
        return state;
    }
    /* Follows serverState() step by step; a change to the order or the form of one has to be made
       in both. */
    std::string clientState() {
        const Hollowmere::QVHeroUnit& hero = *application.get_LeadPlayer();
        std::string state = std::to_string(hero.get_Level());
        for (int kind = 0; kind < Hollowmere::Money_Count; ++kind)
            state += " " + std::to_string(hero.get_Currency(Hollowmere::MoneyClassify(kind)));
        for (unsigned unit = 0; unit <= hero.get_Buddies().size(); ++unit) {
            for (int kind = 0; kind < (unit ? 1 : Hollowmere::Wallet_None); ++kind) {
                const auto wallet =
                    hero.get_EquipableUnit(unit)->get_Wallet(Hollowmere::WalletClassify(kind));
                state += "\n" + std::to_string(wallet->get_SlotCount()) + ":";
                for (int slot = 0; slot < wallet->get_SlotCount(); ++slot)
                    if (const auto goods = (*wallet)[size_t(slot)])
                        state += describe(size_t(slot), goods->Attribute->ID, goods->StackDurable,
                                          goods->get_Xml());
            }
        }
        return state;
    }
    /* Slot 2 with 5 pieces of item 7 and no XML becomes " 2=7*5". */
    static std::string describe(size_t slot, uint32_t item, int32_t stack, const char* xml) {
        return " " + std::to_string(slot) + "=" + std::to_string(item) + "*" +
               std::to_string(stack) + xml;
    }

    peers::Peers servers;
};
