#pragma once

#include "Classes/UI/GameControls/player_menu_layer.h"
#include "Classes/netpkt/Forward.h"

#include <functional>

namespace Hollowmere {

class CMenuTTFLabel;
class CProgressTimer;
class CTTFLabel;
class CommonGrid;
class CommonPageScroll;
class IconValueCtl;
class RobSoulUnit;
class TimeCountCtl;
struct AskNoMore;

/** Soul robbing: the hero's opponents in this round, and the news. The server sends all data while
 *  the dialog is open. */
class RobSoulLayer : public PlayerMenuLayer {
public:
    static const LayoutNeeds kNeeds;

    RobSoulLayer() { m_nNewbieGuideId = 24; }
    const LayoutNeeds* needs() const override { return &kNeeds; }
    bool initAfterCreate() override;
    void setVisible(bool visible) override;

    // Messages of the server
    void Flush(const NetPacket_RobSoulFlushList& list);
    void FlushInfo(const NetPacket_RobSoulFlushInfo& info);
    void FlushChallenge(const NetPacket_RobSoulFlushChallenge& change);
    void FlushFight(const NetPacket_IntInt& fights);
    void SetFightChance(const NetPacket_Int& fights);
    void AddResult(const NetPacket_Int& inspires);
    void SetFight(const NetPacket_RobSoulAward& fight);
    void SetFightFail(const NetPacket_IntString& robber);
    void SetAward(const NetPacket_RobSoulCircleAward& award);
    void SetOtherFightInfo(const NetPacket_IntStringString& news);
    void SetTopOne(const NetPacket_IntString& best);
    void AddFightTip(const char* text);
    /** The prize for the souls that the hero has kept, which comes before the end. */
    void setPrize(const char* text);
    void showOver();

    /** Whether the event is on. Nobody can fight or pay after its end. */
    static bool isOpen();

    /** Selects an opponent; with `menu`, shows the buttons around him. */
    void SetSelect(RobSoulUnit& unit, bool menu);
    /** Fights the selected opponent, or offers to buy a fight. */
    void btnRob(pane::Object*);
    /** Asks before ingots are spent on something that ends with the round. A later answer has no
     *  effect. */
    void askInRound(const char* text, unsigned ingots, const AskNoMore& choice, const char* title,
                    const std::function<void()>& onYes);

private:
    static constexpr int kNobody = -1;
    static constexpr int kPreparing = 0; // before the first round

    std::array<pane::Node*, 4> menuButtons() const override;
    std::array<CommonGrid*, 2> cardGrids() const override;
    void CancelSelect() override;
    void btnGoldAdd(pane::Object*);
    void btnCharge(pane::Object*);

    void SetSoul(int streak);
    void SetAdd();
    void SetReward();
    void showPrices();
    void SetProgress(int progress);
    void SetRound(const char* text, int seconds);
    void AddOtherFightTip(const char* text);

    int selected_ = kNobody;
    int roundNumber_ = -1; // none was announced yet
    int inspires_ = 0;
    int fights_ = 0, bought_ = 0;              // in this round
    int money_ = 0, prestige_ = 0, souls_ = 0; // total since the dialog was opened
    pyx_singlebyte::XString prize_;
    pane::Weak<CommonGrid> targets_;
    pane::Weak<TimeCountCtl> timeLeft_;
    pane::Weak<CTTFLabel> round_, streak_, bonus_, best_, soulsText_;
    pane::Weak<IconValueCtl> wonMoney_, wonPrestige_, wonSouls_, inspirePrice_;
    pane::Weak<CommonPageScroll> news_, othersNews_;
    pane::Weak<pane::Node> shadows_;
    pane::Weak<CMenuTTFLabel> inspire_;
    std::array<pane::Weak<pane::Node>, 4> menu_;
    pane::Weak<CProgressTimer> progress_;
};

} // namespace Hollowmere
