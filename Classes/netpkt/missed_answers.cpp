/*
 * Collects reports on requests whose answers were missed, each with its server and hero, and later
 * runs those of the present player, latest first, until one returns true.
 */
#include "Classes/netpkt/missed_answers.h"

#include "Classes/application/lead_hero.h"
#include "Classes/application/login.h"
#include "Classes/unit/hero_unit.h"

#include <algorithm>
#include <utility>
#include <vector>

namespace Hollowmere {

namespace {

/** A hero of the same name may play on another server. */
struct Player {
    XString server, hero;

    bool operator==(const Player&) const = default;
};
std::vector<std::pair<Player, MissedAnswers::Report>> reports;

Player present() {
    const auto hero = leadHero();
    return {GameLogin::shared()->get_LastServer().name, hero ? hero->get_Name() : XString()};
}

} // namespace

void MissedAnswers::Add(Report report) {
    reports.emplace_back(present(), std::move(report));
}

void MissedAnswers::Tell() {
    // Empties the list first, so reports that aren't told, including those of other heroes, are
    // dropped, and a report may add a new one without disturbing the loop.
    const auto missed = std::exchange(reports, {});
    std::any_of(missed.rbegin(), missed.rend(), [now = present()](const auto& report) {
        return report.first == now && report.second();
    });
}

} // namespace Hollowmere
