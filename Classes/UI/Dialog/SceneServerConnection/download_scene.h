#pragma once

#include "Classes/UI/Controller/common_scene.h"

namespace Hollowmere {

/** The first scene: two pictures, then the login. */
class CDownloadScene : public CommonScene {
public:
    static CDownloadScene* create() { return pane::pooled<CDownloadScene>(); }
    bool init() override;
    void enter() override;
};

} // namespace Hollowmere
