#pragma once

#include "Classes/UI/Controller/common_scene.h"

namespace Hollowmere {

/** Null as long as roles can't be created here. */
class RoleCreationScene : public CommonScene {
public:
    static RoleCreationScene* create() { return nullptr; }
};

} // namespace Hollowmere
