/*
 * Places fighters on the stage and sets up monsters from their records. A server position goes
 * through depthScale and stagePoint to become a size and a point; the unit keeps the server
 * position, from which its next run is timed. Statistics and skill come from the attribute record,
 * so Initialize or ReadBattleUnitDefine has to succeed first.
 */
#include "Classes/unit/battle_unit.h"

#include "Classes/att/attribute_content.h"
#include "Classes/map/action_shape.h"
#include "Classes/netpkt/net_stream.h"

#include <algorithm>
#include <cmath>

namespace Hollowmere {

using pane::Vec2;

namespace {

constexpr uint8_t kMonsterDefine = 1; // code in the list of fighters

// Row 0 gives 1, row 1 gives 0.95 and row 2 gives 0.9025, with gridY at 0, 1 and 2 times
// s_fServerGrid.
float depthScale(int gridY) {
    return std::pow(QVBattleUnit::s_fScale, float(gridY) / QVBattleUnit::s_fServerGrid);
}

/** Rows in the back have a smaller height, by the same factor as the figures. */
Vec2 stagePoint(int gridX, int gridY) {
    constexpr float kMiddleColumn = 4;
    const float scale = depthScale(gridY);
    const float column = float(gridX) / QVBattleUnit::s_fServerGrid - kMiddleColumn;
    // Column 6 in row 1 gives x = 640 + 125 * 2 * 0.95 = 877.5 and y = 125 + 66 = 191; row 2 gives
    // y = 125 + 66 * 1.95 = 253.7. Height is linear in the scale, which lets QVBattleUnit::ScaleAt
    // find the scale from y alone.
    return {QVBattleUnit::s_nBaseX + QVBattleUnit::s_nGridWidth * column * scale,
            QVBattleUnit::s_nBaseY +
                QVBattleUnit::s_nGridHeight * (1 - scale) / (1 - QVBattleUnit::s_fScale)};
}

} // namespace

// The cast is unchecked: a subclass may only store records derived from BattleAttribute.
BattleAttribute* QVBattleUnit::get_BattleAttribute() const {
    return static_cast<BattleAttribute*>(get_Attribute());
}

int QVBattleUnit::get_Level() const {
    return get_Attribute() ? get_BattleAttribute()->Level : 0;
}

// Writes into the record itself, so the change reaches every unit that shares it; a buddy has a
// copy of its own.
void QVBattleUnit::set_Level(int level) {
    if (get_Attribute()) get_BattleAttribute()->Level = std::clamp(level, 0, kMostLevel);
}

void QVBattleUnit::OnFinalDestroy() {
    QVUnit::OnFinalDestroy();
    // A plain pointer into the record, which it does not keep alive.
    stats_ = nullptr;
    skill_ = nullptr;
}

void QVBattleUnit::SetPosAndScale_Fight(int gridX, int gridY) {
    // Without a figure the position is not stored either.
    if (!GetActionShape()) return;
    gridX_ = gridX;
    gridY_ = gridY;
    GetActionShape()->set_Scale(depthScale(gridY) * s_fBaseRoleScale);
    GetActionShape()->set_Location(stagePoint(gridX, gridY));
}

float QVBattleUnit::MoveTo_Fight(int gridX, int gridY, bool run) {
    constexpr float kRunningSpeed = 900; // server units a second
    constexpr float kStepTime = 0.1f;
    const float distance = std::hypot(float(gridX - gridX_), float(gridY - gridY_));
    // A run over 450 server units takes 0.5 seconds; any other step takes 0.1, however long it is.
    const float seconds = run ? distance / kRunningSpeed : kStepTime;
    const Vec2 target = stagePoint(gridX, gridY);
    get_Move().Init(target.x, target.y, seconds, this, run);
    // The target counts as the position from the start of the movement, so a following run is
    // measured from there.
    gridX_ = gridX;
    gridY_ = gridY;
    return seconds;
}

bool QVBattleNpc::Initialize(uint32_t unitId, BattleNpcAttribute* record) {
    if (!record) return false;
    set_UnitId(unitId);
    attribute_ = REF<BattleNpcAttribute>::share(record);
    stats_ = &record->BD;
    skill_ = REF<SkillAttribute>::share(theAtt.Find<SkillAttribute>(record->SkillId));
    return true;
}

bool QVBattleNpc::WriteBattleUnitDefine(NetWriteStream& stream) {
    if (!get_Attribute()) return false;
    stream.WriteRaw(kMonsterDefine);
    stream.WriteUInt64(get_Attribute()->ID);
    return true;
}

bool QVBattleNpc::ReadBattleUnitDefine(NetReadStream& stream) {
    // The code that WriteBattleUnitDefine puts first must already have been read from the stream.
    // An ID without a record makes Initialize return false.
    return Initialize(0, theAtt.Find<BattleNpcAttribute>(uint32_t(stream.ReadUInt64())));
}

} // namespace Hollowmere
