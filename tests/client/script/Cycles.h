// Scripts may put a record into itself, and such a ring is never freed: references are counted. While one of these
// lives, the leak checker overlooks what is made.
#pragma once

#ifndef __has_feature // g++ says it by a macro of its own
#define __has_feature(name) 0
#endif
#if defined(__SANITIZE_ADDRESS__) || __has_feature(address_sanitizer)
#include <sanitizer/lsan_interface.h>
struct CyclesAllowed
{
    __lsan::ScopedDisabler disabler;
};
#else
struct CyclesAllowed
{
    CyclesAllowed() {} // so that it counts as used
};
#endif
