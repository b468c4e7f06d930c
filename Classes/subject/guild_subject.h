#pragma once

#include "Classes/subject/guild.h"
#include "Classes/subject/subject.h"
#include "framework/delegate.h"

namespace Hollowmere {

enum GuildBit : int32_t { GuildBit_Donated = 1 };

enum GuildEvent : int32_t { Guild_ContributionChanged = 26, Guild_LotteryPrize = 31 };

class QVGuildSubject : public QVSubject {
public:
    PYX::MultDelegate<void(GuildEvent, int value, const XString& name)> GuildChanged;

    /** Empty without one. */
    virtual XString GetGuildName() const = 0;
    /** Empty without one. */
    virtual std::shared_ptr<QVGuild> GetGuild() const { return {}; }
    bool HasGuild() const { return GetGuild() != nullptr; }
    /** Asks the server for it; false without a guild. */
    virtual bool AskMemberList() { return false; }
    /** Says something to the guild; false, and the player is told, without one. */
    virtual bool Talk(const XString& text) = 0;
    /** Whether setting or clearing the bit would change it. */
    virtual bool TestChgBit(GuildBit bit, bool state) const = 0;
    /** Whether the hero has that much contribution to spend. */
    virtual bool TestChgContribution(int change) const = 0;
};

} // namespace Hollowmere
