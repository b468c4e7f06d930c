#pragma once

/** A file at the other end of a connection. */
class InternetFile {
public:
    virtual ~InternetFile() = default;
    /** The bytes read; 0 at the end, -1 on an error. */
    virtual int Read(char* buffer, int size) = 0;
    /** The size, or a negative number after an error. */
    virtual int Write(const char* buffer, int size) = 0;
    virtual bool Abort() = 0;
    virtual bool Close() = 0;
};
