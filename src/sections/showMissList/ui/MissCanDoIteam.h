// A row of the list of guide rewards: who gives it, what is asked and how far it is, the prize, and one button that
// claims it or goes there.
#pragma once

#include "basic/component/button/QmButton.h"
#include "basic/usrdtsystem/mission/Mission.h"
#include "component/base/PooledSprite.h"
#include "sections/showMissList/data/MailIteamData.h"

namespace game {

class MissCanDoIteam final : public PooledSprite<MissCanDoIteam>, private Subscriptions
{
public:
    static constexpr auto NAME = "MissCanDoIteam";
    static rt::Ref<MissCanDoIteam> getShowItem(const rt::Key& /*module*/) { return take(); }
    static void disShowItem(const rt::Ref<MissCanDoIteam>& row, const rt::Key& /*module*/) { giveBack(row); }
    static double iteamWid();
    static double iteamHei();

    MissCanDoIteam();
    void sclear() override;

    // "prize" and "goto" for its button, "timeok" when a fight begins or ends, "prizeok" when the server has paid.
    using Callback = rt::Handler<void(MissCanDoIteam& row, std::string_view event)>;
    void setBack(int style) { backStyle_ = style; } // 0 for the first row; before its data
    void setData(const rt::Value& entry, const Callback& callback);

    rt::Ref<Mission> miss() const { return entry_.as<Mission>(); }
    rt::Ref<MailIteamData> mail() const { return entry_.as<MailIteamData>(); }
    const std::string& rwdId() const { return rwdId_; } // of a mission that can be claimed

private:
    void addLine(int line, const std::string& text, int variant);
    void addButton(bool claims);
    std::string stateText() const;
    bool isFightOn() const { return dueAt_ && dueAt_ == miss()->getTodayEndTimeStamp(); } // also in the shared world
    void onSecond();
    void onClaimed(const rt::Key& notice, const rt::Value& result);
    void tell(std::string_view event) { Callback{callback_}(*this, event); }

    rt::Value entry_;
    Callback callback_;
    std::string rwdId_;
    int backStyle_ = 1;
    std::int64_t dueAt_ = 0; // what a fight counts down to
    rt::Ref<QmTextfield> state_;
    rt::Borrowed<QmButton> button_;
};

} // namespace game
