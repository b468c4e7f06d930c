#include "Classes/netpkt/purchase.h"

#include "Classes/application/messages.h"
#include "Classes/netpkt/keep_alive.h"
#include "framework/log.h"
#include "framework/translation.h"

#include <utility>

namespace Hollowmere {

bool Purchase::MayBegin() {
    return !waits_ || refuse(TR("操作请求中，请稍后..."));
}

void Purchase::Begun() {
    heard_ = false;
    waits_ = WhenAllIsAnswered([] {
        if (waits_ && !heard_) {
            PYX::Log("The server has not answered a request");
            inform(TR("没有听到回音，请再试一次"));
        }
        Answered();
    });
}

void Purchase::Answered() {
    waits_ = false;
}

} // namespace Hollowmere
