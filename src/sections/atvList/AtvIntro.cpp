#include "sections/atvList/AtvIntro.h"

#include "component/Placing.h"
#include "component/UiBaseConfig.h"

namespace game {

using Ui = UiBaseConfig;

AtvIntro::AtvIntro(const std::string& title, const std::string& text, const rt::Rect& box, Scenery::Name scenery)
{
    const double head = Ui::verSpace6(), rim = Ui::leftGap2();
    title_->setText(title);
    centreIn(*title_, {box.x, box.y, box.width, head});
    addChild(title_.ref());

    const rt::Rect card{box.x, box.y + head, box.width, box.height - head};
    const auto words = makeText(QmTFStyle::Atv_Mainbody, text);
    words->setMultiLine(true);
    words->setWidth(card.width - 2 * rim);
    if (words->height() > card.height - 2 * rim) // they would cover the picture
        addChild(makeImage("fk_card0_1", NAME, card));
    else
        addChild(Scenery::card(scenery, card));
    panel_->setScrollBase(card.width - 2 * rim, card.height - 2 * rim);
    panel_->addToItemSpr(words);
    panel_->refreshItemSize(words->width(), words->height());
    panel_->moveTo(card.x + rim, card.y + rim);
    addChild(panel_.ref());
}

void AtvIntro::scrollTo(double share) { panel_->setItemY(-share * panel_->itemHeight()); }

} // namespace game
