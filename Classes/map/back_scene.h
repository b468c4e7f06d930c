#pragma once

#include "framework/reference.h"
#include "framework/xstring.h"

namespace pane {
class Node;
}

namespace Hollowmere {

/** A map that can be shown behind the controls of a scene. */
class BackScene : public AuxIUnknown<> {
public:
    virtual void AttachScene(pane::Node* host) = 0;
    virtual void DetachScene() = 0;
    virtual bool LoadScene(const pyx_singlebyte::XString& path) = 0;
    virtual void onEnter() = 0;
    virtual void onExit() = 0;

    /** Set by the maps' source. While it is null, scenes have no map. */
    static REF<BackScene> (*make)(bool flag);
};

} // namespace Hollowmere
