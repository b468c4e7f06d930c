/*
 * Serves small zip packs from a local HTTP server and lets an AssembleManager download and unpack
 * them into a temporary folder. initialize writes a catalogue that points to a server and hands it
 * to the manager, load requests a pack, and resultsOf calls Update until enough final reports have
 * come. The list of results has no lock, so the reports have to arrive on the test thread. A
 * second initialize plays the part of a new start, which must find its state on disk.
 */
#include "Classes/files/assemble_manager.h"
#include "engine/device.h"
#include "framework/log.h"
#include "framework/whole_file.h"
#include "server/http_server.h"
#include "tests/support/temporary_folder.h"
#include "tools/packs/zip_writer.h"

#include <gmock/gmock.h>

using Hollowmere::AssembleManager;
using pyx_singlebyte::XString;
namespace fs = std::filesystem;

namespace {

/** A server with packs, the folders of a player, and the pack manager. */
class PacksTest : public testing::Test {
protected:
    using Entries = std::vector<std::pair<std::string, std::string>>;
    struct Phone : pane::Device {
        std::string folder;
        // The folder must end in a separator, since the names are appended to it directly.
        XString downloadPath() override { return (folder + "download/").c_str(); }
        XString writablePath() override { return folder.c_str(); }
    };

    PacksTest() {
        phone.folder = folder.path();
        pane::Device::install(&phone);
        fs::create_directory(folder / "download");
        PYX::SetLogSink([](const char*) {});
        pack("marsh.zip", {{"Scene/", ""},
                           {"Scene/Marsh.scene", "marsh"},
                           {"frog.ogg", "quack"},
                           {"large", std::string(100'000, 'x')},
                           {"mark.txt", "1"}});
        pack("ridge.zip", {{"mark.txt", "1"}});
    }
    ~PacksTest() override {
        // Ends the manager while the device, the log sink and the results still exist. Members are
        // destroyed in reverse order, so results would otherwise be gone before packs, although
        // the reports write to it.
        packs.Destroy();
        PYX::SetLogSink(nullptr);
        pane::Device::install(nullptr);
    }

    void pack(const std::string& name, const Entries& entries) {
        fs::create_directories(folder / "server/packs");
        ZipWriter zip(folder / "server/packs/" + name);
        for (const auto& [entry, bytes] : entries) zip.add(entry, bytes);
        ASSERT_TRUE(zip.finish());
    }
    // Port 0 stands for the server of the fixture. The attributes go into the entry of marsh.zip,
    // so that a test can add a checksum there.
    void initialize(const std::string& attributes = "", uint16_t port = 0) {
        const std::string url =
            "http://127.0.0.1:" + std::to_string(port ? port : server.port()) + "/";
        const std::string catalogue = folder.write(
            "catalogue.xml", "<assemble url='" + url +
                                 "'><ver min='20000' max='20334'/>"
                                 "<ver min='20335' max='20400' url='packs/'>"
                                 "<lvl name='marsh.zip' level='10' length='1M' " +
                                 attributes +
                                 "/>"
                                 "<lvl name='ridge.zip' level='20'/><lvl name='../out.zip'/>"
                                 "</ver></assemble>");
        ASSERT_EQ(packs.Initialize(catalogue.c_str()), 1);
    }
    int state(const char* name) {
        XString length;
        return packs.GetAssembleState(name, length);
    }
    /** Asks for the pack; the last report of each request goes into `results`. */
    int load(const char* name) {
        return packs.DownloadAssemble(name, [this, name](int done, int total, const XString& text) {
            // A request is over when it has failed or when done has reached total. A total of 0 is
            // passed over, since 0 of 0 would look finished.
            if (total == AssembleManager::kFailed || (total > 0 && done == total))
                results.push_back(std::string(name) + ": " + text.c_str());
        });
    }
    std::vector<std::string> resultsOf(size_t requests) {
        const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(60);
        // After 60 seconds the loop gives up, so a lost report makes the comparison in the test
        // fail instead of blocking it. The exchange below leaves an empty list for the next
        // requests.
        while (results.size() < requests && std::chrono::steady_clock::now() < end) {
            packs.Update();
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return std::exchange(results, {});
    }
    std::string installed(const std::string& name) {
        return PYX::WholeFile(folder / "download/assemble/" + name);
    }

    const TemporaryFolder folder;
    Phone phone;
    peers::Script script;
    loopback::Server server{[this](loopback::Connection& connection) {
        peers::ServeHttp(connection, script, folder / "server");
    }};
    AssembleManager packs;
    std::vector<std::string> results;
};

using testing::ElementsAre;

TEST_F(PacksTest, AreDownloadedOnce) {
    initialize();
    std::vector<AssembleManager::AssembleInfo> needed;
    EXPECT_EQ(packs.GetAssemblesByLevel(10, needed), 1);
    // The catalogue has three entries, but ../out.zip is not counted even at this level, because
    // its name leads out of the folder.
    EXPECT_EQ(packs.GetAssemblesByLevel(99, needed), 2);
    EXPECT_EQ(load("unknown"), AssembleManager::kUnknown);
    EXPECT_EQ(load("marsh.zip"), AssembleManager::kMissing);
    EXPECT_EQ(load("ridge.zip"), AssembleManager::kMissing);
    EXPECT_THAT(resultsOf(2),
                ElementsAre("marsh.zip: marsh.zip下载成功", "ridge.zip: ridge.zip下载成功"));
    EXPECT_EQ(state("marsh.zip"), AssembleManager::kInstalled);
    // Unpacked names are in lower case, and the ending .ogg becomes .og_.
    EXPECT_EQ(installed("marsh/scene/marsh.scene"), "marsh");
    EXPECT_EQ(installed("marsh/frog.og_"), "quack");

    // The pack must be recognised by what is on disk, and asking for it again must not start
    // another download.
    initialize();
    EXPECT_EQ(state("marsh.zip"), AssembleManager::kInstalled);
    EXPECT_EQ(load("marsh.zip"), AssembleManager::kInstalled);
}

TEST_F(PacksTest, CanBeRequestedAgainAfterAFailure) {
    initialize();
    fs::rename(folder / "server/packs/marsh.zip", folder / "server/away");
    load("marsh.zip");
    EXPECT_THAT(resultsOf(1), ElementsAre("marsh.zip: marsh.zip下载失败，请稍后重试"));
    // The failure has to lead back to kMissing, from where a new request starts a download.
    EXPECT_EQ(state("marsh.zip"), AssembleManager::kMissing);
    fs::rename(folder / "server/away", folder / "server/packs/marsh.zip");
    load("marsh.zip");
    EXPECT_THAT(resultsOf(1), ElementsAre("marsh.zip: marsh.zip下载成功"));
}

TEST_F(PacksTest, ResumeAnInterruptedDownload) {
    initialize();
    const std::string served = folder / "server/packs/marsh.zip";
    fs::create_directory(folder / "download/.tmfs");
    // These 50 bytes play the part already received. They are copied before the served file is
    // damaged and are therefore right; a download from the start would fetch the x characters and
    // end as damaged data.
    fs::copy_file(served, folder / "download/.tmfs/marsh.zip");
    fs::resize_file(folder / "download/.tmfs/marsh.zip", 50);
    // Damages the beginning of the served file, which the client must not download again.
    std::fstream(served, std::ios::in | std::ios::out | std::ios::binary) << std::string(50, 'x');
    load("marsh.zip");
    EXPECT_THAT(resultsOf(1), ElementsAre("marsh.zip: marsh.zip下载成功"));
}

TEST_F(PacksTest, AreRefusedWhenDamaged) {
    const struct {
        const char* fault;
        std::string attributes;
        Entries entries;
    } cases[] = {
        {"empty", "", {}},
        {"not the file in the catalogue",
         "md5='00112233445566778899aabbccddeeff'",
         {{"mark.txt", "1"}}},
        {"leaves its folder", "", {{"mark.txt", "1"}, {"../../../escaped", "1"}}},
    };
    for (const auto& [fault, attributes, entries] : cases) {
        pack("marsh.zip", entries);
        initialize(attributes);
        load("marsh.zip");
        EXPECT_THAT(resultsOf(1), ElementsAre("marsh.zip: marsh.zip数据损坏，请稍后重试")) << fault;
        // After a new start, remains of the refused pack must not pass for an installed one.
        initialize(attributes);
        EXPECT_EQ(state("marsh.zip"), AssembleManager::kMissing) << fault << ", at the next start";
        fs::remove_all(folder / "download/assemble");
    }
    // From download/assemble/marsh, the three steps up in the entry's name lead to the temporary
    // folder itself, so the file would appear here.
    EXPECT_FALSE(fs::exists(folder / "escaped"));
}

TEST_F(PacksTest, ACancellationAnswersAllRequests) {
    std::atomic<bool> asked = false;
    loopback::Server silent([&](loopback::Connection& connection) {
        // Takes the request but sends no answer. The second receive keeps the connection open, so
        // the download is still running when it is cancelled.
        connection.ReceiveUntil("\n\n");
        asked = true;
        connection.Receive(1);
    });
    initialize("", silent.port());
    load("marsh.zip");
    load("ridge.zip");
    while (!asked) std::this_thread::yield();
    // marsh.zip is requested twice, yet two results are expected below: one for each pack, in
    // either order.
    EXPECT_EQ(load("marsh.zip"), AssembleManager::kLoading);
    packs.CancelDownloadAssemble(false);
    EXPECT_THAT(resultsOf(2),
                testing::UnorderedElementsAre("marsh.zip: marsh.zip下载失败，请稍后重试",
                                              "ridge.zip: ridge.zip下载失败，请稍后重试"));
    initialize();
    load("marsh.zip");
    EXPECT_THAT(resultsOf(1), ElementsAre("marsh.zip: marsh.zip下载成功"));
}

TEST_F(PacksTest, ContinueWithoutTheirListener) {
    initialize();
    struct Dialog {
        void hear(int, int, const XString&) { FAIL(); }
    } dialog;
    const AssembleManager::Report report{&dialog, &Dialog::hear};
    packs.DownloadAssemble("marsh.zip", report);
    packs.Withdraw(report);
    // marsh.zip no longer reports anything, so the report of ridge.zip, which was requested later,
    // tells when the state of marsh.zip can be checked.
    load("ridge.zip");
    EXPECT_EQ(resultsOf(1).size(), 1u);
    EXPECT_EQ(state("marsh.zip"), AssembleManager::kInstalled);
}

} // namespace
