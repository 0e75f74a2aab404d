#include "sections/tgzgsjjt/TaiGongZhiGanShuiJinJianTan.h"

#include "basic/language/Say.h"
#include "basic/net/command/EventCommands.h"
#include "basic/net/logic/PushNotices.h"
#include "basic/usrdtsystem/GTimer.h"
#include "basic/usrdtsystem/MainBlock.h"
#include "basic/usrdtsystem/UAtvList.h"
#include "basic/usrdtsystem/gcondt/ConAtvImgCoordBase.h"
#include "basic/usrdtsystem/gcondt/ConGenBase.h"
#include "component/text/KivCDText.h"
#include "sections/atvList/AtvIntro.h"
#include "sections/message/MsgBox.h"

namespace game {

namespace {

namespace twins = rules::twins;
using Ui = UiBaseConfig;
using rt::Value;

constexpr int columns = 3, lines = twins::rows / columns;
constexpr auto page = "page";

} // namespace

const twins::Shop& TaiGongZhiGanShuiJinJianTan::shop() const
{
    if (const auto* hosted = twins::shopOfHost(sectionSwitch()["genId"].text())) return *hosted;
    return sectionSwitch()["type"] == TAIGONGZHIGAN ? twins::boxes : twins::pieces;
}

Value TaiGongZhiGanShuiJinJianTan::record() const
{
    return UAtvList::instance().getUsrAtvValueByKey(NAME, shop().type);
}

Value TaiGongZhiGanShuiJinJianTan::getAtvImgConfig() const
{
    return ConAtvImgCoordBase::instance().getAtvImgConfig(shop().type);
}

std::string TaiGongZhiGanShuiJinJianTan::getTimeOpenStr(const rt::Key&, const rt::Key&) const
{
    const GTimer& clock = GTimer::instance();
    const std::string left =
        KivCDText::format("hh:mm", clock.getCustTimeStamp(GTimer::TSTYPE_DAY_END) - clock.getTimeStamp());
    return say("tgzgywtTimeTxt", rt::record({{"hour", left.substr(0, 2)}, {"minute", left.substr(3)}}));
}

// --- Life

void TaiGongZhiGanShuiJinJianTan::disposeUiFun()
{
    opened_.clear();
    rows_.clear();
    AtvModWinBase::disposeUiFun();
}

void TaiGongZhiGanShuiJinJianTan::initEvtFun()
{
    AtvModWinBase::initEvtFun();
    listen(Logic105Editor::ATV_LIST_DISPATCH_EVT, rt::handler(this, &Self::onAnswer));
    refreshOn(UAtvList::instance(), rt::handler(this, &Self::refreshGoods));
    watchUserData(rt::handler(this, [this](const DataChange& change) { // midnight, too, changes something
        if (changesMainBlock(change)) refreshSoon(rt::handler(this, &Self::openForToday));
    }));
}

void TaiGongZhiGanShuiJinJianTan::runCurModFun()
{
    AtvModWinBase::runCurModFun();
    openForToday();
    refreshGoods();
}

// The back key only hides the window, so the other shop, or another day, may find it standing.
void TaiGongZhiGanShuiJinJianTan::openForToday()
{
    const std::string today = rt::textOf(shop().type, GTimer::instance().getCustTimeStamp(GTimer::TSTYPE_DAY_START));
    if (std::exchange(opened_, today) != today || !record().isRecord()) open();
}

void TaiGongZhiGanShuiJinJianTan::open()
{
    if (const Value back = getAtvConfig()["backUrl"]; back.truthy()) setTopBkTexture(back.text());
    if (sellsBoxes())
        send(twins::HOST);
    else
        setAnimationId(ConGenBase::instance().getGenIconId(textOrEmpty(sectionSwitch()["genId"])));
    send(twins::STATE);
    showRules();
}

// The time is that of the goods which he sees: tomorrow there are others.
void TaiGongZhiGanShuiJinJianTan::send(twins::Act act, const Value& index, const Value& time) const
{
    DoAtvAction::dispatchCommand(
        NAME, rt::record({{"atvId", NAME}, {"type", shop().type}, {"act", int(act)}, {"index", index}, {"time", time}}),
        textOrEmpty(sectionSwitch()["missId"]));
}

// The other shop has no such host, and may have been opened meanwhile.
void TaiGongZhiGanShuiJinJianTan::onAnswer(const rt::Key&, const Value& answer)
{
    if (answer["atvId"] == NAME && answer["data"]["act"] == int(twins::HOST) && sellsBoxes())
        setAnimationId(textOrEmpty(answer["data"]["data"]["id"]));
}

// --- The two pages

void TaiGongZhiGanShuiJinJianTan::showRules()
{
    rows_.clear();
    giveBackAll(page);
    setDownBtnVec(QmBtnPm::getAtsBtns(QmBtnPm::getSglBtn(QmBtnPm::COLOR_YELLOW, say("tgzgsjjt_btn_start"), "beginBtn")),
                  rt::handler(this, &Self::showGoods));
    const std::string rules = say(sellsBoxes() ? "tgzgsjjt_tgzgsynopsis" : "tgzgsjjt_sjjtsynopsis");
    const rt::Rect box{stX(), stY(), canvasWidth(), btnTopY() - Ui::verSpace2() - stY()};
    bottomSprite()->addChild(keep(rt::make<AtvIntro>(say("tgzgsjjt_tgzgtitle"), rules, box), page));
}

void TaiGongZhiGanShuiJinJianTan::showGoods()
{
    giveBackAll(page);
    unsetDownBtnVec();
    const rt::Rect card{stX(), stY() + Ui::verSpace2(), canvasWidth(), canvasHeight() - 2 * Ui::verSpace2()};
    bottomSprite()->addChild(keep(Scenery::card(Scenery::river, card), page));
    for (int index = 0; index < twins::rows; ++index) {
        const auto& row =
            rows_.emplace_back(keep(rt::make<TSRewardBaseItem>(index, rt::handler(this, &Self::onBuy)), page));
        const double across = (canvasWidth() - columns * row->width()) / (columns + 1);
        const double down = (canvasHeight() - lines * row->height()) / (lines + 1);
        row->moveTo(stX() + across + index % columns * (row->width() + across),
                    stY() + down + index / columns * (row->height() + down));
        bottomSprite()->addChild(row);
    }
    refreshGoods();
}

void TaiGongZhiGanShuiJinJianTan::refreshGoods()
{
    const Value record = this->record(), costs = getAtvConfig()["costArr"];
    if (!record.isRecord() || !costs.isArray()) return;
    const GTimer& clock = GTimer::instance();
    for (int row = 0; row < std::ssize(rows_); ++row) {
        const int index = sellsBoxes() ? rt::toInt(record["buyIndexArr"][row].orElse(row)) : row;
        const bool isCanSale = !shop().isSoldOut(record, index, clock.calendar(), clock.getTimeStamp());
        TSRewardBaseItem& item = *rows_[std::size_t(row)];
        if (sellsBoxes())
            item.refreshForGood(textOrEmpty(costs[row]), isCanSale, index);
        else
            item.refreshForGid(textOrEmpty(record["rewardList"][row]), textOrEmpty(costs[row]), isCanSale,
                               shop().bought(record, row));
    }
}

void TaiGongZhiGanShuiJinJianTan::onBuy(ButtonBase& button)
{
    const int row = rt::toInt(button.label());
    const TSRewardBaseItem& item = *rows_.at(std::size_t(row));
    const int index = sellsBoxes() ? item.goodIndex : row;
    const Value filling =
        rt::record({{"castNum", item.price()}, {"curNum", item.curSaleNum}, {"maxNum", shop().limit}});
    const Value time = record()["time"];
    MsgBox::ask(NAME, {.text = say(sellsBoxes() ? "tgzgCastSureDes" : "tgzgGouMaiSuiPian", filling),
                       .confirm = {rt::handler(this, [=, this] { send(twins::BUY, index, time); })}});
}

} // namespace game
