#include "framework/resource.h"

#include "framework/path.h"

#include <cstdlib>
#include <fcntl.h>
#include <unistd.h>

using pyx_singlebyte::XString;

bool VFile2Memory::Open() {
    const XString path = _pyxFileGetFullPathA(root_, name_);
    if (!PYX::IsRegularFile(path)) return false;
    descriptor_ = open(path, O_RDONLY | O_CLOEXEC);
    const int64_t size = descriptor_ < 0 ? -1 : filelength(descriptor_);
    if (size < 0 || size >= UINT32_MAX) {
        CloseDescriptor();
        return false;
    }
    start_ = 0;
    end_ = uint32_t(size);
    return true;
}

void VFile2Memory::CloseDescriptor() {
    if (descriptor_ >= 0) close(descriptor_);
    descriptor_ = -1;
}

bool VFile2Memory::Create(const char* path, uint32_t) {
    Close();
    // Names inside the package are lower-case; the folders above it may have any case.
    const bool named = path && *path != '/';
    name_ = _pyxFileFixupPathExA(path, named);
    return !name_.IsEmpty() && Open();
}

bool VFile2Memory::Create(int descriptor, uint32_t start, uint32_t end) {
    Close();
    name_.Empty();
    if (descriptor < 0 || end < start) return false;
    descriptor_ = fcntl(descriptor, F_DUPFD_CLOEXEC, 0);
    start_ = start;
    end_ = end;
    return descriptor_ >= 0;
}

void VFile2Memory::Close() {
    free(data_);
    data_ = nullptr;
    CloseDescriptor();
    locks_ = 0;
    start_ = end_ = 0;
}

bool VFile2Memory::Load() {
    const size_t length = Length();
    data_ = static_cast<char*>(malloc(length + 1));
    size_t loaded = 0;
    while (data_ && loaded < length) {
        const ssize_t count =
            pread(descriptor_, data_ + loaded, length - loaded, off_t(start_ + loaded));
        if (count <= 0) {
            free(data_);
            data_ = nullptr;
            return false;
        }
        loaded += size_t(count);
    }
    if (data_) data_[length] = 0;
    return data_;
}

const char* VFile2Memory::Ptr() {
    if (!data_) {
        if (descriptor_ < 0 && (name_.IsEmpty() || !Open())) return nullptr;
        if (!Load()) return nullptr;
    }
    ++locks_;
    return data_;
}

bool VFile2Memory::Free() {
    if (locks_ == 0 || --locks_ > 0) return true;
    free(data_);
    data_ = nullptr;
    // A resource without a name can't be opened again.
    if (!name_.IsEmpty()) CloseDescriptor();
    return true;
}

bool VFile2Memory::Reload() {
    if (locks_ || name_.IsEmpty()) return false;
    Close();
    return Open();
}

VMemoryResPtr::~VMemoryResPtr() {
    free(data_);
}

bool VMemoryResPtr::Create(const char* name, const void* data, uint32_t length) {
    auto* block = static_cast<char*>(malloc(length ? length : 1));
    if (!block) return false;
    if (data && length) memcpy(block, data, length);
    free(data_);
    data_ = block;
    length_ = length;
    name_ = name;
    return true;
}

bool VMemoryResPtr::Create(const char* path) {
    VFile2Memory file;
    const char* data = file.Create(path, 0) ? file.Ptr() : nullptr;
    return data && Create(file.Name(), data, file.Length());
}

bool VSubRes2Memory::Attach(VRes2Memory* parent, uint32_t offset, uint32_t length) {
    if (parent == this) return false;
    if (!parent || uint64_t(offset) + length > parent->Length()) {
        Detach();
        return false;
    }
    parent_ = REF<VRes2Memory>::share(parent);
    offset_ = offset;
    length_ = length;
    return true;
}

void VSubRes2Memory::Detach() {
    parent_ = nullptr;
    offset_ = length_ = 0;
}

const char* VSubRes2Memory::Ptr() {
    const char* data = parent_ ? parent_->Ptr() : nullptr;
    return data ? data + offset_ : nullptr;
}

XString VResFactory::NormalizeName(const char* name) const {
    if (!name) return root_;
    const XString full = _pyxFileGetFullPathA(root_, name);
    return _pyxFileFixupPathA(_pyxFileGetRelativePathA(root_, full));
}

VRes2Memory* VFile2ResFactory::CreateRes(const char* name, uint32_t flags) {
    if (!name || !*name) return nullptr;
    auto* file = new VFile2Memory(nullptr, root_);
    if (file->Create(name, flags)) return file;
    file->Release();
    return nullptr;
}
