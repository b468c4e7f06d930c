#include "Classes/application/hold_player.h"

#include "Classes/UI/Dialog/messages/tip_info_layer.h"
#include "Classes/application/connections.h"
#include "Classes/application/later.h"
#include "Classes/netpkt/keep_alive.h"
#include "framework/translation.h"

#include <memory>

namespace Hollowmere {

bool holdPlayer(bool sent) {
    constexpr float kPatience = 0.3f;
    if (sent) holdUntilAnswered(TR("操作请求中，请稍后..."), kPatience);
    return sent;
}

void holdUntilAnswered(const char* text, float patience) {
    const auto isAnswered = std::make_shared<bool>(false);
    WhenAllIsAnswered([isAnswered] {
        *isAnswered = true;
        if (TipInfoLayer::Blocks()) TipInfoLayer::closeTip();
    });
    callLater(patience, [isAnswered, text = pyx_singlebyte::XString(text)] {
        // After a lost connection the player is asked what to do.
        if (!*isAnswered && GameConnections::shared()->get_Connected()) TipInfoLayer::hold(text);
    });
}

} // namespace Hollowmere
