#include "sections/taipingyaoshu/TpysDetail.h"

#include "basic/language/Say.h"
#include "basic/usrdtsystem/UGenList.h"
#include "basic/usrdtsystem/rules/Generals.h"
#include "sections/general/slt/GeneralSltWindow.h"
#include "sections/jiemeiguiyuan/LingquItem.h"
#include "sections/message/FlyBox.h"
#include "sections/message/MsgBox.h"
#include "sections/taipingyaoshu/HeadIteam.h"
#include "sections/taipingyaoshu/TaiPingYaoShu.h"

namespace game {

namespace {

using rt::Value;
using rules::DemonPower;
using Ui = UiBaseConfig;

DemonPower power() { return TaiPingYaoShu::power(); }
TaiPingYaoShu& window() { return TaiPingYaoShu::instance(); }
void fly(const std::string& words) { FlyBox::addFlyMsg(words, TpysDetail::NAME); }

} // namespace

// --- What it shows

void TpysDetail::compose()
{
    const double top = drawClaimBar(), rim = Ui::leftGap2(), high = Ui::px(84);
    const rt::Rect bar{rim, room().height - Ui::standardGap1() - high, room().width - 2 * rim, high};
    drawSlots({rim, top, bar.width, bar.y - Ui::verSpace0() - top});
    drawRefreshBar(bar);
}

// Gives its lower edge.
double TpysDetail::drawClaimBar()
{
    const auto item = put(LingquItem::borrow());
    item->callBackFun = rt::handler(this, [this](LingquItem&) { showPrize(); });
    item->resetJindu(int(power().getYaoLiBi() * 100), sayNum("tpys_detail_lq1", power().getYaoLi()),
                     power().isPrize() ? say("tpys_detail_ylq") : "", LingquItem::ALWAYS);
    item->moveTo((room().width - item->width()) / 2, Ui::verSpace1());
    return item->y() + item->height();
}

void TpysDetail::drawSlots(const rt::Rect& card)
{
    constexpr int columns = 3;
    const DemonPower now = power();
    const Value generals = now.record()["showGenArr"];
    putCard(card);
    const rt::Rect inside = beginScroll(shrunk(card, Ui::verSpace1()));
    double bottom = 0;
    for (int i = 0; i < generals.size(); ++i) {
        const auto slot = put(rt::make<HeadIteam>(i, generals[i].text(), rt::toInt(now.record()["showNumArr"][i]),
                                                  rt::handler(this, &TpysDetail::onSlot)));
        slot->setType(now.isExchanged(i)      ? HeadIteam::EXCHANGED
                      : i > now.getMaxIndex() ? HeadIteam::LOCKED
                                              : HeadIteam::OPEN,
                      now.settings()["yaoLiArr"][i]);
        const double gap = (inside.width - columns * slot->width()) / (columns + 1);
        const double pitch = std::max(slot->height(), inside.height / 2);
        bottom = (i / columns + 1) * pitch;
        slot->moveTo(gap + i % columns * (slot->width() + gap), bottom - (pitch + slot->height()) / 2);
    }
    endScroll(bottom);
}

void TpysDetail::drawRefreshBar(const rt::Rect& bar)
{
    putCard(bar, "huid");
    const rt::Rect place{bar.right() - Ui::px(110), bar.y, Ui::px(110), bar.height};
    const Value counts = rt::record({{"cur", power().refreshTimes()}, {"max", power().settings()["refreshNum"]}});
    putLine(say("tpys_detail_switch", counts), {bar.x, bar.y, place.x - bar.x, bar.height},
            {Writing::right, 0, QmTFStyle::GenName_TF});
    putButton(QmButtonStyle::iconBtnRefreshgang, rt::textOf(NAME, "_refresh"), "", place,
              rt::handler(this, &TpysDetail::onRefresh));
}

// --- Offering a general

void TpysDetail::onSlot(int index)
{
    if (index > power().getMaxIndex()) {
        if (const int lacking = power().getCurIndexCha(index)) fly(sayNum("tpys_yaoLiNext", lacking));
        return;
    }
    if (power().isExchanged(index)) return fly(say("tpys_detail_ydh"));
    pick(DemonPower::forExchange, 0, "tpys_detail_addyl",
         [index](const rt::Key& genKey) { window().duiHuan(index, genKey); });
}

void TpysDetail::onRefresh()
{
    if (!power().canRefreshShowList()) return fly(say("tpys_detail_refresh_o"));
    pick(DemonPower::forRefresh, GenSltTerm::SORT_TYPE_NONE, "tpys_detail_refresh_c",
         [](const rt::Key& genKey) { window().refreshShowList(genKey); });
}

void TpysDetail::pick(DemonPower::Qualities qualities, int sortType, const rt::Key& downText, const Offer& offer)
{
    const auto term = GenSltTerm::getMultiTerm(
        GenSltTerm::getPveUsrKingdom(), GenSltTerm::getQltLmtArea(qualities.least, qualities.most),
        GenSltTerm::getExtSltCallFun(&UGenList::canXianJi), GenSltTerm::getSortTerm(sortType));
    auto generals = UGenList::instance().getGenVecMatchTerm(NAME, term);
    std::erase_if(generals, [](const auto& general) { return general->genObj()["id"] == rules::customKingId; });
    const auto confirm = [offer] {
        if (const Generals& chosen = GeneralSltWindow::instance().selectVec(); !chosen.empty())
            offer(chosen.front()->genKey());
        GeneralSltWindow::close();
    };
    Sections::actSection(GeneralSltWindow::NAME,
                         GeneralSltWindow::createParam({.genVec = std::move(generals),
                                                        .upTxt = say("tpys_detail_chose"),
                                                        .downTxt = say(downText),
                                                        .confirmClickFun = rt::handler(this, confirm),
                                                        .cancelClickFun = rt::handler(&GeneralSltWindow::close)}),
                         NAME);
}

// --- The final reward

void TpysDetail::showPrize()
{
    MsgBox::ask(NAME, {.text = say("tpys_prize_info"),
                       .title = say("tpys_prize_title"),
                       .reward = MsgPm::getIndexRwd(power().settings()["rwdId"].text(), say("tpys_deatil_chanchu")),
                       .confirm = {rt::handler(this, &TpysDetail::takePrize), say("tpys_deatil_but_get")}});
}

void TpysDetail::takePrize()
{
    if (power().getYaoLiBi() < 1) return fly(say("tpys_detail_ylno"));
    if (!power().isPrize()) window().getPrize();
}

} // namespace game
