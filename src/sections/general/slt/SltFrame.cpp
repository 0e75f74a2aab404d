#include "sections/general/slt/SltFrame.h"

#include "basic/component/bar/KivTopTextBar.h"
#include "basic/language/Say.h"
#include "basic/usrdtsystem/UGenList.h"
#include "utils/user/UserData.h"

namespace game {

rt::Borrowed<OptionButtonQMR> makeSelectAllBox(std::string_view key, const rt::Key& group, double lineWidth,
                                               const OptionButton::GroupCallBack& tapped)
{
    auto box = OptionButtonQMR::borrow(key);
    box->resetOptButton(say("Opt_AllSlt"), 1);
    box->setGroupName(group);
    OptionButton::setGroupMulti(group, true);
    OptionButton::addGroupCallBack(group, tapped);
    box->setSelected(false);
    box->moveTo(lineWidth - UiBaseConfig::leftGap3() - box->width(),
                UiBaseConfig::topH1() + (KivTopTextBar::getHeight() - box->height()) / 2);
    return box;
}

Generals ownGeneralsHere()
{
    return UGenList::instance().getGenVecMatchTerm(
        "GenSlt", GenSltTerm::getTermAreaKingdom(UserData::getCurAreaKey(), UserData::uid()));
}

} // namespace game
