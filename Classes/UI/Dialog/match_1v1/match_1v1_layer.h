#pragma once

#include "Classes/UI/Dialog/match_1v1/match_layer.h"
#include "Classes/UI/GameControls/face.h"
#include "Classes/UI/GameControls/picture_request.h"

namespace Hollowmere {

struct QVMatchUnit1V1;

/** Here the profession is in the high bits. */
Face faceOf(const QVMatchUnit1V1& player);

/** The tournament of players. */
class Match1v1Layer : public MatchLayer {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }

private:
    std::shared_ptr<QVMatchSubject> subject() const override;
    CommonLayer* makePage(Page page) override;
    const char* cellTemplate() const override { return "match1v1_unit"; }
    XString nameOf(const QVMatchUnit& unit) const override;
    bool isOwn(const QVMatchUnit& unit) const override;
    void showChampion(const QVMatchUnit* champion) override;
    void showEntrant(pane::Sprite* picture, const QVMatchUnit& unit, bool present) override;
    void btnMember(pane::Object* cell) override;
    const char* levelRefusal() const override;
    const char* ownTitle() const override;

    /** The buttons are placed around the cell, where the screen has room. */
    std::array<pane::Node*, 4> menuButtons() const override;

    pane::Weak<pane::Node> befriend_, look_, talk_;
    pane::Weak<pane::Sprite> championFigure_;
    PictureRequest championPicture_;
};

} // namespace Hollowmere
