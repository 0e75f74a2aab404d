// The window of two daily shops, which their hosts tell apart: the angler sells six closed boxes, and the sage by the
// pond six pieces of generals.
#pragma once

#include "basic/usrdtsystem/rules/TwinShops.h"
#include "core/AtvModWinBase.h"
#include "sections/tgzgsjjt/TSRewardBaseItem.h"

namespace game {

class TaiGongZhiGanShuiJinJianTan final : public AtvModWinBase
{
public:
    static constexpr auto NAME = rules::twins::EVENT, TAIGONGZHIGAN = rules::twins::boxes.type,
                          SHUIJINGJIANTAN = rules::twins::pieces.type;
    static TaiGongZhiGanShuiJinJianTan& instance() { return rt::singleton<TaiGongZhiGanShuiJinJianTan>(); }
    static rt::Value createParam(std::string_view type) { return rt::record({{"type", type}}); }

    rt::Key getSecHelpId() const override { return shop().type; }
    std::string getTimeOpenStr(const rt::Key& genId, const rt::Key& missId) const override;

private:
    friend TaiGongZhiGanShuiJinJianTan& rt::singleton<TaiGongZhiGanShuiJinJianTan>();
    TaiGongZhiGanShuiJinJianTan() : AtvModWinBase(NAME) {}
    using Self = TaiGongZhiGanShuiJinJianTan;

    const rules::twins::Shop& shop() const;
    bool sellsBoxes() const { return &shop() == &rules::twins::boxes; }
    rt::Value record() const; // none until the server has answered for the first time
    rt::Value getAtvConfig() const override { return AtvModWinBase::getAtvConfig()[shop().type]; }
    rt::Value getAtvImgConfig() const override;

    void disposeUiFun() override;
    void initEvtFun() override;
    void runCurModFun() override;
    void openForToday();
    void open();
    void send(rules::twins::Act act, const rt::Value& index = {}, const rt::Value& time = {}) const;
    void onAnswer(const rt::Key& notice, const rt::Value& answer);

    void showRules();
    void showGoods();
    void refreshGoods();
    void onBuy(ButtonBase& button);

    std::string opened_;                          // the shop and the day for which it has asked
    std::vector<rt::Ref<TSRewardBaseItem>> rows_; // none while it shows the rules
};

} // namespace game
