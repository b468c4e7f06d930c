#pragma once

#include "Classes/att/attributes.h"
#include "Classes/att/record_index.h"

#include <atomic>
#include <vector>

namespace Hollowmere {

/** All records of one class, from one file.
 *
 *  The store loads a list when it is first used, on any thread; other threads wait for it.
 *  Afterwards the list never changes, so lookups take no lock. A plain pointer to a record is valid
 *  until the data are reloaded; code that keeps it longer uses a REF. */
template <class Record>
class _AttributeList {
public:
    using Records_t = std::vector<REF<Record>>;

    /** Null when there is no such record. */
    Record* FindByGuid(const _GUID& guid) const { return byGuid_.Find(guid); }
    /** Returns the first record with that ID. */
    Record* FindById(uint32_t id) const { return byId_.Find(id); }
    /** Sorted by ID. */
    const Records_t& Records() const { return records_; }
    uint32_t NextID() const { return nextId_; }

    /** Replaces the contents (load != 0) or writes them. At a repeated GUID reading stops: earlier
     *  records are kept, and the result is 0. */
    int SerializeXml(pyx_singlebyte::XmlNode& node, int load);

private:
    friend class AttributeContent;

    int Read(pyx_singlebyte::XmlNode& node);
    int Write(pyx_singlebyte::XmlNode& node);

    std::atomic<bool> loaded_{false};
    std::atomic_flag loading_ = ATOMIC_FLAG_INIT;
    int32_t reuseId_ = 1;
    uint32_t nextId_ = 1;
    RecordIndex<_GUID, Record> byGuid_;
    RecordIndex<uint32_t, Record> byId_;
    Records_t records_;
};

} // namespace Hollowmere
