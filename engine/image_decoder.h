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

/** Reads and decodes picture files on a thread of its own, one after the other. Its owner asks and
 *  collects on one thread, and gets one result for each path. */
class ImageDecoder {
public:
    struct Result {
        std::string path;
        std::optional<Image> image; // none when the file is missing or damaged
    };

    ImageDecoder();
    /** Waits for the picture in work; what is queued is forgotten. */
    ~ImageDecoder();

    void request(std::string path);
    /** The next finished one; does not wait. */
    std::optional<Result> take();

    /** The same file as it is; empty when there is none. */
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
    std::thread thread_; // last: it uses all the others
};

} // namespace pane
