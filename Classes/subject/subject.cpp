/*
 * Keeps subjects findable by name and listed in the order of adding, and links a subject with its
 * parts. A part is created by name, initialised with its parent's owner and dirty bit, finished,
 * and only then loaded from its node. Events of the hero travel down to the parts, while marks of
 * change travel up to the hero's mask.
 */
#include "Classes/subject/subject.h"

#include "Classes/subject/subject_factory.h"
#include "Classes/unit/hero_unit.h"
#include "framework/xml_document.h"

namespace Hollowmere {

namespace {

constexpr char kMinorSubjects[] = "__MS__";

} // namespace

std::shared_ptr<QVSubject> SubjectSet::Find(const char* name) const {
    const auto found = byName_.find(name);
    return found == byName_.end() ? nullptr : found->second;
}

// The subject is initialised before it is entered, so a failure leaves both containers unchanged.
// Null is refused as well, and EnableSubject relies on that for unknown names.
bool SubjectSet::Add(const std::shared_ptr<QVSubject>& subject, QVHeroUnit* owner,
                     uint32_t dirtyBit, QVSubject* parent) {
    if (!subject || Find(subject->get_SubjectName())) return false;
    if (!subject->Initialize(owner, dirtyBit, parent)) return false;
    byName_.emplace(subject->get_SubjectName(), subject);
    list_.push_back(subject);
    return true;
}

void SubjectSet::Clear() {
    byName_.clear();
    list_.clear();
}

bool QVSubject::Initialize(QVHeroUnit* owner, uint32_t dirtyBit, QVSubject* parent) {
    Owner = owner;
    DirtyBit = dirtyBit;
    Parent = parent;
    return true;
}

void QVSubject::OnOwnerDestroyed() {
    Owner = nullptr;
    Parent = nullptr;
}

// A part hands the call to its parent, so the topmost subject sets the bit. With neither parent
// nor owner, nothing happens.
void QVSubject::StrikeDirty() {
    if (Parent)
        Parent->StrikeDirty();
    else if (Owner)
        Owner->SubjectDirtyMask |= DirtyBit;
}

std::shared_ptr<QVHeroUnit> QVSubject::get_Master() const {
    return Owner ? Owner->get_Master() : nullptr;
}

// The part copies Owner and DirtyBit at this moment, so this subject must be initialised before it
// gets parts.
bool QVMajorSubject::AddSubject(const std::shared_ptr<QVSubject>& minor) {
    return minors_.Add(minor, Owner, DirtyBit, this);
}

std::shared_ptr<QVSubject> QVMajorSubject::EnableSubject(const char* name) {
    if (auto held = minors_.Find(name)) return held;
    auto minor = QVSubjectFactory::CreateSubject(name);
    if (!AddSubject(minor)) return {};
    minor->FinishSerializeXml();
    return minor;
}

int QVMajorSubject::SerializeXml(XmlNode& node, int load) {
    if (load) {
        const XmlNode* parts = node.FindFirstNode(kMinorSubjects);
        if (!parts) return 1;
        // Names that the factory doesn't know are skipped. A part that exists already is loaded in
        // place, and parts that the document omits stay.
        for (XmlNode* part : parts->Elements())
            if (const auto minor = EnableSubject(part->get_Name()))
                minor->SerializeXml(*part, load);
    } else if (get_NumMinor() > 0) {
        XmlNode& parts = *node.AddNode(kMinorSubjects);
        for (const auto& minor : minors_.List())
            minor->SerializeXml(*parts.AddNode(minor->get_SubjectName()), load);
    }
    return 1;
}

void QVMajorSubject::OnOwnerLevelChanged(int level) {
    for (const auto& minor : minors_.List()) minor->OnOwnerLevelChanged(level);
}

void QVMajorSubject::OnOwnerDestroyed() {
    QVSubject::OnOwnerDestroyed();
    // Others may hold a part for longer than this subject lives, so its plain pointers must be
    // cleared too.
    for (const auto& minor : minors_.List()) minor->OnOwnerDestroyed();
}

std::shared_ptr<QVSubject> QVMajorSubject::get_MinorSubject(int index) const {
    return index >= 0 && index < get_NumMinor() ? minors_.List()[size_t(index)] : nullptr;
}

} // namespace Hollowmere
