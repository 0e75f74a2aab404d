// One counter of the top bar: the sign of a currency or an item, and how much of it the player has. A tap on that of an
// item shows its name for a moment.
//
//     const auto gold = keep(MoneyFoodEtcBar::borrow());
//     gold->resetMoneyFoodEtcBar(9, "userMoney", amount, false, true, true, "gold");          scripts tap "goldback"
//     gold->setTouchBarCallBackEvent(rt::handler(this, &TopBar::onCounter));
#pragma once

#include "basic/component/img/QmImage.h"
#include "basic/component/text/QmTextfield.h"
#include "component/base/PooledDisplay.h"
#include "utils/DelayCall.h"

namespace game {

class MoneyFoodEtcBar final : public PooledDisplay<MoneyFoodEtcBar>
{
public:
    static constexpr auto NAME = "MoneyFoodEtcBar";
    using Tap = rt::Handler<void(MoneyFoodEtcBar& bar)>;

    // Type and id are those of a reward record. At its limit the amount has another colour; numAutoSort shortens a
    // large one; addSign puts a plus at the right end.
    void resetMoneyFoodEtcBar(int type, const std::string& id, std::int64_t num, bool isTopLmt = false,
                              bool numAutoSort = true, bool addSign = false, std::string_view extKey = {});
    void setTouchBarCallBackEvent(const Tap& tap) { tap_ = tap; }
    int type() const { return type_; }
    const std::string& id() const { return id_; }

    double width() const override;
    double height() const override;

protected:
    void initUiFun() override;
    void initEvtFun() override;
    void disposeEvtFun() override;
    void disposeUiFun() override;

private:
    void onTouch(const rt::Key& key, const rt::Key& type);
    void showName();
    void hideName();

    int type_ = 0;
    std::string id_, extKey_;
    Tap tap_;
    rt::Borrowed<QmImage> card_, plus_, bubble_;
    rt::Borrowed<QmTextfield> sign_, amount_, name_;
    DelayCall::Key nameKey_ = 0; // while the name shows
};

} // namespace game
