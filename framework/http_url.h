#pragma once

#include "framework/xstring.h"

/** The parts of an address such as http://user:password@host:8080/folder/file. */
struct HttpUrl {
    pyx_singlebyte::XString host;
    int port = 80;
    pyx_singlebyte::XString user, password;
    pyx_singlebyte::XString directory, file;

    pyx_singlebyte::XString RequestPath() const { return "/" + directory + "/" + file; }
};

/** False when it is no whole address: it needs a scheme and a path. */
bool ParseHttpUrl(const char* text, HttpUrl& url);

/** ASCII as it is, other characters as the escapes of their UTF-8 bytes. */
pyx_singlebyte::XString URLFromUnicode2UTF8(const char16_t* text);
