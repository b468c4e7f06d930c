#pragma once

#include "Classes/UI/Controller/full_screen_layer.h"
#include "framework/delegate.h"
#include "framework/guid.h"

namespace Hollowmere {

/** Plays the small scripted scenes in which the story is told. Null as long as there are none. */
class MissionAnimateLayer : public CommonFullScreenFuncLayer {
public:
    static MissionAnimateLayer* create(pane::Node*) { return nullptr; }

    /** Plays the script of that record. */
    virtual void SetId(const _GUID& script) = 0;

    // Each is called once. Without the second, who skips has finished.
    PYX::Delegate<void()> m_finishedCallback;
    PYX::Delegate<void()> m_skipCallback;
    _GUID AfterBattle; // the script that the next won fight ends with, or zero
};

} // namespace Hollowmere
