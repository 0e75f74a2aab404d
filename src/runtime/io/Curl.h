// libcurl's functions, without their first word. The library pulls in forty others, so it is loaded with the first
// address or connection and not with the program. Any thread may ask.
#pragma once

#include <curl/curl.h>

#undef curl_easy_setopt // macros that look at the types
#undef curl_easy_getinfo

namespace rt {

// clang-format off
#define RT_CURL_FUNCTIONS(F) \
    F(free) F(global_init) F(slist_append) F(slist_free_all) F(url) F(url_cleanup) F(url_get) F(url_set) \
    F(easy_init) F(easy_cleanup) F(easy_setopt) F(easy_getinfo) F(easy_header) F(easy_strerror) F(easy_escape) \
    F(easy_unescape) F(multi_init) F(multi_add_handle) F(multi_remove_handle) F(multi_perform) F(multi_poll) \
    F(multi_wakeup) F(multi_info_read)
// clang-format on

struct CurlLibrary
{
    CurlLibrary(); // ends the program where it is not installed

#define RT_MEMBER(name) decltype(&::curl_##name) name = nullptr;
    RT_CURL_FUNCTIONS(RT_MEMBER)
#undef RT_MEMBER
};

const CurlLibrary& curl();

} // namespace rt
