// Sky souls open points, earth souls rise by levels. Both strengthen the whole team.

#include "Classes/att/attribute_content.h"
#include "Classes/netpkt/requests.h"
#include "Classes/subject/formation_subject.h"
#include "Classes/subject/home_subject.h"
#include "Classes/unit/hero_unit.h"
#include "Classes/unit/refuse.h"
#include "framework/translation.h"

#include <algorithm>
#include <bit>

namespace Hollowmere {

namespace {

using Points = std::vector<SkySoulBDAttribute>;

/** Points open one after the other: those behind a gap do not count. */
size_t countOpen(const Points& points, uint64_t bits) {
    return std::min(points.size(), size_t(std::countr_one(bits)));
}

void addPoints(BattleData& out, const Points& points, uint64_t bits) {
    for (size_t i = 0; i < countOpen(points, bits); ++i) out.Add(points[i].Kind, {points[i].Value});
}

} // namespace

int QVHomeSubject::GetNextPointIndex() const {
    const size_t first = countOpen(theAtt.SkySoul_BD, Souls.SkySoulBit);
    if (first < theAtt.SkySoul_BD.size()) return int(first);
    const size_t second = countOpen(theAtt.SkySoul2_BD, Souls.SkySoul2Bit);
    if (!GetHomeFuncData(HomeFunc_SkySoul2) || second >= theAtt.SkySoul2_BD.size()) return -1;
    return int(first + second);
}

bool QVHomeSubject::TestOpenSkySoulPoint() const {
    if (!Owner || !GetHomeFuncData(HomeFunc_SkySoul)) return false;
    const int point = GetNextPointIndex();
    if (point < 0) return refuse(TR("你的天魂已完全开启"));
    const size_t first = theAtt.SkySoul_BD.size();
    const auto& row = size_t(point) < first ? theAtt.SkySoul_BD[size_t(point)]
                                            : theAtt.SkySoul2_BD[size_t(point) - first];
    if (int64_t(Souls.SkySoul) < row.Price) return refuse(TR("你的天魂不足"));
    // Some points teach a formation instead.
    return row.Kind != BattleData_None ||
           (Owner->get_Formation() && Owner->get_Formation()->Test_AddUnit(row.Guid));
}

bool QVHomeSubject::OpenSkySoulPoint() {
    return TestOpenSkySoulPoint() && Request::Home(Home_SkySoulPoint, 0);
}

bool QVHomeSubject::EarthSoul_TestUpLev() const {
    const auto& levels = theAtt.EarthSoulBDs;
    if (Souls.EarthSoulLevel >= levels.size()) return refuse(TR("已没有可开启的地魂点"));
    return int64_t(Souls.EarthSoul) >= levels[Souls.EarthSoulLevel].Price ||
           refuse(TR("你的地魂不足"));
}

bool QVHomeSubject::EarthSoul_UpLev() {
    return EarthSoul_TestUpLev() && Request::Home(Home_EarthSoulLevel, 0);
}

bool QVHomeSubject::EarthSoul_BuyAmount(int offer) {
    if (!Owner || offer < 0 || size_t(offer) >= theAtt.EarthSoulBuys.size()) return false;
    if (offer < 8 && (Souls.EarthSoulBit >> offer & 1)) return refuse(TR("今天已购买过"));
    const EarthSoulBuyAtt& row = theAtt.EarthSoulBuys[size_t(offer)];
    if (!Owner->TestChgCurrency(MoneyClassify(row.MoneyT), -int64_t(row.Price), false))
        return refuse(TR("你的货币不足"));
    return Request::Home(Home_BuyEarthSoul, offer);
}

void QVHomeSubject::updateBD() {
    skySouls_ = earthSouls_ = {};
    addPoints(skySouls_, theAtt.SkySoul_BD, Souls.SkySoulBit);
    addPoints(skySouls_, theAtt.SkySoul2_BD, Souls.SkySoul2Bit);
    const auto& levels = theAtt.EarthSoulBDs;
    for (size_t i = 0; i < std::min<size_t>(Souls.EarthSoulLevel, levels.size()); ++i)
        earthSouls_.Add(levels[i].Kind, {levels[i].Value});
    TeamBD = skySouls_;
    TeamBD += earthSouls_;
    StrikeDirty();
}

bool QVHomeSubject::onSoulData(HomeFuncEvent event, uint32_t value, ValueChangedEvent how) {
    switch (event) {
    case Home_SkySoulPoint:
    case Home_SkySoul2Point:
        if (value < 64)
            (event == Home_SkySoulPoint ? Souls.SkySoulBit : Souls.SkySoul2Bit) |= uint64_t(1)
                                                                                   << value;
        updateBD();
        return true;
    case Home_SkySoul:
        setAmount(Souls.SkySoul, value, event, Home_Workshop, how); // where its listeners look
        return true;
    case Home_BuyEarthSoul:
        Souls.EarthSoulBit = uint8_t(value);
        return true;
    case Home_EarthSoul:
        setAmount(Souls.EarthSoul, value, event);
        return true;
    case Home_EarthSoulLevel:
        Souls.EarthSoulLevel = value;
        updateBD();
        tellHome(event, int(value), 0);
        return true;
    default:
        return false;
    }
}

} // namespace Hollowmere
