// The steps of every story. The list changes while stories are written, so it is served as it was read.
#pragma once

#include "runtime/value/Convert.h"

namespace game {

class BINstoryListMerge
{
public:
    static void reset(const rt::Value& source, std::string_view = {})
    {
        running_ = true;
        source_ = source;
    }
    static bool running() { return running_; }
    static int ver() { return rt::toInt(source_["ver"]); }

    static rt::Value getStoryListObj(const rt::Key& storyId) { return source_[storyId].orElse(nullptr); }

private:
    static inline bool running_ = false;
    static inline rt::Value source_;
};

} // namespace game
