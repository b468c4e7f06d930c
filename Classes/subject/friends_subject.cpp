/*
 * Keeps the hero's friends and black list in one map by name, where the kFriend flag tells them
 * apart. The list is loaded as a whole or changed entry by entry, and SocietyChanged follows when
 * the map already holds the new state.
 */
#include "Classes/subject/friends_subject.h"

#include "Classes/application/messages.h"
#include "Classes/unit/hero_unit.h"
#include "framework/translation.h"

#include <algorithm>

namespace Hollowmere {

int QVSocietySubject::SerializeXml(XmlNode& node, int load) {
    if (!load) {
        for (auto& [name, entry] : societies_) {
            XmlNode& child = *node.AddNode("S");
            child.AddAttrib("N") = name;
            entry.SerializeXml(child, 0);
        }
        return 1;
    }
    societies_.clear(); // The list is sent again after a lost connection, without removed entries.
    for (int cursor = 0; XmlNode* child = node.FindNextNode(cursor, "S");) {
        const XString name = child->FindAttribValue("N");
        // Entries without a name and the hero's own are skipped. A repeated name is read into the
        // same entry.
        if (!name.IsEmpty() && !(Owner && name == Owner->get_Name()))
            societies_[name].SerializeXml(*child, 1);
    }
    // One event with an empty name stands for the whole list.
    SocietyChanged(this, Society_Added, {});
    return 1;
}

const SocietyAttribute* QVSocietySubject::FindSociety(const XString& name) const {
    const auto found = societies_.find(name);
    return found == societies_.end() ? nullptr : &found->second;
}

int QVSocietySubject::GetFriendsCount() const {
    return int(std::ranges::count_if(societies_, [](const auto& entry) {
        return entry.second.flags & SocietyAttribute::kFriend;
    }));
}

void QVSocietySubject::AddSociety(const XString& name, const SocietyAttribute& entry) {
    const SocietyAttribute* known = FindSociety(name);
    const bool isFriend = entry.flags & SocietyAttribute::kFriend;
    // Moving between the lists counts as new: a blacklisted player who becomes a friend is
    // announced like a stranger. This has to be decided before the assignment below, since known
    // points into the map and would then show the new flags.
    const bool isNew = !known || bool(known->flags & SocietyAttribute::kFriend) != isFriend;
    if (isNew)
        inform(isFriend ? PYX::FormatTranslated("将%s添加到好友成功", name.c_str())
                        : PYX::FormatTranslated("将%s添加到黑名单成功", name.c_str()));
    societies_[name] = entry;
    SocietyChanged(this, isNew ? Society_Added : Society_Updated, name);
}

bool QVSocietySubject::DelSociety(const XString& name) {
    const XString gone = name; // copied, because it may be the name in the list
    if (societies_.erase(gone) == 0) return false;
    SocietyChanged(this, Society_Removed, gone);
    return true;
}

} // namespace Hollowmere
