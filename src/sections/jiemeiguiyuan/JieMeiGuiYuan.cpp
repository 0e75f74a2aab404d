#include "sections/jiemeiguiyuan/JieMeiGuiYuan.h"

#include "basic/language/Say.h"
#include "basic/usrdtsystem/MainBlock.h"
#include "basic/usrdtsystem/MissCondition.h"
#include "basic/usrdtsystem/gcondt/ConGenBase.h"
#include "basic/usrdtsystem/mission/Mission.h"
#include "sections/jiemeiguiyuan/HaoganBox.h"
#include "sections/jiemeiguiyuan/LingquItem.h"
#include "sections/message/MsgBox.h"
#include "utils/Channel.h"

namespace game {

namespace {

using rt::Value;
using rules::Sisters;
using Ui = UiBaseConfig;
using enum Sisters::Sister;

constexpr auto claimItems = "claimItems";

// By sister. What one says who has come alone; together they have other words.
constexpr struct
{
    const char *label, *affection, *alone;
} items[]{{"daqiaoBtn", "huodong_haogandudq", "daqiao_say0"}, {"xiaoqiaoBtn", "huodong_haoganduxq", "xiaoqiao_say0"}};

std::string subChannel() { return rt::toText(Channel::sourceObj()["subqudao"].orFalsy("")); }

} // namespace

Sisters JieMeiGuiYuan::sisters() { return {MissCondition::standing(), subChannel()}; }

int JieMeiGuiYuan::getHuodongState(const rt::Key&, const rt::Key&) const
{
    const Sisters both = sisters();
    for (const Value task : both.tasks().items())
        if (both.isReady(task)) return 1;
    const auto waits = [&](Sisters::Sister sister) {
        return !both.isClaimed(sister) && both.affectionOf(sister) >= Sisters::WON;
    };
    return waits(ELDER) || waits(YOUNGER);
}

// --- Life

void JieMeiGuiYuan::initEvtFun()
{
    QuestWin::initEvtFun();
    watchUserData(rt::handler(this, &JieMeiGuiYuan::onData));
}

void JieMeiGuiYuan::runCurModFun()
{
    QuestWin::runCurModFun();
    refresh();
    pages.get<HaoganBox>()->setVisible(true);
    showFigure();
}

void JieMeiGuiYuan::onData(const DataChange& change)
{
    if (changesMainBlock(change)) refreshSoon(rt::handler(this, &JieMeiGuiYuan::refresh));
}

// --- What it shows

void JieMeiGuiYuan::refresh()
{
    setBotBkType(2);
    giveBackAll(claimItems);
    const double top = addClaimItem(YOUNGER, addClaimItem(ELDER, stY() + Ui::standardGap1()));
    const rt::Rect box{Ui::leftGap2(), top, modStageW() - 2 * Ui::leftGap2(), Ui::stageH() - top - Ui::standardGap2()};
    pages.show<HaoganBox>(*bottomSprite(), box, rt::handler(this, &JieMeiGuiYuan::onBox)).refresh();
}

// Gives its lower edge.
double JieMeiGuiYuan::addClaimItem(Sisters::Sister sister, double top)
{
    const Sisters both = sisters();
    const int affection = both.affectionOf(sister);
    const char* said = both.isClaimed(ELDER) && both.isClaimed(YOUNGER) ? "daqiao_say1" : items[sister].alone;
    const auto item = keep(LingquItem::borrow(), claimItems);
    item->label = items[sister].label;
    item->callBackFun = rt::handler(this, [this, sister](LingquItem&) { claim(sisters().missionOf(sister)); });
    item->resetJindu(affection, sayNum(items[sister].affection, affection), both.isClaimed(sister) ? say(said) : "");
    item->moveTo((modStageW() - item->width()) / 2, top);
    bottomSprite()->addChild(item);
    return top + item->height();
}

// Where one of them is still to be won, she stands there.
void JieMeiGuiYuan::showFigure()
{
    if (!config()["animationId"].truthy()) return;
    const auto isHis = [](Sisters::Sister sister) {
        return UAtvList::instance().isLingquGen(sisters().generalOf(sister));
    };
    if (isHis(ELDER) == isHis(YOUNGER)) return setAnimationId(config()["animationId"].text());
    setAnimationId(ConGenBase::instance().getGenIconId(sisters().generalOf(isHis(ELDER) ? YOUNGER : ELDER)));
}

// --- What he does

void JieMeiGuiYuan::onBox()
{
    HaoganBox& boxes = *pages.get<HaoganBox>();
    const Value task = getMisisonTaskList()[boxes.baoxiangIndex()];
    if (sisters().isReady(task)) return claim(task["taskId"].text());
    if (sisters().isDone(task)) return;
    boxes.setVisible(false);
    const rt::Key reward = Mission::ofId(task["taskId"].text())->rewardId();
    MsgBox::ask(NAME, {.text = boxes.getNowDes() + "\n\n" + say("jm_lingjiangDes"),
                       .title = say("jm_lingjiang"),
                       .reward = MsgPm::getIndexRwd(reward, say("jm_lingjiang")),
                       .confirm = {rt::handler(this, &JieMeiGuiYuan::openRecharge), say("vip_chongzhi1")}});
    setCloseBtnVisible(false);
}

// The window has been run again by now, and shows its boxes.
void JieMeiGuiYuan::openRecharge() { Sections::show("PayList", asideName(), rt::record()); }

void JieMeiGuiYuan::claim(const rt::Key& taskId) const
{
    const Value request =
        rt::record({{"type", 0}, {"atvId", NAME}, {"doType", 0}, {"taskId", taskId}, {"signTaskId", taskId}});
    if (!subChannel().empty()) request.set("subqudao", subChannel());
    send(request);
}

} // namespace game
