#pragma once

#include "Classes/att/attributes.h"
#include "Classes/att/record_index.h"

#include <atomic>
#include <vector>

namespace Hollowmere {

/** All records of one class, from one file.
 *
 * The store loads a list when it is first used, on whichever thread that is; others wait for it.
 * From then on nothing changes, so lookups take no lock. A plain pointer to a record is good until
 * the data are reloaded: who keeps one longer keeps a REF. */
template <class Record>
class _AttributeList {
public:
    using Records_t = std::vector<REF<Record>>;

    /** Null when there is no such record. */
    Record* FindByGuid(const _GUID& guid) const { return byGuid_.Find(guid); }
    /** The first record of that ID. */
    Record* FindById(uint32_t id) const { return byId_.Find(id); }
    /** In the order of their IDs. */
    const Records_t& Records() const { return records_; }
    uint32_t NextID() const { return nextId_; }

    /** Replaces the contents (load != 0) or writes them. A repeated GUID ends the reading: what
     *  came before it stays, and the answer is 0. */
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
