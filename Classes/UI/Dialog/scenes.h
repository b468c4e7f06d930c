#pragma once

#include "Classes/UI/Controller/common_scene.h"

namespace Hollowmere {

struct ServerInfo;

/** The first scene: extracts, looks for updates and leads on to the login. */
class CDownloadScene : public CommonScene {
public:
    static CDownloadScene* create();
};

class LoginScene : public CommonScene {
public:
    static LoginScene* create();
    /** Shows the account and the server that the application knows now. */
    virtual void updateLoginLayer() = 0;
};

class ServerConnectionScene : public CommonScene {
public:
    static ServerConnectionScene* create();
    /** Shows the application's server list. */
    virtual void updateServerList() = 0;
};

/** Null as long as roles can't be created here. */
class RoleCreationScene : public CommonScene {
public:
    static RoleCreationScene* create() { return nullptr; }
};

} // namespace Hollowmere
