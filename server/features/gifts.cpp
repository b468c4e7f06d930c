/*
 * Hands out gifts that heroes ask for and remembers what each has taken. A handler checks the
 * hero's stored values, builds an Award, for several gifts by opening a box, and marks the gift as
 * taken after the award was given, so a failed delivery can be tried again. Level, total login and
 * VIP gifts are marked as bits; the daily award is marked in the value that countDay prepares on
 * arrival and on ticks. The treasure bowl uses a deadline and a step counter in State instead and
 * changes the money directly. Codes belong to the whole world, not to a hero.
 */
#include "server/features/gifts.h"

#include "Classes/att/item_effectors.h"
#include "Classes/att/role_attributes.h"
#include "Classes/netpkt/common_records.h"
#include "Classes/rules/recharge_rules.h"
#include "framework/bits.h"
#include "framework/local_time.h"
#include "server/drops.h"
#include "server/features/awards.h"
#include "server/features/companions.h"
#include "server/features/tips.h"

using namespace Hollowmere;

namespace peers {

namespace {

constexpr int64_t kNewbieSeconds = 7 * 24 * 60 * 60;

/** Gifts that players take with a button: for logins, for levels, for codes. */
class Gifts : public Feature {
public:
    explicit Gifts(World& theWorld) : Feature(theWorld) {
        answer(Request::LoginAward, &Gifts::takeLoginAward);
        answer(Request::RedeemCode, &Gifts::redeem);
        answer(Request::LevelGift, &Gifts::takeLevelGift);
        answer(Request::TotalLoginGift, &Gifts::takeTotalLoginGift);
        answer(Request::VipGift, &Gifts::takeVipGift);
        answer(Request::ReturnCharge, &Gifts::returnCharge);
        answer(Request::NewbieReward, &Gifts::tellReturns);
        order("code", &Gifts::addCode);
    }

private:
    struct State {
        // A day number and not a time, so that countDay recognises yesterday as day - 1.
        int64_t lastDay = 0;
        // The index of the next row of NewbieReturnCharge, and so also the number of rows already
        // paid: 2 means that rows 0 and 1 are done.
        uint32_t returnStep = 0;
        uint64_t bowlEnds = 0; // 0 when it has ended
        uint32_t welcomed = 0; // whether the code in the courier's letter was used
        void SerializeXml(XmlNode& node, int load) {
            keep(node, load, "day", lastDay);
            keep(node, load, "bowlEnds", bowlEnds);
            keep(node, load, "returnStep", returnStep);
            keep(node, load, "welcomed", welcomed);
        }
    };
    struct Code {
        std::string text, item;
        int32_t count = 0;
        void SerializeXml(XmlNode& node, int load) {
            keep(node, load, "text", text);
            keep(node, load, "item", item);
            keep(node, load, "count", count);
        }
    };

    void SerializeXml(XmlNode& node, int load) override { keepEach(node, load, "code", codes_); }

    void describe(const Hero& hero, XmlNode& document) override {
        State& state = of_[hero];
        const auto now = uint64_t(world.now());
        // The smaller value is subtracted because the type is unsigned: an end at 1000 and a time
        // of 1200 give 1000 - 1000 = 0, not a huge number.
        auto secondsLeft = uint32_t(state.bowlEnds - std::min(state.bowlEnds, now));
        keep(document, 0, "NewbieCharge", state.returnStep);
        keep(document, 0, "NewbieEndTime", secondsLeft);
    }
    // The seven days run from birth, whether or not the hero is in the world.
    void born(Hero& hero) override { of_[hero].bowlEnds = uint64_t(world.now() + kNewbieSeconds); }
    void arriving(Hero& hero) override { countDay(hero); }
    void tick() override {
        for (const auto& hero : world.heroes()) {
            if (!hero->inWorld()) continue;
            // A hero who stays past midnight does not arrive again, so his new day is counted
            // here.
            countDay(*hero);
            uint64_t& ends = of_[*hero].bowlEnds;
            if (ends == 0 || ends > uint64_t(world.now())) continue;
            // The test above skips 0, so the client is told once. The end of a hero who is away
            // stays stored until he is in the world and can get the message.
            ends = 0;
            hero->send(PacketId::NewbieActivity_TimeLastSecs, NetPacket_Int(0));
        }
    }
    /** The value is the number of days in a row * 2, plus 1 if today's award was taken. A day whose
     *  award was not taken is not counted: the next one offers the same award again. */
    void countDay(Hero& hero) {
        const int64_t day = PYX::LocalDay(world.now());
        // Stored before the comparison, so a second call on the same day changes nothing.
        const int64_t last = std::exchange(of_[hero].lastDay, day);
        if (day == last) return;
        const int32_t login = hero.value(Value_DailyLogin);
        // Taking 1 off before halving drops a day whose award was left: 6 (third day, not taken)
        // gives 5 / 2 = 2 and is offered as 6 again, while 7 (taken) gives 3 and becomes 8. After
        // a gap the count begins again at 2. The max covers a value that is still 0.
        const int32_t taken = day == last + 1 ? std::max(login - 1, 0) / 2 : 0;
        hero.setValue(Value_DailyLogin, (taken + 1) * 2);
        // This total is not reset by a gap; takeTotalLoginGift compares it with the days a gift
        // needs.
        hero.setValue(Value_LoginDays, hero.value(Value_LoginDays) + 1);
    }

    void takeLoginAward(Hero& hero, NetPacket_Null&) {
        const int32_t login = hero.value(Value_DailyLogin);
        // The first day is stored as 2, so its row is 2 / 2 - 1 = 0; 8 gives row 3.
        const auto* award = RowOrLast(theAtt.LoginAwards, login / 2 - 1);
        if (!award || login % 2 != 0) return hero.refuse("今天的奖励已领取过了");
        Award gift;
        gift.add(Money_Paper, award->PaperMoney).add(award->Items);
        gift.add(HomeValue_ForgeStones, award->ForgeStones).add(HomeValue_SkySoul, award->SkySouls);
        // Adding 1 makes the value odd, which the check above refuses and countDay reads as taken.
        if (give(hero, gift)) hero.setValue(Value_DailyLogin, login + 1);
    }

    /** A box is opened at once, because the dialog shows its contents. */
    static Award open(const _GUID& gift, int vipLevel = 0) {
        const auto* item = theAtt.Find<ItemAttribute>(gift);
        // The cast gives null for an item with another effector; such an item is awarded as it is.
        const auto* box =
            item ? dynamic_cast<const Item_Drop_Effector*>(item->Effector.get()) : nullptr;
        if (!box) return Award().add(item);
        Award award;
        // Doubling is decided for each content by itself, so one box can give both plain and
        // doubled counts.
        for (const auto& [content, count] : drawDrops(*box))
            award.add(content, DoublesLoginGift(*content, vipLevel) ? 2 * count : count);
        return award;
    }

    bool give(Hero& hero, const Award& award) {
        return world.get<Awards>().give(hero, award); // the client names what has come
    }

    void takeLevelGift(Hero& hero, NetPacket_Int& row) {
        // A negative row becomes a huge number here and fails the range test.
        const auto number = size_t(row.value);
        const auto taken = uint32_t(hero.value(Value_LevelGifts));
        // The range is tested first, because the bit and the row are read with the same number.
        // The limit of 32 is the number of bits in taken.
        if (number >= std::min<size_t>(theAtt.LevelGifts.size(), 32) ||
            PYX::HasBit(taken, number) || hero.level() < theAtt.LevelGifts[number].Level)
            return hero.refuse("你不能领取这个奖励");
        const Award gift = open(theAtt.LevelGifts[number].Item);
        // The shift binds before the or: taken 5 (gifts 0 and 2) with number 1 gives 5 | 2 = 7.
        if (give(hero, world.get<Awards>().asShown(hero, gift)))
            hero.setValue(Value_LevelGifts, int32_t(taken | 1u << number));
    }

    /** Some gifts contain a companion, who can be called back later. */
    void takeTotalLoginGift(Hero& hero, NetPacket_Int& row) {
        const auto number = size_t(row.value);
        const uint64_t taken = hero.longValue(kTotalLoginGifts);
        // The long value has 64 bits, hence the other limit than for level gifts.
        if (number >= std::min<size_t>(theAtt.TotalLoginGifts.size(), 64) ||
            PYX::HasBit(taken, number) ||
            hero.value(Value_LoginDays) < theAtt.TotalLoginGifts[number].Days)
            return hero.refuse("你不能领取这个奖励");
        const TotalLoginGiftAtt& gift = theAtt.TotalLoginGifts[number];
        // If the award fails, no companion is hired and no bit is set, so the whole request can be
        // repeated.
        if (!give(hero, open(gift.Item, hero.vipLevel()))) return;
        if (const auto* buddy = theAtt.Find<BuddyAttribute>(gift.Buddy))
            world.get<Companions>().hire(hero, *buddy);
        hero.setLongValue(kTotalLoginGifts, taken | uint64_t(1) << number);
    }

    void takeVipGift(Hero& hero, NetPacket_Int& level) {
        const auto number = size_t(level.value);
        const auto taken = uint32_t(hero.value(Value_VipGifts));
        // Each profession has two neighbouring gifts, the second for female heroes: profession 3
        // gives index 5 for them and 4 otherwise. Profession 0 wraps round to a huge index, which
        // the size check below refuses.
        const size_t index = size_t(2 * (hero.profession - 1) + (hero.sex == Sexuality_Female));
        // One number serves as row, as bit and as the VIP level that the hero must have reached.
        if (number >= std::min<size_t>(theAtt.VipCapabilities.size(), 32) ||
            PYX::HasBit(taken, number) || hero.vipLevel() < level.value ||
            index >= theAtt.VipCapabilities[number].Gifts.size())
            return hero.refuse("你不能领取这个奖励");
        if (give(hero, open(theAtt.VipCapabilities[number].Gifts[index])))
            hero.setValue(Value_VipGifts, int32_t(taken | 1u << number));
    }

    /** Ingots thrown into the treasure bowl return with a bonus. */
    void returnCharge(Hero& hero, NetPacket_Int& step) {
        // The row before next is the last one paid. Asking for it again repeats the answer with
        // the same numbers and moves no money.
        uint32_t& next = of_[hero].returnStep;
        // An ended bowl is stored as 0, which this test refuses as well.
        if (of_[hero].bowlEnds <= uint64_t(world.now())) return hero.refuse("活动已经结束");
        // A repeated request for the last step means that the answer was lost.
        if (next != 0 && uint32_t(step.value) == next - 1)
            return hero.send(
                PacketId::ReturnCharge,
                NetPacket_IntInt(int32_t(next), theAtt.NewbieReturnCharge[next - 1].Returned));
        // Rows are paid strictly in order, and the size test keeps next inside the table for the
        // lines below.
        if (uint32_t(step.value) != next || next >= theAtt.NewbieReturnCharge.size())
            return hero.refuse("需要先完成前一档的反馈");
        const auto& row = theAtt.NewbieReturnCharge[next];
        if (hero.money(Money_Ingots) < row.Gold) return hero.refuse(Hero::shortageOf(Money_Ingots));
        // The price is not taken and given back; only the difference is added. With Gold 100 and
        // Returned 130 the hero must own 100 and ends with 30 more.
        const int32_t won = row.Returned - row.Gold;
        // Taking won from the limit, instead of adding it to the money, avoids an overflow. The
        // test comes before next is raised, so a refused step stays open.
        if (hero.money(Money_Ingots) > Hero::kMostMoney - won)
            return hero.refuse("你已经带不下更多了");
        ++next;
        // Sent first, because the client needs the next price when its money changes.
        hero.send(PacketId::ReturnCharge, NetPacket_IntInt(int32_t(next), row.Returned));
        hero.changeMoney(Money_Ingots, won);
        for (const auto& other : world.heroes())
            other->send(PacketId::NewbieActivity_ChargeSingleRecord,
                        NetPacket_IntString(row.Returned, XString(hero.name)));
    }

    /** The list of winners, as "name,ingots;". */
    void tellReturns(Hero& hero, NetPacket_Null&) {
        std::string winners;
        for (const auto& other : world.heroes()) {
            int32_t won = 0;
            // This adds up the full sums returned, not the gain: two rows returning 130 and 260
            // count as 390.
            for (uint32_t step = 0; step < of_[*other].returnStep; ++step)
                won += theAtt.NewbieReturnCharge[step].Returned;
            if (won != 0) winners += other->name + "," + std::to_string(won) + ";";
        }
        hero.send(PacketId::NewbieReward, NetPacket_String(XString(winners)));
    }

    /** A code can be used once; the code in the courier's letter once by each hero. */
    void redeem(Hero& hero, NetPacket_String& request) {
        uint32_t& welcomed = of_[hero].welcomed;
        // Compared before the list is searched, so this text never reaches codes_ and is not used
        // up for others.
        if (request.text == "灯火长明") {
            if (welcomed) return hero.refuse("这只盒子你已经领过了");
            const Award gift = open(record<ItemAttribute>("迎客盒")->Guid);
            // The result of give is itself the mark: after a failure it stays 0 and the hero can
            // try again.
            welcomed = give(hero, gift);
            if (welcomed) hero.tell("兑换成功：" + gift.describe());
            return;
        }
        // The same text may be in the list more than once; each entry then pays once, the oldest
        // first.
        const auto code = std::find_if(codes_.begin(), codes_.end(), [&](const Code& each) {
            return each.text == request.text.c_str();
        });
        if (code == codes_.end()) return hero.refuse("兑换码无效");
        const Award gift = Award().add(record<ItemAttribute>(code->item), code->count);
        if (!world.get<Awards>().give(hero, gift)) return;
        hero.tell("兑换成功：" + gift.describe());
        world.get<Tips>().add(hero, "RedeemCode", "兑换成功", "你得到了" + gift.describe() + "。");
        // Erased only after the gift was given, so a failed delivery does not use up the code.
        codes_.erase(code);
    }

    /** "code 灯会 灯花糕 5" */
    bool addCode(Hero&, std::istream& words) {
        Code code;
        // The item is looked up already here, so that an unknown name is refused when the code is
        // made and not when a player enters it.
        if (!(words >> code.text >> code.item >> code.count) || code.count <= 0 ||
            !record<ItemAttribute>(code.item))
            return false;
        codes_.push_back(code);
        return true;
    }

    OfEachHero<State> of_{*this};
    std::vector<Code> codes_;
};

} // namespace

bool cameWithGift(const Hero& hero, const BuddyAttribute& buddy) {
    const auto& gifts = theAtt.TotalLoginGifts;
    // Several gifts may name the same companion; one taken gift is enough.
    for (size_t number = 0; number < gifts.size(); ++number)
        if (gifts[number].Buddy == buddy.Guid &&
            PYX::HasBit(hero.longValue(kTotalLoginGifts), number))
            return true;
    return false;
}

std::unique_ptr<Feature> make_gifts(World& world) {
    return std::make_unique<Gifts>(world);
}

} // namespace peers
