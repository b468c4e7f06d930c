#include "Classes/battle/fight_request.h"

#include "Classes/UI/Dialog/loading/loading_layer.h"
#include "Classes/application/hold_player.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/messages.h"
#include "Classes/application/payment.h"
#include "Classes/battle/fight_story.h"
#include "Classes/map/scene_with_role.h"
#include "Classes/netpkt/keep_alive.h"
#include "Classes/netpkt/requests.h"
#include "Classes/rules/hero_states_rules.h"
#include "Classes/subject/hero_states_subject.h"
#include "Classes/unit/hero_unit.h"
#include "Classes/unit/populace_unit.h"
#include "engine/clock.h"
#include "framework/path.h"
#include "framework/translation.h"

namespace Hollowmere {

namespace {

int32_t savedStamina(const QVHeroUnit& hero) {
    const auto& states = hero.get_HeroState();
    return states ? states->get_States()[HeroState_SavesStamina].value : 0;
}

/** The server does not repeat the result, but who fought has paid stamina, and who won has earned
 *  money, which the line of gains tells. The story of a victory comes first. */
bool tellResult(int strengthBefore, int moneyBefore, const _GUID& story) {
    const auto hero = leadHero();
    if (!hero || FightRequest::StrengthOf(*hero) >= strengthBefore) return false;
    const bool hasWon = hero->get_Currency(Money_Paper) > moneyBefore;
    const auto tellVictory = [] { inform(TR("断线时那一场打赢了")); };
    if (!hasWon)
        inform(TR("断线时那一场打输了，再试一次吧"));
    else if (!PlayStory(story, tellVictory))
        tellVictory();
    return true;
}

} // namespace

bool FightRequest::MayBegin() {
    return !waits_ || refuse(TR("操作请求中，请稍后..."));
}

void FightRequest::Begin(const _GUID& story) {
    waits_ = true;
    story_ = story;
    const auto hero = leadHero();
    strengthBefore_ = hero ? StrengthOf(*hero) : 0;
    moneyBefore_ = hero ? hero->get_Currency(Money_Paper) : 0;
}

void FightRequest::End() {
    waits_ = false;
    story_ = {};
}

void FightRequest::Miss() {
    if (!waits_) return; // the player sees the end of a fight that has come, and its story
    MissedAnswers::Add([strength = strengthBefore_, money = moneyBefore_, story = story_] {
        return tellResult(strength, money, story);
    });
    End();
}

void FightRequest::Fight(const QVPopulaceUnit& monster, const _GUID& story) {
    Begin(story);
    Request::Fight(int32_t(monster.get_UnitId()), SceneOf(monster));
    AddDelayLoading();
}

int FightRequest::StrengthOf(const QVHeroUnit& hero) {
    return hero.get_SingleValue(SingleValue_Stamina) + savedStamina(hero);
}

int FightRequest::CountPayable(const QVHeroUnit& hero, const QVPopulaceUnit& monster) {
    return FightsForStamina(hero.get_SingleValue(SingleValue_Stamina),
                            int32_t(monster.ExpendStamina), savedStamina(hero));
}

bool FightRequest::CanPay(const QVHeroUnit& hero, const QVPopulaceUnit& monster) {
    if (CountPayable(hero, monster) > 0) return true;
    GamePayment::shared()->notifyBuyStamina(true);
    return false;
}

pyx_singlebyte::XString FightRequest::SceneOf(const QVPopulaceUnit& unit) {
    return _pyxFileGetRelativePathA("scene/", unit.get_Scene()->get_FilePath());
}

/** Called when the server is done with the request. */
void FightRequest::giveUp() {
    if (!waits_) return;
    End();
    inform(TR("没有听到回音，请再试一次"));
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
        const char* text = TR("没有接收到战斗消息");
        if (WhenAllIsAnswered(giveUp)) {
            holdUntilAnswered(text);
            return false;
        }
        End();
        return refuse(text);
    };
}

} // namespace Hollowmere
