#include "Classes/update/update_worker.h"

#include "framework/path.h"

namespace Hollowmere {

void UpdateWorker::start(Job job) {
    end();
    stopped_ = false;
    board_.take();
    thread_.Start([this, job] { (this->*job)(); });
}

void UpdateWorker::end() {
    stopped_ = true;
    connection_.Close();
    thread_.Join();
}

void UpdateWorker::stopOrAsk(const char* question) {
    if (!stopped_) board_.askForRetry(question);
    board_.add(UpdateBoard::kStopped);
}

XString UpdateWorker::addressOf(const XString& file) const {
    return file.Find("://") > 0 ? file : _pyxFileGetFullPathA(serverBase_, file);
}

void UpdateWorker::saveBreakDownloading() {
    if (transfer_.length >= 0) WriteTransfer(transferRecord_, transfer_);
    transfer_.length = -1;
}

} // namespace Hollowmere
