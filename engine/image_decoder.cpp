/*
 * Passes picture paths to a worker thread and brings back decoded pictures in the order of the
 * requests. One mutex guards both queues and the ending flag; the condition variable wakes the
 * worker for a new path or for the end.
 */
#include "engine/image_decoder.h"

#include "engine/file_utils.h"

namespace pane {

ImageDecoder::ImageDecoder() : thread_([this] { work(); }) {}

ImageDecoder::~ImageDecoder() {
    {
        const std::lock_guard lock(mutex_);
        // Set under the lock, so that it cannot fall between the worker's check and its sleep,
        // where the wake-up would be lost.
        ending_ = true;
    }
    wakes_.notify_one();
    thread_.join();
}

void ImageDecoder::request(std::string path) {
    {
        const std::lock_guard lock(mutex_);
        queue_.push_back({std::move(path), {}});
    }
    wakes_.notify_one();
}

std::optional<ImageDecoder::Result> ImageDecoder::take() {
    const std::lock_guard lock(mutex_);
    if (done_.empty()) return {};
    std::optional<Result> first = std::move(done_.front());
    done_.pop_front();
    return first;
}

std::string ImageDecoder::readFile(const std::string& path) {
    if (path.empty()) return {};
    // The texture is cached, so the file need not be.
    const FileBytes file(FileUtils::sharedFileUtils()->getFileData(path.c_str(), "rb", false));
    return file ? std::string(file->view()) : std::string();
}

void ImageDecoder::work() {
    std::unique_lock lock(mutex_);
    while (true) {
        wakes_.wait(lock, [this] { return ending_ || !queue_.empty(); });
        // Checked before the queue is used, which drops the waiting requests.
        if (ending_) return;
        Request request = std::move(queue_.front());
        queue_.pop_front();
        // File reading and decoding run without the lock, so `request` and `take` need not wait
        // for them.
        lock.unlock();
        Result result{request.path, {}};
        if (Image image; decodePacked(readFile(request.path), image))
            result.image = std::move(image);
        lock.lock();
        // Failed pictures are added too, without an image, so the owner gets an answer.
        done_.push_back(std::move(result));
    }
}

} // namespace pane
