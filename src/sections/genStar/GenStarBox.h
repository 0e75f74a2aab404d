// The box in which the player picks a star general, sees what his star does to each seat, and takes one step with it.
// Lighting and clearing take their time and end with a claim; raising is done at once.
#pragma once

#include "basic/component/general/GenCardCell.h"
#include "basic/usrdtsystem/general/General.h"
#include "sections/message/Sheet.h"
#include "sections/message/SheetBox.h"
#include "utils/DelayCall.h"

namespace game {

class GenStarBox : public SheetBox
{
public:
    struct Kind;
    enum State
    {
        NO_GENERAL,
        HAS_GEN,
        RUNNING,
        FINISHED,
        AT_THE_TOP
    };

    State curState() const { return state_; }

protected:
    explicit GenStarBox(const Kind& kind);

private:
    void initEvtFun() override;
    void hideFun() override;
    void disposeUiFun() override;

    void settleState();
    Look draw(Sheet& sheet) override;
    void drawLevel(Sheet& sheet) const;
    void drawTeam(Sheet& sheet);
    void drawProgress(Sheet& sheet);
    rt::Value buttons() const;
    std::string effectsText(int position, bool areLosses, bool withNumbers) const;

    void onButton(const std::string& tag) override;
    void onAnswer(const rt::Key& notice, const rt::Value& answer);
    void onPosition(int position) const;
    void pickGeneral();
    void onPicked(const Generals& selection);
    bool onPickConfirmed(const Generals& selection);

    const Kind& kind_;
    rt::Ref<General> general_;
    State state_ = NO_GENERAL;
    DelayCall::Key redrawKey_ = 0;
};

class GenStarDianLiangBox final : public GenStarBox
{
public:
    static GenStarDianLiangBox& instance() { return rt::singleton<GenStarDianLiangBox>(); }
    GenStarDianLiangBox();
};

class GenStarLevelUpBox final : public GenStarBox
{
public:
    static GenStarLevelUpBox& instance() { return rt::singleton<GenStarLevelUpBox>(); }
    GenStarLevelUpBox();
};

class GenStarClearFMBox final : public GenStarBox
{
public:
    static GenStarClearFMBox& instance() { return rt::singleton<GenStarClearFMBox>(); }
    GenStarClearFMBox();
};

} // namespace game
