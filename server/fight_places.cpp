#include "server/fight_places.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <set>
#include <utility>

using Hollowmere::FormationRules;

namespace peers {

namespace {

constexpr double kMiddle = 4; // column between the two sides

/** The rows of a team, from the front of the stage to the back. A team that needs fewer stands
 *  around the middle. */
double depthOf(size_t row, size_t rows) {
    constexpr double kDepths[3][3] = {{1.1}, {0.3, 1.95}, {-0.2, 1.2, 2.65}};
    return kDepths[rows - 1][row];
}

struct Standing {
    size_t row;
    double fromMiddle;
    bool large;
};

/** How far each row is moved away from the opponents. */
using RowShifts = std::array<double, 3>;

/** Whoever stands right behind another one would be hidden. */
double hidden(const std::vector<Standing>& team, const RowShifts& shifts) {
    constexpr double kWidth = 1, kLarge = 0.5; // of a figure, in cells
    constexpr double kHides[] = {0, 1, 0.4};   // by the rows between them
    double sum = 0;
    for (const auto& [row, place, large] : team)
        for (const auto& [other, otherPlace, otherLarge] : team)
            if (other > row)
                sum += kHides[other - row] *
                       std::max(0., kWidth + (large || otherLarge ? kLarge : 0) -
                                        std::abs(place + shifts[row] - otherPlace - shifts[other]));
    return sum;
}

const RowShifts& bestShifts(const std::vector<Standing>& team) {
    static constexpr RowShifts kShifts[] = {
        {0.55, 0, -0.55}, {0, 0, 0}, {0.55, 0, 0.55}, {0, 0.55, 0}, {-0.55, 0, 0.55}};
    return *std::ranges::min_element(
        kShifts, {}, [&team](const RowShifts& shifts) { return hidden(team, shifts); });
}

} // namespace

FightPlaces::Point FightPlaces::Spot::rounded() const {
    // The figures are larger than the cells of the stage. Towards its ends there is less room.
    constexpr double kWide = 1.3, kNarrowing = 0.09;
    const double away = x - kMiddle, wide = kWide - kNarrowing * std::abs(away);
    return {int16_t(std::lround((kMiddle + away * wide) * FormationRules::kGrid)),
            int16_t(std::lround(y * FormationRules::kGrid))};
}

double FightPlaces::Spot::across() const {
    constexpr double kRowScale = 0.95; // of the client's stage
    return (x - kMiddle) * std::pow(kRowScale, y);
}

void FightPlaces::enter(int side, const std::vector<Body>& team) {
    constexpr double kFrontDistance = 1.2, kColumn = 1, kLarge = 0.25;
    std::set<int> columns, rows;
    const bool wide = std::ranges::any_of(team, &Body::large);
    for (const auto& [slot, large] : team) {
        columns.insert(FormationRules::PlaceOf(slot).column);
        rows.insert(FormationRules::PlaceOf(slot).row);
    }
    std::vector<Standing> places;
    for (const auto& [slot, large] : team) {
        const auto [column, row] = FormationRules::PlaceOf(slot);
        const auto rank = [](const std::set<int>& used, int value) {
            return size_t(std::distance(used.begin(), used.find(value)));
        };
        places.push_back(
            {rank(rows, row),
             kFrontDistance + (kColumn + wide * kLarge) * double(rank(columns, column)), large});
    }
    const RowShifts& shifts = bestShifts(places);
    // The stage between the teams stays free for those who strike.
    double nearest = INFINITY;
    for (const auto& [row, fromMiddle, large] : places)
        nearest = std::min(nearest, fromMiddle + shifts[row]);
    for (size_t i = 0; i < team.size(); ++i) {
        const auto& [row, fromMiddle, large] = places[i];
        const double distance = fromMiddle + shifts[row] + kFrontDistance - nearest;
        const Spot home{kMiddle + (side ? distance : -distance), depthOf(row, rows.size())};
        fighters_.push_back({side, large, home, home, -1, {}, side == 1});
    }
}

bool FightPlaces::approach(size_t number, size_t target, int steps) {
    Fighter& fighter = fighters_[number];
    fighter.beside = freePlaceBeside(fighters_[target], fighter);
    fighter.target = int(target);
    return !reaches(fighter, fighters_[target]) && step(fighter, steps);
}

/** Who was attacked stands before its target already. */
bool FightPlaces::reaches(const Fighter& fighter, const Fighter& target) const {
    constexpr double kLeast = 1.1, kMost = 1.6, kSameRow = 0.95; // cells
    const double apart = std::abs(fighter.at.x - target.at.x);
    return apart > kLeast && apart < kMost && std::abs(fighter.at.y - target.at.y) < kSameRow &&
           target.target >= 0 && &fighters_[size_t(target.target)] == &fighter;
}

bool FightPlaces::goHome(size_t number, int steps) {
    fighters_[number].target = -1;
    return step(fighters_[number], steps);
}

/** Two who run towards each other meet halfway. */
FightPlaces::Spot FightPlaces::goalOf(const Fighter& fighter) const {
    constexpr double kNearest = -0.4, kFarthest = 2.9; // the depth of the ground
    if (fighter.target < 0) return fighter.home;
    const Spot& target = fighters_[size_t(fighter.target)].at;
    return {target.x + fighter.beside.x,
            std::clamp(target.y + fighter.beside.y, kNearest, kFarthest)};
}

/** Attackers stand in an arc before the target, each at the end of its own way. */
FightPlaces::Spot FightPlaces::freePlaceBeside(const Fighter& target,
                                               const Fighter& fighter) const {
    constexpr struct {
        Spot beside;
        double cost;
    } kPlaces[] = {{{1.35, 0}, 0},     {{1.15, -0.9}, 0.6}, {{1.15, 0.9}, 0.6},
                   {{1.9, -0.7}, 1.5}, {{1.9, 0.7}, 1.5},   {{-1.35, 0}, 1.5}};
    constexpr double kLarge = 0.3, kCrowd = 3;
    const double more = target.large || fighter.large ? kLarge : 0;
    const double forward = fighter.side ? 1 : -1;
    Spot best;
    double least = INFINITY;
    for (const auto& place : kPlaces) {
        const double away = place.beside.x + std::copysign(more, place.beside.x);
        const Spot beside{away * forward, place.beside.y};
        const Spot spot{target.at.x + beside.x, target.at.y + beside.y};
        const double way = std::hypot(spot.x - fighter.home.x, spot.y - fighter.home.y);
        const double cost = place.cost + kCrowd * crowdAt(spot, fighter, target) + way;
        if (cost < least) {
            least = cost;
            best = beside;
        }
    }
    return best;
}

/** How much the figure would overlap others; 0 is free. Two who run towards each other keep their
 *  distance anyway. */
double FightPlaces::crowdAt(Spot place, const Fighter& fighter, const Fighter& target) const {
    constexpr double kWidth = 0.95, kLarge = 0.5, kDepth = 1.3; // cells that a figure needs
    double crowd = 0;
    for (const Fighter& other : fighters_) {
        if (&other == &fighter || !other.stands) continue;
        const bool meets =
            &other == &target && other.target >= 0 && &fighters_[size_t(other.target)] == &fighter;
        if (meets) continue;
        const Spot goal = goalOf(other);
        const double width = kWidth + (other.large ? kLarge : 0);
        crowd +=
            std::max(0., 1 - std::hypot((goal.x - place.x) / width, (goal.y - place.y) / kDepth));
    }
    return crowd;
}

/** The last steps are short, because a figure runs on until its next action. */
bool FightPlaces::step(Fighter& fighter, int steps) {
    const Spot before = fighter.at, goal = goalOf(fighter);
    const double part = 2. / (steps + 1);
    fighter.at.x += (goal.x - before.x) * part;
    fighter.at.y += (goal.y - before.y) * part;
    if (fighter.at.rounded() == before.rounded()) return false;
    fighter.facesLeft = fighter.at.across() < before.across();
    return true;
}

void FightPlaces::face(size_t fighter, size_t target) {
    if (fighter != target)
        fighters_[fighter].facesLeft =
            fighters_[fighter].at.across() > fighters_[target].at.across();
}

bool FightPlaces::turnBack(size_t fighter) {
    const bool facesLeft = fighters_[fighter].side == 1;
    return std::exchange(fighters_[fighter].facesLeft, facesLeft) != facesLeft;
}

} // namespace peers
