#pragma once

#include "Classes/UI/Controller/common_layer.h"
#include "Classes/UI/GameControls/copy_layer.h"
#include "Classes/map/Forward.h"
#include "Classes/unit/Forward.h"
#include "framework/xstring.h"

#include <memory>

namespace Hollowmere {

using pyx_singlebyte::XString;

/** The world map. A figure that looks like the hero stands at the gate of the present map. It walks
 *  to the gate that the player taps; then the hero travels there. Dungeons are entered from their
 *  list. */
class BigMap : public CommonLayer {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    bool initAfterCreate() override;
    void setVisible(bool visible) override;
    void update(float seconds) override;
    unsigned qkOnNativeTouchEvent(pane::Vec2 point, unsigned event, pane::Touch* touch) override;

    /** Travels to that map as if its gate had been tapped; then the hero runs the command. Opening
     *  the world map resets this, so open it first. */
    void DelayNavigateTo(const XString& scene, const XString& command);
    /** The command, if the gate leads to its map; else empty. */
    XString get_CommandFor(const XString& scene) const {
        return scene == targetScene_ ? targetCommand_ : XString();
    }
    /** Called when the hero has arrived on a map. */
    void endJourney() { targetScene_ = targetCommand_ = {}; }
    /** Null before the map is first shown. */
    SceneWithRole* get_Map() const { return copy_ ? copy_->get_Scene() : nullptr; }

private:
    void leaveCallback(pane::Object* button);
    void OnShow();
    void makeMap();
    /** Shows the dungeon whose house stands at this point of the screen in the list of dungeons, or
     *  says when it opens. False if there is none. */
    bool openDungeonAt(pane::Vec2 point);
    /** The houses of a town and its name lead there, as its signpost does. */
    void goToTownAt(pane::Vec2 point);
    void placeAvatar();
    /** Covers closed dungeons and towns with fog, and marks where the main quest goes on. */
    void markPlaces();
    void markTowns(const QVHeroUnit& hero);
    void mark(const char* what, pane::Vec2 place, const XString& text);
    /** A closed place lies in fog, which says its name and the level that opens it. */
    void showName(Shape& name, pane::Vec2 wayToHouses, bool open, int level);
    /** The painted name of the town to which this signpost leads; null without one. */
    Shape* findName(const QVPopulaceUnit& signpost) const;
    /** Hides the names that the edge of the screen or the title would cut. */
    void showWholeNames();
    void startMoveToTarget();
    std::shared_ptr<QVPopulaceUnit> findGateTo(const XString& scene) const;

    CopyLayer* copy_ = nullptr; // a child
    std::vector<pane::Weak<pane::Node>> marks_;
    std::vector<Shape*> names_; // of open places, painted on the map
    pane::Weak<pane::Node> title_;
    pane::Weak<pane::Node> here_; // the light around the avatar
    XString targetScene_;
    XString targetCommand_;
};

} // namespace Hollowmere
