#include "sections/yanwutai/YanWuTaiRankJFList.h"

#include "sections/yanwutai/YanWuTaiRankIndexRewardShow.h"
#include "sections/yanwutai/model/YanWuTaiRanListManager.h"
#include "sections/yanwutai/view/LadderRows.h"

namespace game {

using Store = YanWuTaiRanListManager;

namespace {

void showReward(KivChildItem& cell)
{
    const auto& row = cell.extraUiObj<YanWuTaiJFListItemer>();
    Sections::show(YanWuTaiRankIndexRewardShow::NAME, YanWuTaiRankJFList::NAME,
                   YanWuTaiRankIndexRewardShow::createParam(row.index, row.ranksObj));
}

} // namespace

void YanWuTaiRankJFList::initUiFun()
{
    addGround("textures/other/ywt_wall.atf");
    addList(below(UiBaseConfig::topY1()), UiBaseConfig::px(164));
    rows_ = {};
}

void YanWuTaiRankJFList::initEvtFun()
{
    SidePanel::initEvtFun();
    follow(Store::instance(), rt::handler(this, [this](const std::string& kind) {
               if (kind == Store::JF_LIST) resetCurModule();
           }));
    Store::send("rankJFList");
}

// The store's last list may be that of a ladder, whose rows have no scores.
void YanWuTaiRankJFList::runCurModFun()
{
    if (const rt::Value data = Store::instance().listData; !data.has("ladder")) rows_ = data["list"];
    showRows(rows_, rt::handler(&RankRow::fill<YanWuTaiJFListItemer>), rt::handler(&showReward));
    signIfEmpty();
}

} // namespace game
