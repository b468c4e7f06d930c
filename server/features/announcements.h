#pragma once

#include "server/feature.h"

namespace peers {

/** What rolls over the main screen of everybody: that an event for all begins, and who has won. */
class Announcements : public Feature {
public:
    using Feature::Feature;

    void tellAll(const std::string& text);

private:
    void eventChanged(const std::string& event, int phase) override;
};

} // namespace peers
