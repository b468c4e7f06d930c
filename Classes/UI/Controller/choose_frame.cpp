/*
 * Shows or hides a frame around a node; it is created when first shown, then found by its tag and
 * only hidden, not removed.
 */
#include "Classes/UI/Controller/choose_frame.h"

#include "Classes/UI/Controller/ui_xml_mgr.h"

namespace Hollowmere {

void setChooseFrame(pane::Node& node, bool shown, int tag, int z, float margin) {
    pane::Node* frame = node.childByTag(tag);
    if (!frame && shown) {
        frame = UIXMLMgr::sharedUIXMLMgr()->createCommonCtrlByName("choose_frame", nullptr);
        if (!frame) return;
        node.addChild(frame, z, tag);
        const pane::Size size = node.contentSize();
        // A node of 100 by 50 with a margin of 4 gets a frame of 108 by 58 at (-4, -4).
        frame->setContentSize({size.width + 2 * margin, size.height + 2 * margin});
        frame->setAnchor({0, 0});
        frame->setPosition({-margin, -margin});
    }
    if (frame) frame->setVisible(shown);
}

} // namespace Hollowmere
