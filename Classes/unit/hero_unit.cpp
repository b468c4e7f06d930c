/*
 * Joins the parts of the hero: queries here are answered from its numbers, goods and subjects, and
 * a change in one part is passed on to the others. A query that needs a subject checks the
 * shortcut first and gives a neutral answer while it is empty. Marks in the dirty mask wait for
 * the next frame update, whereas a change of the hero's worn equipment updates the statistics at
 * once. Walking and questions to the server go out as requests, and incoming chat is spread over
 * the channels.
 */
#include "Classes/unit/hero_unit.h"

#include "Classes/application/messages.h"
#include "Classes/application/screen_marks.h"
#include "Classes/att/attribute_content.h"
#include "Classes/map/action_shape.h"
#include "Classes/netpkt/map_records.h"
#include "Classes/netpkt/requests.h"
#include "Classes/rules/opening_rules.h"
#include "Classes/subject/formations_subject.h"
#include "Classes/subject/guild_subject.h"
#include "Classes/subject/home_subject.h"
#include "Classes/subject/missions_subject.h"
#include "Classes/subject/world_boss_subject.h"
#include "Classes/unit/fight_power.h"
#include "framework/translation.h"

namespace Hollowmere {

SexualityClassify QVHeroUnit::get_Sex() const {
    return hero_ ? hero_->Sex : SexualityClassify{};
}

void QVHeroUnit::update(float seconds) {
    QVEquipableUnit::update(seconds);
    if (get_LifeState() == kFinished) return;
    // The mask gathers the changes of a frame, so that several of them cost only one flush.
    if (SubjectDirtyMask != 0) {
        FlushSubject();
        SubjectDirtyMask = 0;
    }
    if (const auto boss = QuerySubject<QVGlobalBossSubject>("GlobalBoss")) boss->CheckCoolDown();
}

void QVHeroUnit::MoveAndSend(pane::Vec2 target, pane::Finite* onArrival) {
    if (GetActionShape() && GetActionShape()->get_Gray()) {
        refuse(TR("暂时无法移动"), 5);
        return;
    }
    // Init must come first, because the checks below read the path that it leaves in the move.
    get_Move().Init(target, onArrival, this, true);
    const std::vector<pane::Vec2>& path = get_Move().get_Path();
    // With fewer than two points there is no way to go, so neither the mark nor the request
    // follows.
    if (path.size() < 2) return;
    get_Move().ShowTarget();
    NetPacket_Client_MoveTo request;
    // The server gets the end of the path found, not the wanted target, since the two can differ;
    // fractions are cut off.
    request.x = int32_t(path.back().x);
    request.y = int32_t(path.back().y);
    Request::WalkTo(request);
}

int QVHeroUnit::get_MaxExp() const {
    const HeroLevelTable* level = RowOrLast(theAtt.HeroLevels, get_Level());
    return level ? level->Exp : 0;
}

bool QVHeroUnit::IsFuncOpened(unsigned function) const {
    const auto& rules = theAtt.MainBtnOpenRules;
    return function < rules.size() && IsOpenedBy(rules[function], *this);
}

bool QVHeroUnit::IsMissionCompleted(uint32_t mission) const {
    return get_Mission() && get_Mission()->IsCompleted(mission);
}

bool QVHeroUnit::HoldsMission(uint32_t mission) const {
    return get_Mission() && get_Mission()->LookforMission(mission);
}

bool QVHeroUnit::HasHomeFunction(int function) const {
    return get_Home() && get_Home()->GetHomeFuncData(HomeFuncClassify(function)) != 0;
}

int QVHeroUnit::GetFormationFightPower() const {
    const auto formation = get_Formation() ? get_Formation()->get_BattleFormation() : nullptr;
    if (!formation) return 0;
    int power = 0;
    // Places hold weak references, so an empty place or a unit that is gone adds nothing.
    for (const auto& place : formation->Units)
        if (const auto unit = place.lock()) power += FightPowerOf(*unit);
    return power;
}

unsigned QVHeroUnit::GetVIPGiftIndex() const {
    const unsigned profession = hero_ ? unsigned(hero_->Profession) : 0;
    // Each profession has two neighbouring gifts, the second for female heroes: profession 3 and
    // female gives 2 * 2 + 1 = 5. Without a loaded hero the profession is 0 and the unsigned
    // result wraps to 4294967294 or one more, which counts as none.
    return 2 * (profession - 1) + (get_Sex() == Sexuality_Female);
}

std::shared_ptr<QVGoods> QVHeroUnit::FindStaminaGoods() const {
    for (const auto& goods : get_AllGoods(Wallet_Backpack))
        if (goods->Attribute->Effector && goods->Attribute->Effector->RestoresStamina())
            return goods;
    return {};
}

XString QVHeroUnit::GetGuildName() {
    return get_Guild() ? get_Guild()->GetGuildName() : XString();
}

void QVHeroUnit::set_UsingSkill(SkillAttribute* skill) {
    // Null is ignored, so the previous skill stays in use.
    if (skill) skill_ = REF<SkillAttribute>::share(skill);
}

void QVHeroUnit::AddExp(unsigned exp) {
    if (exp == 0) return;
    // The parameter is the new total, not a gain. It is stored directly instead of through
    // ModifySingleValue, because listeners expect the RankId in place of the difference here.
    setSingleValue(SingleValue_Experience, int(exp));
    SingleValueChanged(SingleValue_Experience, int(exp), RankId, ValueChanged_Shown);
}

void QVHeroUnit::OnWalletChanged(int rankId, WalletClassify wallet, int slot) {
    // The base class goes first, so that the statistics and the exterior below are taken after it
    // has handled the change.
    QVEquipableUnit::OnWalletChanged(rankId, wallet, slot);
    if (wallet != Wallet_Worn || rankId != 0) return;
    flushOwnStatistics();
    if (slot != kExteriorSlot) return;
    for (const auto& subject : get_Subjects())
        subject->OnOwnerExteriorChanged(get_ExteriorEquipID());
}

void QVHeroUnit::onVipLevelChanged() {
    set_VipMark(get_SingleValue(SingleValue_VipLevel));
    SetNameLabel(false);
    ShowHireInActivityBag(Buddy_TestActBagHasHire(true));
}

void QVHeroUnit::ShowEventStates() {
    for (const char* event : {"Match1V1", "GuildWar", "MissionDaily"})
        if (const auto subject = QuerySubject<QVSubject>(event)) subject->SetAni();
}

void QVHeroUnit::ServerSimpleInfo() {
    Request::ServerInfo(0);
}

void QVHeroUnit::SynchAllBattleSchedule() {
    Request::AllDungeonProgress();
}

void QVHeroUnit::Chat_sayMsg(ChatType type, const XString& text, const XString& target) {
    if (type >= 0 && type < kChatTypes) get_Chat(type).say(text, target);
}

void QVHeroUnit::Chat_receivedNewMsg(const ChatMessage& message) {
    if (message.type < 0 || message.type >= kChatTypes) return;
    get_Chat(message.type).receivedMsg(message);
    const bool isPrivate = message.type == Chat_Private;
    // A private message appears in the private, world and guild channels, a guild message in guild
    // and world, and other types only in their own.
    if (isPrivate || message.type == Chat_Guild) get_Chat(Chat_World).receivedMsg(message);
    if (isPrivate) get_Chat(Chat_Guild).receivedMsg(message);
}

} // namespace Hollowmere
