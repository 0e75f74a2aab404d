#include "basic/MainShell.h"
#include "sections/Screens.h"
#include "sections/chapter/Chapter.h"
#include "sections/mainWindow/MainBtn.h"

namespace game {

void fillChapterSeams()
{
    MainShell::getChapterShowStr = rt::handler(&Chapter::getShowStr);
    MainBtn::add({.key = "juQing",
                  .shown = [] { return !UChapter::instance().isChapterCom(); },
                  .redPoint = &Chapter::showChapterRed});
}

} // namespace game
