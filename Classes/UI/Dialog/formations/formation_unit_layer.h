#pragma once

#include "Classes/UI/Controller/common_layer.h"
#include "Classes/UI/GameControls/picture_request.h"
#include "Classes/att/Forward.h"
#include "Classes/subject/Forward.h"
#include "Classes/unit/hero_values.h"
#include "engine/sprite.h"
#include "framework/delegate.h"
#include "framework/xstring.h"

#include <memory>
#include <vector>

namespace pane {
class MenuItem;
}

namespace Hollowmere {

class CommonGrid;
class FormationPlace;

/** A formation: its ten slots, the units in them, and the bonus of each slot. */
class FormationUnitLayer : public CommonLayer {
public:
    static const LayoutNeeds kNeeds;
    static constexpr int kNone = -1;
    enum Arrows { kLeftArrow = 0, kBothArrows = 1, kRightArrow = 2, kNoArrow = 4 };

    /** The player has selected a slot for a unit. */
    PYX::MultDelegate<void(int slot, int page)> m_SlotChoosed;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    bool initAfterCreate() override;
    /** The index among the formations that the hero has learned. Call it only once. */
    virtual bool setFormationUnitIndex(int index);
    /** Shows a formation by its record only, without units. */
    virtual bool setAttID(uint32_t id);
    /** Shows arrows towards further pages. */
    void setSpriteTip(int arrows);

    std::shared_ptr<QVEquipableUnit> unitIn(int slot) const;
    /** kNone for a unit that stands in none. */
    int slotOf(const QVEquipableUnit& unit) const;
    /** The slot at a point of the screen; kNone for a slot that can't be used. */
    int slotAt(pane::Vec2 point) const;
    /** The same, or an empty slot beside the point. */
    int slotNear(pane::Vec2 point) const;
    /** A tap on the slot, or on its unit elsewhere in the dialog. */
    void OnBuddyClicked(int slot, unsigned event);
    /** Asks the server to place the unit in the slot. */
    void place(int slot, int unitIndex) const;
    /** Asks the server to remove the unit. The hero can't be removed. */
    void takeOut(int slot);
    /** The slot that waits for the next click; kNone ends the waiting. */
    void choose(int slot);
    /** Shows where the next buddy goes. */
    void mark(int slot);
    int marked() const { return marked_; }
    /** Shows in whose slots (bit n: slot n) a foe's skill would hit several. */
    void threaten(uint32_t slots);
    std::shared_ptr<QVFormationUnit> formation() const;

    /** Writes a line for each statistic that the slot changes; false when there is none. */
    static bool getBattleDataString(const BattleData& data, pyx_singlebyte::XString& text);

private:
    void btnChooseCallBack(pane::Object*);
    void btnFormationDescCallBack(pane::Object*);
    void updateBuddyPlace(int slot);
    void OnFormationChanged(FormationEvent event, int id, int slot);
    void OnSingleValueChanged(SingleValueClassify kind, int value, int change, ValueChangedEvent);
    FormationPlace* cell(int slot) const;
    void showWhetherItFights();
    void showBonus(int slot);
    void celebrate();

    uint32_t id_ = 0; // ID of the record
    int index_ = kNone;
    int chosen_ = kNone, marked_ = kNone;
    int joined_ = kNone; // the slot whose unit has joined since the last change of the power
    PictureRequest arriving_;
    pane::Weak<pane::Sprite> picture_, fights_, leftArrow_, rightArrow_;
    pane::Weak<pane::MenuItem> use_;
    pane::Weak<CommonGrid> slots_, bonuses_;
    std::vector<PYX::Subscription> subscriptions_;
};

} // namespace Hollowmere
