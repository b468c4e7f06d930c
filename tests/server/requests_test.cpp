#include "Classes/netpkt/packet_ids.h"
#include "framework/whole_file.h"
#include "server/world.h"

#include <gtest/gtest.h>
#include <regex>

using namespace Hollowmere;

namespace {

// The test reads the header with the client's requests, because there is no other list.
TEST(Requests, AllHaveAnAnswer) {
    const std::string header = PYX::WholeFile("requests.h");
    const std::regex request(R"(\{\s*PacketId::(\w+)\};)");
    const peers::World world;
    int count = 0;
    for (std::sregex_iterator found(header.begin(), header.end(), request), end; found != end;
         ++found, ++count) {
        const std::string name = (*found)[1];
        const auto id = PacketOfName(name);
        ASSERT_TRUE(id) << name;
        EXPECT_TRUE(world.findRequest(*id)) << "nobody answers " << name;
    }
    EXPECT_GT(count, 100);
}

} // namespace
