// Scripts may put a record into itself, and such a ring is never freed: references are counted. While one of these
// lives, the leak checker overlooks what is made.
#pragma once

#ifdef __SANITIZE_ADDRESS__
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
