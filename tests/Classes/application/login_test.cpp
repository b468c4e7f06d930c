/*
 * Follows the conversation with the game server from the connection to the login and the steps
 * that wait for it. Two directions are tested separately: Ear listens on a real local port and
 * writes down the IDs of the packets the client sends, while receive() hands answers straight to
 * the dispatcher as if the server had sent them. The tests therefore alternate between hears(),
 * which waits for a request, and receive(), which plays the reply. What the player sees is checked
 * through tip() and answer().
 */
#include "Classes/UI/Dialog/login/login_scene.h"
#include "Classes/net/tcp_client.h"
#include "Classes/netpkt/dispatch.h"
#include "Classes/netpkt/session_records.h"
#include "framework/whole_file.h"
#include "tests/Classes/application/application_stage.h"
#include "tests/Classes/netpkt/ear.h"

using namespace Hollowmere;
using testing::HasSubstr;
using testing::Not;

namespace {

// Sent to prove that something was not sent: once the ear has heard the mark, an earlier packet on
// the same connection would have been heard before it.
constexpr PacketId kMark = PacketId::MoreTips;

class LoginTest : public ApplicationStage {
protected:
    /** Launches with a profile that names this port as the last game server. */
    void launchWith(uint16_t port) {
        folder.write("qk_profile.xml",
                     "<profile><lastloginserver name='valley' host='127.0.0.1' port='" +
                         std::to_string(port) + "'/></profile>");
        launch();
    }
    // Two frames follow the packet, so that tips, questions and changes of the scene have happened
    // when the caller checks them. Server lists have a dispatcher of their own, chosen by
    // fromList.
    void receive(PacketId id, const NetPacket& record, bool fromList = false) {
        const std::vector<uint8_t> packet = PackRecord(id, record);
        (fromList ? DispatchServerListPacket : DispatchPacket)(&client, packet.data(),
                                                               int(packet.size()));
        surface.frames(2);
    }
    // Compares everything heard since the beginning or the last forget(), not just the newest
    // packet. In the text '|' marks a new connection, so "|VerifyVersion Login " is one connection
    // with two packets.
    testing::AssertionResult hears(const std::string& ids) {
        if (surface.until([&] { return ear.heard() == ids; })) return testing::AssertionSuccess();
        return testing::AssertionFailure() << "heard " << ear.heard();
    }

    Iocp::Android::TcpClient client;
    Ear ear;
};

TEST_F(LoginTest, ShowsResultsOfTheServer) {
    launch();
    // The highest bit marks a failure and the rest is the code, so 2 | failed is a refused login
    // and 2 an accepted one.
    constexpr int failed = INT32_MIN;
    const struct {
        int result;
        const char* text;
        const char *tip, *question;
        bool keepsAccount;
    } cases[] = {
        {2, "", "wait", "", true},           // the next scene removes the tip
        {2, "hello", "hello", "", true},     //
        {2 | failed, "no", "", "no", false}, //
        {3, "", "wait", "", true},
        {3 | failed, "no", "", "no", false},
        {5, "", "", "", true},
        {5, "changed", "changed", "", true},
        {5 | failed, "no", "", "no", true},
        {6, "", "", "", true},
        {6 | failed, "no", "", "no", false},
        {14, "", "对方不在线", "", true},
        {15, "", "无法与该玩家对话", "", true},
        {19, "name", "wait", "", true},
        {99, "news", "news", "", true},
        {99 | failed, "no", "", "no", true},
    };
    for (const auto& [result, text, tipText, questionText, keepsAccount] : cases) {
        // Every case logs in anew, because some refusals make the client forget the account. The
        // "wait" tip is put up first to show whether a result replaces it, removes it or leaves it
        // standing.
        application.loginGameServer("account", "password");
        TipInfoLayer::create("wait", TipInfoLayer::kUntilClosed, true);
        receive(PacketId::Error, NetPacket_IntString(result, text));
        EXPECT_EQ(tip(), tipText) << result;
        EXPECT_EQ(answer(), questionText) << result;
        EXPECT_EQ(!application.get_AccountName().IsEmpty(), keepsAccount) << result;
    }
    receive(PacketId::Error, NetPacket_IntString(16 | failed, "elsewhere"));
    // Code 16 ends the game: unlike the cases above, it also leads back to the login screen.
    EXPECT_TRUE(dynamic_cast<LoginScene*>(loop().runningScreen()));
    EXPECT_EQ(answer(), "elsewhere");
}

TEST_F(LoginTest, ShowsResultsOfTheChannel) {
    launch();
    const auto tell = [&](int code, const char* message) {
        TipInfoLayer::create("wait", TipInfoLayer::kUntilClosed, false);
        application.LoginThirdAuth(code, message, "", "channel");
        // The tip stands before the slash and the question after it: "/closed" is a question
        // alone, "given up/" a tip alone.
        return tip() + "/" + answer();
    };
    EXPECT_EQ(tell(0, ""), "/");
    EXPECT_EQ(tell(0, "closed"), "/closed");
    EXPECT_EQ(tell(-1, "given up"), "given up/");
    EXPECT_EQ(tell(1, "secret"), "/"); // without an account no result is expected
}

TEST_F(LoginTest, LogsInAfterTheConnection) {
    launchWith(ear.port());
    application.LoginThirdAuth(1, "secret-7", "account", "channel");
    ASSERT_TRUE(hears("|VerifyVersion "));
    // Had the login followed the version by itself, it would stand before this mark.
    application.netSend(kMark, NetPacket_Null());
    ASSERT_TRUE(hears("|VerifyVersion MoreTips ")) << "only the login screen continues the login";

    application.SwitchTo_LoginScene(false);
    surface.frames(1);
    // Without arguments the call uses the account that the channel has delivered above.
    application.loginGameServer();
    EXPECT_TRUE(hears("|VerifyVersion MoreTips |VerifyVersion Login "));
    EXPECT_EQ(tip(), "正在登录...");

    // No answer has come to the first login, so the second one opens a new connection, which shows
    // as another '|'.
    application.loginGameServer();
    EXPECT_TRUE(hears("|VerifyVersion MoreTips |VerifyVersion Login |VerifyVersion Login "))
        << "a connection without an answer may be dead";

    application.saveProfile();
    const std::string saved = PYX::WholeFile(folder / "qk_profile.xml");
    for (const char* secret : {"secret-7", "account"}) {
        EXPECT_THAT(saved, Not(HasSubstr(secret)));
        EXPECT_THAT(log(), Not(HasSubstr(secret)));
    }
}

TEST_F(LoginTest, RunsWaitingStepsAfterTheLogin) {
    launchWith(ear.port());
    application.SwitchTo_LoginScene(false);
    surface.frames(1);
    // There is no login yet, so the payment is kept and is reported after result 2.
    application.PaymentSucceeded("order", 600);
    application.loginGameServer("account", "old");
    ASSERT_TRUE(hears("|VerifyVersion Login "));
    receive(PacketId::Error, NetPacket_IntString(2, ""));
    ASSERT_TRUE(hears("|VerifyVersion Login Payment Ping "));
    receive(PacketId::SynchChargeRecord, NetPacket_IntString(60, "vy"));
    // The credit and then the answer to the Ping complete the report. It does not appear again
    // after the next login.
    receive(PacketId::Ping, NetPacket_Ping());
    ear.forget();

    // Changing the password takes a login first, here over the open connection. The new password
    // waits until the server accepts that login.
    application.changePasswordOutGame("new");
    ASSERT_TRUE(hears("Login "));
    receive(PacketId::Error, NetPacket_IntString(2, ""));
    EXPECT_TRUE(hears("Login ChangePassword "));

    // After a refused login the new password is dropped.
    application.changePasswordOutGame("new");
    receive(PacketId::Error, NetPacket_IntString(2 | INT32_MIN, "no"));
    application.loginGameServer("account", "other");
    receive(PacketId::Error, NetPacket_IntString(2, ""));
    application.netSend(kMark, NetPacket_Null());
    // The third Login belongs to the refused change and the fourth to the player. The mark follows
    // that one directly, so the dropped password was not sent after the later success.
    EXPECT_TRUE(hears("Login ChangePassword Login Login MoreTips "));
}

TEST_F(LoginTest, RepeatsTheReportOfAPaymentUntilItIsCredited) {
    launchWith(ear.port());
    application.SwitchTo_LoginScene(false);
    surface.frames(1);
    for (const char* order : {"first", "second"}) application.PaymentSucceeded(order, 600);
    application.loginGameServer("account", "secret");
    ASSERT_TRUE(hears("|VerifyVersion Login "));
    receive(PacketId::Error, NetPacket_IntString(2, ""));
    // Each report is followed by a Ping. What the server sends before answering that Ping belongs
    // to the report, which tells the two payments apart although their answers carry no order.
    ASSERT_TRUE(hears("|VerifyVersion Login Payment Ping Payment Ping "));
    receive(PacketId::SynchChargeRecord, NetPacket_IntString(60, "vy"));
    receive(PacketId::Ping, NetPacket_Ping());
    // The first payment is credited by now, so this refusal concerns the second. The question adds
    // that the money is not lost and will be credited at the next entry.
    receive(PacketId::Error, NetPacket_IntString(INT32_MIN, "full"));
    EXPECT_EQ(answer(), "full\n付的钱没有丢，不用再付，下次进游戏时到账。");
    receive(PacketId::Ping, NetPacket_Ping());
    // Both Pings have been answered, so no report is open and this credit does not settle the
    // second payment.
    receive(PacketId::SynchChargeRecord, NetPacket_IntString(60, "vy")); // of another payment

    ear.forget();
    receive(PacketId::Error, NetPacket_IntString(2, ""));
    ASSERT_TRUE(hears("Payment Ping ")) << "the second one";
    receive(PacketId::Error, NetPacket_IntString(INT32_MIN, "full"));
    EXPECT_EQ(answer(), "") << "the player knows that it is late";
    receive(PacketId::Ping, NetPacket_Ping());
    // The last report was closed by a Ping without a credit, so this login has to send it once
    // more.
    receive(PacketId::Error, NetPacket_IntString(2, ""));
    EXPECT_TRUE(hears("Payment Ping Payment Ping ")) << "the server has ignored it";
    // A report is open again here, yet this failure is shown as it is, without the sentence about
    // the payment.
    receive(PacketId::Error, NetPacket_IntString(16 | INT32_MIN, "elsewhere"));
    EXPECT_EQ(answer(), "elsewhere") << "the end of the game has another reason";
}

TEST_F(LoginTest, ReportsALatePaymentToTheServerOfItsOrder) {
    launchWith(ear.port());
    application.SwitchTo_LoginScene(false);
    surface.frames(1);
    // The order is tied to the server chosen at this moment, which is "valley" from the profile.
    application.onOrderBegun("order");
    NetPacket_ListGameServer list;
    auto& server = list.servers.emplace_back();
    server.name = "another";
    server.address = "127.0.0.1";
    // Address and port are the same as those of "valley", so the client can tell the two servers
    // apart by name alone, and the ear hears whatever is sent to either.
    server.port = ear.port();
    server.flags = server.kOffered;
    receive(PacketId::ListServer, list, true);
    application.chooseServer("another");
    application.PaymentSucceeded("order", 600);
    application.loginGameServer("account", "old");
    const auto heard = [&](const char* name) {
        return surface.until([&] { return ear.heard().find(name) != std::string::npos; });
    };
    ASSERT_TRUE(heard("Login "));
    receive(PacketId::Error, NetPacket_IntString(2, ""));
    application.netSend(kMark, NetPacket_Null());
    EXPECT_TRUE(heard("MoreTips "));
    EXPECT_FALSE(ear.heard().find("Payment") != std::string::npos) << "that is another server";
}

TEST_F(LoginTest, ChangesAnAccountOnlyWhileConnected) {
    launchWith(ear.port());
    application.BindAccount("account", "secret");
    EXPECT_EQ(tip(), "与游戏服务器的连接已断开");
    application.connectToServer(nullptr);
    ASSERT_TRUE(surface.until([&] { return application.get_Connected(); }));
    // An empty password is dropped without a tip. The last check shows that no BindAccount was
    // sent at all.
    application.BindAccount("account", "");
    EXPECT_EQ(tip(), "");
    application.ChangePassword("old", "new");
    EXPECT_EQ(tip(), "正在修改密码...");
    application.BindAccount("account", "secret");
    // The password change has no answer yet, so the second request is refused and not queued.
    EXPECT_EQ(tip(), "操作请求中，请稍候……") << "the answer would be taken for this one's";
    EXPECT_TRUE(hears("|VerifyVersion ChangePassword Ping Ping "));
}

TEST_F(LoginTest, PingsEachConnectionAfterItsOwnMinute) {
    launchWith(ear.port());
    application.connectToServer(nullptr);
    ASSERT_TRUE(hears("|VerifyVersion "));
    // The first connection is 30 seconds old when the second replaces it. After 45 more it would
    // be 75 seconds old, but the mark is heard before any Ping, as the second is just 45. After
    // another 20 it reaches 65 and sends its Ping.
    surface.frames(30, 1);
    application.connectToServer(nullptr);
    ASSERT_TRUE(hears("|VerifyVersion |VerifyVersion "));
    surface.frames(45, 1);
    application.netSend(kMark, NetPacket_Null());
    surface.frames(20, 1);
    EXPECT_TRUE(hears("|VerifyVersion |VerifyVersion MoreTips Ping "));
    application.closeGameConnection();
    surface.frames(70, 1);
    EXPECT_EQ(scene->events, "(0 0)(0 0)") << "a replaced connection reports no end";
}

TEST_F(LoginTest, ReportsAFailedConnectionOnce) {
    // The server is a temporary object that lives until the end of this statement. Its port is a
    // real one, but nobody listens there when the client connects.
    launchWith(loopback::Server([](loopback::Connection&) {}).port());
    application.connectToServer([] { FAIL(); });
    ASSERT_TRUE(surface.until([&] { return !scene->events.empty(); }));
    surface.frames(5);
    EXPECT_EQ(scene->events, "(0 -1)");
    // The failed connection has dropped its continuation; if it were still stored, this call would
    // run the FAIL above.
    application.runConnectContinuation();
}

TEST_F(LoginTest, RefusesAServerWithAnotherProtocol) {
    launch();
    // A different client version alone is accepted as long as the protocol matches.
    receive(PacketId::VerifyVersion, NetPacket_IntInt(99999, GameApplication::kProtocolVersion));
    EXPECT_FALSE(question());
    receive(PacketId::VerifyVersion, NetPacket_IntInt(20400, 20301));
    // The numbers are split in pairs of digits: 20400 is 2.4.0 and 20301 is 2.3.1.
    EXPECT_THAT(answer(), HasSubstr("2.4.0\n网络协议版本 2.3.1"));
}

TEST_F(LoginTest, SelectsTheDefaultServerOfTheList) {
    launch();
    NetPacket_ListGameServer list;
    receive(PacketId::ListServer, list, true);
    // An empty list is answered with a question and leaves nothing to choose.
    EXPECT_EQ(answer(), "未获得有效的服务器列表");
    surface.frames(1);

    for (const char* name : {"closed", "first", "second"}) {
        auto& server = list.servers.emplace_back();
        server.name = name;
        server.address = "127.0.0.1";
        server.flags = strcmp(name, "closed") ? server.kOffered : 0;
    }
    const struct {
        uint16_t index;
        const char* chosen;
    } cases[] = {{2, "second"}, {1, "first"}, {0, "first"}, {7, "first"}};
    for (const auto& [index, chosen] : cases) {
        // An empty profile, read again by the next line, removes the choice of the previous case,
        // which would otherwise win over the default.
        folder.write("qk_profile.xml", "<profile/>");
        application.initializeGame(true);
        list.defaultServer = index;
        receive(PacketId::ListServer, list, true);
        EXPECT_STREQ(application.get_LastServer().name, chosen) << index;
        EXPECT_EQ(application.get_ServerList().size(), 2u);
    }
    list.defaultServer = 2;
    receive(PacketId::ListServer, list, true);
    EXPECT_STREQ(application.get_LastServer().name, "first") << "the player's choice stays";
    // A server that is not offered cannot be chosen, and the earlier choice remains.
    application.chooseServer("closed");
    EXPECT_STREQ(application.get_LastServer().name, "first");
}

} // namespace
