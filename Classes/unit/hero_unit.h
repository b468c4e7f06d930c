#pragma once

#include "Classes/att/classify.h"
#include "Classes/netpkt/Forward.h"
#include "framework/xstring.h"

#include <cstdint>
#include <memory>

namespace Hollowmere {

enum SingleValueClassify { kStamina = 20, kVipLevel = 22, kExperience = 23, kStaminaBought = 30 };

/** The player's hero. `make` answers null as long as there is no model of it. */
class QVHeroUnit {
public:
    static inline std::shared_ptr<QVHeroUnit> (*make)() = [] {
        return std::shared_ptr<QVHeroUnit>();
    };
    virtual ~QVHeroUnit() = default;

    virtual const pyx_singlebyte::XString& get_Name() const = 0;
    virtual int get_Level() const = 0;
    virtual int64_t get_Currency(MoneyClassify kind) const = 0;
    virtual int get_SingleValue(SingleValueClassify kind) const = 0;

    /** Becomes the hero that the server describes; false when no such hero is known. */
    virtual bool Load(const NetPacket_LoadHero& packet) = 0;
    /** With this the background service asks for the hero's awards. A secret. */
    virtual pyx_singlebyte::XString get_AwardToken() const = 0;
    /** Ends it and all that it owns, while others may still hold it. */
    virtual void Destroy() = 0;

    /** The first goods in the backpack that restore stamina. */
    virtual std::shared_ptr<class QVGoods> FindStaminaGoods() = 0;
    virtual pyx_singlebyte::XString get_GoodsName(const std::shared_ptr<class QVGoods>& goods) = 0;
    virtual void UseGoods(const std::shared_ptr<class QVGoods>& goods) = 0;

    virtual bool IsMissionCompleted(uint32_t mission) = 0;
    virtual bool HoldsMission(uint32_t mission) = 0;
    virtual bool HasHomeFunction(int function) = 0;
    /** Shows the state of the running events on the main screen. */
    virtual void ShowEventStates() = 0;
};

} // namespace Hollowmere
