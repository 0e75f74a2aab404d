#include "localserver/Feature.h"

namespace server {

#define FEATURE(name) extern const Feature name;
#include "localserver/features/features.inc"
#undef FEATURE

const std::vector<const Feature*>& allFeatures()
{
    static const std::vector<const Feature*> all{
#define FEATURE(name) &name,
#include "localserver/features/features.inc"
#undef FEATURE
    };
    return all;
}

} // namespace server
