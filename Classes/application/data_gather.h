#pragma once

#include "framework/xstring.h"

#include <map>

/** The interface to an analytics service. The program contains none; without one, reports are
 *  dropped. */
class AnalyticsService {
public:
    using XString = pyx_singlebyte::XString;
    using Parameters = std::map<XString, XString>;

    virtual ~AnalyticsService() = default;
    virtual void start(void* javaVM) = 0;
    virtual void setAccount(const char* id) = 0;
    /** Only called when there is an account. */
    virtual void setAccountValue(const char* name, const char* value) = 0;
    /** The step is "begin", "completed" or "failed"; only the last has a cause. */
    virtual void reportMission(const char* step, const char* id, const char* cause) = 0;
    virtual void reportEvent(const char* id, const Parameters& parameters) = 0;
};

/** Reports accounts, levels and missions to the analytics service. The log contains the reports
 *  without the account. */
class DataGather {
public:
    using Parameters = AnalyticsService::Parameters;

    static void install(AnalyticsService* service); // not owned

    static void Init(void* javaVM);
    static void UnInit();
    static void AccountSetID(const char* id);
    /** The account's key joins the three texts. The server is also reported on its own. */
    static void AccountSetIDEx(const char* id, const char* platform, const char* server);
    static void AccountSetType(int type);
    static void AccountSetName(const char* name);
    static void AccountSetServerName(const char* name);
    static void PlayerSetLevel(int level);
    /** 1 and 2; any other value means unknown. */
    static void PlayerSetSex(int sex);
    static void PlayerSetAge(int age);
    static void PlayerSetJob(int) {}
    static void TaskAccept(int mission);
    static void TaskFinish(int mission);
    static void TaskDiscard(int mission, const char* cause);
    static void TaskFailed(int mission, const char* cause);
    static void EventNew(const char* id, const Parameters* parameters);
    /** If a key is added twice, the first value is kept. */
    static void EventAddParam(Parameters& parameters, const char* key, const char* value);
};
