#include "tools/painting/painters.h"

#include <algorithm>
#include <atomic>
#include <cstdio>
#include <cstdlib>
#include <exception>
#include <malloc.h>
#include <mutex>
#include <thread>
#include <unistd.h>
#include <vector>

namespace {

/** One line that changes, or in a log a line for each tenth of the work. */
void tell(size_t begun, size_t count, const std::string& name) {
    static std::mutex oneLine;
    const std::lock_guard lock(oneLine);
    if (isatty(STDERR_FILENO))
        std::fprintf(stderr, "\r\x1b[KPainting %zu of %zu: %s%s", begun, count, name.c_str(),
                     begun == count ? "\n" : "");
    else if (begun * 10 / count != (begun - 1) * 10 / count)
        std::fprintf(stderr, "Painting %zu of %zu: %s\n", begun, count, name.c_str());
}

} // namespace

void paintAll(size_t count, const std::function<std::string(size_t)>& name,
              const std::function<void(size_t)>& paint) {
    // Large canvases are made and deleted all the time. The program keeps their memory for the next
    // ones, because new pages from the kernel take longer than clearing a canvas.
    mallopt(M_MMAP_THRESHOLD, 32 << 20); // the largest value that is allowed
    mallopt(M_TRIM_THRESHOLD, 1 << 30);
    std::atomic<size_t> next = 0;
    std::vector<std::thread> painters(std::max(1u, std::thread::hardware_concurrency()));
    for (std::thread& painter : painters)
        painter = std::thread([&] {
            for (size_t number; (number = next++) < count;) try {
                    tell(number + 1, count, name(number));
                    paint(number);
                } catch (const std::exception& error) {
                    std::fprintf(stderr, "%s\n", error.what());
                    std::_Exit(1);
                }
        });
    for (std::thread& painter : painters) painter.join();
}
