#pragma once

#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/UI/GameControls/player_menu_layer.h"
#include "Classes/subject/match_subject.h"

namespace pane {
class Sprite;
}

namespace Hollowmere {

class CMenuTTFLabel;
class CProgressTimer;
class CTTFLabel;
class CommonGrid;

/** A page of a tournament's dialog that shows data of the hero's subject. */
class MatchPage {
public:
    virtual ~MatchPage() = default;
    virtual void SetData(const QVMatchSubject& match) = 0;
};

/** Base of the dialogs of both tournaments: the bracket of the best sixteen, the state of the
 *  event, and the pages above it. The derived dialog knows the kind of entrants. */
class MatchLayer : public PlayerMenuLayer {
public:
    static const LayoutNeeds kMatch;

    bool initAfterCreate() override;
    void btnQuestionCallback(pane::Object*) override { openPage(kRules); }
    void setVisible(bool visible) override;
    virtual void OnMatchEventChanged(QVMatchSubject* match, int event);

protected:
    /** Pages are created on first use, and kept. */
    enum Page { kSupport, kLook, kOwnFights, kOwnBackings, kRules, kMembers, kPages };

    // Implemented by the derived dialog
    virtual std::shared_ptr<QVMatchSubject> subject() const = 0;
    virtual CommonLayer* makePage(Page page) = 0;
    template <class Layer>
    CommonLayer* make() {
        return makeFromLayout<Layer>(this);
    }
    virtual const char* cellTemplate() const = 0;
    virtual XString nameOf(const QVMatchUnit& unit) const = 0;
    /** Only guilds show their server. */
    virtual XString serverOf(const QVMatchUnit&) const { return {}; }
    /** Whether the entrant is the hero, or his guild. */
    virtual bool isOwn(const QVMatchUnit& unit) const = 0;
    virtual void showChampion(const QVMatchUnit* champion) = 0;
    /** Shows the face or the sign of an entrant; grey when it has lost. */
    virtual void showEntrant(pane::Sprite* picture, const QVMatchUnit& unit, bool present) = 0;
    /** Whether entrants can be backed now, in the knockout of that step. */
    virtual bool isSupportTime(const QVMatchSubject& match, uint32_t step) const;
    /** Called when a cell of the bracket was pressed. */
    virtual void btnMember(pane::Object* cell) = 0;
    virtual const char* levelRefusal() const = 0;
    /** "You", or "your guild". */
    virtual const char* ownTitle() const = 0;
    /** Why there are no own fights: never, or not yet. */
    virtual XString notEntered() const;
    virtual XString noFightsYet() const;

    CommonLayer* openPage(Page page);
    /** Null until the page is first opened. */
    CommonLayer* page(Page page) const { return pages_[page].get(); }
    void HideOtherLayer();
    /** The index of a cell's entrant in the first round. */
    int unitOf(const pane::Node& cell) const;

    pane::Weak<CTTFLabel> champion_;

private:
    using Buttons = pane::Weak<CMenuTTFLabel>;
    using Lines = pane::Weak<pane::Node>;

    std::array<pane::Node*, 4> menuButtons() const override { return {}; }
    std::array<CommonGrid*, 2> cardGrids() const override;

    void btnRule(pane::Object*);
    void btnLook(pane::Object* button);
    void btnSupport(pane::Object*);
    void btnSelfFight(pane::Object*);
    void btnSelfSupport(pane::Object*);
    void btnEnter(pane::Object*);

    void _flushStatus(const QVMatchSubject& match);
    void _flushGold(const QVMatchSubject& match);
    void _flushTeames(const QVMatchSubject& match);
    void _flushRise(const QVMatchSubject& match);
    /** How far the hero, or his guild, has come. */
    void showFate(const QVMatchSubject& match);
    void showWinners(const QVMatchSubject& match);
    void _flushWatch(const QVMatchSubject& match);
    void _flushRecord(const QVMatchSubject& match);
    void _flushAnteUp(const QVMatchSubject& match);
    void flushPage(Page page, const QVMatchSubject& match);
    template <size_t units, size_t matches>
    void flushKnockout(const QVMatchSubject& match, size_t round,
                       const std::array<Lines, units>& lines,
                       const std::array<Buttons, matches>& buttons);

    std::array<pane::Weak<CommonGrid>, 2> units_;
    // For each round: a button for each match, and a line for each winner.
    std::array<Buttons, 8> look1_;
    std::array<Buttons, 4> look2_;
    std::array<Buttons, 2> look3_;
    std::array<Buttons, 1> look4_;
    std::array<Lines, 16> rise1_;
    std::array<Lines, 8> rise2_;
    std::array<Lines, 4> rise3_;
    std::array<Lines, 2> rise4_;
    /** The winners of the first three rounds, who stand where their lines meet. */
    std::array<pane::Weak<pane::Sprite>, 14> winners_;
    /** Hours and prizes, which stand in the place of the bracket until the best sixteen are
     *  known. */
    pane::Weak<pane::Node> beforeDraw_;
    pane::Weak<pane::Node> bracket_;
    pane::Weak<pane::Node> prize_; // until there is a champion
    pane::Weak<CMenuTTFLabel> enter_;
    pane::Weak<CProgressTimer> gold_;
    pane::Weak<CTTFLabel> step_, hint_, fate_;
    std::array<pane::Weak<CTTFLabel>, MatchRules::kKnockouts> thresholds_;
    std::array<pane::Weak<CTTFLabel>, MatchRules::kKnockouts + 1> prizes_;
    std::array<pane::Weak<CommonLayer>, kPages> pages_;
    PYX::Subscription subscription_;
};

} // namespace Hollowmere
