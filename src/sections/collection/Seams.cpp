/*
 * Gives the main button "biography" its action, which opens the biographies and passes
 * MainBtn::NAME along.
 */
#include "basic/component/button/ButtonBase.h"
#include "sections/Screens.h"
#include "sections/biography/BiographyEntry.h"
#include "sections/mainWindow/MainBtn.h"

namespace game {

void fillCollectionSeams()
{
    MainBtn::add({.key = "biography", .action = [](ButtonBase&) {
                      BiographyEntry::tryGotoBiography(BiographyEntry::createParam(), MainBtn::NAME);
                  }});
}

} // namespace game
