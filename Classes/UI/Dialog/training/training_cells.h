#pragma once

#include "Classes/UI/Controller/list_cell.h"
#include "Classes/UI/GameControls/Forward.h"
#include "Classes/UI/GameControls/picture_request.h"

namespace pane {
class Sprite;
}

namespace Hollowmere {

class CTTFLabel;

/** An option of a ceremony; the selected one has a frame. Its tag is its row in the table. */
class TrainingCell : public ListCell {
public:
    void setChosen(bool chosen) override;

protected:
    static const LayoutNeeds kParts;

private:
    pane::Weak<pane::Node> mark_;
};

/** The quality of the training. */
class BuddyTrainExpRateCtl : public TrainingCell {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    void setData(unsigned percent, unsigned row);

private:
    pane::Weak<pane::Sprite> icon_;
    pane::Weak<CTTFLabel> rate_;
    PictureRequest picture_;
};

/** The duration of the training. */
class BuddyTrainTimeCtl : public TrainingCell {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    void setTime(unsigned seconds);
    /** Above 0: paper money; below 0: ingots. */
    void setPrice(int64_t price);

private:
    pane::Weak<CTTFLabel> hours_;
    pane::Weak<IconValueCtl> price_;
};

} // namespace Hollowmere
