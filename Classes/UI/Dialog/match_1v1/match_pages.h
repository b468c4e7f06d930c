#pragma once

#include "Classes/UI/Controller/long_text_layer.h"
#include "Classes/UI/Dialog/match_1v1/match_layer.h"
#include "Classes/UI/GameControls/picture_request.h"

namespace pane {
class Sprite;
}

namespace Hollowmere {

class CommonPageScroll;

/** The two entrants of a match; one of them can be backed. */
class MatchSupportLayer : public CommonLayer, public MatchPage {
public:
    static const LayoutNeeds kSupport;

    void setVisible(bool visible) override;

protected:
    /** Controls with higher tags than `lastTagOfFirst` belong to the second side. */
    explicit MatchSupportLayer(int lastTagOfFirst) : lastTagOfFirst_(lastTagOfFirst) {}
    virtual std::shared_ptr<QVMatchSubject> subject() const = 0;

    pane::Weak<pane::Node> mark1_, mark2_;

private:
    void btnSelect(pane::Object* side);
    void btnSupport(pane::Object*);
    void btnClose(pane::Object*) { setVisible(false); }
    void choose(bool second);

    const int lastTagOfFirst_;
};

class Match1v1_SupportLayer : public MatchSupportLayer {
public:
    static const LayoutNeeds kNeeds;

    Match1v1_SupportLayer() : MatchSupportLayer(11) {}
    const LayoutNeeds* needs() const override { return &kNeeds; }
    void SetData(const QVMatchSubject& match) override;

private:
    std::shared_ptr<QVMatchSubject> subject() const override;

    struct Side {
        pane::Weak<pane::Sprite> figure;
        PictureRequest& picture;
        pane::Weak<CTTFLabel> name, points;
    };
    static void show(const Side& side, const QVMatchSubject::Unit& unit);

    pane::Weak<pane::Sprite> figure1_, figure2_;
    PictureRequest picture1_, picture2_;
    pane::Weak<CTTFLabel> name1_, name2_, points1_, points2_;
};

/** Fights that can be replayed. */
class MatchFightsLayer : public CommonLayer, public MatchPage {
public:
    static const LayoutNeeds kFights;

protected:
    /** The side with the name `own` always stands at the left. */
    void showFights(const std::vector<FightRecordEntry>& fights, const char* own = "");

private:
    void btnRecord(pane::Object* button);
    void btnClose(pane::Object*) { setVisible(false); }

    pane::Weak<CommonPageScroll> list_;
    pane::Weak<pane::Sprite> view_; // behind the list
};

/** The fights of one match, below its two entrants. */
class MatchLookLayer : public MatchFightsLayer {
public:
    static const LayoutNeeds kLook;

    void SetData(const QVMatchSubject& match) override;

protected:
    virtual void showSide(pane::Sprite* picture, CTTFLabel* name, const QVMatchUnit& unit) = 0;

private:
    std::array<pane::Weak<pane::Sprite>, 2> pictures_;
    std::array<pane::Weak<CTTFLabel>, 2> names_;
};

class Match1v1_LookLayer : public MatchLookLayer {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }

private:
    void showSide(pane::Sprite* picture, CTTFLabel* name, const QVMatchUnit& unit) override;
};

/** The hero's own fights. */
class Match1v1_SelfFightLayer : public MatchFightsLayer {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    void SetData(const QVMatchSubject& match) override;
};

/** The rules, with the amounts that hold now. */
class MatchRuleLayer : public LongTextLayer {
public:
    static const LayoutNeeds kRules;

    bool initAfterCreate() override;

private:
    pane::Weak<CTTFLabel> championPrize_;
};

class Match1v1_RuleLayer : public MatchRuleLayer {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
};

} // namespace Hollowmere
