/*
 * Lets experience grow with time and pays it out on request. Only the moment when counting began
 * is stored; the amount is computed from it in collect(), which then starts the count again. The
 * client receives the same moment, in its subject and after each collection.
 */
#include "Classes/att/attribute_content.h"
#include "Classes/netpkt/common_records.h"
#include "Classes/rules/idle_experience.h"
#include "server/features/awards.h"

using namespace Hollowmere;

namespace peers {

namespace {

/** Experience that heroes accumulate until they collect it. */
class Experience : public Feature {
public:
    explicit Experience(World& theWorld) : Feature(theWorld) {
        answer(Request::GatherExperience, &Experience::collect, Hollowmere::Feature::Experience);
        subject("AccumulateExperience", &Experience::write);
    }

private:
    struct State {
        uint64_t start = 0;
        void SerializeXml(XmlNode& node, int load) { keep(node, load, "start", start); }
    };

    /** For heroes from older world files, the counting starts at their next login. At the last
     *  level, their experience went on growing. */
    void arriving(Hero& hero) override {
        // 0 means that counting has never begun. A start that is already set must stay, or each
        // login would throw away what has grown since.
        if (!of_[hero].start) of_[hero].start = uint64_t(world.now());
        hero.addExperience(0);
    }
    void write(const Hero& hero, XmlNode& root) { keep(root, 0, "GT", of_[hero].start); }

    void collect(Hero& hero, NetPacket_Null&) {
        uint64_t& start = of_[hero].start;
        const HeroLevelTable* level = RowOrLast(theAtt.HeroLevels, hero.level());
        const VipCapability* vip = hero.vip();
        if (!level || !vip) return;
        // The VIP level gives its limit in hours, passed on in minutes: 8 hours become 480. It is
        // widened before the multiplication.
        const int32_t gained = IdleExperience(int64_t(start), world.now(), level->IdleExp,
                                              int64_t(vip->IdleExpHours) * 60);
        // Refused before the start is moved, so that asking too early loses nothing.
        if (gained < 1) return hero.refuse("还没有攒下经验");
        // start is a reference into the hero's state, so this already begins the next period,
        // before the award is granted.
        start = uint64_t(world.now());
        hero.send(PacketId::GatherExperience, NetPacket_Int64(int64_t(start)));
        world.get<Awards>().grant(hero, Award().add(Value_Experience, gained));
    }

    OfEachHero<State> of_{*this};
};

} // namespace

// Hands the class out as a plain Feature, since its type is hidden in this file.
std::unique_ptr<Feature> make_experience(World& world) {
    return std::make_unique<Experience>(world);
}

} // namespace peers
