#pragma once

#include "Classes/att/Forward.h"
#include "Classes/att/battle_data.h"
#include "Classes/rules/home_buildings.h"
#include "framework/guid.h"

#include <array>
#include <vector>

namespace Hollowmere {

/** A field of the farm. */
struct FarmFieldUnit {
    enum FieldState : int32_t { kWild = 0, kEmpty = 1, kGrowing = 2, kRipe = 3 };
    static constexpr int32_t kNoSeed = -1;

    int SerializeXml(XmlNode& node, int load);

    int32_t Index = kNoSeed; // row of the seeds
    int32_t State = kWild;
};

struct HomeFarm {
    static constexpr size_t kMostFields = 4;
    static constexpr uint32_t kFeedings = 10; // until the egg
    enum Chicken : int32_t { kHungry = 0, kHatching = 1, kEggReady = 2 };

    void SerializeXml(XmlNode& node, int load);
    bool HadFed(const XString& name) const; // today; capitals make no difference

    /** The field that can be bought next, or -1. */
    int GetExpandbleFieldIndex() const;
    // Prices in ingots
    int GetExpandFieldCost() const; // 0: no more
    int GetRefreshCost(bool vip) const;
    static constexpr int kNetPrice = 10; // beyond the free ones

    std::vector<FarmFieldUnit> Fields;
    std::vector<XString> Fed;     // whose chickens the hero fed today
    std::vector<XString> Feeders; // of the hero's
    uint32_t FeedCount = 0;
    uint32_t FeedAward = 0;
    int32_t ChickenState = kHungry;
    uint32_t NetsUsed = 0; // today, as the next two
    uint32_t SeedRefreshes = 0;
    uint32_t VipSeedRefreshes = 0;
    uint32_t RiceQuality = 0; // of the next seed, 0 to 3
    uint32_t VegetableQuality = 0;
};

struct HomeKitchen {
    static constexpr uint32_t kRaids = 10;      // a day
    static constexpr int kRefreshPrice = 10000; // paper money for other targets
    static constexpr int kDishPrice = 100;      // ingots for each level of one without materials

    void SerializeXml(XmlNode& node, int load);
    bool HasMaterials(const RecipeAttribute& recipe) const;

    std::array<uint32_t, Food_Count> Materials{};
    uint32_t RaidsLeft = kRaids;
};

/** Two pages, one for stones and one for crystals. Seven bits each: the free picking, two marks
 * that more is found, four miners. */
struct HomeMine {
    static constexpr int32_t kAllWait = 0x3CF9; // what each day begins with
    static constexpr int32_t kMarks = 0x306;    // stay until they are used
    static constexpr unsigned kBits = 14, kBitsOfPage = 7;

    void SerializeXml(XmlNode& node, int load);
    unsigned BombingsOf(unsigned page) const { return Bombings >> 16 * page & 0xFFFF; }

    uint32_t ForgeStones = 0;
    int32_t Bits = kAllWait;
    uint32_t Bombings = 0; // today: 16 bits for each page
};

struct HomeSouls {
    void SerializeXml(XmlNode& node, int load);

    uint64_t SkySoulBit = 0, SkySoul2Bit = 0; // points that are open, a page each
    uint32_t SkySoul = 0;
    uint8_t EarthSoulBit = 0; // offers that were bought today
    uint32_t EarthSoul = 0;
    uint32_t EarthSoulLevel = 0;
};

/** What life souls have made of the hero or a buddy. */
struct QVLifeSoulUnit {
    static constexpr size_t kKinds = 7;

    int SerializeXml(XmlNode& node, int load);
    /** True when the level has changed. */
    bool setLevExp(int kind, uint32_t level, uint32_t experience);
    void fillBattleData(BattleData& out) const;

    _GUID Identity; // zero: the hero
    uint32_t Level = 0;
    std::array<uint32_t, kKinds> Levels{}, Experiences{}; // only kept for the server
};

struct HomeLifeSouls {
    static constexpr int32_t kMostFree = 50;

    void SerializeXml(XmlNode& node, int load);

    uint32_t Amount = 0;
    int32_t FreeChances = 0;
    int32_t PaidPulls = 0; // today
    std::vector<QVLifeSoulUnit> Units;
};

/** The hero's ghost fire trains in some cemetery, and somebody else's may train in this one. */
struct HomeCemetery {
    void SerializeXml(XmlNode& node, int load);

    uint32_t FireLevel = 1;
    uint32_t FireExp = 0;
    uint32_t Phosphor = 0;   // free speed-ups
    uint32_t IngotsUsed = 0; // speed-ups for ingots, today
    uint32_t Saved = 0;      // experience that waits
    uint32_t MinutesLeft = 0;
    XString Host; // where the fire trains; empty: nowhere
    XString LastHost;
    XString Guest; // whose fire is here
    uint32_t GuestLevel = 0;
    uint32_t GuestSeconds = 0;
    uint32_t GuestSaved = 0;
    uint32_t GuestMinutes = 0;
};

/** A ceremony that makes one buddy stronger. */
struct HomeTraining {
    void SerializeXml(XmlNode& node, int load);

    _GUID Buddy; // zero: none
    uint32_t TimeRow = 0, CostRow = 0;
    uint32_t Minutes = 0;
};

struct HomeQueues {
    void SerializeXml(XmlNode& node, int load);

    bool SecondOpen = false;
    int32_t Busy = 0; // bit n: queue n + 1
};

/** All that a home is, as its document tells it. It knows no hero, so that both sides of the game
 *  can hold one and ask it the same questions. */
struct HomeState {
    static constexpr size_t kBuildings = 6;

    HomeState();
    void SerializeState(XmlNode& node, int load);
    /** What a new day makes available again. */
    void BeginDay();

    /** Null for what is no building. */
    const QVHomeMainFuncUnit* QueryMainFuncUnit(int building) const;
    /** 0 while the hall has not opened it. */
    int GetHomeMainFuncLev(int building) const;
    /** 0 while the function is not open. */
    int GetHomeFuncData(int function) const;

    std::array<QVHomeMainFuncUnit, kBuildings> Buildings;
    HomeFarm Farm;
    HomeKitchen Kitchen;
    HomeMine Mine;
    HomeSouls Souls;
    HomeLifeSouls LifeSouls;
    HomeCemetery Cemetery;
    HomeTraining Training;
    HomeQueues Queues;
};

/** Ingots that end a waiting time at home. */
int HomeSpeedUpPrice(int64_t seconds);

} // namespace Hollowmere
