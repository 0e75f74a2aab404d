// Leads through the steps of an entry of "activefight". It draws nothing: each step is another screen over it, whose
// answer starts the next one.
#pragma once

#include "basic/usrdtsystem/mission/Mission.h"
#include "core/ModWinBase.h"

namespace game {

class CityFightBase : public ModWinBase
{
public:
    static constexpr auto TYPE_STORY = "story", TYPE_DETAIL = "detail", TYPE_CHOOSECITY = "chooseCity",
                          TYPE_CHOOSEGEN = "chooseGen", TYPE_FIGHT = "fight";

    void initComplete() override;
    void stop(bool /*dispose*/) override { release(); }

protected:
    using ModWinBase::ModWinBase;

    virtual rt::Key getFightId() const = 0;
    void refreshFightData();
    void startNextAction();
    void close() { Sections::hide(name(), name(), true); }

    // --- The steps, each with its param
    virtual void goDetail(const rt::Value& param) = 0;
    virtual void goChooseCity(const rt::Value& param) = 0;
    virtual void goChooseGen(const rt::Value& param) = 0;
    virtual void goFight(const rt::Value& param) = 0;

    void disposeFun() override;

    rt::Borrowed<Mission> mission; // from the first step on
    rt::Value curFight;
    bool isCanEscClose = true; // as the last story could be left

private:
    void goStory(const rt::Value& param);

    int actionIndex_ = -1;
};

} // namespace game
