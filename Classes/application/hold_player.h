#pragma once

namespace Hollowmere {

/** For requests whose answer interrupts whatever the player does, such as the start of a fight: if
 *  the answer is late, the player has to wait for it. Returns `sent`, so that a request can be the
 *  argument: `return holdPlayer(Request::EatNextDish());` */
bool holdPlayer(bool sent);
/** Holds the player with this text until the server has answered all requests sent until now. */
void holdUntilAnswered(const char* text, float patience = 0);

} // namespace Hollowmere
