#include "sections/yidaizhao/YiDaiZhao.h"

#include "basic/component/window/DownPubWin.h"
#include "basic/language/Say.h"
#include "basic/usrdtsystem/MissCondition.h"
#include "basic/usrdtsystem/UWealth.h"
#include "basic/usrdtsystem/gcondt/ConAtvPubBase.h"
#include "basic/usrdtsystem/gcondt/ConRwdListBase.h"
#include "sections/atvList/AtvIntro.h"
#include "sections/message/MsgBoxV1.h"

namespace game {

namespace {

using rt::Value;
using Ui = UiBaseConfig;
constexpr auto popUp = "popUp";

std::string difficultyOf(const Value& row) { return say(rt::textOf("yidaizhao_missDiffLv", rt::toInt(row["diff"]))); }
std::string labelOf(const Value& row) { return rt::textOf("[", difficultyOf(row), "]", textOrEmpty(row["name"])); }

Value button(int colour, const rt::Key& words, const char* tag) { return QmBtnPm::getSglBtn(colour, say(words), tag); }

// The server gives more than it shows.
void addPreview(AtvPage& page, rt::Rect& column, const Value& row, const Value& realId, const char* titleStyle)
{
    if (!realId.truthy()) return;
    const std::string id = ConAtvPubBase::instance().getPreViewIdFromRealRwdId(
        rules::Edicts::TIERS, rt::toNumber(row["diff"]), realId.text());
    const Value list = ConRwdListBase::instance().getPreViewRwdList(id.empty() ? realId.text() : id);
    if (list.isNothing()) return;
    page.addTitle(column, say("yidaizhao_missGetWin_rwdTitle"), titleStyle);
    page.addRewards(column, list);
}

} // namespace

// --- What others ask

Value YiDaiZhao::createParam(const Value& genId, const rt::Key& missId)
{
    return rt::record({{"genId", genId}, {"missId", missId}});
}

int YiDaiZhao::getHuodongState(const rt::Key&, const rt::Key&) const { return getYdzConditionState() == Edicts::DONE; }

std::string YiDaiZhao::getTimeOpenStr(const rt::Key&, const rt::Key&) const { return say("yidaizhao_barTip"); }

rules::Edicts YiDaiZhao::edicts() { return {MissCondition::standing()}; }

rules::Edicts YiDaiZhao::checkedEdicts() const
{
    if (edicts().holdsUnknown()) reportUnknown();
    return edicts();
}

// Without the table every edict would seem unknown.
void YiDaiZhao::reportUnknown() const
{
    if (edicts().table().size()) send("actType", Edicts::ACT_TYPE_DEL_ERR_MISS_DATA);
}

// --- Life

void YiDaiZhao::initEvtFun()
{
    QuestWin::initEvtFun();
    watch(UAtvList::instance(), rt::handler(this, &YiDaiZhao::onData));
}

void YiDaiZhao::runCurModFun()
{
    QuestWin::runCurModFun();
    runningId_ = checkedEdicts().running();
    showView(runningId_ ? STATE_MISS_RUNNING_WINDOW : STATE_START_WINDOW);
}

void YiDaiZhao::stopCurModFun()
{
    hideTakeWin();
    QuestWin::stopCurModFun();
}

void YiDaiZhao::clickCloseBtnEvt(ButtonBase& button)
{
    if (!hideTakeWin()) QuestWin::clickCloseBtnEvt(button);
}

void YiDaiZhao::onData(const DataChange& change)
{
    if (isAboutMe(change)) refreshSoon(rt::handler(this, &YiDaiZhao::followRecord));
}

void YiDaiZhao::followRecord()
{
    runningId_ = checkedEdicts().running();
    if (runningId_) return showView(STATE_MISS_RUNNING_WINDOW);
    showView(atvUserData()["missArr"].isArray() ? STATE_MISS_LIST_WINDOW : STATE_START_WINDOW);
}

// --- Views

void YiDaiZhao::showView(State state)
{
    hideTakeWin();
    pages.close();
    AtvPage& page = showPage<AtvPage>();
    if (state == STATE_START_WINDOW) return buildStart(page);
    state == STATE_MISS_LIST_WINDOW ? buildList(page) : buildRunning(page);
}

void YiDaiZhao::buildStart(AtvPage& page)
{
    setDownBtnVec(QmBtnPm::getAtsBtns(button(QmBtnPm::COLOR_YELLOW, "atv_pub_btn_start", "btnStart")),
                  rt::handler(this, &YiDaiZhao::onButton));
    page.put(rt::make<AtvIntro>(say("yidaizhao_startTitle"), say("yidaizhao_startIntro"), page.bodyFrom(0),
                                Scenery::postRoad));
}

// Gives the room on the card below it.
rt::Rect YiDaiZhao::addHeader(AtvPage& page, const rt::Key& words) const
{
    const rt::Rect header{0, Ui::standardGap1(), canvasWidth(), Ui::px(96)}, card = page.bodyFrom(header.bottom());
    page.putCard(header, "fk_card4_grid_touying");
    page.putLine(say(words), shrunk(header, Ui::leftGap2()));
    page.putPaintedCard(card, Scenery::river);
    return shrunk(card, Ui::verSpace2());
}

void YiDaiZhao::buildList(AtvPage& page)
{
    setDownBtnVec(QmBtnPm::getAtsBtns(button(QmBtnPm::COLOR_GREEN, "yidaizhao_btn_refresh", "refresh")),
                  rt::handler(this, &YiDaiZhao::onButton));
    const Value offered = atvUserData()["missArr"], table = edicts().table();
    rt::Rect column = page.beginScroll(addHeader(page, "yidaizhao_missListSltIntro"));
    page.addText(column, say(offered.size() ? "yidaizhao_missListIntro" : "yidaizhao_missListLen0Prompt"),
                 AtvPage::brown);
    bool hasUnknown = false;
    for (const Value id : offered.items()) {
        hasUnknown |= !table[id].isRecord();
        if (!table[id].isRecord()) continue;
        const auto open = [this, key = rules::keyOf(id)] { showTakeWin(key); };
        page.putButton(QmButtonStyle::VeryBigBtn_V2, rt::textOf(NAME, "_offer", offered.indexOf(id)),
                       labelOf(table[id]), AtvPage::cut(column, Ui::EspBigButton_H() + Ui::verSpace1()),
                       rt::handler(this, open))
            ->setType(3);
    }
    page.endScroll(column.y);
    if (hasUnknown) reportUnknown();
}

void YiDaiZhao::buildRunning(AtvPage& page)
{
    setDownBtnVec(QmBtnPm::getAtsBtns(button(QmBtnPm::COLOR_GREEN, "yidaizhao_btn_abort", "abort"),
                                      button(QmBtnPm::COLOR_RED, "yidaizhao_btn_complete", "complete")),
                  rt::handler(this, &YiDaiZhao::onButton));
    const Value row = edicts().table()[runningId_];
    rt::Rect column = page.beginScroll(addHeader(page, "yidaizhao_missRunningIntro"));
    page.addText(column, textOrEmpty(row["intro"]));
    page.addText(column, say("yidaizhao_missRunningCurMiss") + "：", AtvPage::wine);
    page.putButton(QmButtonStyle::VeryBigBtn_V2, "yidaizhao_running", labelOf(row),
                   AtvPage::cut(column, Ui::EspBigButton_H() + Ui::verSpace1()), {})
        ->setType(3);
    page.addText(column, say("yidaizhao_missRunningMissDetail") + "：", AtvPage::wine);
    page.addText(column, textOrEmpty(row["detail"]));
    addPreview(page, column, row, atvUserData()["missRd"][runningId_]["rwdId"], SplitStyle::TITLE2_STYLE);
    page.endScroll(column.y);
}

void YiDaiZhao::showTakeWin(const rt::Key& id)
{
    if (offeredId_) return;
    offeredId_ = id;
    const Value row = edicts().table()[id];
    const auto content = keep(rt::make<AtvPage>(), popUp);
    rt::Rect column{DownPubWin::normalStartX(), 0, DownPubWin::normalContainWidth(), 0};
    content->putLine(textOrEmpty(row["name"]), AtvPage::cut(column, Ui::verSpace5()), {.style = QmTFStyle::Name_TF});
    content->addTitle(column, say("yidaizhao_missGetWin_baseInfoTitle"), SplitStyle::TITLE1_STYLE);
    content->addText(column, textOrEmpty(row["intro"]), 0, QmTFStyle::Proper_TF2);
    content->addText(column, say("yidaizhao_missDiff") + "：" + difficultyOf(row), 3, QmTFStyle::Proper_TF2);
    addPreview(*content, column, row, edicts().offeredReward(id), SplitStyle::TITLE1_STYLE);

    const auto holder = keep(rt::make<rt::Sprite>(), popUp); // the frame takes its parent for as wide as the stage
    holder->setX((modStageW() - Ui::stageW()) / 2);
    topSprite()->addChild(holder);
    const auto frame = keep(DownPubWin::borrow(), popUp);
    frame->open(*holder, {.title = say("yidaizhao_missGetWin_Title"),
                          .close = rt::handler(this, [this] { hideTakeWin(); }),
                          .content = content,
                          .buttons = QmBtnPm::getAtsBtns(button(QmBtnPm::COLOR_GREEN, "btn_cancel", "cancel"),
                                                         button(QmBtnPm::COLOR_RED, "btn_sure", "sure")),
                          .click = rt::handler(this, &YiDaiZhao::onButton)});
    frame->setTitleXType(1);
}

// False when there was none.
bool YiDaiZhao::hideTakeWin()
{
    giveBackAll(popUp);
    return bool(std::exchange(offeredId_, {}));
}

// --- What he does

void YiDaiZhao::onButton(ButtonBase& button)
{
    const Value tag = button.label();
    if (tag == "btnStart") start();
    if (tag == "refresh") askToRefresh();
    if (tag == "abort") askToCancel();
    if (tag == "complete") act(Edicts::ACT_TYPE_GET_MISS_RWD, runningId_);
    if (tag == "sure") act(Edicts::ACT_TYPE_GET_MISS, offeredId_);
    if (tag == "cancel") hideTakeWin();
}

void YiDaiZhao::start()
{
    if (edicts().running() || atvUserData()["missArr"].isArray()) return followRecord();
    refreshList();
}

void YiDaiZhao::askToRefresh()
{
    if (!edicts().refreshCosts()) return refreshList();
    MsgBoxV1::ask(asideName(), {.text = say("yidaizhao_missRfMsg"),
                                .cost = MsgPm::getIndexCost(edicts().refreshCostId()),
                                .confirm = {rt::handler(this, &YiDaiZhao::refreshList)}});
}

void YiDaiZhao::refreshList() const
{
    const bool isFree = !edicts().refreshCosts();
    if (!isFree && !UWealth::instance().tryRemoveIndexCostToUsrWealth(edicts().refreshCostId())) return;
    paramObj.set("actType", int(Edicts::ACT_TYPE_REFRESH_MISSLIST));
    DoAtvAction::dispatchCommand(NAME, paramObj, missId(), isFree ? rt::array() : Value());
}

void YiDaiZhao::askToCancel()
{
    const auto cancel = [this, id = runningId_] { act(Edicts::ACT_TYPE_CANCEL_MISS, id); };
    MsgBoxV1::ask(asideName(),
                  {.text = say("yidaizhao_sureToCancelMissOrNot"), .confirm = {rt::handler(this, cancel)}});
}

void YiDaiZhao::act(Edicts::Action action, const rt::Key& id)
{
    const auto obstacle = edicts().obstacleTo(action, id);
    if (!obstacle) return send("actType", action, rt::record({{"missId", id}}));
    if (*obstacle == Edicts::NO_LIST) return;
    MsgBoxV1::showMsg(asideName(), say(*obstacle) + (*obstacle == Edicts::UNKNOWN ? id.text() : ""));
}

} // namespace game
