#pragma once

#include "Classes/UI/Controller/list_cell.h"
#include "Classes/UI/GameControls/picture_request.h"
#include "framework/xstring.h"

namespace Hollowmere {

class CommonSprite;
class CTTFLabel;
struct MissionAttribute;
struct PopulaceAttribute;

class MissionListUnitDelegate {
public:
    virtual void onMissionListUnitClicked(unsigned mission) = 0;

protected:
    ~MissionListUnitDelegate() = default;
};

class MissionTrackListUnitDelegate {
public:
    virtual void onMissionTrackUnitClicked(unsigned mission) = 0;

protected:
    ~MissionTrackListUnitDelegate() = default;
};

/** The mission's name, with a mark for the main line. */
pyx_singlebyte::XString MissionTitle(const MissionAttribute& record);

/** The character whom the mission's next step leads to, or the monster to defeat. May be null. */
const PopulaceAttribute* NextToMeet(const MissionAttribute& record);

/** The colours of a mission's text, by its state. */
struct MissionColors {
    pane::Rgb underway{255, 255, 20};
    pane::Rgb complete{20, 255, 20};
    pane::Rgb tooEarly{255, 20, 20};
};

/** An accepted mission, with a button to abandon it. */
class MissionListUnit : public ListCell {
public:
    static const LayoutNeeds kNeeds;

    MissionListUnit();
    const LayoutNeeds* needs() const override { return &kNeeds; }
    void setColors(const MissionColors& colors) { colors_ = colors; }
    /** Returns false, and changes nothing, for a mission that the hero does not have. */
    bool initWithMissionAttId(unsigned mission);
    unsigned mission() const { return mission_; }
    /** The delegate must outlive this row. */
    void setDelegate(MissionListUnitDelegate* delegate) { delegate_ = delegate; }
    unsigned qkOnNativeTouchEvent(pane::Vec2 point, unsigned event, pane::Touch* touch) override;

private:
    void btnGiveupCallback(pane::Object*);

    MissionColors colors_;
    unsigned mission_ = 0;
    MissionListUnitDelegate* delegate_ = nullptr;
    pane::Weak<CTTFLabel> title_;
    pane::Weak<Node> underway_, complete_;
};

/** A mission in the tracker, with its next step and whom the player meets there. The height follows
 *  the text. The main mission stands out and names its rewards. */
class MissionTrackListUnit : public ListCell {
public:
    static const LayoutNeeds kNeeds;

    MissionTrackListUnit();
    const LayoutNeeds* needs() const override { return &kNeeds; }
    void setColors(const MissionColors& colors) { colors_ = colors; }
    /** Called when its labels exist. */
    void onAfterChildPrepared();
    /** An invalid ID hides the row; returns false without a hero. */
    bool initWithMissionAttId(int mission);
    /** Adds a line with what the present mission brings. */
    void showRewards();
    int mission() const { return mission_; }
    /** The delegate must outlive this row. */
    void setDelegate(MissionTrackListUnitDelegate* delegate) { delegate_ = delegate; }
    unsigned qkOnNativeTouchEvent(pane::Vec2 point, unsigned event, pane::Touch* touch) override;

private:
    void show(const MissionAttribute& record, const char* text, pane::Rgb color);
    void grow(float height);

    MissionColors colors_;
    int mission_ = -1;
    MissionTrackListUnitDelegate* delegate_ = nullptr;
    float lineSpacing_ = 0;
    pane::Weak<CTTFLabel> title_, text_, experience_, money_;
    pane::Weak<CommonSprite> face_;
    pane::Weak<Node> ground_, rewards_;
    PictureRequest facePicture_;
};

} // namespace Hollowmere
