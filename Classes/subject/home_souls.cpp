// Sky souls open points, earth souls have levels. Both improve the whole team.

#include "Classes/application/messages.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/item_effectors.h"
#include "Classes/netpkt/requests.h"
#include "Classes/rules/features.h"
#include "Classes/rules/home_souls_rules.h"
#include "Classes/rules/purchase_rules.h"
#include "Classes/subject/formations_subject.h"
#include "Classes/subject/home_subject.h"
#include "Classes/unit/hero_unit.h"
#include "framework/bits.h"
#include "framework/translation.h"

#include <algorithm>

namespace Hollowmere {

// Checks and requests the steps of both kinds of souls, and turns the answers into statistics for
// the team. When souls are missing, refuseForSouls names a backpack item that adds that kind, or
// else the way to get more that its caller describes; it needs Owner for this. The answers reach
// onSoulData, which writes them to Souls. After a new point or earth soul level it calls updateBD,
// which derives TeamBD from Souls.
bool QVHomeSubject::refuseForSouls(const char* missing, int32_t kind, const char* way) const {
    for (const auto& goods : Owner->get_AllGoods(Wallet_Backpack)) {
        const auto* adds =
            dynamic_cast<const Item_AddValue_Effector*>(goods->Attribute->Effector.get());
        if (adds && adds->Classify == kind)
            return refuse(XString(missing) + PYX::FormatTranslated("，背包里的%s能补",
                                                                   goods->Attribute->Name.c_str()));
    }
    return refuse(XString(missing) + way);
}

int QVHomeSubject::GetNextPointIndex() const {
    return NextSkySoulPoint(*this);
}

bool QVHomeSubject::TestOpenSkySoulPoint() const {
    if (!Owner || !GetHomeFuncData(HomeFunc_SkySoul)) return false;
    const SkySoulBDAttribute* point = SkySoulPoint(GetNextPointIndex());
    // No row for the next point means that all are open.
    if (!point) return refuse(TR("你的天魂已完全开启"));
    // The amount is widened to 64 bits, so that a large one does not turn negative in the
    // comparison.
    if (int64_t(Souls.SkySoul) < point->Price)
        return refuseForSouls(TR("你的天魂不足"), Item_AddValue_Effector::kSkySoul,
                              Owner->IsFuncOpened(functionOf(Feature::DailyMissions))
                                  ? TR("，每日点灯和每日任务都会给")
                                  : TR("，每日点灯会给"));
    // Some points teach a formation instead.
    return point->Kind != BattleData_None ||
           (Owner->get_Formation() && Owner->get_Formation()->Test_AddUnit(point->Guid));
}

bool QVHomeSubject::OpenSkySoulPoint() {
    return TestOpenSkySoulPoint() && Request::Home(Home_SkySoulPoint, 0);
}

bool QVHomeSubject::EarthSoul_TestUpLev() const {
    // Must come first, because the next line reads the table at the present level.
    if (AreEarthSoulsComplete(Souls)) return refuse(TR("已没有可开启的地魂点"));
    if (int64_t(Souls.EarthSoul) >= theAtt.EarthSoulBDs[Souls.EarthSoulLevel].Price) return true;
    // A set bit marks an offer bought today. With 3 offers and the bits 5, offer 1 is still to be
    // had, so the message points to this page and not to tomorrow.
    bool isOffered = false;
    for (size_t offer = 0; offer < theAtt.EarthSoulBuys.size(); ++offer)
        isOffered |= !PYX::HasBit(Souls.EarthSoulBit, int64_t(offer));
    return refuseForSouls(TR("你的地魂不足"), Item_AddValue_Effector::kEarthSoul,
                          isOffered ? TR("，这一页就能买") : TR("，明天又有得买"));
}

bool QVHomeSubject::EarthSoul_UpLev() {
    return EarthSoul_TestUpLev() && Request::Home(Home_EarthSoulLevel, 0);
}

bool QVHomeSubject::EarthSoul_TestBuyAmount(int offer) const {
    // The range is checked before the offer is used as a bit and as an index.
    if (!Owner || offer < 0 || size_t(offer) >= theAtt.EarthSoulBuys.size()) return false;
    if (AreEarthSoulsComplete(Souls)) return refuse(TR("已没有可开启的地魂点"));
    if (PYX::HasBit(Souls.EarthSoulBit, offer)) return refuse(TR("今天已购买过"));
    const EarthSoulBuyAtt& row = theAtt.EarthSoulBuys[size_t(offer)];
    // Spending is a negative change, and the reason names the money of this offer.
    return Owner->TestChgCurrency(MoneyClassify(row.MoneyT), -int64_t(row.Price), false) ||
           refuse(TR(ShortageOf(row.MoneyT)));
}

bool QVHomeSubject::EarthSoul_BuyAmount(int offer) {
    return EarthSoul_TestBuyAmount(offer) && Request::Home(Home_BuyEarthSoul, offer);
}

// Builds the sums anew from Souls instead of adding to the old ones, so calling it twice counts
// nothing double. Both parts are also kept on their own.
void QVHomeSubject::updateBD() {
    skySouls_ = SkySoulStatistics(Souls);
    earthSouls_ = EarthSoulStatistics(Souls);
    TeamBD = skySouls_;
    TeamBD += earthSouls_;
    StrikeDirty();
}

bool QVHomeSubject::onSoulData(HomeFuncEvent event, uint32_t value, ValueChangedEvent how) {
    switch (event) {
    case Home_SkySoulPoint:
    case Home_SkySoul2Point: {
        const bool first = event == Home_SkySoulPoint;
        const size_t points = (first ? theAtt.SkySoul_BD : theAtt.SkySoul2_BD).size();
        // The points are bits of a 64-bit number, so 63 is the highest accepted even if the table
        // is longer; a shift by 64 or more is undefined. A rejected point returns false, like an
        // event of another kind.
        if (value >= std::min<size_t>(points, 64)) return false;
        (first ? Souls.SkySoulBit : Souls.SkySoul2Bit) |= uint64_t(1) << value;
        // The bit must be set before the statistics are derived from it.
        updateBD();
        return true;
    }
    case Home_SkySoul:
        setAmount(Souls.SkySoul, value, event, Home_Workshop, how); // expected by its listeners
        return true;
    case Home_BuyEarthSoul:
        // Replaces the whole set of bought offers, so the message has to carry all the bits and
        // not just the newest.
        Souls.EarthSoulBit = uint8_t(value);
        return true;
    case Home_EarthSoul:
        setAmount(Souls.EarthSoul, value, event);
        return true;
    case Home_EarthSoulLevel:
        Souls.EarthSoulLevel = value;
        updateBD();
        // Comes after updateBD, so listeners already find the new TeamBD.
        tellHome(event, int(value), 0);
        return true;
    default:
        return false;
    }
}

} // namespace Hollowmere
