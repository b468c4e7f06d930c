#pragma once

#include "Classes/UI/Controller/long_text_layer.h"
#include "Classes/UI/Dialog/match_1v1/match_layer.h"

namespace Hollowmere {

class CommonPageScroll;

/** The entrants that the hero has backed, and the results.
 *
 *  The server sends a text with a paragraph for each knockout. The page shows them as rows with the
 *  picture of the entrant; any other text appears as it is. */
class MatchBackingsLayer : public LongTextLayer, public MatchPage {
public:
    static const LayoutNeeds kBackings;

    void SetData(const QVMatchSubject& match) override;

protected:
    /** Shows an entrant in one of the two pictures: a face or the sign of a guild. */
    virtual void showBacked(pane::Sprite* face, pane::Sprite* crest, const QVMatchUnit& unit) = 0;

private:
    pane::Weak<CommonPageScroll> rows_;
    pane::Weak<pane::Node> sheet_; // with the whole text
};

/** The page of the tournament of players. */
class Match1v1_SelfSupportLayer : public MatchBackingsLayer {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }

private:
    void showBacked(pane::Sprite* face, pane::Sprite* crest, const QVMatchUnit& unit) override;
};

} // namespace Hollowmere
