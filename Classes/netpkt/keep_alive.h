#pragma once

#include "Classes/netpkt/missed_answers.h"

#include <cstdint>
#include <functional>

namespace Hollowmere {

/** Sends a ping every minute while the game connection exists. When the server leaves a ping
 *  unanswered for too long, the connection counts as lost, and the player is asked what to do. */
void InstallPingServerScheduler();
void UninstallPingServerScheduler();

/** Calls `then` as soon as the server has answered all requests sent until now: it answers in
 *  order, so a ping is sent after the last request. Never called when the connection ends before;
 *  `missed` is then one of the missed answers. Returns false without a connection. */
bool WhenAllIsAnswered(std::function<void()> then, MissedAnswers::Report missed = {});
/** Makes `report` one of the missed answers if the connection ends before the answer. Call it after
 *  the request: of several reports, the latest one that is certain is told. */
void TellIfMissed(MissedAnswers::Report report);
/** Called for each piece of a long answer, behind which the answer to a ping has to wait. */
void NotePartOfAnswer();
/** Called when a ping was answered, with the server's time; 0 if it doesn't tell one. */
void NotePingAnswer(uint64_t serverTime);

} // namespace Hollowmere
