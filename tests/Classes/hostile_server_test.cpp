/*
 * Sends ten thousand packets with made-up bodies to the dispatcher while a hero with two buddies
 * stands in a scene. The test passes if the process survives and the hero is still the lead
 * player.
 */
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/netpkt/map_records.h"
#include "tests/Classes/hero_stage.h"

#include <random>

using namespace Hollowmere;

namespace {

/** A whole hero in the first town. */
class HostileServer : public HeroStage {
protected:
    enum : uint16_t { kFirst = 41, kEnterScene = 44, kEnd = 293 };

    HostileServer() {
        QVSubjectFactory::RegisterAllFactory();
        hero->FinishLoad();
        for (const uint32_t place : {0, 1}) {
            const auto buddy = QVBuddyUnit::make();
            buddy->Initialize(hero, buddyRecord(place));
            hero->Buddy_Add__(buddy, false);
        }
        NetPacket_EnterScene town;
        town.sceneFile = "dengshi.scene";
        town.x = 1010;
        town.y = 350;
        town.heroUnitId = 1;
        application.SwitchTo_GameMainScene(town, false);
        surface.frames(3);
    }
};

// Bodies of small and of extreme numbers: many name something that is there.
TEST_F(HostileServer, DoesNoHarm) {
    constexpr uint8_t kLikely[] = {0, 1, 2, 3, 5, 17, 62, 0x7F, 0x80, 0x81, 0xFE, 0xFF};
    // The fixed seed gives the same packets in each run, so a failure can be repeated.
    std::mt19937 random(7);
    ASSERT_TRUE(hero->get_Scene());
    for (int i = 0; i < 10000; ++i) {
        // Yields 41 to 292, as kEnd itself is left out.
        const auto id = uint16_t(kFirst + random() % (kEnd - kFirst));
        if (id == kEnterScene) continue; // leads away from here
        // Between 4 and 63 bytes. The first four are overwritten with a header that tells the true
        // size, so only the body is nonsense.
        std::vector<uint8_t> packet(4 + random() % 60);
        for (uint8_t& byte : packet) byte = kLikely[random() % std::size(kLikely)];
        const Iocp::NetHeader header{id, uint16_t(packet.size())};
        memcpy(packet.data(), &header, sizeof header);
        SCOPED_TRACE(id);
        DispatchPacket(nullptr, packet.data(), int(packet.size()));
        if (i % 500 == 0) surface.frames(1);
    }
    EXPECT_EQ(application.get_LeadPlayer(), hero);
}

} // namespace
