// Every file that the features make by themselves, models among them.
#pragma once

#include "content/features/features.h"

namespace content {

// Without those that take long to make and are built like the others, unless one of them is named.
inline Files modelFiles(std::string_view also = {})
{
    constexpr std::string_view slow[] = {"likenesses", "battlefields"};
    Files all;
    for (const auto* feature : allFeatures())
        if (feature->files && (feature->name == also || !std::ranges::count(slow, feature->name)))
            all.merge(feature->files());
    return all;
}

} // namespace content
