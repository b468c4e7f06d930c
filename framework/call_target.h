#pragma once

#include "framework/reference.h"

namespace PYX {

/** What a delegate calls. A call takes no reference, which would cost more than most calls do. When
 *  the last reference goes meanwhile, as when the callee assigns the delegate that called it, the
 *  target lives until the outermost call of it ends. */
class CallTarget : public AuxIUnknown<> {
public:
    /** Stands on the stack while a call goes on. */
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

protected:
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
