#pragma once

#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/common_layer.h"
#include "Classes/UI/Dialog/fights/fight_failed_prompt.h"
#include "Classes/UI/Dialog/fights/fighter_card.h"
#include "Classes/UI/GameControls/Forward.h"
#include "Classes/UI/GameControls/picture_request.h"
#include "Classes/UI/GameControls/standing_figure.h"
#include "Classes/att/Forward.h"
#include "Classes/netpkt/Forward.h"
#include "Classes/unit/Forward.h"

#include <array>
#include <initializer_list>
#include <memory>
#include <utility>
#include <vector>

namespace Hollowmere {

class CMenuTTFLabel;
class FightLoot;

/** The result of a battle in a dungeon: the awards and the units, or advice after a defeat. It is
 *  shown above the fight, or among the world's dialogs when the fight was not shown. */
class FightResultLayer : public CommonLayer {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    bool initAfterCreate() override;
    void keyBack() override { btnCallback(nullptr); }
    unsigned qkOnNativeTouchEvent(pane::Vec2 point, unsigned event, pane::Touch* touch) override;

    using Units = std::vector<std::shared_ptr<QVEquipableUnit>>;
    /** The player's team: the hero, then the companions in the formation. */
    static Units fighters();
    /** Shows these instead, because others have helped. It is called before `setResult`. */
    void SetTeam(Units team) { team_ = std::move(team); }

    /** Takes stars from the victory, and says why and what all of them bring. It is called before
     *  `setResult`. */
    void Rate(int starsLost, const char* reason);
    void setResult(const NetPacket_BattleAward& award, bool chest);
    /** Hangs the poster by which this leader was wanted beside the title, and seals it. */
    void ShowCaught(const BattleAttribute& leader);
    /** Pins a note to the other side of the title: what has decided the fight, or spoilt it. */
    void PinNote(const char* title, const char* proof);
    /** Leaves the fight that contains the node, if there is one. */
    static void ExitFightScene(pane::Node* node);

private:
    struct Row {
        float scale;
        float aside; // from the middle of the cards to that of the screen, where the figures stand
    };
    Row placeCards(size_t count);
    void closeUp(float room);
    /** All figures play `action`. */
    void showUnits(int experience, const char* action);
    void nameOthers(const Units& units, int experience);
    void lose();
    void win(const NetPacket_BattleAward& award, bool chest);
    void ShowAnimate(bool win, bool chest);
    void enterStage();
    void landStars();
    void onStarLanded(pane::Node* star);
    /** Stamps the parts onto the screen one after the other. */
    void stamp(std::initializer_list<pane::Node*> parts, float delay);
    void btnCallback(pane::Object* sender);
    static void playStory();
    void leave();

    Units team_; // empty: the usual one
    FighterCard::Parts first_, second_, third_, fourth_, fifth_;
    std::array<FighterCard, 5> cards_{FighterCard(first_), FighterCard(second_),
                                      FighterCard(third_), FighterCard(fourth_),
                                      FighterCard(fifth_)};
    StandingFigure chestFigure_;
    bool starsFell_ = false, allIsShown_ = false;
    int starsLost_ = 0;
    FightFailedPrompt advice_;
    pane::Weak<CTTFLabel> title_, reason_, rating_, others_;
    pane::Weak<CMenuTTFLabel> adviceButton_;
    pane::Weak<FightLoot> loot_;
    pane::Weak<pane::Node> victory_, defeat_, halo_;
    pane::Weak<pane::Node> crown_;            // the stars and the title
    pane::Weak<pane::Node> contents_, frame_; // the frame and the loot are in the contents
    pane::Weak<pane::Node> poster_, seal_;    // of a leader who was beaten
    pane::Weak<pane::Sprite> wanted_;
    pane::Weak<CTTFLabel> wantedName_;
    pane::Weak<pane::Node> note_;
    pane::Weak<CTTFLabel> noteTitle_, proof_;
    PictureRequest portrait_;
    float crownY_ = 0, contentsY_ = 0, lootY_ = 0; // in the layout
};

} // namespace Hollowmere
