#pragma once

#include <functional>

namespace Hollowmere {

/** A ping every minute, for as long as the game connection stands. */
void InstallPingServerScheduler();
void UninstallPingServerScheduler();

/** Calls back when the server has certainly read all that was sent until now, which the answer to a
 *  later ping shows. Never, when the connection ends before. */
void WhenAllIsRead(std::function<void()> then);
/** Calls back as soon as the server has answered all that was sent until now: it answers in order,
 *  and a ping goes behind the last request. Never, when the connection ends before; false when
 * there is none. */
bool WhenAllIsAnswered(std::function<void()> then);
/** A ping was answered. */
void NotePingAnswer();

} // namespace Hollowmere
