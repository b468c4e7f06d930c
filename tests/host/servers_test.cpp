/*
 * Checks that choosing a game server rewrites the client configuration and removes the remembered
 * server from the player's profile. A test device redirects both files to a temporary folder, and
 * the files are read again after the calls.
 */
#include "engine/device.h"
#include "framework/whole_file.h"
#include "host/servers.h"
#include "tests/support/temporary_folder.h"

#include <gmock/gmock.h>

using testing::HasSubstr;
using testing::Not;

namespace {

struct Desk : pane::Device {
    Desk() { install(this); }
    ~Desk() override { install(nullptr); }
    TemporaryFolder folder;
    pane::XString writablePath() override { return folder.path().c_str(); }
};

TEST(Servers, ReplaceThoseOfTheLastGame) {
    const Desk desk;
    const std::string profile = desk.folder.write(
        "qk_profile.xml",
        "<profile><lastloginserver name='a' port='1'/><set_up music='0'/></profile>");
    const auto configuration = [&] { return PYX::WholeFile(desk.folder / "config/qk_client.xml"); };
    // A server needs a port, so this one is refused. An empty server is accepted and leaves the
    // profile alone.
    EXPECT_FALSE(host::useServers("nowhere", ""));
    EXPECT_TRUE(host::useServers("", "http://updates/"));
    EXPECT_THAT(PYX::WholeFile(profile), HasSubstr("lastloginserver"));
    // Two rounds, so that the second port has to replace the first instead of being added to it.
    for (const char* port : {"7001", "7002"}) {
        EXPECT_TRUE(host::useServers(std::string("127.0.0.1:") + port, ""));
        EXPECT_THAT(configuration(), HasSubstr(port));
    }
    EXPECT_THAT(configuration(), Not(HasSubstr("7001")));
    // The later calls passed an empty update address, which keeps the earlier one.
    EXPECT_THAT(configuration(), HasSubstr("http://updates/"));
    EXPECT_THAT(PYX::WholeFile(profile), Not(HasSubstr("lastloginserver")));
    EXPECT_THAT(PYX::WholeFile(profile), HasSubstr("music"));

    // The profile breaks off in the middle of a tag, so it can't be parsed and must be left byte
    // for byte as it is.
    desk.folder.write("qk_profile.xml", "<profile><lastlogin");
    host::useServers("127.0.0.1:7003", "");
    EXPECT_EQ(PYX::WholeFile(profile), "<profile><lastlogin") << "it can be repaired by hand";
}

} // namespace
