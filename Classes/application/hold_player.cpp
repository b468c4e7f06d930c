/*
 * Shows the blocking tip only when an answer is late: the callback that waits for the answer owns
 * a token, and the delayed call does nothing once it has expired.
 */
#include "Classes/application/hold_player.h"

#include "Classes/UI/Dialog/messages/tip_info_layer.h"
#include "Classes/application/later.h"
#include "Classes/netpkt/keep_alive.h"
#include "framework/translation.h"

#include <memory>
#include <utility>

namespace Hollowmere {

bool holdPlayer(bool sent) {
    constexpr float kPatience = 0.3f;
    if (sent) holdUntilAnswered(TR("操作请求中，请稍后..."), kPatience);
    return sent;
}

void holdUntilAnswered(const char* text, float patience) {
    // Ends with the answer, or with its connection: then nothing would release the player.
    auto wait = std::make_shared<char>();
    callLater(patience, [wait = std::weak_ptr(wait), text = pyx_singlebyte::XString(text)] {
        if (!wait.expired()) TipInfoLayer::hold(text);
    });
    WhenAllIsAnswered([wait = std::move(wait)] {
        // Closes only a tip that blocks, so that others stay.
        if (TipInfoLayer::Blocks()) TipInfoLayer::closeTip();
    });
}

} // namespace Hollowmere
