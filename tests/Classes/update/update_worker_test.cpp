/*
 * Runs the worker's jobs directly on the test's thread and compares the events they report, and
 * the files they leave, with what is expected. Most tests write a version list and an archive into
 * the server folder, call update() or run(), and then inspect the download folder. Failures are
 * produced with scripted server faults, a limit on file sizes, altered archives and a child
 * process that is killed midway. As each update() makes a new worker, only files carry state from
 * one such run to the next.
 */
#include "framework/log.h"
#include "tests/Classes/update/update_server.h"
#include "tests/support/data_files.h"

#include <gmock/gmock.h>

#include <csignal>
#include <random>
#include <sys/resource.h>
#include <sys/wait.h>

using namespace Hollowmere;
using testing::AllOf;
using testing::HasSubstr;
using testing::IsSupersetOf;
using Board = UpdateBoard;
using peers::Fault;
namespace fs = std::filesystem;

namespace {

/** Data that can't be compressed, so that archives are as large as their content. */
std::string noise(size_t size, unsigned seed) {
    // The same seed gives the same bytes in each run. The size is rounded down to a multiple of 4:
    // 300'000 bytes are 75'000 words.
    std::mt19937 random(seed);
    std::vector<uint32_t> words(size / 4);
    for (uint32_t& word : words) word = uint32_t(random());
    return {reinterpret_cast<const char*>(words.data()), words.size() * 4};
}

/** Simulates a full disk by limiting the size of files. */
class FullDisk {
public:
    explicit FullDisk(rlim_t bytes) {
        // By default this signal ends the process. When it is ignored, a write beyond the limit
        // fails with an error that the worker can handle.
        signal(SIGXFSZ, SIG_IGN);
        getrlimit(RLIMIT_FSIZE, &before_);
        // Only the soft limit is lowered. The hard one stays, as an unprivileged process couldn't
        // raise it again in the destructor.
        const rlimit limit{bytes, before_.rlim_max};
        setrlimit(RLIMIT_FSIZE, &limit);
    }
    // The limit holds for the whole process, the server included, so tests write their large
    // archives before they create this object.
    ~FullDisk() { setrlimit(RLIMIT_FSIZE, &before_); }

private:
    rlimit before_;
};

class Updates : public testing::Test, protected UpdateServer {
protected:
    Updates() {
        PYX::SetLogSink([](const char*) {});
    }
    ~Updates() override { PYX::SetLogSink(nullptr); }

    std::string read(const std::string& name) {
        std::ifstream file(folder / name, std::ios::binary);
        // A missing file gives a text instead of an exception, so a failed comparison shows what
        // was wrong.
        if (!file) return "none";
        std::string bytes(fs::file_size(folder / name), 0);
        file.read(bytes.data(), std::streamsize(bytes.size()));
        return bytes;
    }
    Entries downloaded() {
        Entries found;
        const std::string root = folder / "download/";
        for (const auto& entry : fs::recursive_directory_iterator(root)) {
            const std::string name = entry.path().string().substr(root.size());
            // The name is relative to the download folder, so ".tmfs/1.zip" begins with a dot and
            // is left out, together with all else in that folder.
            if (entry.is_regular_file() && name[0] != '.') found[name] = read("download/" + name);
        }
        return found;
    }

    unsigned run(UpdateWorker& worker, UpdateWorker::Job job) {
        (worker.*job)();
        // The news is kept so that a test can also look at the question. Progress is masked out
        // below because tests compare the exact set of the other events.
        news = worker.board().take();
        return news.events & ~Board::kProgress;
    }
    /** Restarts the program and runs it until the patch is applied. */
    unsigned update() {
        UpdateWorker worker(setup());
        const unsigned found = run(worker, &UpdateWorker::_startCheckUpdate);
        return found == Board::kPatchFound ? run(worker, &UpdateWorker::_startDownloadUpdate)
                                           : found;
    }
    DataFiles files{"/"};
    Board::News news;
};

TEST_F(Updates, APatchIsInstalledOnce) {
    serve();
    // Five files are expected from these four entries: "old.bak" is dropped, three are installed,
    // and the version record and the list of packs are added.
    offerPatch({{"SOUND/Hit.OGG", "sound"},
                {"config/qk_client.xml", "<client/>"},
                {"old.bak", "left out"},
                {"12/totalinnerdata.pak", "pack"}});
    UpdateWorker worker(setup());
    ASSERT_EQ(run(worker, &UpdateWorker::_startCheckUpdate), Board::kPatchFound);
    EXPECT_EQ(run(worker, &UpdateWorker::_startDownloadUpdate), Board::kPatchInstalled);

    const Entries found = downloaded();
    EXPECT_EQ(found.size(), 5u);
    EXPECT_EQ(found.at("sound/hit.og_"), "sound");
    EXPECT_THAT(found.at("version.xml"), HasSubstr("Ver=\"1\""));
    EXPECT_THAT(found.at("qk_client_pak2_file.xml"),
                AllOf(HasSubstr("max=\"12\""), HasSubstr("download/12/totalinnerdata.pak")));
    // Version 1 is now on record, so the unchanged list offers nothing new.
    EXPECT_EQ(run(worker, &UpdateWorker::_startCheckUpdate), Board::kFinished);
}

TEST_F(Updates, TheNextServerIsUsedAfterAFailure) {
    serve();
    UpdateSetup two = setup();
    // The first server is expected to refuse connections, so the check can only finish by going on
    // to the second.
    two.servers.insert(two.servers.begin(), "http://127.0.0.1:1/");
    list("");
    {
        UpdateWorker worker(two);
        EXPECT_EQ(run(worker, &UpdateWorker::_startCheckUpdate), Board::kFinished);
    }
    // A server that answers with something unreadable leads to another question than one that
    // refuses the request, as the two texts below show.
    folder.write("server/qm_android/version.xml", "no list");
    EXPECT_EQ(update(), Board::kRetry | Board::kStopped);
    EXPECT_STREQ(news.question, "读取更新记录信息失败，是否重试？");
    script.Add("/qm_android/version.xml", {Fault::Refuse, 0, "Busy"});
    EXPECT_EQ(update(), Board::kRetry | Board::kStopped);
    EXPECT_STREQ(news.question, "检查更新失败,无有效更新服务器，是否重试？");
}

TEST_F(Updates, ADownloadIsResumedOnlyForTheSameFile) {
    serve();
    const std::string big = noise(300'000, 1);
    // Noise keeps the archive above 300'000 bytes, so the first 100'000 are a real part of it.
    offerPatch({{"big", big}});
    const std::string whole = read("server/qm/1.zip");
    const XString md5 = PYX::FileMd5((folder / "server/qm/1.zip").c_str());
    const std::string partial = "download/.tmfs/1.zip";
    const struct {
        const char* what;
        const char* recordedMd5;
        std::string start; // the part that is already downloaded
    } cases[] = {
        {"the rest is fetched", md5, whole.substr(0, 100'000)},
        {"a complete one is not fetched again", md5, whole},
        {"another patch's beginning is dropped", "other", std::string(100'000, 'x')},
        {"so is one without a record", nullptr, std::string(100'000, 'x')},
    };
    for (const auto& [what, recordedMd5, start] : cases) {
        // Without this, version 1 from the case before would still be installed and the check
        // would find no patch.
        fs::remove_all(folder / "download");
        fs::create_directories(folder / "download/.tmfs");
        // If the 100'000 "x" were kept and continued, the archive would be damaged and the update
        // would fail. Success therefore shows that they were dropped.
        folder.write(partial, start);
        if (recordedMd5)
            WriteTransfer(XString(folder / "download/.tmfs/downloading.xml"),
                          {"1.zip", recordedMd5, 0, int(whole.size())});
        EXPECT_EQ(update(), Board::kPatchInstalled) << what;
        EXPECT_EQ(read("download/big"), big) << what;
    }
}

TEST_F(Updates, DamagedAndWrongFilesAreNotInstalled) {
    serve();
    const std::string big = noise(300'000, 1);
    const auto expectRefusal = [this](const char* what) {
        EXPECT_EQ(update(), Board::kRetry | Board::kPatchFailed) << what;
        EXPECT_STREQ(news.question, "下载的更新包发现损坏，是否重试？") << what;
        // The damaged archive must be gone, or a retry could take it for a finished download.
        // Version -1 means that no patch is recorded as installed.
        EXPECT_FALSE(fs::exists(folder / "download/.tmfs/1.zip")) << what;
        EXPECT_EQ(ReadInstalledPatch(setup().downloadFolder).version, -1) << what;
    };
    const std::string entry = R"(<p Ver="1" File="1.zip" Begin="2010/1/1 0:0:0" MD5=")";
    zip("server/qm/1.zip", {{"a", "1"}});
    // This has the length of an MD5 but isn't that of the archive.
    list(entry + std::string(32, 'A') + "\"/>");
    expectRefusal("another digest");
    EXPECT_EQ(downloaded().size(), 0u);

    // A text that isn't a digest doesn't stop the update, as the empty archive at the end shows.
    // The cases from here on thus depend on the checks made while unpacking.
    list(entry + "any text\"/>");
    zip("server/qm/1.zip", {{"../outside", "1"}});
    expectRefusal("an entry that leaves the folder");
    EXPECT_FALSE(fs::exists(folder / "outside"));

    zip("server/qm/1.zip", {{"big", big}});
    std::string bytes = read("server/qm/1.zip");
    // The archive is one large entry that can't be compressed, so its middle lies in the entry's
    // data. The directory at the end stays intact and only the content is wrong.
    bytes[bytes.size() / 2] ^= 1;
    folder.write("server/qm/1.zip", bytes);
    expectRefusal("a wrong byte");

    folder.write("server/qm/1.zip", "no archive");
    expectRefusal("no archive");

    zip("server/qm/1.zip", {});
    EXPECT_EQ(update(), Board::kPatchInstalled) << "an empty one";
}

TEST_F(Updates, AFullDiskLeavesNoIncompleteFiles) {
    serve();
    folder.write("download/a", "old");
    offerPatch({{"a", noise(300'000, 1)}});
    {
        // The archive has over 300'000 bytes, so the download itself hits the limit.
        const FullDisk disk(100'000);
        EXPECT_EQ(update(), Board::kRetry | Board::kStopped) << "while downloading";
    }
    offerPatch({{"a", std::string(300'000, 'a')}}); // only the archive is small
    {
        const FullDisk disk(100'000);
        // The small archive now arrives in full, but its entry of 300'000 bytes doesn't fit. The
        // old file has to survive this, and the archive is removed.
        EXPECT_EQ(update(), Board::kRetry | Board::kPatchFailed) << "while unpacking";
        EXPECT_THAT(news.question.c_str(), HasSubstr("手机空间不够"));
        EXPECT_FALSE(fs::exists(folder / "download/.tmfs/1.zip"));
    }
    EXPECT_EQ(downloaded(), (Entries{{"a", "old"}}));
    EXPECT_EQ(update(), Board::kPatchInstalled);
    EXPECT_EQ(read("download/a"), std::string(300'000, 'a'));
}

class KilledUpdates : public Updates {
protected:
    KilledUpdates() {
        // Forty files of 100'000 bytes make about 4 MB, enough work to be interrupted midway. Each
        // has its own seed, so mixed-up files would be noticed.
        for (int i = 0; i < 40; ++i) content["file" + std::to_string(i)] = noise(100'000, i);
    }
    /** Checks that each file has either its old or its new content. */
    void expectNothingHalf() {
        for (const auto& [name, bytes] : downloaded())
            if (content.count(name) && bytes != "old") EXPECT_EQ(bytes, content[name]) << name;
    }
    /** Runs the update in a child process, which is killed as soon as the condition is true.
     *  Returns false if the update finished first, which can happen on a busy machine. */
    bool kill(const std::function<void()>& work, const std::function<bool()>& isTime) {
        // Only the thread that calls fork() lives on in the child, and a lock held by a server
        // thread would stay locked there. The old server therefore has to end first.
        server.reset();
        int gate[2]; // the child waits on this pipe; it must be forked before any thread starts
        EXPECT_EQ(pipe(gate), 0);
        const pid_t child = fork();
        if (child == 0) {
            char port[8] = "";
            // The server starts after the fork, so the child learns the port through the pipe and
            // blocks here until then.
            if (::read(gate[0], port, sizeof port) > 0) {
                url = "http://127.0.0.1:" + std::string(port) + "/";
                work();
            }
            // A normal exit would run the test program's cleanup in the child as well. This ends
            // it without destructors, so the folder shared with the parent remains.
            _exit(0);
        }
        serve();
        char port[8] = "";
        snprintf(port, sizeof port, "%d", server->port());
        // The whole buffer is sent, so the text arrives with its closing zero. A port has at most
        // five digits and fits.
        EXPECT_EQ(write(gate[1], port, sizeof port), ssize_t(sizeof port));
        int status = 0;
        pid_t ended = 0;
        // The condition is tested before the child, so "ended" is still 0 if it's time to kill.
        // Once the child has exited by itself, it holds the child's id and the status is already
        // filled in.
        while (!isTime() && (ended = waitpid(child, &status, WNOHANG)) == 0) {
        }
        if (ended == 0) {
            ::kill(child, SIGKILL);
            // This collects the child and its final status. If it finished just before the signal,
            // the status says so and the result is false.
            waitpid(child, &status, 0);
        }
        close(gate[0]);
        close(gate[1]);
        return WIFSIGNALED(status);
    }

    bool hasFile(const std::string& name) { return fs::exists(folder / name); }

    Entries content;
};

TEST_F(KilledUpdates, TheFirstRunStartsAgain) {
    Entries package{{"AndroidManifest.xml", "manifest"}, {"classes.dex", "code"}};
    for (const auto& [name, bytes] : content) package["assets/" + name] = bytes;
    zip("game.apk", package);
    // An attempt that finished too early leaves "file20" behind, which would end the next wait at
    // once, so the folder is removed before another try.
    while (!kill([this] { UpdateWorker(setup())._startCacheApk(); },
                 [this] { return hasFile("download/file20"); }))
        fs::remove_all(folder / "download");
    expectNothingHalf();
    UpdateWorker worker(setup());
    EXPECT_TRUE(worker.isFirstRun());
    EXPECT_EQ(run(worker, &UpdateWorker::_startCacheApk), Board::kPrepared);
    EXPECT_FALSE(worker.isFirstRun());
    // The manifest is stored under a name with the client's version, while the assets lose their
    // "assets/" prefix.
    content["AndroidManifest_20335.xml"] = "manifest";
    EXPECT_EQ(downloaded(), content);
}

TEST_F(Updates, ANewPackageIsNotHiddenByOldFilesIfItCantBeUnpacked) {
    zip("game.apk", {{"AndroidManifest.xml", "manifest"},
                     {"assets/db/items.csv", "new"},
                     {"assets/ui/config/shop.xml", "new"},
                     {"assets/7/totalinnerdata.pak", "new"},
                     {"assets/zz.png", noise(100'000, 1)}});
    folder.write("download/own.xml", "own");
    folder.write("download/zz.png", "old");
    // A plain file called "ui" makes it impossible to create "ui/config/shop.xml", so the first
    // run can't unpack everything.
    folder.write("download/ui", "a file in place of the folder");
    UpdateWorker worker(setup());
    EXPECT_EQ(run(worker, &UpdateWorker::_startCacheApk), Board::kPrepared);
    const auto keeps = [this](const char* name) { return downloaded().contains(name); };
    // The job reports that it's prepared even when unpacking fails, so the files have to show the
    // outcome. A file that the package doesn't have stays, and so does the resource pack; the
    // others that could hide the package's content are gone.
    EXPECT_TRUE(keeps("own.xml") && keeps("7/totalinnerdata.pak"));
    EXPECT_FALSE(keeps("ui") || keeps("zz.png") || keeps("db/items.csv"));
    {
        // The obstacle has been deleted by now, but "zz.png" needs 100'000 bytes, so this run
        // fails too. The third one, without the limit, completes.
        const FullDisk full(50'000);
        EXPECT_EQ(run(worker, &UpdateWorker::_startCacheApk), Board::kPrepared);
    }
    EXPECT_FALSE(keeps("ui/config/shop.xml"));
    EXPECT_EQ(run(worker, &UpdateWorker::_startCacheApk), Board::kPrepared);
    EXPECT_FALSE(worker.isFirstRun()) << "nothing is in the way any more";

    folder.write("photo.png", "own");
    // Without its prefix the entry's name is an absolute path, and joining that to the download
    // folder with std::filesystem would yield the path itself. The cleanup must not follow it.
    zip("game.apk", {{"assets/" + (folder / "photo.png"), "an absolute path"}});
    EXPECT_EQ(run(worker, &UpdateWorker::_startCacheApk), Board::kPrepared);
    EXPECT_EQ(read("photo.png"), "own") << "nothing outside the folder is deleted";
}

TEST_F(KilledUpdates, APatchIsContinued) {
    offerPatch(content);
    const std::string archive = folder / "download/.tmfs/1.zip";
    // The three moments are over 1 MB of the archive downloaded, the first files installed, and a
    // file replaced. "old" has 3 bytes, so a larger "file25" is the new one; it must exist
    // beforehand because file_size() throws for a missing file.
    const std::function<bool()> times[] = {
        [&] { return fs::exists(archive) && fs::file_size(archive) > 1'000'000; },
        [this] { return hasFile("download/file1"); },
        [this] { return fs::file_size(folder / "download/file25") > 3; },
    };
    for (const auto& isTime : times) {
        do {
            fs::remove_all(folder / "download");
            fs::create_directories(folder / "download/.tmfs");
            folder.write("download/file25", "old");
        } while (!kill([this] { update(); }, isTime));
        expectNothingHalf();
        // Without the version record the interrupted patch doesn't count as installed, so the next
        // check offers it again.
        EXPECT_FALSE(hasFile("download/version.xml"));
        EXPECT_EQ(update(), Board::kPatchInstalled);
        EXPECT_THAT(downloaded(), IsSupersetOf(content));
    }
}

TEST_F(Updates, ANewerClientIsDownloadedAndVerified) {
    serve();
    const std::string big = noise(300'000, 1);
    const auto offer = [&](const std::string& md5, int version) {
        list("<c ClientVersion=\"" + std::to_string(version) +
             "\" ClientUrl=\"$PLATFORM$.apk\" MD5=\"" + md5 + "\"/>");
    };
    const Entries package{{"AndroidManifest.xml", "new"}, {"assets/big", big}};
    offer(zip("server/qm/vy.apk", package), 20336);
    // The refused request must not end the job, which still has to deliver the package.
    script.Add("/qm/vy.apk", {Fault::Refuse, 0, "Busy"});
    UpdateWorker worker(setup());
    ASSERT_EQ(run(worker, &UpdateWorker::_startCheckUpdate), Board::kClientFound);
    EXPECT_EQ(run(worker, &UpdateWorker::_startDownloadApk), Board::kClientReady);
    EXPECT_EQ(read("download/big"), big);
    EXPECT_TRUE(worker.isClientPackageSound());
    // The package is checked again when asked, so a file exchanged after the download is noticed.
    folder.write("packages/vy.apk", "another one");
    EXPECT_FALSE(worker.isClientPackageSound());

    {
        offer(zip("server/qm/vy.apk",
                  {{"AndroidManifest.xml", "new"}, {"assets/big", std::string(300'000, 'a')}}),
              20337);
        // The package compresses to less than the limit and can be downloaded; its asset of
        // 300'000 bytes can't be unpacked.
        const FullDisk disk(100'000);
        ASSERT_EQ(run(worker, &UpdateWorker::_startCheckUpdate), Board::kClientFound);
        EXPECT_EQ(run(worker, &UpdateWorker::_startDownloadApk), Board::kClientReady)
            << "it can be installed without its files";
    }
    // The digest doesn't match, so the package must be deleted and not offered for installation.
    offer(std::string(32, '0'), 20338);
    ASSERT_EQ(run(worker, &UpdateWorker::_startCheckUpdate), Board::kClientFound);
    EXPECT_EQ(run(worker, &UpdateWorker::_startDownloadApk), Board::kClientFailed);
    EXPECT_FALSE(fs::exists(folder / "packages/vy.apk"));
}

} // namespace
