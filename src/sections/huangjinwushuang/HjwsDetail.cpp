#include "sections/huangjinwushuang/HjwsDetail.h"

#include "basic/component/opt/TabTFOptions.h"
#include "basic/fight/Fight.h"
#include "basic/language/Say.h"
#include "basic/usrdtsystem/UGenList.h"
#include "basic/usrdtsystem/gcondt/ConRwdListBase.h"
#include "basic/usrdtsystem/general/Troops.h"
#include "sections/atvList/PlayerRow.h"
#include "sections/general/slt/GeneralSltWindow.h"
#include "sections/message/FlyBox.h"
#include "sections/message/MsgBox.h"
#include "world/game/LevelStart.h"

namespace game {

namespace {

using rt::Value;
using Ui = UiBaseConfig;

constexpr int patience = 5; // seconds without an answer after which he may start again

Value previewOf(const Value& rwdId) { return ConRwdListBase::instance().getPreViewRwdList(rwdId.text()); }

} // namespace

// --- The tabs

void HjwsDetail::compose()
{
    const auto tabs = put(TabTFOptions::borrow());
    tabs->setTabSltChgCallBack(rt::handler(this, &HjwsDetail::onTab));
    tabs->resetTabItems({say("hjws_detail_op0"), say("hjws_detail_op1")}, sltIndex, "HjwsDetail");
    tabs->moveTo((room().width - tabs->width()) / 2, Ui::verSpace0());
    refreshPage();
    tabs->resetTabEvent(this, 0, tabs->height(), room().width, room().height - tabs->height());
}

void HjwsDetail::onTab(int index)
{
    window_.setDetailSlt(sltIndex = index);
    refreshPage();
}

void HjwsDetail::refreshPage()
{
    const double top = TabTFOptions::optionsHeight() + Ui::standardGap1();
    const rt::Rect box{0, top, room().width, room().height - top};
    if (sltIndex) return pages_.show<HjwsRank>(*this, box, window_).refresh();
    window_.unSetNull();
    if (window_.horde().isPrizeTime()) return pages_.show<HjwsPrize>(*this, box, window_).refresh();
    pages_.show<HjwsFight>(*this, box, window_).refresh();
}

void HjwsDetail::setCanRank()
{
    if (auto* rank = pages_.get<HjwsRank>()) rank->canRank = true;
}

void HjwsDetail::onAnswer(const Value& data)
{
    if (auto* rank = pages_.get<HjwsRank>(); rank && data["rank"].isArray()) rank->setList(data);
    if (auto* fight = pages_.get<HjwsFight>(); fight && data["url"].isText()) fight->enter(data);
}

void HjwsDetail::close()
{
    pages_.close();
    AtvPage::close();
}

// --- The fight

void HjwsFight::compose()
{
    const rules::Horde horde = window_.horde();
    const Value level = horde.level();
    const rt::Rect body = bodyFrom(0);
    const double high = std::min(body.height - Ui::px(160), Ui::px(300));
    const rt::Rect picture{0, 0, std::min(high * 4 / 3, body.width * 0.52), high};
    putCard(picture, rt::textOf("hjws_level_", level["url"]));

    const double left = picture.right() + Ui::leftGap3();
    rt::Rect column{left, 0, body.width - left, high};
    putLine(textOrEmpty(level["name"]), cut(column, high / 4), {Writing::left, wine, QmTFStyle::Atv_Title});
    const auto addCount = [&](const rt::Key& words, const Value& count) {
        putLine(sayNum(words, count), cut(column, high * 3 / 16), {Writing::left});
    };
    addCount("hjws_fight_times", rt::textOf(horde.fightsLeft(), "/", horde.maxFightTimes()));
    addCount("hjws_fight_best", horde.oneMaxKill());
    if (!horde.isOnHorse()) addCount("hjws_fight_week", horde.totleMouthNum());
    addCount("hjws_fight_total", horde.totleAllKill());

    drawNextPrize(bodyFrom(high + Ui::verSpace1()));
    putButton(QmButtonStyle::BtnB_V2, "HjwsFight_start", say("hjws_fight_start"), foot(),
              rt::handler(this, &HjwsFight::pick))
        ->setClickEnabled(!heroKey_ || isLate());
}

void HjwsFight::drawNextPrize(const rt::Rect& box)
{
    const rules::Horde horde = window_.horde();
    const Value prizes = horde.settings()["prizes"], next = prizes[horde.prizesReached(horde.totleMouthNum())];
    putCard(box);
    const double rim = Ui::leftGap2(), split = box.width * 0.42;
    const double line = Ui::verSpace4(), top = box.y + box.height / 2 - line;
    putLine(say(next.isRecord() ? "hjws_fight_next" : "hjws_fight_top"), {rim, top, split - rim, line},
            {Writing::left, wine});
    if (next.isRecord())
        putLine(sayNum("hjws_fight_lacking", rt::toInt64(next["killNum"]) - horde.totleMouthNum()),
                {rim, top + line, split - rim, line}, {Writing::left});
    putRewards(previewOf(next.orElse(prizes[prizes.size() - 1])["rwdId"]),
               {split, box.y, box.width - split - rim, box.height});
}

void HjwsFight::pick()
{
    const rules::Horde horde = window_.horde();
    if (horde.fightsLeft() <= 0) return FlyBox::addFlyMsg(say("hjws_fight_noTimes"), NAME);
    auto term = GenSltTerm::getPveUsrKingdom();
    term.sortType = GenSltTerm::SORT_TYPE_POWER;
    auto generals = UGenList::instance().getGenVecMatchTerm(NAME, term);
    if (const Value riders = horde.settings()["fixedGen"]; riders.isArray())
        std::erase_if(generals, [&](const auto& general) { return riders.indexOf(general->id()) < 0; });
    Sections::actSection(GeneralSltWindow::NAME,
                         GeneralSltWindow::createParam({.genVec = std::move(generals),
                                                        .upTxt = window_.getTopTip(),
                                                        .downTxt = say("hjws_fight_sltDown"),
                                                        .confirmClickFun = rt::handler(this, &HjwsFight::onPicked),
                                                        .cancelClickFun = rt::handler(&GeneralSltWindow::close)}),
                         NAME);
}

void HjwsFight::onPicked()
{
    const Generals& chosen = GeneralSltWindow::instance().selectVec();
    if (chosen.empty()) return FlyBox::addFlyMsg(say("hjws_fight_sltNone"), NAME);
    if (!isBeaten(*chosen.front())) return send();
    MsgBox::showConfirmMsg(NAME, say("hjws_fight_sltBeaten", rt::record({{"name", chosen.front()->name()}})),
                           {rt::handler(this, &HjwsFight::send)});
}

void HjwsFight::send()
{
    const Generals& chosen = GeneralSltWindow::instance().selectVec();
    if (chosen.empty()) return;
    heroKey_ = chosen.front()->genKey();
    secondsWaited_ = 0;
    eachSecond(rt::handler(this, &HjwsFight::wait));
    window_.startFight();
    GeneralSltWindow::close();
}

void HjwsFight::wait()
{
    if (!heroKey_ || isLate()) return;
    ++secondsWaited_;
    if (!isLate()) return;
    if (!hasLeft()) FlyBox::addUnheardMsg(say("map_fight_unheard"), NAME);
    refresh();
}

bool HjwsFight::isLate() const { return secondsWaited_ > patience; }
bool HjwsFight::hasLeft() const { return Sections::nearActSection().get() != &window_; }

// A late answer fetches nobody from what he has turned to. His next start begins the same fight.
void HjwsFight::enter(const Value& level)
{
    if (isLate() && hasLeft()) return;
    const auto hero = heroKey_ ? UGenList::instance().getMyGeneral(NAME, std::exchange(heroKey_, {})) : nullptr;
    if (!hero) return;
    const auto [other, master] = world::LevelStart::of(level["url"].text(), hero);
    other.set("everIn", level["everIn"]);
    Fight::startArpg(other, master, window_.name().text());
}

// --- The prize

void HjwsPrize::compose()
{
    const rules::Horde horde = window_.horde();
    const rt::Rect card = horde.isMouthPrize() ? bodyFrom(0) : restFrom(0);
    putCard(card);
    rt::Rect column = shrunk(card, Ui::verSpace2());
    addTitle(column, say("hjws_prize_title"));
    putLine(sayNum(horde.isOnHorse() ? "hhws_prize_kills" : "hjws_prize_kills", horde.lastMouthKill()),
            cut(column, Ui::verSpace6()), {.variant = wine, .style = QmTFStyle::Atv_Title});
    if (!horde.isMouthPrize())
        return void(putLine(say(horde.isGetPrizeToday() ? "hjws_prize_taken" : "hjws_prize_none"), column));
    putRewards(previewOf(horde.record()["prizeId"]), column);
    putButton(QmButtonStyle::BtnB_V2, "HjwsPrize_take", say("jmgy_rwdGet"), foot(),
              rt::handler(&window_, &WuShuangWin::getPrize));
}

// --- The ranking

void HjwsRank::setList(const Value& answer)
{
    answer_ = answer;
    refresh();
}

void HjwsRank::compose()
{
    if (std::exchange(canRank, false)) window_.getRank();
    if (!answer_.isRecord()) return;
    const Value list = answer_["rank"];
    list.size() ? window_.unSetNull() : window_.setNull(0, y(), room().width, room().height);

    rt::Rect rest = restFrom(0);
    const int place = rt::toInt(answer_["place"]);
    putLine(say(place < 0 ? "hjws_rank_none" : "hjws_rank_own",
                rt::record({{"place", place + 1}, {"num", answer_["killNum"]}})),
            cut(rest, Ui::px(48)), {.variant = wine});
    rt::Rect column = beginScroll(rest);
    for (int i = 0; i < list.size(); ++i) {
        const rt::Rect line = putPlayerRow(*this, cut(column, Ui::px(95)), i, list[i]["uid"].text());
        putLine(sayNum("hjws_rank_kills", list[i]["killNum"]), line, {Writing::left, brown});
        cut(column, Ui::verSpace0());
    }
    endScroll(column.y);
}

} // namespace game
