#include "Classes/netpkt/purchase.h"

#include "Classes/application/lead_hero.h"
#include "Classes/application/messages.h"
#include "Classes/netpkt/keep_alive.h"
#include "Classes/unit/hero_unit.h"
#include "framework/log.h"
#include "framework/translation.h"

#include <utility>

namespace Hollowmere {

bool Purchase::MayBegin() {
    return !waits_ || refuse(TR("操作请求中，请稍后..."));
}

void Purchase::Begun() {
    heard_ = isMissed_ = false;
    if (const auto hero = leadHero()) {
        ingotsBefore_ = hero->get_Currency(Money_Ingots);
        moneyBefore_ = hero->get_Currency(Money_Paper);
    }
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

void Purchase::Miss() {
    isMissed_ = isMissed_ || waits_;
    Answered();
}

void Purchase::TellMissed() {
    const auto hero = leadHero();
    if (!std::exchange(isMissed_, false) || !hero) return;
    const int ingots = ingotsBefore_ - hero->get_Currency(Money_Ingots);
    const int money = moneyBefore_ - hero->get_Currency(Money_Paper);
    if (ingots > 0)
        inform(PYX::FormatTranslated("断线前那笔已经付了，花了%d元宝", ingots), 5);
    else if (money > 0)
        inform(PYX::FormatTranslated("断线前那笔已经付了，花了%d纸钱", money), 5);
    else if (ingots == 0 && money == 0)
        inform(TR("刚才断线了，没有扣钱"), 5);
}

} // namespace Hollowmere
