/*
 * Feeds a hero's formations a saved text with broken entries, then server packets, and checks the
 * slots after each stage. The test first reads the layout of the current formation to learn which
 * slots are open, so it holds for whatever layout the data has. Joins and leaves arrive as
 * packets, and a subscriber records what is announced. At the end the state passes through XML
 * once more.
 */
#include "Classes/subject/formations_subject.h"
#include "tests/Classes/subject/hero_with_subjects.h"

using namespace Hollowmere;

namespace {

struct FormationsTest : HeroWithSubjects {
    QVFormationSubject& formations() { return *hero->get_Formation(); }
};

TEST_F(FormationsTest, FormationsContainEachUnitOnce) {
    const auto first = hire(0), second = hire(1);
    const auto& record = *formations().get_BattleFormation()->Attribute;
    std::vector<size_t> open;
    size_t closed = 0;
    // Bit n of Layout tells whether slot n is open. The loop leaves the last closed slot in
    // closed.
    for (size_t slot = 0; slot < 10; ++slot)
        (record.Layout >> slot & 1) ? open.push_back(slot) : void(closed = slot);
    ASSERT_GE(open.size(), 4u);

    // One buddy is there twice, another one in an invalid slot, and the hero is missing.
    std::vector<std::string> slots(10, "1");
    const std::string buddy = _Guid2StringA(first->GetBuddyIdentify()).c_str();
    slots[open[1]] = slots[open[3]] = buddy;
    slots[closed] = _Guid2StringA(second->GetBuddyIdentify()).c_str();
    std::string text;
    for (const std::string& slot : slots) text += slot + ";";
    const std::string guid = _Guid2StringA(record.Guid).c_str();
    load(formations(), "<f Cur='" + guid + "'><unit Prototype='" + guid + "'>" + text +
                           "</unit><unit Prototype='" + buddy + "'/></f>");
    const auto formation = formations().get_BattleFormation();
    ASSERT_TRUE(formation);
    // The second unit element has a buddy's GUID as its prototype, which is no formation, so it
    // adds nothing.
    EXPECT_EQ(formations().get_Formations().size(), 1u);
    EXPECT_EQ(formation->Units[open[0]].lock(), hero);
    EXPECT_EQ(formation->Units[open[1]].lock(), first);
    EXPECT_TRUE(formation->Units[open[3]].expired());
    EXPECT_TRUE(formation->Units[closed].expired());
    EXPECT_FALSE(formations().InBattleFormation(second->GetBuddyIdentify()));

    std::string events;
    const auto listening =
        formations().FormationChanged.subscribe([&](FormationEvent event, int, int slot) {
            events += std::to_string(event) + ":" + std::to_string(slot) + " ";
        });
    // Packs the slot into the low 16 bits and the unit's number above them: slot 3 and unit 2 give
    // 2 * 65536 + 3 = 131075.
    const auto place = [](size_t slot, int unit) { return int(slot) | unit << 16; };
    const int id = int(record.ID);
    receive(PacketId::JoinFormation, NetPacket_IntInt(id, place(open[0], 2))); // the hero stays
    receive(PacketId::JoinFormation, NetPacket_IntInt(id, place(open[2], 2)));
    receive(PacketId::JoinFormation, NetPacket_IntInt(id, place(open[0], 2))); // they change places
    EXPECT_EQ(formation->Units[open[0]].lock(), second);
    EXPECT_EQ(formation->Units[open[2]].lock(), hero);
    receive(PacketId::LeaveFormation, NetPacket_IntInt(id, int(open[2])));
    receive(PacketId::LeaveFormation, NetPacket_IntInt(id, int(open[0])));
    receive(PacketId::LeaveFormation, NetPacket_IntInt(id, -1));
    receive(PacketId::ChooseFormation, NetPacket_Int(999));
    const auto event = [](int kind, size_t slot) {
        return std::to_string(kind) + ":" + std::to_string(slot) + " ";
    };
    // Just four events come from seven packets: one join, two for the exchange and one leave.
    // Moving onto the hero's first slot, removing the hero, slot -1 and the unknown formation 999
    // announce nothing.
    EXPECT_EQ(events,
              event(1, open[2]) + event(1, open[0]) + event(1, open[2]) + event(2, open[0]));
    // Slot open[0] was freed above, and open[1] and open[2] are taken, so the unit lands in the
    // first free open slot.
    formations().AutoJoinBattleSlot(2);
    EXPECT_EQ(formation->Units[open[0]].lock(), second);

    pyx_singlebyte::XmlNode saved;
    formations().SerializeXml(saved, 0);
    formations().SerializeXml(saved, 1);
    EXPECT_EQ(formations().get_BattleFormation()->Slots, formation->Slots);
}

} // namespace
