#include "Classes/battle/fight_kinds.h"

#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/UI/Dialog/fights/fight_fail.h"
#include "Classes/UI/Dialog/fights/fight_layer.h"
#include "Classes/UI/Dialog/fights/fight_result_layer.h"
#include "Classes/UI/Dialog/fights/victory_message.h"
#include "Classes/UI/Dialog/world_boss/global_boss_result.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/messages.h"
#include "Classes/application/sound.h"
#include "Classes/battle/battle_scene.h"
#include "Classes/battle/fight_reasons.h"
#include "Classes/battle/fight_request.h"
#include "Classes/rules/event_rules.h"
#include "Classes/subject/arena_subject.h"
#include "Classes/unit/hero_unit.h"
#include "Classes/unit/player_unit.h"
#include "engine/loop.h"
#include "framework/translation.h"

#include <algorithm>
#include <utility>

namespace Hollowmere {

namespace {

void leave(FightScene& fight) {
    fight.setVisible(false);
    fight.Leave();
}

void celebrate(FightScene& fight, const char* text, const VictoryMessage::Gains& gains = {}) {
    PlaySoundOf("Sound/Victory");
    VictoryMessage* message = VictoryMessage::create(text, gains);
    if (!message) return;
    const QVBattleScene& battle = *fight.get_BattleScene();
    message->Rate(StarsLostIn(battle), StarsReason(battle));
    message->m_closeDelegate = [&fight](unsigned) { leave(fight); };
}

FightFail* advise(FightScene& fight, const char* text) {
    fight.ClearStage();
    FightFail* advice = createFightFailLayer(fight.get_FightLayer());
    if (advice && text) advice->SetTip(text);
    return advice;
}

/** The power of the player on the other side, as the arena has shown it; 0 if it has not. */
unsigned powerOfOpponent(const QVBattleScene& battle) {
    const auto arena = heroSubject<QVAthleticsSubject>();
    if (!arena) return 0;
    for (const auto& state : battle.get_States())
        for (const auto& opponent : arena->Opponents)
            if (state->side != battle.get_HomeSide() && state->unit->get_Name() == opponent.Name)
                return opponent.Shown;
    return 0;
}

int countOwn(const QVBattleScene& battle) {
    return int(std::ranges::count_if(battle.get_States(), [&battle](const auto& state) {
        return state->side == battle.get_HomeSide();
    }));
}

/** The hero, and whoever fought beside him: his companions, or other players in their place. */
FightResultLayer::Units teamIn(const QVBattleScene& battle) {
    std::vector<std::shared_ptr<QVBattleUnit>> fought;
    for (const auto& state : battle.get_States())
        if (state->side == battle.get_HomeSide()) fought.push_back(state->unit);
    FightResultLayer::Units team = FightResultLayer::fighters();
    std::erase_if(team, [&](const auto& own) {
        return std::ranges::none_of(
            fought, [&](const auto& unit) { return unit->get_Name() == own->get_Name(); });
    });
    for (const auto& unit : fought)
        if (auto player = std::dynamic_pointer_cast<QVPlayerUnit>(unit);
            player && player->get_Name() != leadHero()->get_Name())
            team.push_back(player);
    return team;
}

} // namespace

void DungeonFightScene::CreateResultLayer() {
    if (m_Award.money == -1) {
        ClearStage();
        FightFail* advice = createFightFailLayer(get_FightLayer());
        FightRequest::End();
        if (!advice) return;
        if (m_Award.kind == NetPacket_BattleAward::kFriend)
            return advice->SetAllies(countOwn(*get_BattleScene()));
        TellMistake(*advice, *get_BattleScene());
        advice->SetRecommendFightPower(m_Award.recommendedPower);
        advice->SetMonsterLv(m_Award.monsterLevel);
        constexpr int kLostFight = 56;
        ShowGuide(kLostFight);
        return;
    }
    auto* result = makeFromLayout<FightResultLayer>(get_FightLayer());
    if (!result) return;
    ClearStage();
    result->Rate(StarsLostIn(*get_BattleScene()), StarsReason(*get_BattleScene()));
    result->SetTeam(teamIn(*get_BattleScene()));
    result->setResult(m_Award, false);
    if (const auto leader = get_BattleScene()->FindLeader())
        result->ShowCaught(*leader->unit->get_BattleAttribute());
    TellWhatDecided(*result, *get_BattleScene());
}

AthleticsFightScene::AthleticsFightScene() {
    if (const auto arena = heroSubject<QVAthleticsSubject>()) rankBefore_ = arena->Rank;
}

void AthleticsFightScene::CreateResultLayer() {
    if (m_Award.won) {
        ClearStage();
        VictoryMessage::Gains gains{{{ValueIcon_PaperMoney, int(m_Award.paperMoney)},
                                     {ValueIcon_Prestige, int(m_Award.prestige)}}};
        const auto arena = heroSubject<QVAthleticsSubject>();
        if (arena && arena->Rank < rankBefore_)
            gains.rise = PYX::FormatTranslated("第%u名 → 第%u名", rankBefore_, arena->Rank);
        celebrate(*this,
                  PYX::FormatTranslated("你胜利了,获得纸钱%u,声望%u", m_Award.paperMoney,
                                        m_Award.prestige),
                  gains);
        return;
    }
    FightFail* advice =
        advise(*this, PYX::FormatTranslated("你失败了,获得纸钱%u,声望%u\n可以通过以下途径提升自己",
                                            m_Award.paperMoney, m_Award.prestige));
    if (!advice) return;
    const QVBattleScene& battle = *get_BattleScene();
    advice->SetOpponentPower(powerOfOpponent(battle));
    const int own = countOwn(battle);
    advice->SetFighters(own, int(battle.get_States().size()) - own);
}

void RobKitchenFightScene::CreateResultLayer() {
    constexpr const char* kMaterials[] = {"食材<水>", "食材<米>", "食材<菜>", "食材<鱼>",
                                          "食材<肉>"};
    if (!m_Award.won) {
        advise(*this, nullptr);
        return;
    }
    ClearStage();
    if (m_Award.goodsKind < std::size(kMaterials))
        celebrate(*this,
                  PYX::FormatTranslated("你胜利了，获得%s x%d", TR(kMaterials[m_Award.goodsKind]),
                                        m_Award.goodsCount));
    else
        celebrate(*this, TR("你胜利了"));
}

void RobSoulFightScene::CreateResultLayer() {
    if (m_Award.streak < 1) {
        advise(*this, TR("你失败了\n可以通过以下途径提升自己"));
        return;
    }
    ClearStage();
    const RobSoulRules::Prize prize = RobSoulRules::PrizeFor(m_Award.streak);
    celebrate(*this, PYX::FormatTranslated("你胜利了,%d连胜", m_Award.streak),
              {{{ValueIcon_PaperMoney, prize.money}, {ValueIcon_LifeSoul, prize.lifeSouls}}});
}

void GlobalBossFightScene::CreateResultLayer() {
    if (auto* result = makeFromLayout<GlobalBossResult>(get_FightLayer())) result->Refresh(m_Award);
}

void MultiBattleRecordFightScene::CreateResultLayer() {
    awaitsNext_ = true;
    if (!BattleRecordEvent || BattleRecordEvent(Descript)) GiveUpNext();
}

void MultiBattleRecordFightScene::GiveUpNext() {
    if (std::exchange(awaitsNext_, false))
        tell(this, Descript, [this] { leave(*this); }, {.yes = TR("确定"), .title = TR("战 报")});
}

void MultiBattleRecordFightScene::GiveUpOnStage() {
    pane::Screen* screen = pane::Loop::shared().runningScreen();
    if (auto* replay = dynamic_cast<MultiBattleRecordFightScene*>(screen)) replay->GiveUpNext();
}

void MultiBattleRecordFightScene::onNetEvent(int kind, int code) {
    if (kind == NetEvent_GameServer && code == Net_Closed) GiveUpNext();
}

void LambdaFightScene::CreateResultLayer() {
    if (Finished) Finished(this);
}

} // namespace Hollowmere
