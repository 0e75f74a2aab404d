/*
 * Shows what the recipe takes and gives for the count on the slider, and sends that count when
 * confirmed. Both lists come from the packs that the recipe names, multiplied by count_.
 */
#include "sections/hecheng/WupinHechengMod.h"

#include "basic/usrdtsystem/gcondt/ConRwdListBase.h"

namespace game {

SheetBox::Look WupinHechengMod::draw(Sheet& sheet)
{
    const auto listOf = [this](const char* pack) {
        return timesOver(ConRwdListBase::instance().getPreViewRwdList(keyOf(recipe()[pack])), count_);
    };
    const auto inputs = addProducts(sheet, listOf("inPackId"));
    inputs->setIconLackAlpha(lackAlpha);
    addArrow(sheet);
    const auto products = addProducts(sheet, listOf("outPackId"));
    const auto onSlide = [=, this](int count) {
        // listOf() reads count_ through this, so the new count is stored before the lists are made
        // again. An unchanged one leaves them alone.
        if (std::exchange(count_, count) == count) return;
        inputs->resetItems(listOf("inPackId"), lackAlpha);
        products->resetItems(listOf("outPackId"));
    };
    addSlider(sheet, rules::forge::mostAtOnce(recipe()), count_, rt::handler(this, onSlide));
    return look("hecheng_wupinTitle", "btn_duanzao", true);
}

void WupinHechengMod::confirm()
{
    send(rt::record({{"hechengNum", count_}}));
    close();
}

void WupinHechengMod::disposeFun()
{
    count_ = 1;
    ForgeBench::disposeFun();
}

} // namespace game
