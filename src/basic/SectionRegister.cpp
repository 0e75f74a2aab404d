#include "basic/SectionRegister.h"

#include "core/Sections.h"
#include "sections/login/Login.h"
#include "sections/mainWindow/GameSetting.h"
#include "sections/mainWindow/TopBar.h"
#include "sections/mainWindow/WorldMap.h"
#include "sections/message/MsgBox.h"
#include "sections/rwdBox/RwdListBox.h"

namespace game {

void SectionRegister::init()
{
    // One screen a line, with its header above.
    Sections::regist<GameSetting>();
    Sections::regist<Login>();
    Sections::regist<MsgBox>();
    Sections::regist<RwdListBox>();
    Sections::regist<TopBar>();
    Sections::regist<WorldMap>();
}

} // namespace game
