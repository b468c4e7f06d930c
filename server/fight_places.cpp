#include "server/fight_places.h"

#include <algorithm>
#include <cmath>
#include <set>
#include <utility>

using Hollowmere::FormationRules;

namespace peers {

namespace {

constexpr double kMiddle = 4;           // column between the two sides
constexpr double kFrontDistance = 1.45; // columns that stay free on each side of it

/** The rows of a team, from the front of the stage to the back. A team that needs fewer stands
 *  around the middle. */
double depthOf(size_t row, size_t rows) {
    constexpr double kDepths[3][3] = {{1.1}, {0.3, 1.95}, {-0.35, 1.2, 2.8}};
    return kDepths[rows - 1][row];
}

double rowScale(double depth) {
    constexpr double kRowScale = 0.95; // of the client's stage
    return std::pow(kRowScale, depth);
}

struct Standing {
    size_t row;
    double depth, fromMiddle; // in columns
    bool large;
    double across() const { return fromMiddle * rowScale(depth); }
};

/** How many columns there must be between two figures, so that the one behind is seen. */
double leastDistance(const Standing& one, const Standing& other, bool few) {
    constexpr double kWidth = 0.9, kLarge = 0.7; // of a figure, in columns
    // By the rows between them; a large figure covers also who is far behind it.
    constexpr double kUsual[] = {1, 0.7, 0.2}, kOfLarge[] = {1, 0.95, 0.6};
    const Standing& front = one.row < other.row ? one : other;
    const size_t rows = one.row < other.row ? other.row - one.row : one.row - other.row;
    const double width = kWidth + (one.large + other.large) * kLarge / 2;
    constexpr double kFar = 0.85; // the label of a figure in front stands before the third row
    if (few && rows > 0) return width * (rows == 1 ? 1 : kFar); // there is room for whole bodies
    return width * (front.large ? kOfLarge : kUsual)[rows];
}

/** Figures push each other aside until nobody is hidden, or the stage is full. */
void makeRoom(std::vector<Standing>& team) {
    constexpr double kFarthest = 4.4;
    constexpr double kStagger = 0.3; // every second row, at first
    constexpr int kRounds = 80;
    constexpr ptrdiff_t kFew = 4; // a large figure counts twice
    const bool few =
        ptrdiff_t(team.size()) + std::ranges::count(team, true, &Standing::large) <= kFew;
    for (Standing& one : team) one.fromMiddle += one.row == 1 ? kStagger : 0;
    for (int round = 0; round < kRounds; ++round)
        for (size_t i = 0; i < team.size(); ++i)
            for (size_t k = i + 1; k < team.size(); ++k) {
                const bool ahead = team[i].across() <= team[k].across();
                Standing &near = team[ahead ? i : k], &far = team[ahead ? k : i];
                const double lacks = leastDistance(near, far, few) - (far.across() - near.across());
                if (lacks <= 0) continue;
                near.fromMiddle = std::max(near.fromMiddle - lacks / 4, kFrontDistance);
                far.fromMiddle = std::min(far.fromMiddle + lacks / 4, kFarthest);
            }
}

} // namespace

FightPlaces::Point FightPlaces::Spot::rounded() const {
    return {int16_t(std::lround(x * FormationRules::kGrid)),
            int16_t(std::lround(y * FormationRules::kGrid))};
}

double FightPlaces::Spot::across() const {
    return (x - kMiddle) * rowScale(y);
}

void FightPlaces::enter(int side, const std::vector<Body>& team) {
    std::set<int> columns, rows;
    for (const auto& [slot, large] : team) {
        columns.insert(FormationRules::PlaceOf(slot).column);
        rows.insert(FormationRules::PlaceOf(slot).row);
    }
    const auto rank = [](const std::set<int>& used, int value) {
        return size_t(std::distance(used.begin(), used.find(value)));
    };
    std::vector<Standing> places;
    for (const auto& [slot, large] : team) {
        const auto [column, place] = FormationRules::PlaceOf(slot);
        const size_t row = rank(rows, place);
        places.push_back({row, depthOf(row, rows.size()),
                          kFrontDistance + double(rank(columns, column)), large});
    }
    makeRoom(places);
    for (size_t i = 0; i < team.size(); ++i) {
        const Standing& place = places[i];
        const Spot home{kMiddle + (side ? place.fromMiddle : -place.fromMiddle), place.depth};
        fighters_.push_back({side, place.large, home, home, -1, {}, side == 1});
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
    constexpr double kLeast = 1.2, kMost = 1.8, kSameRow = 0.95; // columns
    const double apart = std::abs(fighter.at.x - target.at.x);
    return apart > kLeast && apart < kMost && std::abs(fighter.at.y - target.at.y) < kSameRow &&
           target.target >= 0 && &fighters_[size_t(target.target)] == &fighter;
}

bool FightPlaces::goHome(size_t number, int steps) {
    fighters_[number].target = -1;
    return step(fighters_[number], steps);
}

FightPlaces::Spot FightPlaces::onGround(Spot place) {
    constexpr double kNearest = -0.4, kFarthest = 2.9, kEnd = 4.7; // in rows; in columns
    return {std::clamp(place.x, kMiddle - kEnd, kMiddle + kEnd),
            std::clamp(place.y, kNearest, kFarthest)};
}

/** Two who run towards each other meet halfway. */
FightPlaces::Spot FightPlaces::goalOf(const Fighter& fighter) const {
    if (fighter.target < 0) return fighter.home;
    const Spot& target = fighters_[size_t(fighter.target)].at;
    return onGround({target.x + fighter.beside.x, target.y + fighter.beside.y});
}

/** Attackers stand around the target, where they cover nobody: before it, if there is room. */
FightPlaces::Spot FightPlaces::freePlaceBeside(const Fighter& target,
                                               const Fighter& fighter) const {
    constexpr double kNear = 1.45, kLarge = 0.3;                         // columns
    constexpr double kFurther[] = {0, 0.3, 0.7, 1.2};                    // columns
    constexpr double kDeeper[] = {0, -0.5, 0.5, -0.95, 0.95, -1.5, 1.5}; // rows
    constexpr double kBehind = 1.6, kCrowd = 8, kWay = 0.4;              // costs
    const std::vector<Figure> others = figuresAround(fighter, target);
    const double near = kNear + (target.large || fighter.large ? kLarge : 0);
    const double forward = fighter.side ? 1 : -1;
    Spot best;
    double least = INFINITY;
    for (const double side : {1., -1.})
        for (const double further : kFurther)
            for (const double deeper : kDeeper) {
                const Spot beside{side * forward * (near + further), deeper};
                const Spot spot = onGround({target.at.x + beside.x, target.at.y + beside.y});
                const double way = std::hypot(spot.x - fighter.home.x, spot.y - fighter.home.y);
                double cost =
                    2 * further + std::abs(deeper) + (side < 0 ? kBehind : 0) + kWay * way;
                if (cost < least) cost += kCrowd * coveredAt(spot, others);
                if (cost >= least) continue;
                least = cost;
                best = beside;
            }
    return best;
}

/** Two who run towards each other keep their distance anyway. */
std::vector<FightPlaces::Figure> FightPlaces::figuresAround(const Fighter& fighter,
                                                            const Fighter& target) const {
    constexpr double kWidth = 0.75, kWide = 0.15; // in columns; more for each large figure
    std::vector<Figure> figures;
    for (const Fighter& other : fighters_) {
        if (&other == &fighter || !other.stands) continue;
        const bool meets =
            &other == &target && other.target >= 0 && &fighters_[size_t(other.target)] == &fighter;
        if (meets) continue;
        const Spot goal = goalOf(other);
        figures.push_back({goal.across(), goal.y, kWidth + (fighter.large + other.large) * kWide});
    }
    return figures;
}

/** How much somebody there and the others would cover of each other; 0 is free. */
double FightPlaces::coveredAt(Spot place, const std::vector<Figure>& others) {
    constexpr double kHeight = 2.5; // of a figure, in rows
    const double across = place.across();
    double covered = 0;
    for (const Figure& other : others)
        covered += std::max(0., 1 - std::abs(other.across - across) / other.width) *
                   std::max(0., 1 - std::abs(other.y - place.y) / kHeight);
    return covered;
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
