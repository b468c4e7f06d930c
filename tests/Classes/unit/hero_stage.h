#pragma once

#include "Classes/att/attribute_content.h"
#include "Classes/att/role_attributes.h"
#include "Classes/netpkt/common_records.h"
#include "Classes/netpkt/dispatch.h"
#include "Classes/netpkt/hero_records.h"
#include "Classes/netpkt/purchase.h"
#include "Classes/subject/subject_factory.h"
#include "Classes/unit/hero_unit.h"
#include "tests/Classes/application/application_stage.h"
#include "tests/Classes/netpkt/ear.h"

/** The application with a hero of level 10 and no features, connected to a server that only
 *  listens. */
class HeroStage : public ApplicationStage {
protected:
    static constexpr auto kMark = Hollowmere::PacketId::MergedPacket; // never sent by clients

    explicit HeroStage(int width = 640, int height = 360) : ApplicationStage(width, height) {
        writeProfile(ear.port());
        launch();
        application.connectToServer(nullptr);
        Hollowmere::ConfigLoaderThread();
        surface.until([this] { return application.get_Connected(); });
        Hollowmere::QVSubjectFactory::ClearAllFactory();
        hero = takeHero();
        asked();
    }

    /** Creates the hero from a packet, without further pages to load. */
    std::shared_ptr<Hollowmere::QVHeroUnit> takeHero() {
        Hollowmere::NetPacket_LoadHero packet;
        packet.name = "无名";
        packet.profession = 1;
        packet.sex = Hollowmere::Sexuality_Male;
        packet.level = 10;
        application.CreateLeadRole(packet);
        const auto taken = application.get_LeadPlayer();
        taken->FinishLoad();
        return taken;
    }

    void receive(Hollowmere::PacketId id, const Hollowmere::NetPacket& record) {
        const std::vector<uint8_t> packet = Hollowmere::PackRecord(id, record);
        Hollowmere::DispatchPacket(nullptr, packet.data(), int(packet.size()));
    }

    /** The names of the requests since the last call. The listener never answers, so this also ends
     *  the wait for open purchases and their pings. */
    std::string asked() {
        const std::string end = NameOf(kMark) + " ";
        application.netSend(kMark, Hollowmere::NetPacket_Null());
        surface.until([&] { return ear.heard().ends_with(end); });
        std::string ids = ear.heard();
        ear.forget();
        ids.resize(ids.size() < end.size() ? 0 : ids.size() - end.size());
        const std::string ping = NameOf(Hollowmere::PacketId::Ping) + " ";
        for (size_t at = 0; (at = ids.find(ping, at)) != ids.npos;) ids.erase(at, ping.size());
        Hollowmere::Purchase::Answered();
        return ids;
    }

    static Hollowmere::BuddyAttribute* buddyRecord(uint32_t place) {
        return Hollowmere::theAtt.List<Hollowmere::BuddyAttribute>().Records()[place].get();
    }

    Ear ear;
    std::shared_ptr<Hollowmere::QVHeroUnit> hero;
};
