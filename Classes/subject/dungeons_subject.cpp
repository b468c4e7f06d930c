/*
 * Stores for each map the battles won there and answers questions about them, such as whether a
 * map is open or finished. Lists from the XML and from the server all pass through AddScene, which
 * sorts them, because the search by battle number depends on that order. Names go through keyOf
 * before they reach scenes_, so any spelling of a file name finds the same map.
 */
#include "Classes/subject/dungeons_subject.h"

#include "Classes/application/messages.h"
#include "Classes/att/xml_fields.h"
#include "Classes/netpkt/requests.h"
#include "Classes/unit/hero_unit.h"
#include "Classes/unit/scene_directory.h"
#include "framework/path.h"
#include "framework/translation.h"

namespace Hollowmere {

namespace {

XString keyOf(const XString& scene) {
    // "maps/D1.scene" becomes "d1.scene".
    XString key = _pyxFileGetNameA(scene);
    key.MakeLower();
    return key;
}

} // namespace

int QVBattleSchedule::SerializeXml(XmlNode& node, int load) {
    if (!load) return 1; // never written, because the server owns it
    scenes_.clear();
    for (int cursor = 0; XmlNode* child = node.FindNextNode(cursor, "s");) {
        Entries entries;
        XmlFields(*child, load)("Ids", entries);
        AddScene(child->FindAttribValue("Scene"), entries);
    }
    return 1;
}

const QVBattleSchedule::Entries* QVBattleSchedule::QueryScheduleScene(const XString& scene) const {
    const auto found = scenes_.find(keyOf(scene));
    return found == scenes_.end() ? nullptr : &found->second;
}

const uint32_t* QVBattleSchedule::FindSweepable(const XString& scene, unsigned battle) const {
    const Entries* entries = QueryScheduleScene(scene);
    return entries ? FindBattle(*entries, battle) : nullptr;
}

int QVBattleSchedule::GetSweepableAttakNum(const XString& scene, unsigned battle) const {
    const uint32_t* entry = FindSweepable(scene, battle);
    // 0 has two meanings: the battle has no entry, or its entry has a count of 0. Use
    // FindSweepable to tell them apart.
    return entry ? int(TimesFought(*entry)) : 0;
}

bool QVBattleSchedule::IsEliteDungeon(const XString& scene) {
    return IsEliteScene(keyOf(scene).c_str());
}

bool QVBattleSchedule::BattleCopyOpened(const XString& scene) const {
    // kEliteOpen is looked up like a battle number: an elite map is open once its list has that
    // entry. Ordinary maps need none.
    return !IsEliteDungeon(scene) || FindSweepable(scene, kEliteOpen);
}

bool QVBattleSchedule::BattleCopyFinished(const XString& scene) const {
    const auto map = SceneDirectory::shared()->FindScene(scene);
    const Entries* entries = QueryScheduleScene(scene);
    if (!map || !entries) return false;
    const auto won = std::ranges::count_if(map->Populace, [entries](const auto& placed) {
        // Battle numbers have 16 bits, so only the low half of the placed number is compared.
        return FindBattle(*entries, placed.first & 0xFFFF) != nullptr;
    });
    // The 1 stands for the chest, which is never beaten: with 6 placed, 5 victories are enough.
    return size_t(won) + 1 >= map->Populace.size();
}

XString QVBattleSchedule::GetSameStepDungeonFile(const XString& scene, bool ordinary) {
    return XString(TwinScene(scene.c_str(), !ordinary));
}

// Changes

void QVBattleSchedule::AddScene(const XString& scene, const Entries& entries) {
    // An empty list leaves the stored one untouched, which is why SetScheduleScene clears it
    // first.
    if (scene.IsEmpty() || entries.empty()) return;
    Entries& stored = scenes_[keyOf(scene)] = entries;
    // Sorting whole entries also sorts them by battle, since the number is in the high half:
    // 0x00050002 comes before 0x00060001. std::unique removes only equal neighbours and therefore
    // has to follow.
    std::ranges::sort(stored);
    stored.erase(std::unique(stored.begin(), stored.end()), stored.end());
}

void QVBattleSchedule::SetScheduleScene(const XString& scene, const Entries& entries) {
    const XString key = keyOf(scene);
    scenes_[key].clear(); // also adds a map without battles
    AddScene(key, entries);
    // A copy, so that a listener that changes scenes_ doesn't alter the list while others still
    // read it.
    const Entries now = scenes_[key];
    ScheduleChanged(this, key, now);
}

bool QVBattleSchedule::Test_OnBuyChallege(const uint32_t* entry, bool pay) const {
    if (!Owner || !entry) return false;
    if (TimesFought(*entry) == 0) return refuse(TR("你不需要购买挑战次数"));
    // The negative change tests whether the ingots cover the price. Without `pay` the money is not
    // looked at.
    return !pay || Owner->TestChgCurrency(Money_Ingots, -kChallengePrice, false) ||
           refuse(TR("你的元宝不足"));
}

bool QVBattleSchedule::BuyChallenge(const XString& scene, unsigned battle) {
    if (!Test_OnBuyChallege(FindSweepable(scene, battle), true)) return false;
    return Request::BuyChallenge(int32_t(battle), scene);
}

} // namespace Hollowmere
