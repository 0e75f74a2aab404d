/*
 * Finds the first card in view whose general deserves a hint and keeps a slip of text pinned to
 * it. refreshDJTGuide starts from nothing at each call; follow() then places the slip at once and
 * again on each frame, from the list_ and index_ kept here.
 */
#include "sections/dianjiangtai/DJTGuide.h"

#include "basic/component/general/GenCardCell.h"
#include "basic/component/text/QmTFStyle.h"
#include "basic/language/Say.h"
#include "basic/usrdtsystem/UCityList.h"
#include "basic/usrdtsystem/gcondt/ConBasicPubBase.h"
#include "component/Placing.h"
#include "component/UiBaseConfig.h"
#include "sections/dianjiangtai/DJTMainWindow.h"
#include "utils/events/TouchGuideManager.h"

namespace game {

namespace {

const char* hintFor(const rt::Ref<General>& general)
{
    if (!general || !general->isUsrMaster()) return nullptr;
    // A finished task goes before a possible promotion when a general has both.
    if (general->genTask().isFinished()) return "DJT_guideTask";
    return general->govPst().canGovPstLvUp(true) ? "DJT_guidePost" : nullptr;
}

} // namespace

void DJTGuide::refreshDJTGuide(const rt::Ref<KivScrollMltItemBase>& list)
{
    clear();
    if (UCityList::instance().getUsrCityNum() > ConBasicPubBase::instance().getNewPlayerMaxCityNum()) return;
    // The index is a member because follow() still needs the place where the loop stopped.
    for (index_ = 0; index_ < list->itemDtLen(); ++index_) {
        const auto cell = list->getDtIndexItem(index_);
        const char* hint = cell ? hintFor(GenCardCell::generalOf(*cell)) : nullptr;
        if (!hint) continue;
        list_ = list;
        show();
        build(say(hint), 0.93 * cell->width());
        list->parent()->addChild(rt::Ref<rt::Node2D>(this));
        return follow();
    }
}

void DJTGuide::build(const std::string& words, double width)
{
    const auto text = makeText(QmTFStyle::GenFight_TipTF, words, 2);
    // The origin is the middle of the slip's bottom edge, so moveTo() in follow() sets that point.
    const rt::Rect slip{-width / 2, -text->height(), width, text->height()};
    centreIn(*text, slip);
    addChild(makeImage("djt_missionComTextBack", "DJTGuide", slip));
    addChild(text);
}

void DJTGuide::follow()
{
    constexpr double nameTop = 0.68; // in shares of the card
    const auto cell = list_->getDtIndexItem(index_);
    // In the list's coordinates: itemY -100, a cell at 200 and a height of 150 give -100 + 200 +
    // 102 = 202. The slip hides once its top passes the list's upper edge or its foot the lower
    // one.
    const double y = cell ? list_->itemY() + cell->y() + nameTop * cell->height() : 0;
    const bool isGuided = TouchGuideManager::isFor(DJTMainWindow::NAME);
    setVisible(cell && !isGuided && y + contentBounds().y > 0 && y < list_->height());
    if (cell) moveTo(cell->x() + cell->width() / 2, list_->y() + y);
}

void DJTGuide::disposeEvtFun()
{
    // The frame calls end before list_ is dropped, since follow() uses it unchecked.
    endSubscriptions();
    list_ = nullptr;
    DisplayBase::disposeEvtFun();
}

} // namespace game
