// Tells of an activity fight before it begins: where, with whom, how it is won and what it brings. The player chooses
// its difficulty here.
#pragma once

#include "sections/atvList/fight/FightSheet.h"

namespace game {

class FightDetailUi final : public FightWindow
{
public:
    static constexpr auto NAME = "FightDetailUi";
    static FightDetailUi& instance() { return rt::singleton<FightDetailUi>(); }

    struct Request
    {
        rt::Key missId;
        rt::Value fightData;                                // the entry that shows
        rt::Handler<void(int button, int option)> callBack; // when it has closed: 1 to fight, and the difficulty
        rt::Value dataArr = {};                             // the entries of all difficulties
        bool isCanEscClose = false;
        rt::Value extPar = {}; // {cityTip, winTip} stand in for those two lines
    };
    static rt::Value createParam(Request request) { return rt::make<Param>(std::move(request)); }

    bool reset(const rt::Value& actPar) override;
    bool dormant(const rt::Key& nextSecName) override;
    bool tryDoEscapeEvtFun() override;

private:
    friend FightDetailUi& rt::singleton<FightDetailUi>();
    FightDetailUi() : FightWindow(NAME) {}

    struct Param final : rt::Object, Request
    {
        explicit Param(Request request) : Request(std::move(request)) {}
        const rt::ClassInfo& info() const override { return classInfo(); }
        const rt::Borrowed<Mission> mission = Mission::ofId(missId);
    };

    void refreshUi() override;
    int attemptsToday() const;
    int option() const;
    void pick(int index);

    void onCan() override;
    void onOk() override;
    void onClose() override;
    void answer(int button);

    rt::Ref<Param> param_;
};

} // namespace game
