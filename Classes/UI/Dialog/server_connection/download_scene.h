#pragma once

#include "Classes/UI/Controller/common_scene.h"

namespace Hollowmere {

/** The first scene of every run: updates the game and then opens the login. */
class CDownloadScene : public CommonScene {
public:
    static CDownloadScene* create() { return pane::pooled<CDownloadScene>(); }
    bool init() override;
};

} // namespace Hollowmere
