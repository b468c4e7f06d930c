#pragma once

#include "Classes/UI/Controller/list_cell.h"
#include "framework/xstring.h"

namespace Hollowmere {

class CTTFLabel;
struct MissionAttribute;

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

/** Its name, and whether it belongs to the main line. */
pyx_singlebyte::XString MissionTitle(const MissionAttribute& record);

/** The colours of a mission's text, by how far the hero is with it. */
struct MissionColors {
    pane::Rgb underway{255, 255, 20};
    pane::Rgb complete{20, 255, 20};
    pane::Rgb tooEarly{255, 20, 20};
};

/** A mission that the hero has accepted. It can be given up. */
class MissionListUnit : public ListCell {
public:
    static const LayoutNeeds kNeeds;

    MissionListUnit();
    const LayoutNeeds* needs() const override { return &kNeeds; }
    void setColors(const MissionColors& colors) { colors_ = colors; }
    /** False, and nothing changes, for one that the hero does not have. */
    bool initWithMissionAttId(unsigned mission);
    unsigned mission() const { return mission_; }
    /** Must live as long as this row. */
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

/** A mission of the tracker, which also tells where to go next. As high as its text. */
class MissionTrackListUnit : public ListCell {
public:
    static const LayoutNeeds kNeeds;

    MissionTrackListUnit();
    const LayoutNeeds* needs() const override { return &kNeeds; }
    void setColors(const MissionColors& colors) { colors_ = colors; }
    /** Its labels are in their places. */
    void onAfterChildPrepared();
    /** One that does not exist hides the row; false without a hero. */
    bool initWithMissionAttId(int mission);
    int mission() const { return mission_; }
    /** Must live as long as this row. */
    void setDelegate(MissionTrackListUnitDelegate* delegate) { delegate_ = delegate; }
    unsigned qkOnNativeTouchEvent(pane::Vec2 point, unsigned event, pane::Touch* touch) override;

private:
    void show(const MissionAttribute& record, const char* text, pane::Rgb color);

    MissionColors colors_;
    int mission_ = -1;
    MissionTrackListUnitDelegate* delegate_ = nullptr;
    float lineSpacing_ = 0;
    pane::Weak<CTTFLabel> title_, text_;
};

} // namespace Hollowmere
