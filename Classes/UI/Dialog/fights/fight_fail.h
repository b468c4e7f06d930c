#pragma once

#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/common_layer.h"
#include "Classes/rules/features.h"
#include "Classes/unit/Forward.h"
#include "engine/sprite.h"
#include "framework/xstring.h"

#include <memory>
#include <utility>
#include <vector>

namespace Hollowmere {

class CommonGrid;
class CProgressTimer;

/** Advice after a lost fight: ways to become stronger, each with a button that opens its dialog,
 *  and the recommended power. */
class FightFail : public CommonLayer {
public:
    static const LayoutNeeds kNeeds;
    using Units = std::vector<std::shared_ptr<QVEquipableUnit>>;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    bool initAfterCreate() override;
    void keyBack() override { btnCallback(nullptr); }

    void SetTip(const char* text);
    /** For a foe whose skill asks for a preparation: the team's mistake, and the way to mend it. It
     *  is told to a team that was nearly strong enough. Empty if the team was prepared. `needy` are
     *  those whom it tells to dress better. Call it before the level is set. */
    void SetMistake(Feature way, const pyx_singlebyte::XString& text, Units needy);
    /** Also compares it with the hero's power; 0 shows nothing. */
    void SetRecommendFightPower(unsigned power);
    /** The same with the power of the player who has won. */
    void SetOpponentPower(unsigned power);
    /** Names the cause if the other side had more fighters, and offers the way to more. */
    void SetFighters(int own, int others);
    /** Only shows a text when the monsters were too strong for the hero. Also tells why the fight
     *  was lost, so call it last; 0 is an unknown level. */
    void SetMonsterLv(unsigned level);
    /** After a fight beside other players: names those who are missing, and leads back to them. */
    void SetAllies(int fighters);

private:
    void btnCallback(pane::Object*);
    /** Lists the ways to become stronger, with the best one first. */
    void offerWays(Feature best);
    void comparePowers(bool compare);
    void compareWith(unsigned power, const pyx_singlebyte::XString& text);
    void spreadPile();
    bool lostByMistake() const;
    void tellReason();
    /** Says the text, and offers the way that it means. */
    void advise(const pyx_singlebyte::XString& text, Feature way);

    int ownPower_ = 0, recommendedPower_ = 0, monsterLevel_ = 0; // 0: not known
    pyx_singlebyte::XString mistake_;
    Feature mending_{}; // of the mistake
    Units needy_;
    bool isSpecial_ = false;       // the foe asks for a preparation
    bool hasAllies_ = false;       // other players have fought beside the hero
    float room_ = 0;               // height for the pile
    pane::Vec2 besideRecommended_; // place of the own power
    pane::Weak<pane::Node> speech_, pile_, powers_;
    pane::Weak<CommonGrid> best_, open_, short_, closed_;
    pane::Weak<CTTFLabel> power_, recommended_, monsters_, tip_, reason_;
    pane::Weak<pane::Node> comparison_;
    pane::Weak<CProgressTimer> share_;
};

/** One of the ways to become stronger. A tap opens its dialog. */
class FightFailUnit : public CommonLayer {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    virtual void show(int index);
    /** Replaces the usual text below the title. */
    void explain(const pyx_singlebyte::XString& text);
    /** The forge opens at the clothes of one of them, if they can become better. */
    void dress(FightFail::Units needy) { needy_ = std::move(needy); }
    unsigned qkOnNativeTouchEvent(pane::Vec2 point, unsigned event, pane::Touch* touch) override;

protected:
    int index_ = 0;
    FightFail::Units needy_;
    pane::Weak<pane::Sprite> picture_;
    pane::Weak<CTTFLabel> title_, text_;
};

/** One of many ways beside the best one: only its picture and name. */
class FightFailShort : public FightFailUnit {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
};

/** A way that is still closed. A tap tells why. */
class FightFailClosed : public FightFailUnit {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    void show(int index) override;

private:
    pane::Weak<CTTFLabel> opening_;
};

/** Null when its layout can't be loaded. */
FightFail* createFightFailLayer(pane::Node* parent);

} // namespace Hollowmere
