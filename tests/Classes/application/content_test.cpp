/*
 * Runs the application's downloads against servers on this computer: level packs over HTTP, where
 * the player is asked first, and single files or lists of files from the game server. The
 * callbacks add yes or no and a text to told, and outcome() runs the surface until something is
 * there. The packs and the configuration are written before launch(), so the application starts
 * with them in place.
 */
#include "Classes/UI/Dialog/loading/download_assemble_layer.h"
#include "Classes/application/down_file_manager.h"
#include "engine/progress.h"
#include "framework/whole_file.h"
#include "server/peers.h"
#include "tests/Classes/application/application_stage.h"
#include "tools/packs/zip_writer.h"

using namespace Hollowmere;
using testing::HasSubstr;

namespace {

class ContentTest : public ApplicationStage {
protected:
    ContentTest() {
        for (const char* name : {"marsh.zip", "ridge.zip"}) {
            std::filesystem::create_directories(folder / "served");
            ZipWriter zip(folder / "served/" + name);
            zip.add("mark.txt", "1");
            EXPECT_TRUE(zip.finish());
        }
        // The configuration needs the HTTP port, which is known here because servers is a member
        // and thus exists before the constructor's body runs.
        folder.write(
            "config/qk_assemble.xml",
            "<assemble url='http://127.0.0.1:" + std::to_string(servers.httpPort()) +
                "/'><ver min='0' max='99999'><lvl name='marsh.zip' level='10' length='1M'/>"
                "<lvl name='ridge.zip' level='20' length='2M'/></ver></assemble>");
        folder.write("qk_profile.xml",
                     "<profile><lastloginserver name='a' host='127.0.0.1' port='" +
                         std::to_string(servers.gamePort()) + "'/></profile>");
        launch();
    }

    std::string content(const std::string& name) const { return PYX::WholeFile(folder / name); }
    /** The result that the caller gets. */
    std::string outcome() {
        surface.until([this] { return !told.empty(); });
        // Empties told, so the next wait cannot end on an old result.
        return std::exchange(told, {});
    }
    const GameApplication::ContentAnswer tell = [this](const XString& text, bool goOn) {
        told += std::string(goOn ? "yes " : "no ") + text.c_str();
    };
    const GameApplication::FileAnswer tellFile = [this](bool ok, const XString& path) {
        told += std::string(ok ? "yes " : "no ") + path.c_str();
    };

    peers::Peers servers{{.httpFolder = folder / "served", .pushedFiles = folder / "pushed"}};
    std::string told;
};

TEST_F(ContentTest, DownloadsPacksAfterTheQuestion) {
    EXPECT_TRUE(application.CheckAndDownloadAssemble("", tell));
    EXPECT_EQ(outcome(), "yes 数据包无需下载");
    // The packs are listed for levels 10 and 20, so level 1 needs neither.
    EXPECT_TRUE(application.CheckAndDownloadAssemble(1, tell));
    EXPECT_EQ(outcome(), "yes 数据包已经下载完毕");

    EXPECT_TRUE(application.CheckAndDownloadAssemble("marsh.zip", tell));
    EXPECT_THAT(answer(2), HasSubstr("1M大小的更新包(marsh.zip)"));
    EXPECT_EQ(outcome(), "no 你已经取消了数据包下载");

    application.CheckAndDownloadAssemble(10, tell);
    EXPECT_THAT(answer(1), HasSubstr("marsh.zip"));
    EXPECT_EQ(outcome(), "yes marsh.zip下载成功");
    // The pack from the step before is recognised, so the result comes without an answer to a
    // question.
    application.CheckAndDownloadAssemble("marsh.zip", tell);
    EXPECT_EQ(outcome(), "yes 数据包已经下载完毕");
}

TEST_F(ContentTest, TheBarShowsTheProgressOfAPack) {
    DownloadAssembleLayer* dialog = DownloadAssembleLayer::create();
    const pane::Node* marker = NodeUtil::getDeepChildByTag(dialog, 102);
    const auto* bar = NodeUtil::getDeepChildByTag<pane::ProgressBar>(dialog, 101);
    const float start = marker->position().x;
    // 50 of 200 is a quarter, so the marker moves by a quarter of the bar's width.
    dialog->onDownloadAssembleProgress(50, 200, "下载中");
    EXPECT_EQ(bar->percentage(), 25);
    EXPECT_FLOAT_EQ(marker->position().x, start + bar->contentSize().width / 4);
}

TEST_F(ContentTest, ReportsOneFailedPackOfSeveral) {
    // The configuration still lists this pack, so the question names both, but the server cannot
    // deliver the first.
    std::filesystem::remove(folder / "served/marsh.zip");
    application.CheckAndDownloadAssemble(99, tell);
    EXPECT_THAT(answer(1), HasSubstr("(marsh.zip)，一个大约2M大小的更新包(ridge.zip)"));
    EXPECT_EQ(outcome(), "no marsh.zip下载失败，请稍后重试");
}

TEST_F(ContentTest, ADestroyedDialogGetsNoReport) {
    const char* request = "//marsh.zip"; // the path when no folder is configured
    servers.script().Add(request, {peers::Fault::Delay, 3000, {}});
    application.CheckAndDownloadAssemble("marsh.zip", tell);
    answer(1);
    // Destroys the dialog while the delayed pack is on its way. The download goes on and the pack
    // is unpacked, but tell is not called.
    loop().replace(pane::pooled<ListeningScene>());
    EXPECT_TRUE(
        surface.until([&] { return !content("download/assemble/marsh/mark.txt").empty(); }));
    surface.frames(5);
    EXPECT_EQ(told, "");
    // The fault would still be in the script if no request had used it.
    EXPECT_FALSE(servers.script().Take(request)) << "the pack came at once";
}

TEST_F(ContentTest, DownloadsSingleFilesFromTheGameServer) {
    // The byte order mark and the carriage returns must not become part of the names.
    folder.write("pushed/list.txt", "\xEF\xBB\xBF"
                                    "a.txt\r\nsub/b.txt\r\n");
    folder.write("pushed/half.txt", "a.txt\nmissing.txt\n");
    folder.write("pushed/empty.txt", "\n");
    // Paths that lead out of the download folder make the whole list fail.
    folder.write("pushed/escape.txt", "../x\n/tmp/x");
    folder.write("pushed/a.txt", "new");
    folder.write("pushed/sub/b.txt", std::string(70'000, 'b')); // in several pieces
    folder.write("download/a.txt", "old");
    application.connectToServer(nullptr);
    ASSERT_TRUE(surface.until([&] { return application.get_Connected(); }));

    const auto fetch = [&](const char* path) {
        application.DownFile(path, tellFile);
        EXPECT_EQ(told, "") << "never reported during the call";
        return outcome();
    };
    const auto fetchList = [&](const char* path) {
        application.DownListFile(path, tellFile);
        return outcome();
    };
    EXPECT_EQ(fetchList("list.txt"), "yes list.txt");
    EXPECT_EQ(content("download/a.txt"), "new");
    EXPECT_EQ(content("download/sub/b.txt"), std::string(70'000, 'b'));
    EXPECT_EQ(fetch("a.txt"), "yes a.txt"); // the client has it already
    EXPECT_EQ(fetch("missing.txt"), "no missing.txt");
    EXPECT_EQ(fetch("../x"), "no ../x");
    EXPECT_EQ(fetchList("missing.txt"), "no missing.txt");
    EXPECT_EQ(fetchList("half.txt"), "no half.txt");
    EXPECT_EQ(fetchList("empty.txt"), "yes empty.txt");
    EXPECT_EQ(fetchList("escape.txt"), "no escape.txt");
}

TEST_F(ContentTest, AnIncompleteFileDoesNotReplaceTheOldOne) {
    folder.write("download/a.txt", "old");
    application.connectToServer(nullptr);
    ASSERT_TRUE(surface.until([&] { return application.get_Connected(); }));
    // The server stays silent on both requests, so the test itself can deliver the pieces through
    // WriteFile.
    servers.script().Parse("2 silence\n2 silence\n");

    DownFileManager& files = *application.get_DownFileManager();
    application.DownFile("a.txt", tellFile);
    files.WriteFile(1, 0, "new", 3);
    // The first piece fills bytes 0 to 2 and this one starts at 9, so the download fails although
    // its end is reported as a success.
    files.WriteFile(1, 9, "end", 3); // a piece is missing in between
    files.DownFileFinished(1, true);
    EXPECT_EQ(outcome(), "no a.txt");

    application.DownFile("a.txt", tellFile);
    // The second download has number 2. Losing the server ends it as failed, the old file stays
    // and the partial one is gone.
    files.WriteFile(2, 0, "new", 3);
    servers.Stop();
    EXPECT_EQ(outcome(), "no a.txt");
    EXPECT_EQ(content("download/a.txt"), "old");
    EXPECT_FALSE(std::filesystem::exists(folder / "download/a.txt.new"));
}

} // namespace
