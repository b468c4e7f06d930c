#pragma once

#include <functional>

namespace Hollowmere {

/** A ping every minute, for as long as the game connection stands. */
void InstallPingServerScheduler();
void UninstallPingServerScheduler();

/** Calls back when the server has certainly read all that was sent until now, which the answer to a
 *  later ping shows. Never, when the connection ends before. */
void WhenAllIsRead(std::function<void()> then);
/** A ping was answered. */
void NotePingAnswer();

} // namespace Hollowmere
