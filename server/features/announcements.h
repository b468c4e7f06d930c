#pragma once

#include "server/feature.h"

namespace peers {

/** Announcements on the main screens of all players: the beginning of an event, and its winner. */
class Announcements : public Feature {
public:
    using Feature::Feature;

    void tellAll(const std::string& text);

private:
    void eventChanged(const std::string& event, int phase) override;
};

} // namespace peers
