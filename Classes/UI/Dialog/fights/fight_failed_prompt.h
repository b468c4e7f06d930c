#pragma once

#include "framework/xstring.h"

namespace Hollowmere {

/** One piece of advice after a lost fight. */
class FightFailedPrompt {
public:
    FightFailedPrompt() = default;
    /** One that the hero can follow, by chance. */
    static FightFailedPrompt create();

    explicit operator bool() const { return advice_ != nullptr; }
    /** What the player reads; empty without advice. */
    const char* text() const;
    /** Opens the dialog that it is about. */
    void DoPrompt() const;

private:
    struct Advice;
    static const Advice kAdvice[];

    const Advice* advice_ = nullptr;
};

} // namespace Hollowmere
