#include "jni/java_device.h"

static pane::XString WithSlash(const pane::XString& folder) {
    const int length = folder.GetLength();
    return length == 0 || folder.GetAt(length - 1) == '/' ? folder : folder + '/';
}

JavaDevice& JavaDevice::shared() {
    static JavaDevice device;
    return device;
}

void JavaDevice::setFolders(const XString& download, const XString& storage) {
    download_ = WithSlash(download);
    storage_ = WithSlash(storage);
}
