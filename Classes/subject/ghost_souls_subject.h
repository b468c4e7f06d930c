#pragma once

#include "Classes/netpkt/event_records.h"
#include "Classes/subject/material_stores.h"
#include "Classes/subject/subject.h"
#include "framework/delegate.h"

namespace Hollowmere {

/** Draws ghost souls, and reports the results of requests about them. */
class QVGhostSoulSubject : public QVSubject, public SoulSlotMaterial {
public:
    enum Draw { kOneForMoney = 0, kOneForIngots = 1, kTenForMoney = 2, kTenForIngots = 3 };
    enum Event {
        kDrawn = 1,
        kCooldownCame = 2,
        kRefreshed = 3,
        kDrawAsked = 4,
        kActivityChanged = 5,
        kEaten = 6,
        kSlotForged = 7,
    };

    PYX::MultDelegate<void(QVGhostSoulSubject*, int event)> GhostSoulChanged;

    const char* get_SubjectName() const override { return "GhostSoul"; }
    int SerializeXml(XmlNode& node, int load) override;
    const _GUID& get_NeedItemGUID() const override { return needItem_; }

    /** Whether the bag has room for the results of such a draw. */
    bool TestBagFree(int kind) const;
    /** Requests a draw. Asks the player before ten draws are paid with ingots. */
    void Rand(int kind);
    /** Whether such a draw was made before; the first ones have a bonus. */
    bool HaveUse10Copper() const { return used_ & 1; }
    bool HaveUse10Gold() const { return used_ & 2; }
    bool HaveUseCopper() const { return used_ & 4; }
    bool HaveUseGold() const { return used_ & 8; }

    void FlushRand(const NetPacket_GhostSoul_RandSoulResult& packet);
    void FlushCoolDown(uint64_t time);
    void RefreshAll(const NetPacket_GhostSoul_RefreshAll& packet);
    void ActivityStart(int32_t running);
    void FlushEatEnd();
    void OnSlotOpenRt(const NetPacket_Int& packet);

    uint64_t CoolDown = 0;
    int32_t Luck = 0;
    int32_t DrawsUsed = 0;
    int32_t CopperCost = 0; // paper money for a draw
    int32_t GoldCost = 0;   // ingots for a draw
    int32_t Activity = 0;   // not 0: the activity is running
    int32_t LastDraw = 0;   // kind of the last result
    int32_t SlotForged = 0; // not 0: the last attempt opened a slot
    NetPacket_GhostSoul_RandSoulResult Result;

private:
    void send(int kind);

    std::array<int32_t, 4> kept_{100, 100, 100, 100}; // stored for the server, not used here
    int32_t used_ = 0;                                // the bits above
    _GUID needItem_;
};

/** Whether the activity is running now, according to the clock and the server's file. */
bool IsGhostSoulActivityStart();

} // namespace Hollowmere
