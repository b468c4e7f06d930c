#pragma once

#include "Classes/netpkt/net_packet.h"
#include "Classes/rules/battle_codes.h"

namespace peers {

/** The record of a battle, which clients replay. It lists the fighters, which get numbers,
 *  and then their actions in order:
 *
 *      record.add(BattleCodes::kHit, number, zigzag(life, amount));
 *
 *  Fields have the forms of WIRE_ORDER. QVBattlePlayer reads the record and shows what the actions
 *  mean. */
class BattleRecord : public Hollowmere::NetPacket {
public:
    struct Place {
        uint8_t side = 0, slot = 0;
        int16_t x = 0, y = 0;
        int16_t action = 0, speed = 0;
        int32_t maximumLife = 0, life = 0;
        uint32_t commandRate = 1000;
    };

    /** The map is a path below scene/; a bonus is the ID of a formation, 0 for monsters. */
    BattleRecord(const std::string& map, uint32_t bonusA, uint32_t bonusB) {
        body_.WriteBinary(map);
        write(Hollowmere::varint(bonusA, bonusB));
    }

    /** A record that was stored. */
    BattleRecord(const void* bytes, size_t length) { body_.Write(bytes, length); }

    void monster(uint32_t id, const Place& place) {
        define(Hollowmere::BattleCodes::kMonster, place, Hollowmere::varint(id));
    }
    void player(uint32_t id, uint32_t level, const std::string& name, const Place& place) {
        pyx_singlebyte::XString text(name);
        define(Hollowmere::BattleCodes::kPlayer, place, Hollowmere::varint(id, level), text);
    }
    void buddy(uint32_t id, uint32_t level, const Place& place) {
        define(Hollowmere::BattleCodes::kBuddy, place, Hollowmere::varint(id, level));
    }
    void endOfFighters() { body_.WriteRaw(uint8_t(Hollowmere::BattleCodes::kNoDefine)); }

    template <class... Fields>
    void add(Hollowmere::BattleCodes::Code code, Fields&&... fields) {
        body_.WriteRaw(uint8_t(code));
        write(fields...);
    }

    const std::vector<uint8_t>& bytes() const { return body_.bytes(); }

    bool OnRead(Hollowmere::NetReadStream&) override { return false; } // only clients read them
    bool OnWrite(Hollowmere::NetWriteStream& stream) const override {
        stream.Write(bytes().data(), bytes().size());
        return true;
    }

private:
    template <class... Fields>
    void write(Fields&&... fields) {
        Hollowmere::Wire<Hollowmere::NetWriteStream>{body_}(fields...);
    }
    template <class... Fields>
    void define(uint8_t kind, Place place, Fields&&... who) {
        auto sideAndSlot = uint8_t(place.side << 4 | place.slot);
        write(kind, who..., sideAndSlot, place.x, place.y, place.action, place.speed,
              Hollowmere::zigzag(place.maximumLife, place.life),
              Hollowmere::varint(place.commandRate));
    }

    Hollowmere::NetWriteStream body_;
};

} // namespace peers
