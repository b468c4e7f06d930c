#include "framework/http_url.h"

#include "framework/utf8.h"

#include <cstdlib>
#include <string_view>

using pyx_singlebyte::XString;

bool ParseHttpUrl(const char* text, HttpUrl& url) {
    url = {};
    std::string_view rest = text;
    const size_t scheme = rest.find("://");
    if (scheme == rest.npos) return false;
    rest.remove_prefix(scheme + 3);
    const std::string_view server = rest.substr(0, rest.find_first_of("/\\?#"));
    if (const size_t at = server.rfind('@'); at != server.npos) {
        const std::string_view login = rest.substr(0, at);
        const size_t colon = login.find(':');
        if (colon == login.npos) return false;
        url.user = XString(login.substr(0, colon));
        url.password = XString(login.substr(colon + 1));
        rest.remove_prefix(at + 1);
    }
    const char separator = rest.find('/') != rest.npos ? '/' : '\\';
    const size_t path = rest.find(separator);
    if (path == rest.npos) return false;
    const size_t colon = rest.substr(0, path).find(':');
    url.host = XString(rest.substr(0, colon < path ? colon : path));
    if (colon < path) url.port = atoi(rest.data() + colon + 1);
    rest.remove_prefix(path + 1);
    const size_t last = rest.rfind(separator);
    if (last != rest.npos) url.directory = XString(rest.substr(0, last));
    url.file = XString(last == rest.npos ? rest : rest.substr(last + 1));
    return true;
}

XString URLFromUnicode2UTF8(const char16_t* text) {
    XString url;
    for (const char byte : PYX::Utf8From(text)) {
        XString code;
        code.Format("%%%02X", uint8_t(byte));
        url += uint8_t(byte) < 0x80 ? XString(&byte, 1) : code;
    }
    return url;
}
