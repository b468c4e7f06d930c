/*
 * Passes reports on accounts, missions and events to an installed analytics service and logs most
 * of them. The service pointer is never null, because a service that does nothing stands in when
 * none is installed. A shared flag records whether an account has been set; until then, account
 * values are logged but not passed on.
 */
#include "Classes/application/data_gather.h"

#include "framework/log.h"

#include <string>

using pyx_singlebyte::XString;

namespace {

struct NoService : AnalyticsService {
    void start(void*) override {}
    void setAccount(const char*) override {}
    void setAccountValue(const char*, const char*) override {}
    void reportMission(const char*, const char*, const char*) override {}
    void reportEvent(const char*, const Parameters&) override {}
};

NoService none;
AnalyticsService* service = &none;
bool hasAccount = false;

// The log shows only what the caller passes as the third text. The overload for numbers passes the
// number, whereas names leave it out and so stay out of the log.
void SetAccountValue(const char* name, const char* value, const char* logged = "") {
    PYX::Log("DataGather: account %s %s", name, logged);
    if (hasAccount) service->setAccountValue(name, value);
}

void SetAccountValue(const char* name, int value) {
    const std::string text = std::to_string(value);
    SetAccountValue(name, text.c_str(), text.c_str());
}

void ReportMission(const char* step, int mission, const char* cause = "") {
    PYX::Log("DataGather: mission %d %s %s", mission, step, cause);
    service->reportMission(step, std::to_string(mission).c_str(), cause);
}

} // namespace

void DataGather::install(AnalyticsService* other) {
    service = other ? other : &none;
    // The new service has not been told of an account, so values must wait for the next
    // AccountSetID.
    hasAccount = false;
}

void DataGather::Init(void* javaVM) {
    service->start(javaVM);
}

void DataGather::UnInit() {
    // The service itself stays installed; only account values are held back from here on.
    hasAccount = false;
}

void DataGather::AccountSetID(const char* id) {
    service->setAccount(id);
    hasAccount = true;
}

// For the id "a/b", platform "p" and server "s1" the key is "a+b@p@s1"; without a platform it is
// "a+b@s1".
void DataGather::AccountSetIDEx(const char* id, const char* platform, const char* server) {
    XString account(id);
    if (platform && *platform) account += XString("@") + platform;
    account += XString("@") + server;
    for (const char reserved : {'/', '&', '=', '?'}) account.Replace(reserved, '+');
    AccountSetID(account);
    // Must follow AccountSetID, which sets the flag without which the value would be dropped. The
    // name goes out with its reserved characters unchanged.
    AccountSetServerName(server);
}

void DataGather::AccountSetType(int type) {
    SetAccountValue("type", type);
}

void DataGather::AccountSetName(const char* name) {
    SetAccountValue("name", name);
}

void DataGather::AccountSetServerName(const char* name) {
    SetAccountValue("server", name);
}

void DataGather::PlayerSetLevel(int level) {
    SetAccountValue("level", level);
}

void DataGather::PlayerSetSex(int sex) {
    SetAccountValue("sex", sex == 1 || sex == 2 ? sex : 0);
}

void DataGather::PlayerSetAge(int age) {
    SetAccountValue("age", age);
}

void DataGather::TaskAccept(int mission) {
    ReportMission("begin", mission);
}

void DataGather::TaskFinish(int mission) {
    ReportMission("completed", mission);
}

// The service sees the same step as for TaskFailed, so only the cause can tell the two apart.
void DataGather::TaskDiscard(int mission, const char* cause) {
    ReportMission("failed", mission, cause);
}

void DataGather::TaskFailed(int mission, const char* cause) {
    ReportMission("failed", mission, cause);
}

// Null parameters are reported as an empty map. The log lists the pairs in the order of their
// keys, for example " a=1 b=2".
void DataGather::EventNew(const char* id, const Parameters* parameters) {
    XString text;
    if (parameters)
        for (const auto& [key, value] : *parameters) text += " " + key + "=" + value;
    PYX::Log("DataGather: event %s%s", id, text.c_str());
    service->reportEvent(id, parameters ? *parameters : Parameters());
}

void DataGather::EventAddParam(Parameters& parameters, const char* key, const char* value) {
    parameters.try_emplace(key, value);
}
