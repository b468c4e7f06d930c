#pragma once

#include "Classes/att/csv_rows.h"
#include "Classes/subject/subject.h"
#include "Classes/unit/hero_values.h"

namespace Hollowmere {

/** The hero's rank as a leader of buddies. It improves the hero and pays a daily salary. */
class QVBuddyRankSubject : public QVSubject {
public:
    const char* get_SubjectName() const override { return "BuddyRank"; }
    int SerializeXml(XmlNode& node, int load) override;
    void FinishSerializeXml() override;

    int get_Rank() const;
    int get_Exp() const;
    /** The last row for ranks beyond the table; null without a table. */
    const BuddyRankAttribute* get_RankAttribute() const { return get_RankAttribute(get_Rank()); }
    static const BuddyRankAttribute* get_RankAttribute(int rank);

    /** Takes the daily salary, or tells the player that it was already taken. */
    void DoAward();
    /** Whether the hero has enough prestige for the next rank. */
    bool CanRise() const;
    bool DoRankUp();
    /** Whether the gifts of that rank can be received; if not, tells the player why. */
    bool TestAwardRankGift(int rank) const;
    /** Hires the buddy that the rank offers. */
    bool DoRankEmployBuddy(int rank);

    void OnSalary(int32_t taken);

    int32_t SalaryTaken = 0; // whether the salary was taken today

private:
    void OnBuddyRankChanged(SingleValueClassify kind, int value, int change, ValueChangedEvent);

    PYX::Subscription values_;
};

} // namespace Hollowmere
