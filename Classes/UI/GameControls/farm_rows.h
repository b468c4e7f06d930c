#pragma once

#include "Classes/UI/Controller/list_cell.h"
#include "Classes/UI/GameControls/icon_picture.h"
#include "Classes/UI/GameControls/layout_format.h"
#include "Classes/UI/GameControls/picture_request.h"

namespace pane {
class MenuItem;
class Sprite;
} // namespace pane

namespace Hollowmere {

class CTTFLabel;
class TimeCountCtl;

/** A field of the farm; a click calls its listener. */
class CFarmlandUnitCtl : public ListCell {
public:
    static const LayoutNeeds kNeeds;
    static constexpr unsigned kRipe = unsigned(-1);

    CFarmlandUnitCtl();
    const LayoutNeeds* needs() const override { return &kNeeds; }
    void setPlant(const char* picture);
    /** The picture of the field while it is not open. */
    void setWild(const char* picture);
    void setOpend(bool open);
    /** Marks the field that can be bought next. */
    void setExpandAvailable(bool available);
    void setExpandPrice(int ingots);
    /** The remaining time of growth; 0 for an empty field. */
    void setLastSecs(unsigned seconds);

private:
    pane::Weak<Node> open_, growing_, canExpand_, locked_;
    pane::Weak<CTTFLabel> price_;
    LayoutFormat priceFormat_;
    pane::Weak<TimeCountCtl> timeLeft_;
    pane::Weak<pane::MenuItem> button_;
    pane::Weak<pane::Sprite> closed_, plant_;
    PictureRequest picture_;
};

/** A seed or a trap: its picture, its name, its yield and its price, in paper money or ingots. The
 *  tag of the button is the index of the choice. */
class FarmChoiceCtl : public ListCell {
protected:
    static const LayoutNeeds kParts; // parts of all choices
    void show(unsigned index, pane::Rgb color, const char* name, unsigned count, bool inIngots,
              unsigned price);
    /** The picture of that kind for the choice. */
    void showPicture(NumberedPicture kind, unsigned index);

private:
    pane::Weak<pane::Sprite> goods_;
    PictureRequest picture_;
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
};

class CFarmPlantVegtableCtl : public CFarmPlantRiceCtl {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
};

} // namespace Hollowmere
