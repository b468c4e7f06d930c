#include "Classes/battle/fight_stage.h"

#include "Classes/UI/Controller/game_actions.h"
#include "Classes/battle/afterimages.h"
#include "Classes/battle/crowd.h"
#include "Classes/battle/glow.h"
#include "Classes/battle/turn_bar.h"
#include "Classes/map/action_shape.h"
#include "Classes/map/scene_with_role.h"
#include "engine/loop.h"
#include "engine/motion_runner.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <tuple>

namespace Hollowmere {

using pane::Vec2;

namespace {

constexpr float kTopBar = 92; // height of the screen's part above the fight
// The largest zoom: on the winners and on a duel, and when the whole place is seen.
constexpr float kNear = 1.5f, kWhole = 1.3f;

/** The figure of a fighter as long as it is clearly visible. */
const ActionShape* visibleFigure(const QVFormationState& state) {
    constexpr int kFaint = 70; // opacity
    const ActionShape* figure = state.unit->GetActionShape();
    const pane::Sprite* sprite = figure ? figure->get_Sprite() : nullptr;
    return sprite && (!state.hasFallen || sprite->opacity() > kFaint) ? figure : nullptr;
}

/** The height of the figure with its label, above its feet. */
float heightOf(const QVBattleUnit& unit) {
    constexpr float kLabel = 68;
    return BodyBox(unit).size.height + kLabel;
}

/** The enlarged ground of a long screen loses this height at the upper and lower edges. A 4:3
 *  screen shows more, so that it is negative. */
float cutOff(pane::Size screen) {
    const auto [width, height] = pane::Loop::shared().visibleSize();
    return (screen.height - height / std::max(1.f, width / screen.width)) / 2;
}

} // namespace

bool FightStage::IsDecided(const std::vector<QVBattlePlayer::State>& fighters) {
    bool stands[2] = {};
    for (const auto& state : fighters) stands[state->side & 1] |= !state->hasFallen;
    return !stands[0] || !stands[1];
}

bool FightStage::IsCalm(const std::vector<QVBattlePlayer::State>& fighters) {
    constexpr int kOpaque = 255; // who has fallen begins to fade
    return std::ranges::none_of(fighters, [](const auto& state) {
        const ActionShape* figure = state->hasFallen ? visibleFigure(*state) : nullptr;
        return figure && figure->get_Sprite()->opacity() == kOpaque;
    });
}

FightStage* FightStage::create(pane::Size screen) {
    return pane::pooled<FightStage>(screen);
}

bool FightStage::init(pane::Size screen) {
    setContentSize(screen);
    view_ = {{screen.width / 2, screen.height / 2}, 1, 0, screen.width};
    return Node::init();
}

FightStage::View FightStage::viewOf(Framing framing) const {
    constexpr float kAside = 120, kBelow = 45; // room around a pair of feet
    constexpr float kForeground = 25;          // more room before the fighters
    constexpr int kDuel = 2;
    const pane::Size screen = contentSize();
    Vec2 least{screen.width, screen.height}, most{0, 0};
    int seen = 0;
    for (const auto& state : fighters_) {
        const ActionShape* figure = visibleFigure(*state);
        if (!figure) continue;
        ++seen;
        const Vec2 feet = figure->get_Location();
        const float scale = figure->get_Scale();
        const float length = heightOf(*state->unit);
        const float aside = state->hasFallen ? length : kAside * scale; // a body lies beside them
        least = {std::min(least.x, feet.x - aside), std::min(least.y, feet.y - kBelow * scale)};
        most = {std::max(most.x, feet.x + aside), std::max(most.y, feet.y + length)};
    }
    if (most.x <= least.x) return view_;
    const float height = screen.height - 2 * std::max(cutOff(screen), 0.f) - kTopBar;
    if (framing == Framing::WithPlace) least.y -= kForeground;
    const float zoom =
        std::clamp(std::min(screen.width / (most.x - least.x), height / (most.y - least.y)), 1.f,
                   framing == Framing::Winners || seen <= kDuel ? kNear : kWhole);
    // The fighters stand below the middle, so that the place behind them is seen.
    const float middle =
        framing == Framing::WithPlace ? least.y + height / 2 / zoom : (least.y + most.y) / 2;
    return {{(least.x + most.x) / 2, middle}, zoom, least.x, most.x};
}

/** The battle's own view may have moved its ground. */
std::pair<float, float> FightStage::endsOfTeams() const {
    constexpr float kAside = 90; // for the body and its weapon
    std::pair ends{contentSize().width, 0.f};
    for (const auto& state : fighters_) {
        const ActionShape* figure = state->hasFallen ? nullptr : state->unit->GetActionShape();
        const pane::Node* layer =
            figure && figure->get_Sprite() ? figure->get_Sprite()->parent() : nullptr;
        if (!layer) continue;
        const auto across = [&](float aside) {
            return toLocal(layer->toWorld(figure->get_Location() + Vec2{aside, 0})).x;
        };
        ends = {std::min(ends.first, across(-kAside)), std::max(ends.second, across(kAside))};
    }
    return ends;
}

Vec2 FightStage::bodyOf(const ActionShape& figure) const {
    const Vec2 body = figure.get_Location() + Vec2{0, figure.GetHitY()};
    return toLocal(figure.get_Sprite()->parent()->toWorld(body));
}

FightStage::View FightStage::turned(View view, const ActionShape& watched, Turn turn) const {
    view.middle = view.middle + (bodyOf(watched) - view.middle) * turn.way;
    // The view of the battle zooms by itself; only a little more is wanted altogether.
    view.zoom = std::max(1.f, view.zoom * turn.zoom / watched.get_Sprite()->parent()->scaleX());
    return view;
}

/** All who stand between its ends stay in the picture. */
FightStage::View FightStage::withEnds(View view) const {
    const float width = contentSize().width;
    view.zoom = std::max(std::min(view.zoom, width / (view.right - view.left)), 1.f);
    const float half = width / 2 / view.zoom;
    view.middle.x = std::max(view.right - half, std::min(view.middle.x, view.left + half));
    return view;
}

/** The view while the fight is undecided: of all fighters, turned to who casts, falls or is
 *  struck. */
FightStage::View FightStage::turnedView(const ActionShape* caster,
                                        const ActionShape* falling) const {
    constexpr Turn kToCaster{0.35f, 1.05f}, kToFall{0.6f, 1.3f}, kToBlows{0.14f, 1.07f};
    View view = viewOf(caster ? Framing::Fighters : Framing::WithPlace);
    // Where the teams fill the picture, it stands still: nobody may be cut off.
    const ActionShape* struck = view.zoom < kWhole ? nullptr : light_.get_Target();
    const ActionShape* watched = caster ? caster : falling ? falling : struck;
    if (!watched || !watched->get_Sprite() || !watched->get_Sprite()->parent()) return view;
    view = turned(view, *watched, caster ? kToCaster : falling ? kToFall : kToBlows);
    if (caster) std::tie(view.left, view.right) = endsOfTeams();
    return caster || !falling ? withEnds(view) : view;
}

/** Moves the view a part of the way towards its goal. */
void FightStage::approach(const View& goal, bool isUrgent, float seconds) {
    constexpr float kSlow = 1.6f, kWidening = 4, kQuick = 7; // how fast the view follows
    constexpr float kArrival = 1.3f; // seconds in which one sees the whole place first
    if (shownFor_ < kArrival && !isUrgent) return;
    const float seen = contentSize().width / 2 / view_.zoom; // on each side of the middle
    const bool cuts = goal.left < view_.middle.x - seen || goal.right > view_.middle.x + seen;
    const float speed = isUrgent || cuts         ? kQuick // nobody outruns the view
                        : goal.zoom < view_.zoom ? kWidening
                                                 : kSlow;
    const float part = 1 - std::exp(-seconds * speed);
    view_.middle = view_.middle + (goal.middle - view_.middle) * part;
    view_.zoom += (goal.zoom - view_.zoom) * part;
}

void FightStage::Follow(const std::vector<QVBattlePlayer::State>& fighters,
                        const ActionShape* caster, float seconds) {
    fighters_ = fighters;
    const bool ends = IsDecided(fighters) && IsCalm(fighters);
    const auto leader = ends ? nullptr : falling_.lock();
    const ActionShape* falling = leader ? leader->GetActionShape() : nullptr;
    approach(ends ? viewOf(Framing::Winners) : turnedView(caster, falling), caster || falling,
             seconds);
    light_.update(fighters, seconds);
    LeaveAfterimages(fighters, seconds);
    ShowGlow(fighters, seconds);
    sway(seconds);
}

/** The view is never quite still, and trembles after a blow. */
void FightStage::sway(float seconds) {
    constexpr float kWaves = 70, kCalming = 9, kWidth = 9, kFallingBack = 4;
    constexpr float kBreath = 0.7f, kSway = 7;
    constexpr float kRolling = 7, kRighting = 2.2f;
    shownFor_ += seconds;
    shaking_ *= std::exp(-seconds * kCalming);
    closeup_.nearer *= std::exp(-seconds * kFallingBack);
    show(Vec2{std::sin(shownFor_ * kWaves), std::cos(shownFor_ * kWaves * 1.3f)} *
             (shaking_ * kWidth) +
         Vec2{std::sin(shownFor_ * kBreath) * kSway, 0});
    rollingFor_ += seconds;
    tilt(roll_ * std::sin(rollingFor_ * kRolling) * std::exp(-rollingFor_ * kRighting));
}

/** The picture never ends within the screen. Above the map there is more sky on 4:3 screens. */
void FightStage::show(Vec2 aside) {
    constexpr float kBlow = 0.06f;
    const pane::Size screen = contentSize();
    const float usual = view_.zoom * (1 + kBlow * shaking_), zoom = usual * (1 + closeup_.nearer);
    // The place of a blow stays where it is on the screen.
    const Vec2 middle = closeup_.place + (view_.middle - closeup_.place) * (usual / zoom);
    const Vec2 place =
        Vec2{screen.width / 2, (screen.height - kTopBar) / 2} - middle * zoom + aside;
    setScale(zoom);
    const float more = std::max(0.f, -cutOff(screen));
    const float sky = screen.height + 2 * more, top = screen.height + more;
    setPosition({std::clamp(place.x, screen.width * (1 - zoom), 0.f),
                 std::clamp(place.y, top - sky * zoom, -more)});
}

/** Turns the picture around the middle of the screen, and enlarges it so that it still fills the
 *  corners. */
void FightStage::tilt(float degrees) {
    const auto [width, height] = contentSize();
    const float seen = height - 2 * std::min(cutOff(contentSize()), 0.f); // with more sky on 4:3
    const float angle = degrees * std::numbers::pi_v<float> / 180;
    const float cosine = std::cos(angle), sine = std::sin(angle);
    const float larger = cosine + std::abs(sine) * std::max(width / seen, seen / width);
    const Vec2 middle{width / 2, height / 2}, way = (position() - middle) * larger;
    setRotation(degrees);
    setScale(scaleX() * larger);
    setPosition(middle + Vec2{way.x * cosine + way.y * sine, way.y * cosine - way.x * sine});
}

void FightStage::Roll(float degrees) {
    roll_ = degrees;
    rollingFor_ = 0;
}

void FightStage::Shake(float strength) {
    shaking_ = std::max(shaking_, strength);
}

/** How much nearer the place of a blow can be shown while that figure stays in the picture. */
float FightStage::nearestWith(const ActionShape& figure, Vec2 place) const {
    constexpr float kAside = 110; // for the body, its name and its weapon
    const float way = bodyOf(figure).x - place.x, width = contentSize().width;
    const float placeOnScreen = position().x + place.x * view_.zoom;
    const float room = way < 0 ? placeOnScreen : width - placeOnScreen;
    return std::max(room / ((std::abs(way) + kAside) * view_.zoom) - 1, 0.f);
}

void FightStage::ShowNear(const ActionShape& struck, const ActionShape* striker, float nearer) {
    const Vec2 place = bodyOf(struck);
    closeup_ = {place, striker ? std::min(nearer, nearestWith(*striker, place)) : nearer};
}

void FightStage::HoldStill(pane::Node* figure, float seconds) {
    pane::Loop::shared().motions().pause(figure);
    const pane::Own<pane::Node> held = figure;
    runAfter(*this, seconds, InvokeAction::create([held] {
        if (held->running()) pane::Loop::shared().motions().resume(held);
    }));
}

pane::Rect FightStage::WindowOf(const pane::Node& node) const {
    constexpr float kHeads = 80; // they hang below the action bar, and so do the buttons
    const float height = contentSize().height - cutOff(contentSize()) - kTopBar - kHeads;
    const Vec2 corner = node.toLocal({}), top = node.toLocal({contentSize().width, height});
    return {corner, {top.x - corner.x, top.y - corner.y}};
}

void FightStage::visit() {
    constexpr float kLabelSize = 1.15f;
    constexpr float kCaptions = 40; // below the action bar
    PlaceLabels(fighters_, kLabelSize / view_.zoom, shownFor_,
                contentSize().height - cutOff(contentSize()) - kTopBar - kCaptions);
    SpreadHeads(fighters_);
    for (const auto& state : fighters_)
        if (ActionShape* figure = state->unit->GetActionShape()) figure->KeepShadowBelow();
    if (!fighters_.empty()) { // the view may have moved since the numbers were placed
        const pane::Node& effects = *fighters_.front()->unit->get_Scene()->get_EffectNode();
        KeepNumbersWithin(effects, WindowOf(effects));
    }
    Node::visit();
}

} // namespace Hollowmere
