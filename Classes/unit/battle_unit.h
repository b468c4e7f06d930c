#pragma once

#include "Classes/att/role_attributes.h"
#include "Classes/att/skill_attribute.h"
#include "Classes/netpkt/Forward.h"
#include "Classes/rules/formations_rules.h"
#include "Classes/unit/unit.h"

namespace Hollowmere {

/** A unit that can fight: it has statistics, a skill, a place on the stage and anger.
 *
 * The server counts places in units of s_fServerGrid a step. Depth shrinks a figure: each step back
 * multiplies its scale by s_fScale. */
class QVBattleUnit : public QVUnit {
public:
    static constexpr float s_fServerGrid = FormationRules::kGrid;
    static constexpr float s_fScale = 0.95f;
    static constexpr float s_fBaseRoleScale = 1;
    static constexpr int s_nGridWidth = 125; // points on the front row
    static constexpr int s_nGridHeight = 66;
    static constexpr int s_nBaseX = 640; // of column 4
    static constexpr int s_nBaseY = 125; // of the front row
    static constexpr int kMostLevel = 10000;

    explicit QVBattleUnit(QVUnitClassify kind = Unit_Battle) : QVUnit(kind) {}

    /** Null before it was initialised and after its end. */
    BattleAttribute* get_BattleAttribute() const;
    int get_Level() const;
    /** Keeps it from 0 to kMostLevel, whatever the server says. */
    void set_Level(int level);
    BattleData* get_Stats() const { return stats_; }
    SkillAttribute* get_Skill() const { return skill_.get(); }
    int get_Anger() const { return anger_; }
    void set_Anger(int anger) { anger_ = anger; }

    // How a battle record describes the fighter; false when it can't or the record is unknown.
    virtual bool WriteBattleUnitDefine(NetWriteStream& stream) { return false; }
    virtual bool ReadBattleUnitDefine(NetReadStream& stream) { return false; }
    /** `exp` is the new total. */
    virtual void AddExp(unsigned exp) {}
    virtual unsigned get_Exp() const { return 0; }
    virtual int get_LvlDamage() const { return 0; }

    /** Of a figure that stands at that height of the stage. */
    static float ScaleAt(float y) {
        return (1 - (1 - s_fScale) * (y - s_nBaseY) / s_nGridHeight) * s_fBaseRoleScale;
    }
    void SetPosAndScale_Fight(int gridX, int gridY);
    /** Answers how many seconds the way takes. */
    float MoveTo_Fight(int gridX, int gridY, bool run);

protected:
    void OnFinalDestroy() override;

    BattleData* stats_ = nullptr; // of the record
    REF<SkillAttribute> skill_;

private:
    int32_t gridX_ = 0, gridY_ = 0;
    int32_t anger_ = 0;
};

/** A monster of a fight. It shares its record with all of its kind. */
class QVBattleNpc : public QVBattleUnit {
public:
    QVBattleNpc() : QVBattleUnit(Unit_BattleNpc) {}
    bool Initialize(uint32_t unitId, BattleNpcAttribute* record);
    bool WriteBattleUnitDefine(NetWriteStream& stream) override;
    bool ReadBattleUnitDefine(NetReadStream& stream) override;
    int get_LvlDamage() const override { return 1; }
};

} // namespace Hollowmere
