/*
 * Covers learned skills from two sides: how the subject learns and forgets them, and how a learned
 * row changes an effector of the hero's skill. Learning and forgetting send a request, and the
 * stored state follows only when the server's ChangeSkill packet arrives. Skill points limit what
 * can be learned.
 */
#include "Classes/att/skill_effectors.h"
#include "Classes/subject/skills_subject.h"
#include "tests/Classes/subject/hero_with_subjects.h"

using namespace Hollowmere;
using testing::ElementsAre;

namespace {

using SkillsTest = HeroWithSubjects;

TEST_F(SkillsTest, SkillsAreLearnedOneForEachSlot) {
    QVSkillSubject& skills = *hero->HeroSubjects::get_Skill();
    const auto& rows = theAtt.SkillUpLevs;
    EXPECT_TRUE(skills.IsActive(42));
    EXPECT_FALSE(skills.IsActive(200));
    EXPECT_FALSE(skills.Active(64));
    asked();
    // One point less than the row costs is not enough.
    hero->ModifySingleValue(SingleValue_SkillPoints, rows[0].Cost - 1, ValueChanged_Silent);
    EXPECT_FALSE(skills.LearnSkill(0));
    hero->ModifySingleValue(SingleValue_SkillPoints, rows[0].Cost, ValueChanged_Silent);
    EXPECT_TRUE(skills.LearnSkill(0));
    EXPECT_EQ(asked(), "ChangeSkill ");
    // The request is sent but not yet confirmed, so there is nothing to forget.
    EXPECT_FALSE(skills.ForgetSkill(0));
    receive(PacketId::ChangeSkill, NetPacket_IntInt(rows[0].ShowClassify, 0));
    // There are eight slots, 0 to 7, so slot 8 is ignored.
    receive(PacketId::ChangeSkill, NetPacket_IntInt(8, 0));
    EXPECT_FALSE(skills.LearnSkill(0));
    EXPECT_TRUE(skills.ForgetSkill(0));
    EXPECT_EQ(asked(), "ChangeSkill ");
    load(skills, "<s Index='255;255;3'/>");
    // The three loaded values fill the first slots, and the other five become 0.
    EXPECT_THAT(skills.get_Learned(), ElementsAre(255, 255, 3, 0, 0, 0, 0, 0));
    EXPECT_FALSE(skills.IsActive(0));
}

TEST_F(SkillsTest, LearnedSkillsImproveTheHerosSkill) {
    // Must come before the text is read, because the effectors are created by their ClassID.
    SkillEffector::RegisterEffectors();
    pyx_singlebyte::XmlParse text;
    text.Parse("<s CmdSpeed='10'><TargetEffector ID='0xCD8A2493513D875B'><Effector>"
               "<SubEffector ClassID='0xFB68152C513D8762' Mul='1500' Thump='1'/>"
               "<SubEffector ClassID='5'/><SubEffector ClassID='0xCD8A2493513D875B'>"
               "<SubEffector ClassID='0x18215908513D877D'/></SubEffector>"
               "</Effector></TargetEffector></s>");
    const REF<SkillAttribute> skill(new SkillAttribute);
    skill->SerializeXml(text, 1);
    const auto& combo = static_cast<SkillEffector_Combo&>(*skill->TargetEffector.Effector);
    const auto& damage = static_cast<SkillEffector_Damage&>(*combo.Slots[0].effector);
    EXPECT_TRUE(damage.Thump);
    // No effector has the ClassID 5. Its slot stays in place but empty, so the later ones keep
    // their positions.
    EXPECT_FALSE(combo.Slots[1].effector);
    // Taken before the skill is improved, to show below that a clone has effectors of its own and
    // keeps 1500.
    const REF<SkillEffector> copy = combo.Clone();

    enum { kDamageFactor = 1, kOwnState = 4, kDrain = 8 };
    QVSkillSubject& skills = *hero->HeroSubjects::get_Skill();
    const auto& row = theAtt.SkillUpLevs[0];
    hero->ModifySingleValue(SingleValue_SkillPoints, 100, ValueChanged_Silent);
    EXPECT_TRUE(skills.ChgOwnerSkillUnit(skill.get(), kDamageFactor, 0, true));
    // The row's value counts in thousandths: 200 would turn 1500 into 1500 * 1200 / 1000 = 1800.
    EXPECT_EQ(damage.Mul, 1500 * (1000 + row.Value) / 1000);
    EXPECT_FALSE(skills.ChgOwnerSkillUnit(skill.get(), kOwnState, 0, true))
        << "the skill has no such effect";
    EXPECT_FALSE(skills.ChgOwnerSkillUnit(skill.get(), kDrain, 0, false)) << "nothing is learned";
    // Only the successful call is paid for; the two refused ones cost no points.
    EXPECT_EQ(hero->get_SingleValue(SingleValue_SkillPoints), 100 - row.Cost);
    const auto& kept = static_cast<SkillEffector_Combo&>(*copy);
    EXPECT_EQ(static_cast<SkillEffector_Damage&>(*kept.Slots[0].effector).Mul, 1500);
}

} // namespace
