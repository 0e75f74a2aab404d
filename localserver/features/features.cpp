#include "localserver/Feature.h"

namespace server {

extern const Feature data;

const std::vector<const Feature*>& allFeatures()
{
    static const std::vector<const Feature*> all = {&data};
    return all;
}

} // namespace server
