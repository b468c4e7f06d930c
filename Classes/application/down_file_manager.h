#pragma once

#include "framework/delegate.h"
#include "framework/xstring.h"

#include <cstdint>
#include <map>
#include <memory>

namespace Hollowmere {

/** Downloads single data files from the game server, if the server has newer ones.
 *
 *  Each request is answered once, never inside the call that makes it, also when the connection
 *  ends or the server stops answering. A file is written beside the old one and replaces it when it
 *  is complete. For the engine's thread. */
class DownFileManager {
public:
    using XString = pyx_singlebyte::XString;
    using Answer = PYX::Delegate<void(bool ok, const XString& path)>;

    DownFileManager();
    ~DownFileManager();

    void DownFile(const char* path, const Answer& answer);
    /** Downloads a text file of paths and then all files in it; true when all have arrived. */
    void DownListFile(const char* path, const Answer& answer);

    void WriteFile(uint32_t request, uint32_t offset, const char* data, int length);
    void DownFileFinished(uint32_t request, bool ok);
    /** Answers all open requests with a failure, because the connection has ended. */
    void endAll();

private:
    struct DownFileEntry;

    /** Ends the request with a failure when no more data arrives. */
    void watch(uint32_t request, uint64_t written);
    void _ParseListFileAndDownAll(const XString& listPath, const Answer& answer);
    void answerLater(const Answer& answer, bool ok, const XString& path);

    uint32_t nextRequest_ = 1;
    std::map<uint32_t, std::unique_ptr<DownFileEntry>> pending_;
};

} // namespace Hollowmere
