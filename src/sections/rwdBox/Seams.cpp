#include "basic/shells/RewardShell.h"
#include "sections/Screens.h"
#include "sections/rwdBox/RwdListBox.h"

namespace game {

namespace {

rt::Value forGeneral(const rt::Key& genKey) { return RwdListBox::createParamForGeneral(genKey); }
rt::Value forLevelUp(const rt::Key& film, const std::string& text)
{
    return RwdListBox::createParamForLevelUp(film, text);
}

} // namespace

void fillRwdBoxSeams()
{
    RewardShell::createParamForGeneral = rt::handler(&forGeneral);
    RewardShell::createParamForLevelUp = rt::handler(&forLevelUp);
    RewardShell::createParamForUpGrade = rt::handler(&RwdListBox::createParamForUpGrade);
}

} // namespace game
