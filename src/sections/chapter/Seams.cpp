#include "sections/Screens.h"
#include "sections/chapter/Chapter.h"
#include "sections/mainWindow/MainBtn.h"

namespace game {

void fillChapterSeams()
{
    MainBtn::add({.key = "juQing",
                  .shown = [] { return !UChapter::instance().isChapterCom(); },
                  .redPoint = &Chapter::showChapterRed});
}

} // namespace game
