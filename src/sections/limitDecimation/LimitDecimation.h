// The lucky draw. Its window only shows the prizes that are left; they are won in passing on the two boards.
#pragma once

#include "core/AtvModWinBase.h"

namespace game {

class LimitDecimation final : public AtvModWinBase
{
public:
    static constexpr auto NAME = "LimitDecimation", PUBLICKEY = "limitDec";
    static LimitDecimation& instance() { return rt::singleton<LimitDecimation>(); }

    std::string missId() const;
    std::string ldId() const; // the second part of that: "15" of "limitDec_15_2"
    rt::Value ldCfg() const;  // {title, rwdList}, or none

    void stop(bool dispose) override;

protected:
    rt::Value getAtvConfig() const override;
    rt::Value getAtvImgConfig() const override;
    void initEvtFun() override;
    void runCurModFun() override;

private:
    friend LimitDecimation& rt::singleton<LimitDecimation>();
    LimitDecimation() : AtvModWinBase(NAME) {}

    void getDataOk(const rt::Key& notice, const rt::Value& data);
    void refreshUi();
    void addPrizes(const rt::Rect& box);

    rt::Value atvData_; // {finishTime, remainList}, asked for once in each opening
};

} // namespace game
