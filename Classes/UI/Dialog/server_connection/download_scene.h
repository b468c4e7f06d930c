#pragma once

#include "Classes/UI/Controller/common_scene.h"

namespace Hollowmere {

/** The first scene of every run: brings the game up to date and then hands over to the login. */
class CDownloadScene : public CommonScene {
public:
    static CDownloadScene* create() { return pane::pooled<CDownloadScene>(); }
    bool init() override;
};

} // namespace Hollowmere
