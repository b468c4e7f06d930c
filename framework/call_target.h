#pragma once

#include "framework/reference.h"

#include <typeinfo>

namespace PYX {

/** The object that a delegate calls. A call takes no reference, which would cost more than most
 *  calls. If the last reference is released during a call, as when the callee assigns the delegate
 *  that called it, the target lives until its outermost call ends. */
class CallTarget : public AuxIUnknown<> {
public:
    /** Marks a running call; created on the stack. */
    class Call {
    public:
        explicit Call(const CallTarget* target) : target_(target), outer_(innermost_) {
            innermost_ = this;
        }
        Call(const Call&) = delete;
        ~Call() {
            innermost_ = outer_;
            if (expired_) delete target_;
        }

    private:
        friend class CallTarget;

        static inline constinit thread_local Call* innermost_ = nullptr;

        const CallTarget* const target_;
        Call* const outer_;
        bool expired_ = false;
    };

    /** Whether both make the same call. */
    static bool Same(const CallTarget* one, const CallTarget* other) {
        return one == other ||
               (one && other && typeid(*one) == typeid(*other) && one->IsEquip(*other));
    }

protected:
    virtual bool IsEquip(const CallTarget& sameType) const = 0;

    void Expire() override {
        Call* outermost = nullptr;
        for (Call* call = Call::innermost_; call; call = call->outer_)
            if (call->target_ == this) outermost = call;
        if (outermost)
            outermost->expired_ = true;
        else
            delete this;
    }
};

} // namespace PYX
