#pragma once

#include "engine/image.h"
#include "framework/at_work.h"

#include <condition_variable>
#include <deque>
#include <mutex>
#include <optional>
#include <string>
#include <thread>

namespace pane {

/** Reads and decodes picture files on a thread of its own, one after the other. Its owner requests
 *  and collects on one thread, and gets one result for each path. */
class ImageDecoder {
public:
    struct Result {
        std::string path;
        std::optional<Image> image; // empty when the file is missing or damaged
    };

    ImageDecoder();
    /** Waits for the picture that is being decoded; queued requests are dropped. */
    ~ImageDecoder();

    void request(std::string path);
    /** Returns the next finished result; does not wait. */
    std::optional<Result> take();

    /** Reads the bytes without decoding; empty when there is no such file. */
    static std::string readFile(const std::string& path);

private:
    struct Request {
        std::string path;
        PYX::AtWork work;
    };

    void work();

    std::mutex mutex_;
    std::condition_variable wakes_;
    std::deque<Request> queue_;
    std::deque<Result> done_;
    bool ending_ = false;
    std::thread thread_; // declared last, because the thread uses all other members
};

} // namespace pane
