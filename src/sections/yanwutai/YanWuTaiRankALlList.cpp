#include "sections/yanwutai/YanWuTaiRankALlList.h"

#include "basic/component/otherclass/AniMovie.h"
#include "sections/message/Sheet.h"
#include "sections/yanwutai/YanWuTaiRankJFList.h"
#include "sections/yanwutai/YanWuTaiRankListBox.h"
#include "sections/yanwutai/YanWuTaiRankSecondList.h"
#include "sections/yanwutai/model/YanWuTaiRanListManager.h"
#include "sections/yanwutai/view/LadderRows.h"

namespace game {

using Store = YanWuTaiRanListManager;
using Ui = UiBaseConfig;

void YanWuTaiRankALlList::initFun() { YwtModelListManager::instance().setup(); }

void YanWuTaiRankALlList::initUiFun()
{
    addGround("textures/other/ywt_wall.atf");
    const auto flag = keep(QmImage::borrow("flag_back", NAME)), title = keep(QmImage::borrow("yw_jf", NAME)),
               prize = keep(QmImage::borrow("yw_lj", NAME));
    const double overlap = prize->width() / 5;
    flag->moveTo((modStageW() - flag->width() - prize->width() + overlap) / 2, Ui::topY1());
    centreIn(*title, boxOf(*flag));
    putRightOf(*prize, *flag, -overlap);
    const auto mark = keep(AniMovie::borrow());
    mark->resetAniMovie("genhead_fengguan");
    mark->moveTo(prize->x() + prize->width() - mark->realWidth(), prize->y());
    mark_ = rt::Ref<rt::Node2D>(mark);
    for (const auto& part : std::initializer_list<rt::Ref<rt::Node2D>>{flag, title, prize, mark})
        bottomSprite()->addChild(part);

    onTap(*flag, NAME, "ywtAllList_back", [] {
        if (Store::isOpen()) Sections::show(YanWuTaiRankJFList::NAME, NAME, YanWuTaiRankJFList::createParam());
    });
    onTap(*prize, NAME, "ywtAllList_reward", [] {
        if (Store::isOpen()) Store::send("rankReward");
    });
    addList(below(boxOf(*flag).bottom()), RankRow::usualHeight());
}

void YanWuTaiRankALlList::initEvtFun()
{
    SidePanel::initEvtFun();
    follow(Store::instance(), rt::handler(this, [this](const std::string& kind) {
               if (kind == Store::ALL_LIST) refreshView();
           }));
    Store::netForRanAllList();
}

void YanWuTaiRankALlList::refreshView()
{
    showRows(MainCategoryModel::TypeCfgArr(), rt::handler(&RankRow::fill<YwtAllRankListBaseItemer>),
             rt::handler(this, &YanWuTaiRankALlList::onRow));
    mark_.lock()->setVisible(Store::isRewardWaiting());
}

void YanWuTaiRankALlList::onRow(KivChildItem& cell)
{
    if (!Store::isOpen()) return;
    const std::string cityId = rules::textOrEmpty(sectionSwitch()["cityId"]);
    if (const int type = rt::toInt(cell.itemDt()["type"]); type != MainCategoryModel::MULTI)
        Sections::show(YanWuTaiRankSecondList::NAME, NAME, CategoryList::createParam(cityId, type));
    else
        Sections::show(YanWuTaiRankListBox::NAME, NAME,
                       YanWuTaiRankListBox::createParam(cityId, {rules::Ladder::MULTI}));
}

} // namespace game
