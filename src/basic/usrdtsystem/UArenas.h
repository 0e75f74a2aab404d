// Starts the managers of the ennoblement war and of the arena with the player's other data.
#pragma once

#include "basic/shells/ArenaShell.h"
#include "basic/usrdtsystem/base/UDtBase.h"

namespace game {

class UFengHou final : public UDtBase
{
public:
    static constexpr auto NAME = "UFengHou";
    static UFengHou& instance() { return rt::singleton<UFengHou>(); }

protected:
    // The base class starts first and the two parts of the war follow.
    void initFun() override
    {
        UDtBase::initFun();
        ArenaShell::setupFengHou();
        ArenaShell::setupFengHouShiQi();
    }
    // Runs in the reverse order of initFun: the war's manager is taken down while the base class
    // is still set up.
    void disposeFun() override
    {
        ArenaShell::disposeFengHou();
        UDtBase::disposeFun();
    }

private:
    friend UFengHou& rt::singleton<UFengHou>();
    UFengHou() = default;
};

class UYangWuTai final : public UDtBase
{
public:
    static constexpr auto NAME = "UYangWuTai";
    static UYangWuTai& instance() { return rt::singleton<UYangWuTai>(); }

protected:
    // Only the start is overridden. The base class comes first here as well, and this class adds
    // no step to disposeFun.
    void initFun() override
    {
        UDtBase::initFun();
        ArenaShell::netForRanAllList();
    }

private:
    friend UYangWuTai& rt::singleton<UYangWuTai>();
    UYangWuTai() = default;
};

} // namespace game
