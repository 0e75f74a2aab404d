#include "runtime/io/Curl.h"

#include "runtime/value/Error.h"

#include <dlfcn.h>

namespace rt {

CurlLibrary::CurlLibrary()
{
    void* library = dlopen("libcurl.so.4", RTLD_LAZY | RTLD_LOCAL);
    if (!library) throw Error(std::string("there is no network: ") + dlerror());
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
