// Every file that the features make by themselves, models among them.
#pragma once

#include "content/features/features.h"

namespace content {

inline Files modelFiles()
{
    Files all;
    for (const auto* feature : allFeatures())
        if (feature->files) all.merge(feature->files());
    return all;
}

} // namespace content
