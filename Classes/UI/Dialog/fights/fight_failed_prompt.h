#pragma once

#include "framework/xstring.h"

namespace Hollowmere {

/** A piece of advice after a lost fight. */
class FightFailedPrompt {
public:
    FightFailedPrompt() = default;
    /** A random one that the hero can follow. */
    static FightFailedPrompt create();

    explicit operator bool() const { return advice_ != nullptr; }
    /** The text for the player; empty without advice. */
    const char* text() const;
    /** Opens the dialog that the advice recommends. */
    void DoPrompt() const;

private:
    struct Advice;
    static const Advice kAdvice[];

    const Advice* advice_ = nullptr;
};

} // namespace Hollowmere
