#pragma once

#include "framework/xstring.h"

#include <map>

/** What an analytics service receives. The program has none of its own: without one, reports go
 *  nowhere. */
class AnalyticsService {
public:
    using XString = pyx_singlebyte::XString;
    using Parameters = std::map<XString, XString>;

    virtual ~AnalyticsService() = default;
    virtual void start(void* javaVM) = 0;
    virtual void setAccount(const char* id) = 0;
    /** Never before there is an account. */
    virtual void setAccountValue(const char* name, const char* value) = 0;
    /** The step is "begin", "completed" or "failed"; only the last has a cause. */
    virtual void reportMission(const char* step, const char* id, const char* cause) = 0;
    virtual void reportEvent(const char* id, const Parameters& parameters) = 0;
};

/** Reports accounts, levels and missions to the analytics service. The log tells of each report but
 *  not of whom. */
class DataGather {
public:
    using Parameters = AnalyticsService::Parameters;

    static void install(AnalyticsService* service); // not owned

    static void Init(void* javaVM);
    static void UnInit();
    static void AccountSetID(const char* id);
    /** The account text joins the three; the server is reported by itself too. */
    static void AccountSetIDEx(const char* id, const char* platform, const char* server);
    static void AccountSetType(int type);
    static void AccountSetName(const char* name);
    static void AccountSetServerName(const char* name);
    static void PlayerSetLevel(int level);
    /** 1 and 2; everything else is unknown. */
    static void PlayerSetSex(int sex);
    static void PlayerSetAge(int age);
    static void PlayerSetJob(int) {}
    static void TaskAccept(int mission);
    static void TaskFinish(int mission);
    static void TaskDiscard(int mission, const char* cause);
    static void TaskFailed(int mission, const char* cause);
    static void EventNew(const char* id, const Parameters* parameters);
    /** The first value of a key stays. */
    static void EventAddParam(Parameters& parameters, const char* key, const char* value);
};
