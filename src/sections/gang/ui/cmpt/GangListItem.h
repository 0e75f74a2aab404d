// One guild in the list: emblem, level, name, master and how many it has. Unfolded it leads to the guild, or into it.
#pragma once

#include "basic/component/icon/GangIcon.h"
#include "basic/component/icon/IconSigns.h"
#include "basic/component/player/PName.h"
#include "basic/usrdtsystem/gang/Gang.h"
#include "sections/gang/ui/cmpt/GangRow.h"

namespace game {

class GangListItem final : public GangRow
{
public:
    GangListItem();
    void resetData(const Gang& gang);

    rt::Handler<void(const rt::Key& label, const std::string& gangId)> callBackFun; // "detail", "apply" or "join"

private:
    std::vector<Action> actions() override;

    std::string gangId_;
    std::uint32_t timeStamp_ = 0;
    const rt::Borrowed<GangIcon> icon_ = GangIcon::borrow();
    const rt::Borrowed<IconLvSign> level_ = IconLvSign::borrow();
    rt::Borrowed<PName> master_;
    const rt::Ref<QmTextfield> name_, count_;
};

} // namespace game
