/*
 * Queues good and broken pictures in turns and takes the results back while the decoder works,
 * expecting one result per request in the same order.
 */
#include "engine/image_decoder.h"
#include "tests/engine/painted.h"
#include "tests/support/temporary_folder.h"

#include <gtest/gtest.h>

using namespace pane;

TEST(ImageDecoder, ReturnsResultsInOrder) {
    const TemporaryFolder folder;
    ASSERT_TRUE(writePng((folder / "a.png").c_str(), painted({"RG"})));
    folder.write("broken.png", "no picture");
    ImageDecoder decoder;
    constexpr int kRequests = 200;
    for (int i = 0; i < kRequests; ++i) decoder.request(folder / (i % 2 ? "broken.png" : "a.png"));
    // Counts only when a result has arrived, so even numbers must bring a picture and odd ones
    // none.
    for (int i = 0; i < kRequests;) {
        const auto result = decoder.take();
        if (!result) {
            std::this_thread::yield();
            continue;
        }
        EXPECT_EQ(result->image.has_value(), i % 2 == 0);
        ++i;
    }
    decoder.request(folder / "a.png"); // destroyed while it is working
}
