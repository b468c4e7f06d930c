#pragma once

/** A remote file over a connection. */
class InternetFile {
public:
    virtual ~InternetFile() = default;
    /** Returns the number of bytes read; 0 at the end, -1 on an error. */
    virtual int Read(char* buffer, int size) = 0;
    /** Returns the size, or a negative number after an error. */
    virtual int Write(const char* buffer, int size) = 0;
    virtual bool Abort() = 0;
    virtual bool Close() = 0;
};
