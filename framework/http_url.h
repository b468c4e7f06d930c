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

/** Returns false for an incomplete address: scheme and path are required. */
bool ParseHttpUrl(const char* text, HttpUrl& url);

/** Keeps ASCII characters and escapes the UTF-8 bytes of all others. */
pyx_singlebyte::XString URLFromUnicode2UTF8(const char16_t* text);
