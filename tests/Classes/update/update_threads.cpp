/*
 * Checks that a job which waits for a silent server can be ended quickly, and that the same worker
 * can run that job again afterwards. The fixture offers one small patch; the test silences a
 * request, starts the job, ends it and measures the time, then lifts the fault and waits for the
 * normal result.
 */
#include "framework/log.h"
#include "tests/Classes/update/update_server.h"
#include "tests/support/data_files.h"

#include <gtest/gtest.h>

#include <chrono>

using namespace Hollowmere;
using Board = UpdateBoard;
using peers::Fault;

namespace {

class UpdateThread : public testing::Test, protected UpdateServer {
protected:
    UpdateThread() {
        PYX::SetLogSink([](const char*) {});
        serve();
        offerPatch({{"a", "1"}});
    }
    ~UpdateThread() override { PYX::SetLogSink(nullptr); }

    /** Polls the board, as the screen does. */
    static void await(UpdateWorker& worker, Board::Event event) {
        while (!(worker.board().take().events & event)) usleep(1000);
    }

    DataFiles files{"/"};
};

TEST_F(UpdateThread, ACancelledJobEndsAtOnce) {
    // The order matters: the download needs the patch that the second run of the check has found.
    const struct {
        const char* request;
        UpdateWorker::Job job;
        Board::Event end;
    } waits[] = {
        {"/qm_android/version.xml", &UpdateWorker::_startCheckUpdate, Board::kPatchFound},
        {"/qm/1.zip", &UpdateWorker::_startDownloadUpdate, Board::kPatchInstalled},
    };
    UpdateWorker worker(setup());
    for (const auto& [request, job, end] : waits) {
        script.Add(request, {Fault::Silence, 0, {}});
        worker.start(job);
        await(worker, Board::kProgress);
        while (script.Waits(request)) usleep(1000); // until the request has arrived
        const auto start = std::chrono::steady_clock::now();
        worker.end();
        // Without the cancellation it would end after five seconds.
        EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(4)) << request;
        EXPECT_EQ(worker.board().take().events & ~Board::kProgress, Board::kStopped) << request;

        // The fault has to go first, or the restarted job would meet the same silence.
        script.Take(request);
        worker.start(job);
        await(worker, end);
    }
}

} // namespace
