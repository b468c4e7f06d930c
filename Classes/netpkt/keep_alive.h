#pragma once

namespace Hollowmere {

/** A ping every minute, for as long as the game connection stands. */
void InstallPingServerScheduler();
void UninstallPingServerScheduler();

} // namespace Hollowmere
