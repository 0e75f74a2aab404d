/*
 * Keeps the ticked generals in the order of their ticks and shows that choice on the cards. A tap
 * changes a copy of the choice, which then replaces the old one, refreshes the items and is
 * reported to the listener. Setting the choice from outside refreshes too, but reports nothing.
 */
#include "basic/component/general/GenCardOptList.h"

#include "basic/GameShell.h"
#include "basic/language/Say.h"
#include "component/UiBaseConfig.h"

namespace game {

void GenCardOptList::init(double width, double top, double bottomReserve, const rt::Handler<void()>& changed)
{
    changed_ = changed;
    setLayout(GenCardCell::layout(width, UiBaseConfig::stageH() - top - bottomReserve));
    setY(top);
}

void GenCardOptList::resetData(const Generals& generals)
{
    selected_.clear();
    resetItemDtAndDyExtCallFun(GenCardCell::itemsOf(generals));
}

void GenCardOptList::setSelectedArr(Generals selected)
{
    selected_ = std::move(selected);
    for (int index = 0; index < itemDtLen(); ++index)
        doDtIndexItemRefresh(index);
}

void GenCardOptList::refreshChildListUi(KivChildItem& cell)
{
    const auto found = std::ranges::find(selected_, GenCardCell::generalOf(cell));
    const int style = found == selected_.end() ? -1 : showNum ? GenCard::STYLE_NUMBERED : GenCard::STYLE_TICKED;
    // The number is the place in the choice counted from 1, so unticking the first general turns 2
    // into 1.
    GenCardCell::fill(cell).setGenCardStyle(style, int(found - selected_.begin()) + 1);
}

void GenCardOptList::touchOnChildListUi(const rt::Key& key, const rt::Key& type, int, int, KivChildItem& cell)
{
    if (!GenCardCell::isTap(key, type)) return;
    const auto general = GenCardCell::generalOf(cell);
    Generals selected = selected_;
    // Erasing a ticked general succeeds and skips the limit. With a limit of 1 the old choice is
    // cleared first, so the check sees 0 and passes.
    if (!std::erase(selected, general)) {
        if (limitNum == 1) selected.clear();
        if (std::ssize(selected) >= limitNum)
            return GameShell::addFlyMsg(say("genSlt_maxGenNumLmt", rt::record({{"numLmt", limitNum}})), NAME);
        selected.push_back(general);
    }
    setSelectedArr(std::move(selected));
    rt::Handler{changed_}();
}

} // namespace game
