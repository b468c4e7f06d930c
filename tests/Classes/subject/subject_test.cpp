/*
 * Checks how subjects are registered, opened by level, filled from XML documents and counted into
 * the statistics of a hero and his buddies. Feature<number> yields a separate class per number, so
 * that typed queries can tell them apart, and its calls string keeps the order in which it was
 * reached. SubjectTest fills the shared factory table anew before each test; the tests then act
 * through packets or direct calls and compare recorded calls, dirty bits or life values.
 */
#include "Classes/subject/hero_states_subject.h"
#include "Classes/subject/subject_factory.h"
#include "Classes/subject/world_boss_subject.h"
#include "tests/Classes/unit/hero_stage.h"

using namespace Hollowmere;
using testing::ElementsAre;

namespace {

/** A separate subject class for each number. It records its calls. */
template <int number>
struct Feature : QVMajorSubject {
    std::string calls;

    const char* get_SubjectName() const override {
        // The string is static in each instantiation, so the returned pointer outlives the call.
        static const std::string name = "Feature" + std::to_string(number);
        return name.c_str();
    }
    int SerializeXml(XmlNode& node, int load) override {
        calls += "read ";
        return QVMajorSubject::SerializeXml(node, load);
    }
    void FinishSerializeXml() override { calls += "finish "; }
    void OnOwnerLevelChanged(int level) override { calls += "level" + std::to_string(level) + " "; }
};

template <int number>
std::shared_ptr<QVSubject> make() {
    return std::make_shared<Feature<number>>();
}

class SubjectTest : public HeroStage {
protected:
    SubjectTest() {
        QVSubjectFactory::ClearAllFactory();
        // The second argument is a level that must be exceeded: 10 opens Feature3 at 11, and 0
        // opens nothing at level 0. The third one orders the result, so Feature1 comes first
        // although it is registered last.
        QVSubjectFactory::RegisterSubjectFactory(make<3>, 10, 3);
        QVSubjectFactory::RegisterSubjectFactory(make<2>, 0, 2);
        QVSubjectFactory::RegisterSubjectFactory(make<1>, 0, 1);
        QVSubjectFactory::RegisterSubjectFactory(make<1>, 0, 9); // already registered
    }

    static std::vector<std::string> open(int level) {
        std::vector<std::string> names;
        for (const XString& name : QVSubjectFactory::QuerySubjects(level))
            names.emplace_back(name.c_str());
        return names;
    }
};

TEST_F(SubjectTest, OpensFeaturesAtTheirLevel) {
    EXPECT_THAT(open(0), ElementsAre());
    EXPECT_THAT(open(10), ElementsAre("Feature1", "Feature2"));
    EXPECT_THAT(open(11), ElementsAre("Feature1", "Feature2", "Feature3"));
    EXPECT_EQ(QVSubjectFactory::CreateSubject("Feature9"), nullptr);
}

TEST_F(SubjectTest, ANewFeatureIsToldTheLevelThatHasOpenedIt) {
    hero->EnableSubject("Feature1");
    std::string heard;
    const auto listening = hero->SingleValueChanged.subscribe(
        [&](SingleValueClassify kind, int value, int unit, ValueChangedEvent) {
            heard = std::to_string(kind) + " " + std::to_string(value) + " " + std::to_string(unit);
        });
    receive(PacketId::SynchSingleData, NetPacket_4Int({SingleValue_HeroLevel, 11, 0, 0}));
    EXPECT_EQ(heard, "19 11 0");
    // Feature1 exists before the packet and Feature3 is opened by it, yet both finish first and
    // then hear level 11 once.
    EXPECT_EQ(hero->QuerySubject<Feature<1>>("Feature1")->calls, "finish level11 ");
    EXPECT_EQ(hero->QuerySubject<Feature<3>>("Feature3")->calls, "finish level11 ");
    EXPECT_EQ(hero->QuerySubject<Feature<1>>("Feature3"), nullptr) << "that is another class";
}

TEST_F(SubjectTest, LoadsDocumentsIntoFeaturesAndTheirParts) {
    NetPacket_EnableSubject packet;
    packet.name = "Feature1";
    packet.document = "<r><__MS__><Feature2/><Nobody/><Feature2/></__MS__></r>";
    receive(PacketId::EnableSubject, packet);
    const auto feature = hero->QuerySubject<Feature<1>>("Feature1");
    ASSERT_TRUE(feature);
    ASSERT_EQ(feature->get_NumMinor(), 1);
    const auto minor = std::dynamic_pointer_cast<Feature<2>>(feature->get_MinorSubject(0));
    // The part is created and finished once, then both Feature2 elements are read into it. The
    // unknown Nobody is skipped, hence one part and not three.
    EXPECT_EQ(minor->calls, "finish read read ");

    // With the mask cleared, the bit checked below comes from the part, which reports under the
    // bit of its feature.
    hero->SubjectDirtyMask = 0;
    minor->StrikeDirty();
    EXPECT_EQ(hero->SubjectDirtyMask, feature->DirtyBit);

    // Dialogs may keep subjects after the hero is destroyed.
    application.set_LeadPlayer(nullptr);
    minor->StrikeDirty();
    EXPECT_EQ(minor->get_Master(), nullptr);
    EXPECT_EQ(feature->get_Master(), nullptr);
}

TEST_F(SubjectTest, StatisticsAreUpdatedInTheNextFrame) {
    hero->Buddy_Add__(
        [&] {
            const auto buddy = QVBuddyUnit::make();
            buddy->Initialize(hero, buddyRecord(0));
            return buddy;
        }(),
        false);
    hero->update(0);
    const auto life = [](const QVEquipableUnit& unit) {
        return unit.get_Stats()->Get(BattleData_MaxLife).value;
    };
    QVEquipableUnit& buddy = *hero->get_Buddies()[0];
    const int ofHero = life(*hero), ofBuddy = life(buddy);
    EXPECT_EQ(ofHero, hero->get_HeroAttribute()->BD.Get(BattleData_MaxLife).value +
                          9 * hero->get_HeroAttribute()->LifeIncrementOfLevel);

    const auto feature = hero->EnableSubject("Feature1");
    // OwnerBD counts for the hero alone, TeamBD for him and his buddies: he gains 100 + 10, the
    // buddy 10. StrikeDirty just marks the feature; the sums change in the next update.
    feature->OwnerBD.Add(BattleData_MaxLife, {100, 0});
    feature->TeamBD.Add(BattleData_MaxLife, {10, 0});
    feature->StrikeDirty();
    EXPECT_EQ(life(*hero), ofHero);
    hero->update(0);
    EXPECT_EQ(life(*hero), ofHero + 110);
    EXPECT_EQ(life(buddy), ofBuddy + 10);
    hero->Buddy_Fire(1);
    hero->FlushSubject();
    EXPECT_EQ(life(buddy), ofBuddy + 10) << "also while it is dismissed";
}

TEST_F(SubjectTest, AHeroHasALimitedNumberOfFeatures) {
    // Feature<0> has one name for all its objects, so each object needs a name of its own here.
    struct Numbered : Feature<0> {
        std::string name;
        const char* get_SubjectName() const override { return name.c_str(); }
    };
    uint32_t bits = 0;
    for (const auto& subject : hero->get_Subjects()) bits |= subject->DirtyBit;
    // Starts at the number of subjects the hero already has and goes one past the limit: i = 31 is
    // still accepted, i = 32 is not.
    for (size_t i = hero->get_Subjects().size(); i <= 32; ++i) {
        const auto subject = std::make_shared<Numbered>();
        subject->name = std::to_string(i);
        EXPECT_EQ(hero->AddSubject(subject), i < 32);
        EXPECT_FALSE(hero->AddSubject(subject));
        bits |= subject->DirtyBit;
    }
    EXPECT_EQ(bits, 0xFFFFFFFF);
}

TEST_F(SubjectTest, ReportsChangesOfTheHerosStates) {
    QVHeroStateSubject states;
    std::string changes;
    const auto listening = states.StateChanged.subscribe([&](auto kind, int value, int change) {
        changes += std::to_string(kind) + " " + std::to_string(value) + " " +
                   std::to_string(change) + ", ";
    });
    // The last number reported is the direction: 1 for the rise to 100, -1 for the fall to 50, and
    // 0 when the state ends at 0.
    for (const int value : {100, 50, 0}) states.ModifyState(HeroStateClassify(3), value, 0);
    // There are eight states, 0 to 7, so 8 must raise no event.
    states.ModifyState(HeroStateClassify(8), 1, 0);
    EXPECT_EQ(changes, "3 100 1, 3 50 -1, 3 0 0, ");

    XmlNode document;
    // Each entry is value64, then value. The incomplete third entry is dropped and written back as
    // 0,0.
    document.set_Text("5,2;7,1;9");
    states.SerializeXml(document, 1);
    EXPECT_EQ(states.get_States()[0].value64, 5u);
    EXPECT_EQ(states.get_States()[1].value, 1);
    XmlNode written;
    states.SerializeXml(written, 0);
    EXPECT_STREQ(written.get_Text(), "5,2;7,1;0,0;0,0;0,0;0,0;0,0;0,0;");
}

} // namespace
