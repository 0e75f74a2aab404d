// The two sisters: a bar of affection for each, and below them the boxes of the tasks that raise it.
#pragma once

#include "basic/language/Say.h"
#include "basic/usrdtsystem/rules/Sisters.h"
#include "sections/atvList/QuestWin.h"

namespace game {

class HaoganBox;

class JieMeiGuiYuan final : public QuestWin<>
{
public:
    static constexpr auto NAME = rules::Sisters::EVENT;
    static JieMeiGuiYuan& instance() { return rt::singleton<JieMeiGuiYuan>(); }
    static rt::Value createParam() { return rt::record(); }

    static rules::Sisters sisters();
    static rt::Value getMisisonTaskList() { return sisters().tasks(); }

    int getHuodongState(const rt::Key& genId = {}, const rt::Key& missId = {}) const override;
    std::string getTimeOpenStr(const rt::Key&, const rt::Key&) const override { return say("jmgy_tip"); }

private:
    friend JieMeiGuiYuan& rt::singleton<JieMeiGuiYuan>();
    JieMeiGuiYuan() : QuestWin(NAME) {}

    void initEvtFun() override;
    void runCurModFun() override;
    void onData(const DataChange& change);

    void refresh();
    double addClaimItem(rules::Sisters::Sister sister, double top);
    void showFigure();

    void onBox();
    void openRecharge();
    void claim(const rt::Key& taskId) const;
};

} // namespace game
