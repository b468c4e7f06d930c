/*
 * Handles the hero's rank among buddies, which is stored in the hero's single values and not here.
 * This subject adds the salary flag and TeamBD, the bonus derived from the rank.
 * FinishSerializeXml computes the bonus and subscribes to the hero's values, and from then on
 * OnBuddyRankChanged keeps it up to date.
 */
#include "Classes/subject/buddy_rank_subject.h"

#include "Classes/application/messages.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/xml_fields.h"
#include "Classes/netpkt/requests.h"
#include "Classes/rules/buddy_rank_rules.h"
#include "Classes/unit/hero_unit.h"
#include "framework/translation.h"

namespace Hollowmere {

namespace {

bool hasRank(int rank) {
    // Ranks are row numbers from 0, so the last valid one is the table's size minus 1.
    return rank >= 0 && size_t(rank) < theAtt.BuddyRanks.size();
}

} // namespace

int QVBuddyRankSubject::SerializeXml(XmlNode& node, int load) {
    XmlFields(node, load)("A", SalaryTaken);
    return 1;
}

void QVBuddyRankSubject::FinishSerializeXml() {
    if (!Owner) return;
    // Needed once here, because the subscription below reports only later changes.
    TeamBD = BuddyRankStatistics(get_Rank());
    values_ = Owner->SingleValueChanged.subscribe({this, &QVBuddyRankSubject::OnBuddyRankChanged});
}

int QVBuddyRankSubject::get_Rank() const {
    return Owner ? Owner->get_SingleValue(SingleValue_BuddyRank) : 0;
}

int QVBuddyRankSubject::get_Exp() const {
    return Owner ? Owner->get_SingleValue(SingleValue_BuddyRankExp) : 0;
}

const BuddyRankAttribute* QVBuddyRankSubject::get_RankAttribute(int rank) {
    return RowOrLast(theAtt.BuddyRanks, rank);
}

void QVBuddyRankSubject::DoAward() {
    if (!Owner) return;
    if (SalaryTaken)
        refuse(TR("您已领取俸禄，请明天再来"));
    else
        Request::TakeSalary();
}

bool QVBuddyRankSubject::CanRise() const {
    const int next = get_Rank() + 1;
    // The last row ends the climb: with 5 rows, rank 4 gives 5 as the next rank, which has no row.
    return next > 0 && hasRank(next) && get_Exp() >= theAtt.BuddyRanks[size_t(next)].Exp;
}

bool QVBuddyRankSubject::DoRankUp() {
    return CanRise() && Request::RaiseBuddyRank();
}

bool QVBuddyRankSubject::TestAwardRankGift(int rank) const {
    if (!Owner || !hasRank(rank)) return false;
    const BuddyRankGiftAtt* gifts = RowOrLast(theAtt.BuddyRankGifts, rank);
    // Without a row there are no gifts that could fail the test.
    if (!gifts) return true;
    for (const auto& [guid, count] : gifts->Items) {
        ItemAttribute* item = theAtt.Find<ItemAttribute>(guid);
        if (!item) return refuse(TR("未找到礼包数据"));
        // A single gift that fails the test fails the whole rank.
        if (!Owner->Wallet_TestUseGoods(QVGoods::make(item))) return false;
    }
    return true;
}

bool QVBuddyRankSubject::DoRankEmployBuddy(int rank) {
    // Rank 0 is excluded here, although TestAwardRankGift accepts it.
    if (!Owner || rank < 1 || !hasRank(rank)) return false;
    const BuddyRankGiftAtt* gifts = RowOrLast(theAtt.BuddyRankGifts, rank);
    return gifts && gifts->Buddy && Owner->DoEmployBuddy(gifts->Buddy);
}

/** The rank has not changed; announcing it makes all dialogs update the salary. */
void QVBuddyRankSubject::OnSalary(int32_t taken) {
    // Must be stored before the announcement, since the dialogs update the salary during the call.
    SalaryTaken = taken;
    if (Owner) Owner->ModifySingleValue(SingleValue_BuddyRank, get_Rank(), ValueChanged_Silent);
}

void QVBuddyRankSubject::OnBuddyRankChanged(SingleValueClassify kind, int, int, ValueChangedEvent) {
    // The hero announces all kinds of single values through the same delegate.
    if (kind != SingleValue_BuddyRank) return;
    TeamBD = BuddyRankStatistics(get_Rank());
    StrikeDirty();
}

} // namespace Hollowmere
