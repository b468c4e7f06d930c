/*
 * Holds the tips of each hero and keeps the client's copy in step. `add` and `report` append a tip
 * that is not marked as sent, and `sendMore` sends what lacks the mark, either at once or when the
 * hero enters the world. `arriving` clears the marks for a new login. When a player presses a tip,
 * it is erased and its kind is passed to the features, which carry out the action.
 */
#include "server/features/tips.h"

#include "Classes/netpkt/session_records.h"

#include <algorithm>

using namespace Hollowmere;

namespace peers {

// `sent` is left out here, so a loaded tip counts as unsent.
void Tips::Tip::SerializeXml(XmlNode& node, int load) {
    keep(node, load, "id", id);
    keep(node, load, "kind", kind);
    keep(node, load, "title", title);
    keep(node, load, "text", text);
    keep(node, load, "parameter", parameter);
    keep(node, load, "unique", unique);
    keep(node, load, "inView", inView);
}

void Tips::State::SerializeXml(XmlNode& node, int load) {
    keep(node, load, "lastId", lastId);
    keepEach(node, load, "tip", tips);
}

Tips::Tips(World& theWorld) : Feature(theWorld) {
    answer(Request::FollowTip, &Tips::pressed);
    Feature::order("tip", &Tips::order);
}

void Tips::add(Hero& hero, const std::string& kind, const std::string& title,
               const std::string& text, const std::string& parameter, bool inView) {
    State& state = of_[hero];
    // The old tip goes without a packet, because the new one is sent as unique and the client
    // replaces it by itself.
    std::erase_if(state.tips, [&](const Tip& tip) { return tip.kind == kind; });
    state.tips.push_back({++state.lastId, kind, title, text, parameter, true, inView});
    sendMore(hero);
}

void Tips::report(Hero& hero, const std::string& title, const std::string& text) {
    constexpr char kReport[] = "SystemAward";
    // Six lines contain five line feeds, so the loop below cuts the first one; the latest five
    // lines remain.
    constexpr ptrdiff_t kLines = 5;
    std::string all = text;
    // The match also saves the old text before its tip is erased. `removeIf` must tell the client,
    // as reports are not unique and would pile up there.
    removeIf(hero, [&](const Tip& tip) {
        const bool same = tip.kind == kReport && tip.title == title;
        if (same) all = tip.text + "\n" + text;
        return same;
    });
    while (std::ranges::count(all, '\n') >= kLines) all.erase(0, all.find('\n') + 1);
    State& state = of_[hero];
    state.tips.push_back({++state.lastId, kReport, title, all, {}, false});
    sendMore(hero);
}

void Tips::remove(Hero& hero, const std::string& kind) {
    removeIf(hero, [&](const Tip& tip) { return tip.kind == kind; });
}

template <class Match>
void Tips::removeIf(Hero& hero, const Match& match) {
    std::erase_if(of_[hero].tips, [&](const Tip& tip) {
        if (!match(tip)) return false;
        // The client knows the ids of sent tips only, so an unsent one disappears silently.
        if (tip.sent) hero.send(PacketId::FollowTip, NetPacket_Int64(tip.id));
        return true;
    });
}

void Tips::sendMore(Hero& hero) {
    // Tips of an offline hero keep their state and wait for `entered`.
    if (!hero.online()) return;
    for (Tip& tip : of_[hero].tips) {
        if (std::exchange(tip.sent, true)) continue;
        NetPacket_Tipinfo packet;
        packet.tipId = tip.id;
        // Bit 0 is `unique`, bit 1 is `inView`: a unique tip in view gives 1 | 2 = 3.
        packet.flags = uint8_t(tip.unique | tip.inView << 1);
        packet.kind = XString(tip.kind);
        packet.texts = {XString(tip.title), XString(tip.text), XString(tip.parameter)};
        hero.send(PacketId::MoreTips, packet);
    }
}

/** The client has no tips after a login, so all are sent again. */
void Tips::arriving(Hero& hero) {
    for (Tip& tip : of_[hero].tips) tip.sent = false;
}

void Tips::pressed(Hero& hero, NetPacket_Int64& pressed) {
    auto& tips = of_[hero].tips;
    const auto tip = std::find_if(tips.begin(), tips.end(),
                                  [&](const Tip& each) { return each.id == pressed.value; });
    if (tip == tips.end()) return;
    // Copied because erasing destroys the tip. It is erased before the features are told, so that
    // a new tip of this kind added by one of them survives.
    const std::string kind = tip->kind;
    tips.erase(tip);
    for (const auto& [name, feature] : world.features()) feature->tipFollowed(hero, kind);
}

/** "tip SystemAward 标题 正文" */
bool Tips::order(Hero& hero, std::istream& words) {
    std::string kind, title, text;
    if (!(words >> kind)) return false;
    // Both may be missing and then stay empty. Each is a single word, since reading stops at a
    // space.
    words >> title >> text;
    add(hero, kind, title, text);
    return true;
}

std::unique_ptr<Feature> make_tips(World& world) {
    return std::make_unique<Tips>(world);
}

} // namespace peers
