#pragma once

#include "Classes/rules/friends_entry.h"
#include "Classes/subject/subject.h"
#include "framework/delegate.h"

#include <map>

namespace Hollowmere {

enum SocietyEvent : int32_t {
    Society_Added = 0, // added or moved to the other list; without a name: the whole list was read
    Society_Removed = 1,
    Society_Updated = 2,
};

/** The hero's friends and black list. The dialogs send the requests. */
class QVSocietySubject : public QVSubject {
public:
    static constexpr int kMostFriends = SocietyAttribute::kMostFriends;

    PYX::MultDelegate<void(QVSocietySubject*, SocietyEvent, const XString& name)> SocietyChanged;

    const char* get_SubjectName() const override { return "Society"; }
    int SerializeXml(XmlNode& node, int load) override;

    /** By name, case-sensitive. */
    const std::map<XString, SocietyAttribute>& get_Societies() const { return societies_; }
    /** Null for a player on neither list. Valid until the next change. */
    const SocietyAttribute* FindSociety(const XString& name) const;
    int GetFriendsCount() const;

    void AddSociety(const XString& name, const SocietyAttribute& entry);
    bool DelSociety(const XString& name);

private:
    std::map<XString, SocietyAttribute> societies_;
};

} // namespace Hollowmere
