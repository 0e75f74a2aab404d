/*
 * Finds libcurl's functions at run time. The first curl() call builds the one static table, once
 * even when threads race, and later calls return the same table.
 */
#include "runtime/io/Curl.h"

#include <cstdio>
#include <cstdlib>
#include <dlfcn.h>

namespace rt {

CurlLibrary::CurlLibrary()
{
    void* library = dlopen("libcurl.so.4", RTLD_LAZY | RTLD_LOCAL);
    if (!library) { // nothing goes on without it
        std::fprintf(stderr, "There can be no network: %s\n", dlerror());
        std::_Exit(1);
    }
#define RT_FIND(name) name = reinterpret_cast<decltype(name)>(dlsym(library, "curl_" #name));
    RT_CURL_FUNCTIONS(RT_FIND)
#undef RT_FIND
}

const CurlLibrary& curl()
{
    static const CurlLibrary loaded;
    return loaded;
}

} // namespace rt
