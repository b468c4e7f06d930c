/*
 * Checks how counted objects answer for their interfaces and how a factory picks a creator. A
 * successful query adds a reference that the caller must release, and the number returned by
 * Release shows whether the counts add up.
 */
#include "framework/reference.h"

#include <gtest/gtest.h>

namespace {

class Lamp : public AuxIUnknown<> {
public:
    static constexpr uint64_t kId = 7;
    using AuxIUnknown::AuxIUnknown;
    int QueryInterface(uint64_t id, void** out) override { return Answer(this, kId, id, out); }
};
// Differs from its base in type alone, so that a dynamic_cast can tell which creator ran.
class OtherLamp : public Lamp {};

TEST(Reference, AnObjectAnswersItsOwnIdAndZero) {
    const REF<Lamp> lamp(new Lamp);
    for (const uint64_t id : {Lamp::kId, uint64_t(0)}) {
        void* found = nullptr;
        EXPECT_EQ(lamp->QueryInterface(id, &found), 1);
        EXPECT_EQ(found, lamp.get());
        EXPECT_EQ(lamp->Release(), 1) << "the answer holds a reference";
    }
    // Starts non-null to show that a refused query clears the pointer.
    void* found = lamp.get();
    EXPECT_EQ(lamp->QueryInterface(8, &found), 0);
    EXPECT_EQ(found, nullptr);
}

TEST(Reference, AnOuterObjectAnswersForItsParts) {
    const REF<Lamp> lamp(new Lamp);
    // The part passes both the query and the release on to the lamp, whose remaining count is 1.
    AuxIUnknown<> part(lamp.get());
    void* found = nullptr;
    EXPECT_EQ(part.QueryInterface(Lamp::kId, &found), 1);
    EXPECT_EQ(found, lamp.get());
    EXPECT_EQ(part.Release(), 1);
}

TEST(Reference, TheFirstRegistrationOfAKeyWins) {
    PYXFactoryT<int, Lamp> factory;
    factory.Register(1, PYXFactoryCreatorImplT<OtherLamp, Lamp>::sm_Factory, "other");
    factory.Register(1, PYXFactoryCreatorImplT<Lamp, Lamp>::sm_Factory, "plain");
    EXPECT_TRUE(dynamic_cast<OtherLamp*>(factory.Create(1).get()));
    ASSERT_EQ(factory.names().size(), 1u);
    EXPECT_STREQ(factory.names()[0].second, "other");
    // An unknown key gives an empty reference.
    EXPECT_FALSE(factory.Create(2));
}

} // namespace
