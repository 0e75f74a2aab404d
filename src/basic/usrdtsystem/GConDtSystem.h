// The root of the tables of rules: starts them all with the program, and reads configurations for them.
#pragma once

#include "basic/usrdtsystem/base/CBaseDt.h"

namespace game {

class GConDtSystem final : public CBaseDt
{
public:
    static constexpr auto NAME = "GConDtSystem";
    static GConDtSystem& instance() { return rt::singleton<GConDtSystem>(); }

    rt::Value getConfigData(const rt::Key& cfgName) const; // null when there is none

    static bool isBINConEnable(); // large tables may be built into stores here

protected:
    void initFun() override;
    void disposeFun() override;
    void initEvtFun() override;

private:
    friend GConDtSystem& rt::singleton<GConDtSystem>();
    GConDtSystem() = default;

    void onMainWindow();
};

} // namespace game
