// What the windows of activity fights have in common: one frame, filled from the top with the parts of a sheet.
#pragma once

#include "basic/component/ftTeam/GenTeam.h"
#include "basic/component/opt/OptionButtonQMR.h"
#include "basic/component/window/DownPubWin.h"
#include "basic/usrdtsystem/mission/Mission.h"
#include "core/RunningWin.h"
#include "core/TopBars.h"
#include "sections/message/Sheet.h"

namespace game {

// An entry is one of "activefight". What an entry does not have leaves no gap.
class FightSheet final : public Sheet
{
public:
    void intro(const rt::Value& entry); // with the divider under which its terms stand
    void term(const std::string& words);
    void generals(const rt::Value& entry);

    // One option for each; the callback hears of every tap on one of them.
    void difficulties(const rt::Key& group, int count, int chosen, const rt::Handler<void(int index)>& picked);
    void rewards(const rt::Value& rwdId);
    rt::Ref<CostCmpt> price(const rt::Value& rwdId);
    rt::Ref<GenTeam> enemies(const std::string& title, const FtMembers& list);

    static std::string placeOf(const Mission& mission, const rt::Value& entry);
    static std::string difficultyName(int count, int index);

private:
    void heading(const std::string& words);
};

class FightWindow : public RunningWin
{
public:
    TopBarType::Word getTopBarValue() const override { return TopBars::WEALTH; }

protected:
    using RunningWin::RunningWin;

    // The keys of their texts. Scripts tap them as "NAME_can" and "NAME_ok".
    struct Buttons
    {
        const char *can, *ok = nullptr;
    };
    rt::Ref<FightSheet> newSheet(); // in place of the last one
    void open(const std::string& title, const Buttons& buttons);

    virtual void refreshUi() = 0;
    virtual void onCan() = 0;
    virtual void onOk() {}
    virtual void onClose() { Sections::hide(name(), name()); }

    void hideFun() override;
    void runCurModFun() override { refreshUi(); }

private:
    rt::Borrowed<DownPubWin> frame_;
    rt::Ref<FightSheet> sheet_;
};

} // namespace game
