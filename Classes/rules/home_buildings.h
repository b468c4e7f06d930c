#pragma once

#include "Classes/rules/home_functions.h"
#include "framework/xstring.h"

namespace pyx_singlebyte {
class XmlNode;
}

namespace Hollowmere {

using pyx_singlebyte::XmlNode;
using pyx_singlebyte::XString;

/** A building of the home. Its level determines its functions and their values. Both change in
 *  steps of several levels, according to the value lists of the settings. */
class QVHomeMainFuncUnit {
public:
    explicit QVHomeMainFuncUnit(HomeMainFuncClassify kind = Home_Hall) : kind_(kind) {}

    int SerializeXml(XmlNode& node, int load);

    HomeMainFuncClassify get_Kind() const { return kind_; }
    XString GetName() const;
    bool IsValiddFuncClassify(int function) const;
    /** A function's value at that level, 0 while it is closed; level 0 means the present level. */
    int GetChildFuncData(int function, unsigned level = 0) const;
    /** The function that opens at that level. */
    HomeFuncClassify GetOpenFuncByLevel(int level) const;
    /** Where a function opens, such as "炼魂馆20级"; empty if no building has it. */
    static XString WhereOpens(int function);

    // The next level
    bool IsUpLevEnable() const;
    int GetUpLevCoinCost() const; // paper money
    int GetUpLevTimeCost() const; // seconds
    /** The next improvement and its level. */
    XString GetNextFuncDesc() const;
    /** The level of that improvement; 0 if there is none. */
    int GetNextFuncLevel() const;

    uint32_t Level = 1;

private:
    struct Next {
        int function = HomeFunc_None;
        unsigned step = 0;
    };
    Next findNext() const;
    XString GetFuncNameAndData(int function, unsigned step) const;

    HomeMainFuncClassify kind_;
};

} // namespace Hollowmere
