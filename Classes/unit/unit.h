#pragma once

#include "Classes/att/attributes.h"
#include "Classes/map/Forward.h"
#include "Classes/unit/node.h"
#include "Classes/unit/unit_move.h"
#include "engine/node.h"

#include <map>
#include <string>
#include <vector>

namespace Hollowmere {

enum QVUnitClassify : int32_t {
    Unit_Plain = 0,
    Unit_Populace = 1,
    Unit_Battle = 2,
    Unit_BattleNpc = 3,
    Unit_Buddy = 4,
    Unit_Hero = 5,
    Unit_Player = 6,
};

/** A character or thing on a map: a configuration record, a figure, a mover and the label above its
 *  head.
 *
 *  The map owns its units; a unit refers to its map only while it is on it. The parts of the label
 *  are children of the head node, found by tag. State icons, effects and indicators are stored
 *  here, because the figure is removed and created again whenever the map is covered. */
class QVUnit : public QVNode {
public:
    enum HeadTag {
        kNameLabel = 1000,
        kGuildLabel,
        kBloodBar,
        kProfessionIcon,
        kVipIcon,
        kTopVipIcon,
        kAttackLimitLabel,
        kNameShade = 1020,
    };
    /** The point of the figure that an effect follows. */
    enum EffectPlace { kAtFoot = 0, kAtHit = 1, kAtHead = 2 };
    struct Effect {
        REF<ImageShape> shape;
        int place;
    };

    explicit QVUnit(QVUnitClassify kind = Unit_Plain);
    ~QVUnit() override;

    QVUnitClassify get_Classify() const { return kind_; }
    uint32_t get_UnitId() const { return unitId_; }
    void set_UnitId(uint32_t id) { unitId_ = id; }
    int32_t get_Flags() const { return flags_; }
    void set_Flags(int32_t flags) { flags_ = flags; }
    /** Null before Initialize and after the unit's end. */
    Attributes* get_Attribute() const { return attribute_.get(); }
    XString get_Name() const;
    virtual XString GetGuildName() { return {}; }

    void update(float seconds) override;
    /** Called when the player taps the unit. `self` is a shared pointer to this unit. */
    virtual void OnSelect(const std::shared_ptr<QVUnit>& self) {}

    // On the map
    SceneWithRole* get_Scene() const { return scene_; }
    void set_Scene(SceneWithRole* scene) { scene_ = scene; }
    ActionShape* GetActionShape() const { return shape_.get(); }
    /** Removes the label of the old figure; SetNameLabel creates that of the new one. */
    void SetActionShape(ActionShape* shape);
    /** Removes everything of the unit from the map. It can be shown again later. */
    void ClearShow();
    UnitMove& get_Move() { return move_; }

    // The label above the head
    pane::Node* get_HeadNode() const { return head_; }
    void SetNameLabel(bool showBlood);
    /** Moves the label to the left (-1) or right (1), away from that of an opponent. */
    void LeanLabel(int side);
    /** Raises the label above its usual place. */
    void set_LabelLift(float lift);
    float get_LabelLift() const { return labelLift_; }
    /** The area of the name, its icon and the blood bar without the lift, in the layer of the
     *  figure. */
    pane::Rect get_LabelBox() const;
    void ClearNameLabel();
    void SetNameColor(uint32_t rgb);
    void RefreshGuildColor();
    void SetAttackLimit(unsigned limit, unsigned count);
    void AddLableBlood();
    void RefreshBlood(int current, int maximum);
    /** The value is kept for labels that are created later. */
    void RefreshBlood(float ratio);
    pane::Vec2 GetNamePos() const;
    /** The mark of a VIP level; shown by the next SetNameLabel. */
    void set_VipMark(int level);
    bool get_ShowsBlood() const { return showsBlood_; }

    // State icons in a row
    void AddBuffer(int state);
    bool DelBuffer(int state);

    // Effects that follow the figure, by name
    ImageShape* AddEffect(const char* name, const char* file, int place);
    void DelEffect(const char* name);
    void ClearAllEffect();
    const std::map<std::string, Effect>& get_Effects() const { return effects_; }

    // Marks above the name, by number
    ImageShape* AddIndicatorEffect(int id, const char* file, int z);
    void DelIndicatorEffect(int id);
    /** Null when there is none. */
    ImageShape* FindIndicatorEffect(int id) const;
    void ReloadIndicatorEffect();

protected:
    void OnFinalDestroy() override;

    REF<Attributes> attribute_;

private:
    struct StateIcon {
        int state;
        pane::Own<pane::Node> icon;
    };
    struct Indicator {
        REF<ImageShape> shape;
        int z;
    };

    // Creates the label if necessary; it is removed together with the figure's sprite.
    bool makeLabel();
    void stackLabel();
    float asideOfOpponent(const pane::Node& name) const;
    void showMark(int tag, const char* key, pane::Vec2 anchor);
    void addProfessionIcon();
    void refreshGuildColors();
    void showBlood(float percentage);
    void SortBuffer();

    const QVUnitClassify kind_;
    int32_t flags_ = 0;
    uint32_t unitId_ = 0;
    SceneWithRole* scene_ = nullptr;
    REF<ActionShape> shape_;
    pane::Own<pane::Node> head_; // never null
    uint32_t nameColor_ = 0;     // 0: the label's own colour
    int vipMark_ = 0;
    bool showsBlood_ = false;
    int leansTo_ = 0;
    float labelLift_ = 0;
    bool bloodKnown_ = false;
    float bloodRatio_ = 1;
    std::vector<StateIcon> stateIcons_;
    UnitMove move_;
    std::map<std::string, Effect> effects_;
    std::map<int, Indicator> indicators_;
};

/** Casts the unit to another class; empty when it is of a different one. */
template <class Kind, class Unit>
std::shared_ptr<Kind> unit_cast(const std::shared_ptr<Unit>& unit) {
    return std::dynamic_pointer_cast<Kind>(unit);
}

} // namespace Hollowmere
