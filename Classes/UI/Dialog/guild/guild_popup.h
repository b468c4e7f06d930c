#pragma once

#include "Classes/UI/Controller/full_screen_layer.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"

namespace Hollowmere {

/** Lies over a page of the guild's dialog, which keeps it: closing only hides it. */
class GuildPopup : public CommonFullScreenFuncLayer {
public:
    void btnCloseCallback(pane::Object*) override { setVisible(false); }
};

/** A part of the guild's dialog, made from its own layout when it is first asked for. Null when it
 *  can't be built. */
template <class Part>
Part* madeOnce(pane::Weak<Part>& part, pane::Node* parent) {
    if (!part)
        part = UIXMLMgr::sharedUIXMLMgr()->createLayerWithXmlByPath<Part>(
            Part::kNeeds.source().c_str(), parent);
    return part.get();
}

} // namespace Hollowmere
