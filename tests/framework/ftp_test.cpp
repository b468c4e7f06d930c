#include "framework/ftp_connection.h"

#include "framework/whole_file.h"
#include "tests/support/server_process.h"
#include "tests/support/temporary_folder.h"

#include <gmock/gmock.h>

using pyx_singlebyte::XString;
using testing::HasSubstr;
using testing::Not;

namespace {

class LoggedConnection : public FtpConnection {
public:
    using FtpConnection::FtpConnection;
    void AddMsg(MSGTYPE, const char* text) override { log += text; }
    std::string log;
};

class FtpTest : public testing::Test {
protected:
    FtpTest() {
        const std::string configuration =
            "listen=YES\nlisten_address=127.0.0.1\nlisten_port=" + std::to_string(process.port()) +
            "\nbackground=NO\nrun_as_launching_user=YES\nanonymous_enable=YES\nwrite_enable=YES\n"
            "anon_upload_enable=YES\nanon_mkdir_write_enable=YES\nanon_other_write_enable=YES\n"
            "anon_world_readable_only=NO\nseccomp_sandbox=NO\nanon_root=" +
            folder / "files" + "\n";
        large.resize(300000);
        for (size_t i = 0; i < large.size(); ++i) large[i] = char(i * i >> 7);
        folder.write("files/large", large);
        EXPECT_TRUE(
            process.Start({"/usr/sbin/vsftpd", folder.write("vsftpd.conf", configuration)}));
    }
    std::string Content(const std::string& name) const { return PYX::WholeFile(folder / name); }

    const TemporaryFolder folder;
    std::string large;
    ServerProcess process;
};

std::string ReadAll(FtpFile& file) {
    std::string bytes;
    char buffer[1000];
    for (int count; (count = file.Read(buffer, sizeof buffer)) > 0;)
        bytes.append(buffer, size_t(count));
    return bytes;
}

} // namespace

TEST_F(FtpTest, MovesFiles) {
    LoggedConnection ftp("127.0.0.1", process.port(), nullptr, "secret");
    constexpr int kBinary = FtpConnection::kBinary;
    EXPECT_TRUE(ftp.GetFile("large", (folder / "copy").c_str(), kBinary));
    EXPECT_EQ(Content("copy"), large);
    EXPECT_FALSE(ftp.GetFile("none", (folder / "copy").c_str(), kBinary));
    EXPECT_EQ(Content("copy"), large);
    EXPECT_TRUE(ftp.PutFile((folder / "copy").c_str(), "sent", kBinary));
    EXPECT_EQ(Content("files/sent"), large);
    EXPECT_FALSE(ftp.PutFile((folder / "none").c_str(), "sent", kBinary));

    const auto file = ftp.OpenFile("large", 299000, true, kBinary);
    ASSERT_TRUE(file);
    EXPECT_FALSE(ftp.OpenFile("large", 0, true, kBinary));
    EXPECT_EQ(file->Write("x", 1), -1);
    EXPECT_EQ(ReadAll(*file), large.substr(299000));
    EXPECT_TRUE(file->Close());

    const auto cut = ftp.OpenFile("large", 0, true, kBinary);
    ASSERT_TRUE(cut);
    EXPECT_TRUE(cut->Abort());
    EXPECT_TRUE(cut->Close());
    EXPECT_EQ(ftp.GetFileSize("large"), 300000);

    const auto names = ftp.Command("NLST", FtpConnection::kReadData);
    ASSERT_TRUE(names);
    EXPECT_THAT(ReadAll(*names), HasSubstr("sent\r\n"));
}

TEST_F(FtpTest, ManagesFolders) {
    LoggedConnection ftp("127.0.0.1", process.port(), "ftp", "secret");
    EXPECT_TRUE(ftp.Noop());
    EXPECT_TRUE(ftp.CreateDirectory("new"));
    EXPECT_TRUE(ftp.Rename("large", "new/moved"));
    EXPECT_TRUE(ftp.SetCurrentDirectoryX("new"));
    XString path, url;
    ASSERT_TRUE(ftp.GetCurrentDirectory(path));
    EXPECT_THAT(path.c_str(), testing::EndsWith("/new"));
    ASSERT_TRUE(ftp.GetCurrentDirectoryAsURL(url));
    EXPECT_EQ(std::string(url),
              "ftp://ftp@127.0.0.1:" + std::to_string(process.port()) + std::string(path));
    char small[4];
    EXPECT_FALSE(ftp.GetCurrentDirectory(small, sizeof small));
    EXPECT_TRUE(ftp.Remove("moved"));
    EXPECT_EQ(ftp.GetFileSize("moved"), -1);
    EXPECT_TRUE(ftp.SetCurrentDirectoryX(".."));
    EXPECT_FALSE(ftp.Remove("a\r\nRMD new"));
    EXPECT_TRUE(ftp.RemoveDirectory("new"));
    EXPECT_TRUE(ftp.SendCommand("PASS secret\r\n"));
    EXPECT_THAT(ftp.log, Not(HasSubstr("secret")));
    EXPECT_THROW(LoggedConnection("127.0.0.1", process.port(), "nobody", ""), unsigned);
}

// Cases that the real server can't produce: no password, no resuming, replies that arrive in pieces
// or have several lines.
TEST(Ftp, UnderstandsOtherServers) {
    std::string requests;
    loopback::Server server([&](loopback::Connection& connection) {
        connection.Send("220-Welcome\r\n  220 is no end here\r\n22");
        connection.Send("0 Ready\r\n");
        for (const char* reply : {"230 In\r\n", "257 \"/\"\r\n", "502 No\r\n"}) {
            requests += connection.ReceiveUntil("\n");
            connection.Send(reply);
        }
    });
    LoggedConnection ftp("127.0.0.1", server.port(), "me", "secret");
    EXPECT_EQ(requests, "USER me\r\nPWD \r\nREST 0\r\n");
    EXPECT_FALSE(ftp.OpenFile("file", 10, true, 0));
}

TEST(Ftp, ExplainsReplyCodes) {
    EXPECT_STREQ(FtpConnection::GetCodeString(502), FtpConnection::GetCodeString(202));
    EXPECT_STREQ(FtpConnection::GetCodeString(226), "关闭数据连接,请求的文件操作成功");
    EXPECT_STREQ(FtpConnection::GetCodeString(999), "未知信息");
}
