#pragma once

#include "Classes/UI/Controller/common_layer.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "framework/log.h"

namespace Hollowmere {

/** Base of the pop-ups that describe a control and open beside it.
 *
 * All controls below one parent share one pop-up of each class. It is created on first use and then
 * only shown and hidden. A press outside and the back key close it. A pop-up class has a public
 * `kNeeds`, whose source is its layout, and a `kTag`, which is its tag below the parent:
 *
 *     if (auto* popup = PopupLayer::under<TextDescCtl>(parent)) {
 *         popup->setText(text); // sets its size, which `showBeside` needs
 *         popup->showBeside(this);
 *     }
 */
class PopupLayer : public CommonLayer {
public:
    /** Null without a parent, or when the pop-up can't be built; then `complaint` is logged. */
    template <class Popup>
    static Popup* under(pane::Node* parent, const char* complaint = "PopupLayer: cannot create") {
        if (!parent) return nullptr;
        if (auto* known = dynamic_cast<Popup*>(parent->childByTag(Popup::kTag))) return known;
        // Built without the parent: controls inside it open the screen's pop-up, not this one.
        auto* made = makeFromLayout<Popup>(nullptr);
        if (!made) {
            PYX::Log("%s from path[%s]", complaint, Popup::kNeeds.source().c_str());
            return nullptr;
        }
        parent->addChild(made, made->getUIZOrder(), Popup::kTag);
        made->setVisible(false);
        return made;
    }

    /** Shows it on the left of the owner, or else on its right. False without an owner. */
    bool showBeside(pane::Node* owner);
    void close();
    /** Closes the pop-up that was opened last if its owner lies in that list, which now scrolls. */
    static void closeFor(const pane::Node& list);
    /** The control that the pop-up explains, or null. */
    pane::Node* owner() const { return owner_; }

    void keyBack() override { close(); }
    bool hearEvent(pane::Vec2 point, unsigned event) override;
    void exit() override;

protected:
    /** If there is less room than this on the left, the pop-up opens on the right. */
    virtual float leastRoom() const { return 0; }
    /** Whether it opens above its owner, or else below, so that the row stays in sight. */
    virtual bool opensAbove() const { return false; }
    /** The node that it doesn't cover: the owner, or the row of which that is a part. */
    virtual const pane::Node& spared(const pane::Node& owner) const { return owner; }

    /** A row of the pop-up; a part of its node's height can be left out. */
    struct Line {
        Line(pane::Node* shown) : Line(shown, shown ? shown->contentSize().height : 0) {}
        Line(pane::Node* shown, float needed) : node(shown), height(needed) {}
        pane::Node* node;
        float height;
    };
    /** Stacks the visible rows and sets the height that they need, with `foot` below them and
     *  `margin` above them. */
    void stackLines(const std::vector<Line>& lines, float foot, float margin);

private:
    void place(const pane::Node& owner);

    pane::Weak<pane::Node> owner_;
    static inline pane::Weak<PopupLayer> last_;
};

} // namespace Hollowmere
