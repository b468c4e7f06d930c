/*
 * Holds what the server reports about battles with allies: the allies, the battles already won and
 * the assist value. Each answer replaces the stored state and then sends FriendBattleChanged with
 * its own event. The allies are built as units of their own, which live as long as their entry in
 * Friends.
 */
#include "Classes/subject/friend_battles_subject.h"

#include "Classes/att/attribute_content.h"
#include "Classes/att/xml_fields.h"
#include "Classes/netpkt/event_records.h"
#include "Classes/netpkt/requests.h"
#include "Classes/unit/hero_unit.h"
#include "Classes/unit/player_unit.h"
#include "framework/path.h"

namespace Hollowmere {

int QVFriendBattle::SerializeXml(XmlNode& node, int load) {
    XmlFields(node, load)("AB", Assist);
    if (load) {
        std::vector<XString> lines;
        _pyxSplitStringA(node.get_Text(), "\r\n", lines, true);
        // Replaces the whole set, with one battle per line as written below.
        passed_ = {lines.begin(), lines.end()};
    } else {
        XString text;
        for (const XString& battle : passed_) text += battle + "\n";
        node.set_Text(text);
    }
    return 1;
}

void QVFriendBattle::QueryFriends() {
    // An empty first entry marks that the answer is pending; FlushFriends fills it again. The
    // allies of the last answer stay until then.
    Friends[0] = {};
    Request::FriendBattleFriends();
}

bool QVFriendBattle::IsFigthable(const XString& scene, uint32_t unitId) const {
    XString key;
    // Has to match the form of the stored keys: unit 7 in scene "a/b" becomes "7@a/b".
    key.Format("%u@%s", unitId, scene.c_str());
    return !passed_.contains(key);
}

void QVFriendBattle::FlushFriends(const NetPacket_FriendBattle_FlushFriends& packet) {
    for (size_t i = 0; i < packet.friends.size(); ++i) {
        const auto& ally = packet.friends[i];
        // Shifted by one, because entry 0 is reserved for the hero.
        FirendUnit& entry = Friends[i + 1];
        entry.Unit.reset();
        entry.Own = std::make_shared<QVPlayerUnit>();
        // The low three bits hold the profession, and the bits from the fifth on the sex: 0x12
        // gives profession 2 and sex 1.
        const auto profession = ProfessionClassify(ally.look & 7);
        const auto sex = SexualityClassify(ally.look >> 4);
        if (!entry.Own->Initialize(uint32_t(i + 1), ally.name, profession, sex, ally.level)) {
            entry.Own = nullptr;
            continue;
        }
        entry.Name = ally.name;
        entry.Level = ally.level;
        entry.Hero = theAtt.FindHero(profession, sex);
        // Unit is only a weak pointer, so Own has to keep the ally alive. The hero's entry leaves
        // Own empty.
        entry.Unit = entry.Own;
    }
    if (const auto hero = get_Master())
        Friends[0] = {hero->get_Name(), uint32_t(hero->get_Level()), hero->get_HeroAttribute(),
                      hero, nullptr};
    FriendBattleChanged(this, kFriendsCame);
}

void QVFriendBattle::SynchPassed(const NetPacket_FriendBattle_SynchPassed& packet) {
    passed_ = {packet.passed.begin(), packet.passed.end()};
    FriendBattleChanged(this, kPassedCame);
}

void QVFriendBattle::FlushAssist(int32_t value) {
    Assist = value;
    FriendBattleChanged(this, kAssistCame);
}

} // namespace Hollowmere
