#pragma once

#include "Classes/UI/Controller/common_layer.h"
#include "host/known_players.h"

#include <functional>
#include <vector>

namespace Hollowmere {
class CommonPageScroll;
class CMenuTTFLabel;
} // namespace Hollowmere

namespace host {

/** Asks who of the players of this device wants to play. */
class PlayersDialog : public Hollowmere::CommonLayer {
public:
    struct Answers {
        std::function<void(const KnownPlayer&)> player;
        std::function<void()> otherAccount, newHero;
        std::function<void()> leave; // closes it
    };
    /** The golden button creates a hero if the player has asked for one. */
    static PlayersDialog* open(std::vector<KnownPlayer> players, bool wantsNewHero,
                               Answers answers);

    static const Hollowmere::LayoutNeeds kNeeds;
    const Hollowmere::LayoutNeeds* needs() const override { return &kNeeds; }
    bool initAfterCreate() override { return list_ && newHero_ && goldenNewHero_; }
    void keyBack() override { btnClose(nullptr); }

private:
    void choose(pane::Node* row);
    void btnOther(pane::Object*) { std::function(answers_.otherAccount)(); }
    void btnNew(pane::Object*) { std::function(answers_.newHero)(); }
    void btnClose(pane::Object*) { std::function(answers_.leave)(); }

    std::vector<KnownPlayer> players_;
    Answers answers_; // copied for each call, because it may close the dialog
    // Children
    Hollowmere::CommonPageScroll* list_ = nullptr;
    Hollowmere::CMenuTTFLabel* newHero_ = nullptr;
    Hollowmere::CMenuTTFLabel* goldenNewHero_ = nullptr;
};

} // namespace host
