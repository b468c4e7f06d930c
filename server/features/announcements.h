#pragma once

#include "server/feature.h"

namespace peers {

/** Announcements on the main screens of all players: the beginning of an event, for those who can
 *  take part, and its winner. */
class Announcements : public Feature {
public:
    using Feature::Feature;

    void tellAll(const std::string& text);

private:
    void tell(Hero& hero, const std::string& text);
    void eventChanged(const std::string& event, int phase) override;
};

} // namespace peers
