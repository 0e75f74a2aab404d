// Counts that only the server keeps: how often a mission was completed. They are asked for when somebody wants them and
// held until another player logs in.
#pragma once

#include "basic/usrdtsystem/base/UDtBase.h"

namespace game {

class GSrvAny final : public UDtBase
{
public:
    static constexpr auto NAME = "GSrvAny";
    static GSrvAny& instance() { return rt::singleton<GSrvAny>(); }

    // 0 until it is known. Then the callback is called, which asks once more.
    using CallBack = rt::Handler<void(const rt::Key& missId)>;
    std::int64_t getMissCmpTimes(const rt::Key& missId, const CallBack& callBackFun = {});
    void resetMissCmpTimes(const rt::Key& missId, std::int64_t times); // the server's answer

private:
    friend GSrvAny& rt::singleton<GSrvAny>();
    GSrvAny() = default;

    struct Count
    {
        std::optional<std::int64_t> val;
        std::vector<CallBack> callBacks;
    };
    Count& countOf(const rt::Key& missId);

    std::string uid_; // whose counts these are
    std::unordered_map<rt::Key, Count> counts_;
};

} // namespace game
