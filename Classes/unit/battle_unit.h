#pragma once

#include "Classes/att/role_attributes.h"
#include "Classes/att/skill_attribute.h"
#include "Classes/netpkt/Forward.h"
#include "Classes/rules/formations_rules.h"
#include "Classes/unit/unit.h"

namespace Hollowmere {

/** A unit that can fight: it has statistics, a skill, a place on the stage and anger.
 *
 *  The server's positions are in units of s_fServerGrid for each cell. Figures in the back are
 *  smaller: each row multiplies the scale by s_fScale. */
class QVBattleUnit : public QVUnit {
public:
    static constexpr float s_fServerGrid = FormationRules::kGrid;
    static constexpr float s_fScale = 0.95f;
    static constexpr float s_fBaseRoleScale = 1;
    static constexpr int s_nGridWidth = 125; // points in the front row
    static constexpr int s_nGridHeight = 66;
    static constexpr int s_nBaseX = 640; // x of column 4
    static constexpr int s_nBaseY = 125; // y of the front row
    static constexpr int kMostLevel = 10000;

    explicit QVBattleUnit(QVUnitClassify kind = Unit_Battle) : QVUnit(kind) {}

    /** Null before Initialize and after the unit's end. */
    BattleAttribute* get_BattleAttribute() const;
    int get_Level() const;
    /** Limits the value to 0 to kMostLevel. */
    void set_Level(int level);
    BattleData* get_Stats() const { return stats_; }
    SkillAttribute* get_Skill() const { return skill_.get(); }
    int get_Anger() const { return anger_; }
    void set_Anger(int anger) { anger_ = anger; }

    // The fighter's description in a battle record; false when it can't be written or read.
    virtual bool WriteBattleUnitDefine(NetWriteStream& stream) { return false; }
    virtual bool ReadBattleUnitDefine(NetReadStream& stream) { return false; }
    /** `exp` is the new total. */
    virtual void AddExp(unsigned exp) {}
    virtual unsigned get_Exp() const { return 0; }
    virtual int get_LvlDamage() const { return 0; }

    /** The scale of a figure at that height of the stage. */
    static float ScaleAt(float y) {
        return (1 - (1 - s_fScale) * (y - s_nBaseY) / s_nGridHeight) * s_fBaseRoleScale;
    }
    void SetPosAndScale_Fight(int gridX, int gridY);
    /** Returns the duration of the movement in seconds. */
    float MoveTo_Fight(int gridX, int gridY, bool run);

protected:
    void OnFinalDestroy() override;

    BattleData* stats_ = nullptr; // points into the record
    REF<SkillAttribute> skill_;

private:
    int32_t gridX_ = 0, gridY_ = 0;
    int32_t anger_ = 0;
};

/** A monster in a fight. All monsters of a kind share one record. */
class QVBattleNpc : public QVBattleUnit {
public:
    QVBattleNpc() : QVBattleUnit(Unit_BattleNpc) {}
    bool Initialize(uint32_t unitId, BattleNpcAttribute* record);
    bool WriteBattleUnitDefine(NetWriteStream& stream) override;
    bool ReadBattleUnitDefine(NetReadStream& stream) override;
    int get_LvlDamage() const override { return 1; }
};

} // namespace Hollowmere
