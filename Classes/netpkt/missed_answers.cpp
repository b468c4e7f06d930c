#include "Classes/netpkt/missed_answers.h"

#include <algorithm>
#include <utility>
#include <vector>

namespace Hollowmere {

namespace {
std::vector<MissedAnswers::Report> reports;
}

void MissedAnswers::Add(Report report) {
    reports.push_back(std::move(report));
}

void MissedAnswers::Tell() {
    const std::vector<Report> missed = std::exchange(reports, {});
    std::any_of(missed.rbegin(), missed.rend(), [](const Report& report) { return report(); });
}

void MissedAnswers::Forget() {
    reports.clear();
}

} // namespace Hollowmere
