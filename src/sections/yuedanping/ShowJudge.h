// Lets him choose one of ten statements about a player. They come in another order each time.
#pragma once

#include "basic/component/button/ButtonBase.h"
#include "core/DownPopWinMod.h"
#include "core/RunningWin.h"

namespace game {

class ShowJudge final : public Running<DownPopWinMod>
{
public:
    static constexpr auto NAME = "ShowJudge";
    static ShowJudge& instance() { return rt::singleton<ShowJudge>(); }

    // The callback is told the statement's number, or -1, while the pop-up is still open.
    static rt::Value createParam(const rt::Value& judgeData, const rt::Handler<void(int index)>& callBack);
    static std::string statement(int index);

    void stop(bool /*dispose*/) override { release(); }

private:
    friend ShowJudge& rt::singleton<ShowJudge>();
    ShowJudge() : Running(NAME) {}

    void runCurModFun() override;
    void onButton(ButtonBase& button);
    void finish(int index);
};

} // namespace game
