#pragma once

#include "Classes/netpkt/Forward.h"
#include "Classes/rules/event_rules.h"
#include "Classes/subject/subject.h"
#include "framework/delegate.h"

namespace Hollowmere {

struct GlobalBossRankEntry;

/** The world bosses, which all players fight together. A fallen hero has to wait, greyed out, at
 *  the start of the map. */
class QVGlobalBossSubject : public QVSubject, public WorldBossRules {
public:
    static constexpr const char* kScene = "scene/baiguiyexing.scene";
    enum State : int32_t { kPreparing = 0, kRunning = 1, kOver = 2, kAllKilled = 3 };
    enum Event {
        kInfoCame = 0,
        kInspired = 1,
        kReviveChanged = 2,
        kGuildsCame = 3,
        kWaveStarts = 4, // used only within the dialog
        kInspireRefused = 5,
        kHeroesCame = 6,
        kOwnRowCame = 7,
        kOwnGuildCame = 8,
    };
    struct OwnRow {
        int32_t Rank = -1; // no rank
        uint64_t Damage = 0;
    };

    PYX::MultDelegate<void(QVGlobalBossSubject*, int event)> GlobalBossChanged;

    QVGlobalBossSubject();
    ~QVGlobalBossSubject() override;
    const char* get_SubjectName() const override { return "GlobalBoss"; }
    int SerializeXml(XmlNode&, int) override { return 1; }

    /** Increases the hero's attack for ingots. Asks the player first, as Revive does. */
    void Add();
    void Revive();
    void QueryInfo();

    // The hero's figure
    /** Shows the figure in colour again when the hero can fight. */
    void CheckCoolDown();
    /** Greys out the figure on the bosses' map until the hero can fight. */
    void CheckGray(const XString& scene);
    void CheckRevive(int seconds);

    // Messages of the server
    void FlushState(int32_t state) { state_ = state; }
    void FlushInfo(const NetPacket_GlobalBoss_Info& packet);
    void FlushCircle(const NetPacket_IntInt& packet);
    void FlushAdd(const NetPacket_IntString& packet);
    void FlushRevive(int seconds);
    void FlushGuild(const NetPacket_GlobalBoss_Guild& packet);
    void FlushHero(const NetPacket_GlobalBoss_Hero& packet);
    void FlushSelfGuild(const NetPacket_GlobalBoss_SelfGuild& packet);
    void FlushSelfHero(const NetPacket_GlobalBoss_SelfHero& packet);
    void FlushSelfAdd(const NetPacket_Int& packet);
    void FlushAddFailed();

    int get_State() const { return state_; }
    int64_t ReviveTime = 0;  // seconds since 1970
    int32_t AttackBonus = 0; // per cent
    int32_t SecondsLeft = 0; // remaining seconds of this phase at the time of the message
    int32_t Wave = 0;        // 0 during the preparation
    int32_t Inspires = 0;
    std::vector<GlobalBossRankEntry> Guilds, Heroes; // sorted by damage, the highest first
    OwnRow Self, SelfGuild;

private:
    int32_t state_ = kOver;
};

} // namespace Hollowmere
