#include "Classes/battle/fight_request.h"

#include "Classes/UI/Dialog/loading/loading_layer.h"
#include "Classes/application/messages.h"
#include "Classes/application/payment.h"
#include "Classes/map/scene_with_role.h"
#include "Classes/netpkt/requests.h"
#include "Classes/rules/hero_states_rules.h"
#include "Classes/subject/hero_states_subject.h"
#include "Classes/unit/hero_unit.h"
#include "Classes/unit/populace_unit.h"
#include "engine/clock.h"
#include "framework/path.h"
#include "framework/translation.h"

namespace Hollowmere {

void FightRequest::Begin(const _GUID& story) {
    waits_ = true;
    story_ = story;
}

void FightRequest::End() {
    waits_ = false;
    story_ = {};
}

void FightRequest::Fight(const QVPopulaceUnit& monster, const _GUID& story) {
    Begin(story);
    Send(monster.get_UnitId(), SceneOf(monster));
    AddDelayLoading();
}

bool FightRequest::CanPay(const QVHeroUnit& hero, const QVPopulaceUnit& monster) {
    const auto& states = hero.get_HeroState();
    const int32_t saved = states ? states->get_States()[HeroState_SavesStamina].value : 0;
    if (hero.get_SingleValue(SingleValue_Stamina) >=
        StaminaPrice(int32_t(monster.ExpendStamina), saved))
        return true;
    GamePayment::shared()->notifyBuyStamina(true);
    return false;
}

pyx_singlebyte::XString FightRequest::SceneOf(const QVPopulaceUnit& unit) {
    return _pyxFileGetRelativePathA("scene/", unit.get_Scene()->get_FilePath());
}

void FightRequest::Send(uint32_t unitId, const pyx_singlebyte::XString& scene) {
    Request::Fight(int32_t(unitId), scene);
}

void FightRequest::AddDelayLoading() {
    constexpr int64_t kPatience = 10'000; // ms
    LoadingLayer* loading = LoadingLayer::create("");
    if (!loading) return;
    loading->m_waitCondition = [begin = pane::Clock::milliseconds()](int& done, int& total) {
        const int64_t passed = pane::Clock::milliseconds() - begin;
        done = int(passed / 100);
        total = int(kPatience / 100);
        return passed >= kPatience;
    };
    loading->m_finishedEvent += [](int&, int&) {
        End();
        return refuse(TR("没有接收到战斗消息"));
    };
}

} // namespace Hollowmere
