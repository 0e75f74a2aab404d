// The event of gift codes. It shows nothing of its own: it makes way for the page on which a code is handed in.
#pragma once

#include "core/AtvModWinBase.h"

namespace game {

class libaoma final : public AtvModWinBase
{
public:
    static constexpr auto NAME = "libaoma";
    static libaoma& instance() { return rt::singleton<libaoma>(); }
    static rt::Value createParam(const rt::Value& fun = {}) { return rt::record({{"fun", fun}}); }
    static std::string pageAddress();

    bool reset(const rt::Value&) override { return true; }
    void initComplete() override;
    TopBarType::Word getTopBarValue() const override;
    std::string getTimeOpenStr(const rt::Key& genId = {}, const rt::Key& missId = {}) const override;

private:
    friend libaoma& rt::singleton<libaoma>();
    libaoma() : AtvModWinBase(NAME) {}
};

} // namespace game
