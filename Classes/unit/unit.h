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

/** Somebody or something on a map: a configuration record, a figure, a mover and the label above
 * its head. The map owns its units; a unit knows its map only while it stands on it.
 *
 * The label's parts are children of the head node, found by tag. State icons, effects and
 * indicators are kept here because the figure is taken down and rebuilt whenever the map is
 * covered. */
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
    };
    /** Where a named effect follows the figure. */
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
    /** Null before it was initialised and after its end. */
    Attributes* get_Attribute() const { return attribute_.get(); }
    XString get_Name() const;
    virtual XString GetGuildName() { return {}; }

    void update(float seconds) override;
    /** The player taps it. `self` shares this very unit. */
    virtual void OnSelect(const std::shared_ptr<QVUnit>& self) {}

    // On the map
    SceneWithRole* get_Scene() const { return scene_; }
    void set_Scene(SceneWithRole* scene) { scene_ = scene; }
    ActionShape* GetActionShape() const { return shape_.get(); }
    /** Drops the label of the old figure; SetNameLabel makes that of the new one. */
    void SetActionShape(ActionShape* shape);
    /** Takes everything of it off the map. It can be shown again later. */
    void ClearShow();
    UnitMove& get_Move() { return move_; }

    // The label above the head
    pane::Node* get_HeadNode() const { return head_; }
    void SetNameLabel(bool showBlood);
    /** To the left (-1) or to the right (1), out of the way of an opponent's. */
    void LeanLabel(int side);
    /** Above its usual place. */
    void set_LabelLift(float lift);
    float get_LabelLift() const { return labelLift_; }
    /** Of the name, the icon beside it and the blood bar, as if the label was not lifted, in the
     *  figure's layer. */
    pane::Rect get_LabelBox() const;
    void ClearNameLabel();
    void SetNameColor(uint32_t rgb);
    void RefreshGuildColor();
    void SetAttackLimit(unsigned limit, unsigned count);
    void AddLableBlood();
    void RefreshBlood(int current, int maximum);
    /** Remembered for labels that are made later. */
    void RefreshBlood(float ratio);
    pane::Vec2 GetNamePos() const;
    /** The mark that goes with a VIP level; shown by the next SetNameLabel. */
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
    /** Or null. */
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

    // The label comes and goes with the sprite of the figure, so it is made when needed.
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
    pane::Own<pane::Node> head_; // always there
    uint32_t nameColor_ = 0;     // 0 keeps the label's own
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

/** The unit as what it is, or empty. */
template <class Kind, class Unit>
std::shared_ptr<Kind> unit_cast(const std::shared_ptr<Unit>& unit) {
    return std::dynamic_pointer_cast<Kind>(unit);
}

} // namespace Hollowmere
