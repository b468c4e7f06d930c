/*
 * Times the cutting of a full channel of messages into lines, next to a plain measure of the same
 * text at the same font and width.
 */
#include "Classes/UI/GameControls/chat_line.h"
#include "benchmarks/package.h"
#include "benchmarks/row.h"
#include "engine/object.h"
#include "engine/text_layout.h"

#include <string>

using namespace Hollowmere;

namespace {

constexpr int kMessages = 30; // the limit of a channel
const ChatFont kFont{"default.ttf", 24, 896};

std::string prepare() {
    usePackage();
    std::string text;
    for (int i = 0; i < 12; ++i) text += "河灯漂到第三个弯，谁还在桥上？";
    return text;
}

void CutMessages(benchmark::State& state) {
    const std::string text = prepare();
    for (auto _ : state) {
        for (int i = 0; i < kMessages; ++i)
            benchmark::DoNotOptimize(
                MsgUnitCtl::cut({.channel = "【世界】", .text = text.c_str(), .color = {}}, kFont));
        // Drained in each pass so that pooled objects do not pile up over the run; their release
        // is part of the time.
        pane::drainReleasePool();
    }
}

void MeasureText(benchmark::State& state) {
    // The channel's name goes in front, as cut gets it too.
    const std::string text = "【世界】" + prepare();
    for (auto _ : state)
        for (int i = 0; i < kMessages; ++i)
            benchmark::DoNotOptimize(pane::measureText(text, kFont.name, kFont.size, kFont.width));
}

const Row kRow("Cut 30 chat messages into lines", CutMessages, "a plain measure", MeasureText);

} // namespace
