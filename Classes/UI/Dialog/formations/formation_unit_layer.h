#pragma once

#include "Classes/UI/Controller/common_layer.h"
#include "Classes/UI/GameControls/picture_request.h"
#include "Classes/att/Forward.h"
#include "Classes/subject/Forward.h"
#include "Classes/unit/Forward.h"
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

/** One formation: its ten slots, who stands in them, and what each of them adds. */
class FormationUnitLayer : public CommonLayer {
public:
    static const LayoutNeeds kNeeds;
    static constexpr int kNone = -1;
    enum Arrows { kLeftArrow = 0, kBothArrows = 1, kRightArrow = 2, kNoArrow = 4 };

    /** The player wants to put somebody there. */
    PYX::MultDelegate<void(int slot, int page)> m_SlotChoosed;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    bool initAfterCreate() override;
    /** Its place among the formations that the hero has learned. Once only. */
    virtual bool setFormationUnitIndex(int index);
    /** The record alone, without anybody in it. */
    virtual bool setAttID(uint32_t id);
    /** Where further pages are. */
    void setSpriteTip(int arrows);

    std::shared_ptr<QVEquipableUnit> unitIn(int slot) const;
    bool holds(const QVEquipableUnit& unit) const;
    /** The place at a point of the screen; kNone where nobody can stand. */
    int slotAt(pane::Vec2 point) const;
    /** Asks the server to put the unit there. */
    void place(int slot, int unitIndex) const;
    /** The same for him to leave. The hero stays. */
    void takeOut(int slot);
    /** The slot that waits for the next click; kNone for no longer. */
    void choose(int slot);
    /** Shows where the next buddy goes. */
    void mark(int slot);
    int marked() const { return marked_; }

    /** A line for each statistic that the place changes; false without any. */
    static bool getBattleDataString(const BattleData& data, pyx_singlebyte::XString& text);

private:
    void btnChooseCallBack(pane::Object*);
    void btnFormationDescCallBack(pane::Object*);
    void updateBuddyPlace(int slot);
    void OnBuddyClicked(int slot, unsigned event);
    void OnFormationChanged(FormationEvent event, int id, int slot);
    FormationPlace* cell(int slot) const;
    std::shared_ptr<QVFormationUnit> formation() const;
    void showWhetherItFights();
    void celebrate();

    uint32_t id_ = 0; // of the record
    int index_ = kNone;
    int chosen_ = kNone, marked_ = kNone;
    PictureRequest arriving_;
    pane::Weak<pane::Sprite> picture_, fights_, leftArrow_, rightArrow_;
    pane::Weak<pane::MenuItem> use_;
    pane::Weak<CommonGrid> slots_, bonuses_;
    std::vector<PYX::Subscription> subscriptions_;
};

} // namespace Hollowmere
