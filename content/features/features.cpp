#include "content/features/features.h"

namespace content {

#define FEATURE(name) extern const Feature name;
#include "content/features/features.inc"
#undef FEATURE

const std::vector<const Feature*>& allFeatures()
{
    static const std::vector<const Feature*> all{
#define FEATURE(name) &name,
#include "content/features/features.inc"
#undef FEATURE
    };
    return all;
}

namespace {

rt::Value moreTips() { return rt::record({{"guide", rt::record({{"progressBarNum", 31}})}}); }
rt::Value newTip() { return rt::record({{"progressBarTip30", "新一季的军令已经送到。"}}); }

} // namespace

const Changes& nextEdition()
{
    static const Changes changes{
        .tables = {{"basicPub", &moreTips}, {"language", &newTip}},
        .redrawn = {"textures/patterns/patterns0.atf", "textures/patterns/patterns3.atf", "textures/other/back.png",
                    "singleFiles/account.png"},
    };
    return changes;
}

} // namespace content
