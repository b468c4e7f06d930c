#pragma once

#include "Classes/UI/Controller/list_cell.h"
#include "Classes/UI/GameControls/layout_format.h"
#include "Classes/UI/GameControls/picture_request.h"

namespace pane {
class MenuItem;
class Sprite;
} // namespace pane

namespace Hollowmere {

class CTTFLabel;
class TimeCountCtl;

/** One field of the farm; a click tells its listener. */
class CFarmlandUnitCtl : public ListCell {
public:
    static const LayoutNeeds kNeeds;
    static constexpr unsigned kRipe = unsigned(-1);

    CFarmlandUnitCtl();
    const LayoutNeeds* needs() const override { return &kNeeds; }
    /** The picture of what grows. */
    void setPlant(const char* picture);
    void setOpend(bool open);
    /** It is the next one that could be bought. */
    void setExpandAvailable(bool available);
    /** How long it still grows; 0 when nothing does. */
    void setLastSecs(unsigned seconds);

private:
    pane::Weak<Node> open_, closed_, growing_, canExpand_;
    pane::Weak<TimeCountCtl> timeLeft_;
    pane::Weak<pane::MenuItem> button_;
    pane::Weak<pane::Sprite> plant_;
    PictureRequest picture_;
};

/** What can be grown or hunted: its name, what it yields and its price, in paper money or in
 *  ingots. The button has the tag of the choice. */
class FarmChoiceCtl : public ListCell {
protected:
    static const LayoutNeeds kParts; // what all choices have
    void show(unsigned index, pane::Rgb color, const char* name, unsigned count, bool inIngots,
              unsigned price);
    /** Eight plants share four colours. */
    void showPlant(unsigned index, const char* name, unsigned count, bool inIngots, unsigned price);

private:
    pane::Weak<CTTFLabel> name_, count_, paperPrice_, ingotPrice_;
    pane::Weak<pane::MenuItem> button_;
    LayoutFormat countFormat_;
};

class CFarmHuntCtl : public FarmChoiceCtl {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    void setData(unsigned index, const char* name, unsigned count, unsigned seconds, bool inIngots,
                 unsigned price);

private:
    pane::Weak<CTTFLabel> hours_;
    LayoutFormat hoursFormat_;
};

class CFarmPlantRiceCtl : public FarmChoiceCtl {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    void setData(unsigned index, const char* name, unsigned count, bool inIngots, unsigned price);

protected:
    static const LayoutNeeds kPlantParts;

private:
    pane::Weak<pane::Sprite> crop_;
    PictureRequest picture_;
};

class CFarmPlantVegtableCtl : public CFarmPlantRiceCtl {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
};

} // namespace Hollowmere
