// The player's record of each timed activity. Subscribers hear of every change among them.
#pragma once

#include "basic/usrdtsystem/base/UDtBase.h"

namespace game {

class UAtvList final : public UDtBase
{
public:
    static constexpr auto NAME = "GAtvSystem";
    static UAtvList& instance() { return rt::singleton<UAtvList>(); }

    // Made when it is missing. The server does not know such an empty one and may take it away: ask anew each time.
    rt::Value getUsrAtvObj(const rt::Key& atvId) const;
    rt::Value getUsrAtvValueByKey(const rt::Key& atvId, const rt::Key& key) const { return getUsrAtvObj(atvId)[key]; }
    std::string getUsrAtvValueByKeyNum(const rt::Key& atvId, const rt::Key& key) const; // 25000 is "2万"

    bool isLingquGen(const rt::Key& genId) const; // one of the two sisters was claimed

protected:
    void initEvtFun() override;
    bool doUsrChangeIfRelated(const DataChange& change) override { return isOfMainBlock(change, "atvList"); }

private:
    friend UAtvList& rt::singleton<UAtvList>();
    UAtvList() = default;
};

} // namespace game
