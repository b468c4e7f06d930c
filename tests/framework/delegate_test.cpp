#include "framework/deferred_call.h"

#include <gtest/gtest.h>
#include <optional>
#include <string>

using PYX::Delegate;
using PYX::MultDelegate;

namespace {

using Call = Delegate<void()>;
using Event = MultDelegate<void()>;

/** Records its name when it is called. */
struct Listener {
    std::string& log;
    char name;
    void Hear() { log += name; }
    Call call() { return {this, &Listener::Hear}; }
};

class DelegateTest : public testing::Test {
protected:
    std::string Fire() {
        log.clear();
        (*event)();
        return log;
    }

    std::string log;
    Listener a{log, 'a'}, b{log, 'b'};
    std::optional<Event> event{std::in_place};
};

} // namespace

TEST_F(DelegateTest, IsEqualToADelegateWithTheSameCall) {
    EXPECT_EQ(a.call(), a.call());
    EXPECT_FALSE(a.call() == b.call());
    EXPECT_FALSE(a.call() == Call());
    EXPECT_EQ(Call(), Call());
    const Call one = a.call();
    EXPECT_EQ(one.wrapped(), one.wrapped());
    EXPECT_FALSE(one.wrapped() == a.call().wrapped());
}

// The target must live until the call ends, even if the delegate is changed.
TEST_F(DelegateTest, CanLoseItsTargetDuringACall) {
    std::optional<Delegate<int(int)>> delegate;
    const auto alive = std::make_shared<int>(0);
    delegate = [&, alive](int depth) {
        if (depth > 0) return (*delegate)(depth - 1) + int(alive.use_count());
        delegate.reset();
        return int(alive.use_count());
    };
    EXPECT_EQ((*delegate)(2), 6);
    EXPECT_EQ(alive.use_count(), 1);
}

TEST_F(DelegateTest, CallsTheListenersThatExistedAtTheStart) {
    int depth = 0;
    const Call change = [&] {
        if (depth++ > 0) return;
        *event -= a.call();
        *event += b.call();
        (*event)();
    };
    *event += change;
    *event += a.call();
    *event += a.call();
    *event += Call();
    EXPECT_EQ(Fire(), "aa") << "in the nested pass and in the outer one";
    EXPECT_EQ(Fire(), "b");

    *event += Call([&] { event->clear(); });
    *event += a.call();
    EXPECT_EQ(Fire(), "ba");
    EXPECT_EQ(Fire(), "");
}

TEST_F(DelegateTest, SubscriptionsAndEventsEndInAnyOrder) {
    {
        const PYX::Subscription subscription = event->subscribe(a.call());
        EXPECT_EQ(Fire(), "a");
    }
    EXPECT_EQ(Fire(), "");
    const PYX::Subscription later = event->subscribe(a.call());
    *event += Call([&] { event.reset(); });
    *event += b.call();
    EXPECT_EQ(Fire(), "ab");
}

TEST_F(DelegateTest, NeverCallsAfterTheEndOfASubscription) {
    PYX::Subscription subscription;
    *event += Call([&] { subscription.reset(); });
    subscription = event->subscribe(a.call());
    *event += b.call();
    EXPECT_EQ(Fire(), "b");
    subscription = event->subscribe(a.call());
    event->clear();
    EXPECT_EQ(Fire(), "");
}

TEST_F(DelegateTest, ATokenCanBeReplacedByANewSubscription) {
    PYX::Subscription subscription = event->subscribe(a.call());
    subscription = event->subscribe(a.call());
    EXPECT_EQ(Fire(), "a");
}

TEST(DeferredCall, KeepsItsArguments) {
    const auto length = [](const char* text) { return int(strlen(text)); };
    using Deferred = PYX::AsynchDelegate<int(const char*), int(pyx_singlebyte::XString)>;
    std::string text = "four";
    Deferred deferred(Delegate<int(const char*)>(length), text.c_str());
    text = "changed";
    EXPECT_EQ(deferred.RetInvoke(), 4);
    Deferred(Delegate<int(const char*)>(), "").Invoke();
}
