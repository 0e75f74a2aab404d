// The academy, in whose three slots women study a skill. Which one, for how long and at what price is the server's
// matter; the slots follow their records in block 9.
#pragma once

#include "basic/component/general/GenCardCell.h"
#include "basic/usrdtsystem/general/General.h"
#include "core/ResumingAtvWin.h"
#include "sections/femaleLearnSkill/FemaleLearnSkillItem.h"
#include "sections/message/Sheet.h"
#include "utils/user/DataChange.h"

namespace game {

class FemaleLearnSkillView final : public ResumingAtvWin
{
public:
    static constexpr auto NAME = "nvguanxueyuan", NAMECN = "女倌学院";
    static FemaleLearnSkillView& instance() { return rt::singleton<FemaleLearnSkillView>(); }
    static rt::Value createParam() { return rt::record(); }

    enum State
    {
        START,
        RUN
    };
    std::string getTimeOpenStr(const rt::Key& genId, const rt::Key& missId) const override;

private:
    friend FemaleLearnSkillView& rt::singleton<FemaleLearnSkillView>();
    FemaleLearnSkillView() : ResumingAtvWin(NAME) {}

    void disposeUiFun() override;
    void initEvtFun() override;
    void runCurModFun() override;

    void showPage();
    void drawStart(Sheet& sheet);
    void drawSlots(Sheet& sheet);
    void onData(const DataChange& change);

    void onButton(int index);
    void confirmStudy(const rt::Ref<General>& general, int index, bool isPassive);
    void onCard(int index);
    void takeGeneral(int index, const Generals& selection);

    State state_ = START;
    std::vector<rt::Ref<FemaleLearnSkillItem>> slots_;
};

} // namespace game
