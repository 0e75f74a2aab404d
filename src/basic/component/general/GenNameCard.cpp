/*
 * Draws a name plate: a back with one line of text centred on it, both measured from the icon
 * width of the size type.
 */
#include "basic/component/general/GenNameCard.h"

#include "basic/component/back/BackCard.h"
#include "component/Placing.h"
#include "component/UiBaseConfig.h"

namespace game {

void GenNameCard::resetGenNameCard(const std::string& genName, int sizeType)
{
    // Set before anything is measured, as width() and height() are worked out from it. A type
    // outside 0 to 3 counts as 0.
    sizeType_ = sizeType >= 0 && sizeType <= 3 ? sizeType : 0;
    show();
    const auto back = BackCard::getObject();
    back->resetBackCard(BackCard::NAME_PLATE, width(), height());
    const auto words = makeText(QmTFStyle::Proper_TF1, genName);
    words->setFontSize(std::min(words->fontSize(), 0.72 * height()));
    shrinkTo(*words, 0.88 * width());
    centreIn(*words, boxOf(*back));
    removeAll();
    addChild(back);
    addChild(words);
}

double GenNameCard::width() const { return UiBaseConfig::getIconWidth(sizeType_); }

} // namespace game
