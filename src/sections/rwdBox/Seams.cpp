#include "basic/GameShell.h"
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
    GameShell::createParamForGeneral = rt::handler(&forGeneral);
    GameShell::createParamForLevelUp = rt::handler(&forLevelUp);
    GameShell::createParamForUpGrade = rt::handler(&RwdListBox::createParamForUpGrade);
}

} // namespace game
