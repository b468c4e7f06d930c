#include "framework/http_connect.h"
#include "framework/whole_file.h"
#include "server/loopback.h"
#include "tests/support/server_process.h"
#include "tests/support/temporary_folder.h"

#include <gmock/gmock.h>

#include <future>

using testing::ElementsAre;
using testing::EndsWith;
using testing::IsEmpty;

namespace {

/** Downloads to a file of its own and records the reports. */
struct Download {
    TemporaryFolder folder;
    std::string path = folder / "download";
    std::string notices; // all reports except progress
    std::string last;    // the last progress
    HttpConnect connection;

    bool Get(const std::string& url, int offset = 0) {
        notices.clear();
        return connection.GetFile(url.c_str(), path.c_str(), offset, [this](int first, int second) {
            const std::string told = std::to_string(first) + "," + std::to_string(second) + " ";
            (first < 0 || second < 0 ? notices += told : last = told);
            return false;
        });
    }
};

/** Answers each request with the next of some texts and then ends the connection. */
struct CannedServer {
    std::vector<std::string> answers;
    std::vector<std::string> requests;
    loopback::Server server{[this](loopback::Connection& connection) {
        const size_t index = requests.size();
        requests.push_back(connection.ReceiveUntil("\n\n"));
        if (index < answers.size()) connection.Send(answers[index]);
    }};

    explicit CannedServer(std::vector<std::string> texts) : answers(std::move(texts)) {}
    std::string Url(const char* path = "/a/b/c.zip") const {
        return "http://127.0.0.1:" + std::to_string(server.port()) + path;
    }
};

std::string Answer(const std::string& status, const std::string& headers,
                   const std::string& body = {}) {
    return "HTTP/1.1 " + status + "\r\n" + headers + "\r\n\r\n" + body;
}

TEST(HttpUrl, Parts) {
    struct Case {
        const char *text, *host;
        int port;
        const char *user, *password, *path;
    };
    const Case cases[] = {
        {"http://h:8080/a/b/c.zip", "h", 8080, "", "", "/a/b/c.zip"},
        {"http://h/f.zip", "h", 80, "", "", "//f.zip"},
        {"http://me:pass:word@h/f/", "h", 80, "me", "pass:word", "/f/"},
        {"http://h/a@b?to=c@d", "h", 80, "", "", "//a@b?to=c@d"},
        {"http://h/at:8080/f", "h", 80, "", "", "/at:8080/f"},
        {"http:\\\\h", nullptr, 0, "", "", ""},
        {"http://h", nullptr, 0, "", "", ""},
        {"http://", nullptr, 0, "", "", ""},
        {"http://me@h/f", nullptr, 0, "", "", ""},
        {"h/f", nullptr, 0, "", "", ""},
    };
    for (const Case& expected : cases) {
        HttpUrl url;
        ASSERT_EQ(ParseHttpUrl(expected.text, url), expected.host != nullptr) << expected.text;
        if (!expected.host) continue;
        EXPECT_STREQ(url.host, expected.host);
        EXPECT_EQ(url.port, expected.port);
        EXPECT_STREQ(url.user, expected.user);
        EXPECT_STREQ(url.password, expected.password);
        EXPECT_STREQ(url.RequestPath(), expected.path);
    }
    EXPECT_STREQ(URLFromUnicode2UTF8(u"/a é钱😀"), "/a %C3%A9%E9%92%B1%F0%9F%98%80");
}

TEST(Http, SendsTheExpectedHeaders) {
    CannedServer server({Answer("206 Partial Content", "Content-Length: 3", "def")});
    Download download;
    std::ofstream(download.path) << "abcTOO MUCH";
    EXPECT_TRUE(download.Get(server.Url(), 3));
    EXPECT_EQ(PYX::WholeFile(download.path), "abcdef");
    EXPECT_EQ(download.notices, "-1,0 ");
    EXPECT_EQ(download.last, "6,6 ");
    EXPECT_THAT(
        server.requests,
        ElementsAre("GET /a/b/c.zip HTTP/1.1\n"
                    "Accept: text/html,application/xhtml+xml,application/xml;q=0.9,*/*;q=0.8\n"
                    "Cache-Control: no-cache\n"
                    "Connection: keep-alive\n"
                    "Host: 127.0.0.1\n"
                    "Pragma: no-cache\n"
                    "Range: bytes=3-\n"
                    "User-Agent: Mozilla/4.0 (compatible; MSIE 6.0; Windows NT 5.1; SV1; "
                    ".NET CLR 1.1.4322; .NET CLR 2.0.50727)\n\n"));
}

// Faults of servers, the reports of the download, and the contents of the local file.
TEST(Http, HandlesFaultsOfServers) {
    const std::string whole = Answer("200 OK", "Content-Length: 6", "abcdef");
    const std::string cut = Answer("200 OK", "Content-Length: 6", "abc");
    const std::string nothing = Answer("206 Partial Content", "Content-Length: 3");
    struct Case {
        const char* what;
        std::vector<std::string> answers;
        int offset;
        bool result;
        const char* notices;
        const char* content;
    };
    const Case cases[] = {
        {"whole file", {whole}, 0, true, "-1,0 -99,0 ", "abcdef"},
        {"range ignored", {whole}, 3, true, "-1,0 -3,0 -99,0 ", "abcdef"},
        {"cut and continued",
         {cut, Answer("206 Partial Content", "Content-Length: 3", "def")},
         0,
         true,
         "-1,0 ",
         "abcdef"},
        {"cut, then whole", {cut, whole}, 0, true, "-1,0 -3,0 -99,0 ", "abcdef"},
        {"always cut",
         {cut, cut, cut, cut, cut, cut, cut},
         0,
         false,
         "-1,0 -3,0 -3,0 -3,0 -3,0 -3,0 0,-5 ",
         "abc"},
        {"nothing more",
         {cut, nothing, nothing, nothing, nothing, nothing},
         0,
         false,
         "-1,0 0,-5 ",
         "abc"},
        {"complete already",
         {Answer("416 No", "Content-Range: bytes */3")},
         3,
         true,
         "-1,0 ",
         "old"},
        {"another file now",
         {Answer("416 No", "Content-Range: bytes */2"),
          Answer("200 OK", "Content-Length: 2", "ab")},
         3,
         true,
         "-1,0 -3,0 -1,0 -99,0 ",
         "ab"},
        {"starts over",
         {Answer("205 Reset", ""), whole},
         3,
         true,
         "-1,0 -3,0 -1,0 -99,0 ",
         "abcdef"},
        {"another part",
         {Answer("206 Partial Content", "Content-Length: 4\r\nContent-Range: bytes 2-5/6", "cdef"),
          whole},
         3,
         true,
         "-1,0 -3,0 -1,0 -99,0 ",
         "abcdef"},
        {"redirect",
         {Answer("302 Found", "location: other"), whole},
         0,
         true,
         "-1,0 -2,0 -1,0 -99,0 ",
         "abcdef"},
        {"redirects of other kinds",
         {Answer("301 Moved Permanently", "Location: /a"), Answer("303 See Other", "Location: /b"),
          Answer("308 Permanent Redirect", "Location: /c"), whole},
         0,
         true,
         "-1,0 -2,0 -1,0 -2,0 -1,0 -2,0 -1,0 -99,0 ",
         "abcdef"},
        {"redirect to nowhere", {Answer("302 Found", "X: y")}, 0, false, "-1,0 -2,0 0,-2 ", "old"},
        {"missing",
         {Answer("404 Not Found", "Content-Length: 4", "none")},
         0,
         false,
         "-1,0 ",
         "old"},
        {"no length", {Answer("200 OK", "X: y", "abc")}, 0, false, "-1,0 0,-1 ", "old"},
        {"no answer", {""}, 0, false, "-1,0 0,-1 ", "old"},
        {"rubbish", {"\n\n"}, 0, false, "-1,0 0,-1 ", "old"},
        {"bare line ends",
         {"HTTP/1.1 200 OK\nContent-Length: 2\n\nab"},
         0,
         true,
         "-1,0 -99,0 ",
         "ab"},
        {"empty file", {Answer("200 OK", "Content-Length: 0")}, 0, true, "-1,0 ", "old"},
        {"gap", {nothing}, 9, false, "-1,0 0,-3 ", "old"},
    };
    for (const Case& expected : cases) {
        CannedServer server(expected.answers);
        Download download;
        std::ofstream(download.path) << "old";
        EXPECT_EQ(download.Get(server.Url(), expected.offset), expected.result) << expected.what;
        EXPECT_EQ(download.notices, expected.notices) << expected.what;
        EXPECT_EQ(PYX::WholeFile(download.path), expected.content) << expected.what;
    }
}

TEST(Http, FollowsAtMostThreeRedirects) {
    const std::string again = Answer("302 Found", "Location: /again");
    CannedServer server({again, again, again, again, again});
    Download download;
    EXPECT_FALSE(download.Get(server.Url()));
    EXPECT_THAT(download.notices, EndsWith("-1,0 -2,0 0,-1 "));
    EXPECT_EQ(server.requests.size(), 4u);
    EXPECT_THAT(server.requests[3], testing::StartsWith("GET /again HTTP"));
}

TEST(Http, RefusesInvalidAddressesAndFiles) {
    CannedServer server({Answer("200 OK", "Content-Length: 1", "a")});
    Download download;
    EXPECT_FALSE(download.Get(server.Url("/f HTTP/1.1\nX: y")));
    EXPECT_THAT(server.requests, IsEmpty());
    EXPECT_FALSE(download.Get("no address"));
    download.path = download.folder / "none/download";
    EXPECT_FALSE(download.Get(server.Url()));
    EXPECT_EQ(download.notices, "-1,0 0,-3 ");
}

TEST(Http, CanBeStopped) {
    CannedServer server({Answer("200 OK", "Content-Length: 1", "a")});
    Download download;
    EXPECT_FALSE(download.connection.GetFile(server.Url().c_str(), download.path.c_str(), 0,
                                             [](int first, int) { return first >= 0; }));
    EXPECT_EQ(PYX::WholeFile(download.path), "");
}

TEST(Http, SendsAFile) {
    std::promise<std::string> arrives;
    loopback::Server server([&](loopback::Connection& connection) {
        const std::string head = connection.ReceiveUntil("\n\n");
        connection.Send(Answer("200 OK", "Server: desk"));
        arrives.set_value(head + connection.Receive(4));
    });
    {
        HttpConnect connection("127.0.0.1", server.port(), "", "");
        const auto file = connection.OpenFile("/up", 0, false, 0);
        ASSERT_TRUE(file);
        EXPECT_FALSE(connection.OpenFile("/up", 0, true, 0)) << "one at a time";
        HttpConnect::XString text;
        EXPECT_TRUE(connection.QueryInfo(HttpConnect::kServer, text));
        EXPECT_STREQ(text, "desk");
        EXPECT_TRUE(connection.QueryInfo(HttpConnect::kStatusText, text));
        EXPECT_STREQ(text, "OK");
        EXPECT_TRUE(connection.QueryInfo(HttpConnect::kVersion, text));
        EXPECT_STREQ(text, "1.1");
        EXPECT_EQ(file->Write("data", 4), 4);
        EXPECT_EQ(file->Read(nullptr, 0), -1);
        file->Close();
        EXPECT_LT(file->Write("more", 4), 0);
    }
    const std::string received = arrives.get_future().get();
    EXPECT_THAT(received, testing::StartsWith("PUT /up HTTP/1.0\nHost: 127.0.0.1\n"));
    EXPECT_THAT(received, EndsWith("\n\ndata"));
}

/** A real HTTP server that serves a temporary folder. */
class Nginx {
public:
    Nginx() {
        const std::string port = std::to_string(process_.port());
        folder.write("nginx.conf",
                     "daemon off; master_process off; pid nginx.pid;"
                     "events {}"
                     "http { access_log off; client_body_temp_path t; proxy_temp_path t;"
                     "  fastcgi_temp_path t; uwsgi_temp_path t; scgi_temp_path t;"
                     "  server { listen 127.0.0.1:" +
                         port +
                         "; root files;"
                         "    location /moved { return 302 /large; }"
                         "    location /away { return 302 http://127.0.0.1:" +
                         port + "/folder/small; } } }");
        EXPECT_TRUE(process_.Start(
            {"/usr/sbin/nginx", "-p", folder.path(), "-c", "nginx.conf", "-e", "errors"}));
    }
    std::string Url(const char* path) const {
        return "http://127.0.0.1:" + std::to_string(process_.port()) + path;
    }

    const TemporaryFolder folder;

private:
    ServerProcess process_;
};

TEST(Http, DownloadsFromARealServer) {
    const Nginx server;
    std::string large;
    for (int i = 0; i < 300000; ++i) large += std::to_string(i);
    server.folder.write("files/large", large);
    server.folder.write("files/folder/small", "small");

    Download download;
    EXPECT_TRUE(download.Get(server.Url("/moved")));
    EXPECT_EQ(download.notices, "-1,0 -2,0 -1,0 -99,0 ");
    EXPECT_EQ(PYX::WholeFile(download.path), large);
    EXPECT_TRUE(download.Get(server.Url("/large"), int(large.size())));
    EXPECT_EQ(download.notices, "-1,0 ");

    std::filesystem::resize_file(download.path, 1000000);
    EXPECT_TRUE(download.Get(server.Url("/large"), 1000000));
    EXPECT_EQ(PYX::WholeFile(download.path), large);
    EXPECT_TRUE(download.Get(server.Url("/away")));
    EXPECT_EQ(PYX::WholeFile(download.path), "small");
    EXPECT_FALSE(download.Get(server.Url("/none")));
}

} // namespace
