#include "sections/payatv/PrizeRefresh.h"

#include "basic/component/back/BackGround.h"
#include "basic/component/cost/CostCmpt.h"
#include "basic/component/otherclass/ArrowAni.h"
#include "basic/component/rwd/RwdCmpt.h"
#include "basic/component/window/GoldWindow.h"
#include "basic/usrdtsystem/MainBlock.h"
#include "basic/usrdtsystem/UAtvList.h"
#include "basic/usrdtsystem/gcondt/ConAtvPubBase.h"
#include "basic/usrdtsystem/gcondt/ConRwdListBase.h"
#include "basic/usrdtsystem/rules/PayRanking.h"
#include "component/Taps.h"
#include "sections/pei/RewardWidgets.h"
#include "utils/events/TouchObjects.h"

namespace game {

namespace {

namespace ranking = rules::payRanking;
using Ui = UiBaseConfig;
using rt::Value;

constexpr auto page = "page";

std::string titleOf(const Value& lastPlaces, int tier)
{
    if (lastPlaces[tier].isNothing()) return say("payAtv_refresh_title");
    const auto [first, last] = PrizeRefresh::placesOf(lastPlaces, tier);
    return first == last ? say("payAtv_refresh_title_dan", rt::record({{"num", last}}))
                         : say("payAtv_refresh_title_duo", rt::record({{"num0", first}, {"num1", last}}));
}

} // namespace

struct PrizeRefresh::Param final : rt::Object
{
    const rt::ClassInfo& info() const override { return classInfo(); }
    int index = 0;
    rt::Key miss;
    CallBack callBack;
};

Value PrizeRefresh::createParam(int index, const rt::Key& miss, const CallBack& callBack)
{
    const auto param = rt::make<Param>();
    param->index = index;
    param->miss = miss;
    param->callBack = callBack;
    return param;
}

std::pair<int, int> PrizeRefresh::placesOf(const Value& lastPlaces, int tier)
{
    const int last = rt::toInt(lastPlaces[tier]);
    return {tier ? rt::toInt(lastPlaces[tier - 1]) + 1 : last, last};
}

bool PrizeRefresh::isCertain(const Value& rwdId)
{
    const Value possible = ConRwdListBase::instance().getPreViewRwdList(textOrEmpty(rwdId));
    return possible.isArray() && possible.size() < 2;
}

// --- Life

const PrizeRefresh::Param* PrizeRefresh::param() const { return sectionSwitch().as<Param>().get(); }

Value PrizeRefresh::record() const { return param() ? UAtvList::instance().getUsrAtvObj(param()->miss) : Value(); }

void PrizeRefresh::initEvtFun()
{
    ModWinBase::initEvtFun();
    watchUserData(rt::handler(this, &PrizeRefresh::onData));
}

void PrizeRefresh::disposeUiFun()
{
    entry_ = 0;
    ModWinBase::disposeUiFun();
}

void PrizeRefresh::onData(const DataChange& change)
{
    if (changesMainBlock(change)) refresh();
}

// --- The page of one prize

void PrizeRefresh::refresh()
{
    giveBackAll(page);
    const Value prizes = record();
    if (!prizes["prizeId"].size()) return refreshSoon(rt::handler(this, &PrizeRefresh::close));
    entry_ = std::clamp(entry_, 0, prizes["prizeId"].size() - 1);
    const Value config = ConAtvPubBase::instance().getAtvConfig(param()->miss);
    const int tier = ranking::tierOfEntry(config, prizes, entry_);

    const auto sheet = keep(rt::make<rt::Sprite>(), page);
    bottomSprite()->addChild(sheet);
    const auto veil = keep(BackGround::borrow(), page);
    veil->resetBackGround(5);
    sheet->addChild(veil);
    onTap(*veil, NAME, "mask", [this] { close(); });
    const auto frame = rt::make<GoldWindow>(Ui::bottomBarWid() - 4 * Ui::verSpace1(), Ui::px(540));
    centreIn(*frame, boxOf(*veil));
    sheet->addChild(frame);
    TouchObjects::add(frame.get(), NAME, "frame", boxOf(*frame));
    const auto band = [&](double top, double height) {
        return rt::Rect{frame->x(), frame->y() + Ui::px(top), frame->width(), Ui::px(height)};
    };

    addLine(*sheet, QmTFStyle::Title_TF3, titleOf(config["prizeIndex"], tier), band(24, 76));
    const rt::Rect corner{band(0, 0).right() - Ui::px(100), band(12, 0).y, Ui::px(90), Ui::px(90)};
    const auto cross = keep(QmImage::borrow("tck_close", NAME), page);
    centreIn(*cross, corner);
    sheet->addChild(cross);
    onTap(*cross, NAME, "close", corner, [this] { close(); });
    addLine(*sheet, QmTFStyle::Pay_tipTF, say("payAtv_refresh_tip"), band(104, 50));

    const auto rewards = keep(RwdCmpt::borrow(), page);
    rewards->resetRwdCmpt(RwdCmpt::LINE, prizes["showPrizeArr"][entry_]);
    centreIn(*rewards, band(160, 190));
    sheet->addChild(rewards);
    addArrows(*sheet, band(160, 190));
    addButtons(*sheet, band(360, 90), tier);
}

void PrizeRefresh::addArrows(rt::Sprite& sheet, const rt::Rect& row)
{
    for (const int step : {-1, 1}) {
        if (record()["prizeId"][entry_ + step].isNothing()) continue;
        const auto arrow = keep(ArrowAni::borrow(step < 0 ? ArrowAni::LEFT : ArrowAni::RIGHT), page);
        const double side = 1.4 * Ui::px(60);
        const rt::Rect box{step < 0 ? row.x + Ui::leftGap1() : row.right() - Ui::leftGap1() - side,
                           row.y + (row.height - side) / 2, side, side};
        centreIn(*arrow, box);
        sheet.addChild(arrow);
        onTap(*arrow, NAME, step < 0 ? "left" : "right", box, [this, step] {
            entry_ += step;
            refresh();
        });
    }
}

void PrizeRefresh::addButtons(rt::Sprite& sheet, const rt::Rect& row, int tier)
{
    const Value ids = record()["prizeId"];
    rt::Rect box = row;
    if (entry_ == ids.size() - 1) {
        box = {row.x + Ui::leftGap2(), row.y, row.width / 2 - Ui::leftGap2(), row.height};
        keep(borrowButton(sheet, QmButtonStyle::BtnC_V2, "PrizeRefresh_ok", say("payatv_prize_getall"),
                          {box.right(), box.y, box.width, box.height},
                          rt::handler(this, [this] { answer(CLAIM_ALL); })),
             page);
    }
    keep(borrowButton(sheet, QmButtonStyle::BtnC_V2, "PrizeRefresh_refresh", say("yidaizhao_btn_refresh"), box,
                      isCertain(ids[entry_]) ? Work() : rt::handler(this, [this] { answer(REDRAW); }),
                      QmBtnPm::COLOR_GREEN),
         page);
    const auto cost = keep(CostCmpt::borrow(), page);
    cost->setShowTitle(false);
    cost->resetItemsById(ranking::redrawCostOf(tier));
    centreIn(*cost, {box.x, box.bottom(), box.width, Ui::px(60)});
    sheet.addChild(cost);
}

void PrizeRefresh::answer(Answer what)
{
    param()->callBack(what, entry_);
    if (what == CLAIM_ALL) close();
}

} // namespace game
