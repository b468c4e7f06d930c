#include "Classes/net/award_notify_service.h"
#include "server/features/tips.h"
#include "server/peers.h"
#include "tests/support/temporary_folder.h"

#include <gmock/gmock.h>

using Hollowmere::AwardNotifyService;

namespace {

struct AwardNotify : testing::Test {
    peers::Peers servers;
    TemporaryFolder folder;
    peers::Hero& hero = *servers.world().addHero("无名");

    std::string Profile(int port) const {
        return folder.write("profile.xml",
                            "\xEF\xBB\xBF<Profile><lastloginserver host=\"127.0.0.1\" port=\"" +
                                std::to_string(port) + "\"/></Profile>");
    }
    std::string Ask(const _GUID& token) const {
        AwardNotifyService service;
        EXPECT_TRUE(service.Initialize(hero.name.c_str(), _Guid2StringA(token),
                                       Profile(servers.gamePort()).c_str()));
        const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(60);
        while (service.Update() && std::chrono::steady_clock::now() < end)
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        EXPECT_FALSE(service.Update());
        service.Destroy();
        return service.get_Result().c_str();
    }
};

TEST_F(AwardNotify, ReportsAWaitingAward) {
    EXPECT_EQ(Ask(hero.awardToken), "{title:\"每日点灯\",content:\"回到谷里就能领取。\",id:1}");
    {
        const std::lock_guard lock(servers.world().mutex);
        servers.world().get<peers::Tips>().add(hero, "AthleticsAward", "\"三\"\n", "a/b");
    }
    EXPECT_THAT(Ask(hero.awardToken),
                testing::StartsWith("{title:\"\\\"三\\\"\\n\",content:\"a\\/b\",id:"));
    EXPECT_EQ(Ask({}), "") << "not with another token";
    servers.script().Add("AwardNotifyToken", {peers::Fault::Close, 0, {}});
    EXPECT_EQ(Ask(hero.awardToken), "");
}

TEST_F(AwardNotify, NeedsALastServer) {
    AwardNotifyService service;
    EXPECT_FALSE(service.Initialize("a", "b", (folder / "none").c_str()));
    EXPECT_FALSE(service.Initialize("a", "b", Profile(0).c_str()));
    EXPECT_FALSE(service.Initialize("a", "b", folder.write("empty.xml", "<Profile/>").c_str()));
}

} // namespace
