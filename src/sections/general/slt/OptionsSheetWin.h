// The base of the sheets on which the player chooses how generals are listed. One hangs from the settings button of its
// screen; a tap beside it closes it, stores the choices and raises the notice NAME + "_EVENT_modHiding".
#pragma once

#include "basic/component/opt/OptionsSheet.h"
#include "core/DownPopWinMod.h"
#include "core/ResumeMark.h"
#include "core/RunningWin.h"

namespace game {

class OptionsSheetWin : public Running<DownPopWinMod>
{
public:
    static rt::Value createPm(double globalx, double globaly);
    static rt::Value createPm(const rt::Node2D& button);

    bool dormant(const rt::Key& nextSecName) override;
    bool tryDoEscapeEvtFun() override;

protected:
    using Running::Running;

    // --- A group of which one is chosen
    struct Choice
    {
        int value;
        const char* label;
    };
    using Choices = std::span<const Choice>;
    static constexpr Choice sortChoices[]{{0, "Gen_Opt_City"},     {1, "Gen_Opt_CurFight"},
                                          {2, "Gen_Opt_FightMax"}, {3, "Gen_Opt_Move"},
                                          {4, "Gen_Opt_Xing"},     {6, "Gen_Opt_LastChgTimeStamp"}}; // of GenSltTerm
    static OptionsSheet::Group groupOf(const rt::Key& title, Choices choices, int chosen);
    static int offered(Choices choices, const rt::Value& stored, int otherwise); // if it is none of them
    int chosen(int groupIndex, Choices choices) const;

    virtual void fill(OptionsSheet& sheet) = 0;
    virtual void onChoice(int groupIndex) = 0;
    virtual void store() const = 0;
    const rt::Ref<OptionsSheet>& sheet() const { return sheet_.ref(); } // none while it is closed

    void doSecAutoStart() override;
    void runCurModFun() override;
    void stopCurModFun() override;

private:
    void close();

    rt::Borrowed<OptionsSheet> sheet_;
    ResumeMark mark_;
};

} // namespace game
