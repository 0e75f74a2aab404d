#include "sections/shanggutianxia/ShangGuTianXia.h"

#include "basic/component/back/Scenery.h"
#include "basic/component/list/ItemList.h"
#include "basic/component/otherclass/WinPromptText.h"
#include "basic/language/Say.h"
#include "basic/net/command/EventCommands.h"
#include "basic/net/logic/PushNotices.h"
#include "basic/usrdtsystem/MainBlock.h"
#include "basic/usrdtsystem/Now.h"
#include "basic/usrdtsystem/UCityList.h"
#include "basic/usrdtsystem/UMission.h"
#include "basic/usrdtsystem/UPropList.h"
#include "basic/usrdtsystem/gcondt/ConResortUsrValue.h"
#include "basic/usrdtsystem/gcondt/ConWorldTradeBase.h"
#include "component/Placing.h"
#include "component/text/KivCDText.h"
#include "sections/shanggutianxia/TradeBook.h"

namespace game {

namespace {

namespace trade = rules::trade;
using Ui = UiBaseConfig;
using rt::Value;

constexpr struct
{
    const char *name, *empty, *summary;
    const char *priceLabel, *countLabel;
    const char *price = "", *count = ""; // of a good in the market
    const char *value = "", *deals = ""; // of the whole server
} tabs[]{
    {.name = "sgtx_tabName_buy",
     .empty = "sgtx_cityHasNoOutPut",
     .summary = "sgtx_gdtIntroSell",
     .priceLabel = "sgtx_shoujia",
     .countLabel = "sgtx_kucun",
     .price = "outPutPrize",
     .count = "stockNum",
     .value = "srvSellVal",
     .deals = "srvSellTimes"},
    {.name = "sgtx_tabName_sell",
     .empty = "sgtx_cityHasNoInPut",
     .summary = "sgtx_gdtIntroBuy",
     .priceLabel = "sgtx_huishoujia",
     .countLabel = "sgtx_xuqiuliang",
     .price = "inPutPrize",
     .count = "needNum",
     .value = "srvBuyVal",
     .deals = "srvBuyTimes"},
    {.name = "sgtx_tabName_myGoodsStore",
     .empty = "sgtx_myStoreGdsEmpty",
     .summary = "sgtx_myStoreIntro",
     .priceLabel = "sgtx_chiyouchengben",
     .countLabel = "sgtx_chiyou"},
};
constexpr auto page = "page";
constexpr std::int64_t pollMs = 60000;

double footHeight() { return Ui::verSpace6(); }
rt::Rect footOf(double left, double width) { return {left, Ui::stageH() - footHeight(), width, footHeight()}; }

struct Cell
{
    explicit Cell(rt::Sprite& cell)
    {
        cell.addChild(face);
        cell.addChild(icon.ref());
    }
    const rt::Ref<rt::Sprite> face = rt::make<rt::Sprite>();
    const rt::Borrowed<PropIcon> icon = PropIcon::borrow();
};

} // namespace

// --- Life

void ShangGuTianXia::initUiFun()
{
    ResumingAtvWin::initUiFun();
    std::vector<std::string> names;
    for (const auto& tab : tabs)
        names.push_back(say(tab.name));
    tabs_ = keep(TabTFOptions::borrow());
    tabs_->setTabSltChgCallBack(rt::handler(this, &ShangGuTianXia::setMainTabIndex));
    tabs_->resetTabItems(names, 0, NAME);
    tabs_->setY(stY());
    bottomSprite()->addChild(tabs_);
    goodWindow_ = keep(rt::make<SgtxGoodWindow>(rt::handler(this, &ShangGuTianXia::sendDeal)));
    goodWindow_->setX((modStageW() - Ui::stageW()) / 2); // its frame looks for the middle of the stage
    topSprite()->addChild(goodWindow_);
}

void ShangGuTianXia::disposeUiFun()
{
    goodWindow_ = nullptr;
    summary_ = nullptr;
    tabs_ = nullptr;
    ResumingAtvWin::disposeUiFun();
}

void ShangGuTianXia::initEvtFun()
{
    ResumingAtvWin::initEvtFun();
    watchUserData(rt::handler(this, &ShangGuTianXia::usrDtChangeEvtFun));
    eachFrame(rt::handler(this, &ShangGuTianXia::tryRfUiFrameFun));
    listen(Logic105Editor::ATV_LIST_DISPATCH_EVT, rt::handler(this, &ShangGuTianXia::sgtxWebCmdEvt));
    for (const char* notice : {TradeBook::CITY_CHANGED, TradeBook::GOOD_CHANGED, TradeBook::WORLD_CHANGED})
        listen(notice, rt::handler(this, &ShangGuTianXia::onMarket));
    lastPoll_ = rt::App::instance().now();
    isRefreshPending_ = hasJustBeenTold_ = false;
}

void ShangGuTianXia::runCurModFun()
{
    ResumingAtvWin::runCurModFun();
    const Value opening = sectionSwitch();
    opening.set("cityKey", UMission::instance().getMissCityKey(textOrEmpty(opening["missId"])));
    opening.set("isCityLegal", ConWorldTradeBase::instance().getCityGoodsCfg(cityKey()).isRecord());
    if (opening["tabIndex"].isNothing())
        opening.set("tabIndex", opening["isCityLegal"].truthy() ? TAB_INDEX_CITY_OUT_PUT : TAB_INDEX_MY_GOODS_STORE);
    if (!std::exchange(hasJustBeenTold_, false)) tryGetCityTradeInfo();
    send(trade::WORLD_INFO);
    setMainTabIndex(tabIndex());
}

void ShangGuTianXia::stopCurModFun()
{
    goodWindow_->hideGdWindow();
    ResumingAtvWin::stopCurModFun();
}

bool ShangGuTianXia::tryDoEscapeEvtFun()
{
    if (!goodWindow_ || !goodWindow_->gdWinShowing()) return ResumingAtvWin::tryDoEscapeEvtFun();
    goodWindow_->hideGdWindow();
    return true;
}

// --- The server

void ShangGuTianXia::send(int actType)
{
    request_.set("actType", actType);
    DoAtvAction::dispatchCommand(NAME, request_, textOrEmpty(sectionSwitch()["missId"]));
}

void ShangGuTianXia::tryGetCityTradeInfo()
{
    if (!sectionSwitch()["isCityLegal"].truthy() || TradeBook::instance().cityInfo(cityKey()).isRecord()) return;
    request_.set("cityKey", cityKey());
    send(trade::CITY_INFO);
}

void ShangGuTianXia::sendDeal(int actType, const rt::Key& goodId, int count)
{
    request_.set("cityKey", cityKey());
    request_.set("tradeObj", rt::record({{goodId, count}}));
    request_.set("unitPrice", goodWindow_->price());
    send(actType);
}

void ShangGuTianXia::sgtxWebCmdEvt(const rt::Key&, const Value& answer)
{
    const Value data = answer["data"], type = data["type"];
    const bool isWhole = type == int(trade::CITY_INFO), isPartial = type == int(trade::GOODS_CHANGED);
    if (answer["atvId"] != NAME || !(isWhole || isPartial || type == int(trade::WORLD_INFO))) return;
    TradeBook& book = TradeBook::instance();
    for (const auto& [key, info] : data["citys"].entries()) {
        if (isWhole) book.refreshCityTradeInfo(key, info);
        if (isPartial) book.refreshCityCustGoodTradeInfo(key, info["props"]);
    }
    book.refreshWorldTradeInfo(data);
}

void ShangGuTianXia::onMarket(const rt::Key& notice, const Value& key)
{
    if (!showsMarket()) return;
    if (notice == TradeBook::CITY_CHANGED) isRefreshPending_ = hasJustBeenTold_ = true;
    if (notice == TradeBook::GOOD_CHANGED && key == cityKey().text()) isRefreshPending_ = true;
    if (notice == TradeBook::WORLD_CHANGED && !isRefreshPending_) refreshRightDownTF();
}

void ShangGuTianXia::usrDtChangeEvtFun(const DataChange& change)
{
    if (change.area != UserData::personalKey()) return;
    isRefreshPending_ |= (changesMainBlock(change) && change.value["atvList"].has(NAME)) ||
                         (change.rootKey == "3" && change.value.has("props"));
}

void ShangGuTianXia::tryRfUiFrameFun()
{
    if (std::exchange(isRefreshPending_, false)) resetCurModule();
    const std::int64_t now = rt::App::instance().now();
    if (!showsMarket() || now - lastPoll_ <= pollMs) return;
    lastPoll_ = now;
    tryGetCityTradeInfo();
    send(trade::WORLD_INFO);
}

// --- What it shows

// A market's goods by their currency, his own by their kind.
std::vector<ShangGuTianXia::Group> ShangGuTianXia::groups() const
{
    const ConPropBase& items = ConPropBase::instance();
    std::vector<Group> all;
    if (showsMarket()) {
        all = {{say("sgtx_gameMoneyGdTitle"), rt::array()}, {say("sgtx_userMoneyGdTitle"), rt::array()}};
        for (const auto& [id, entry] : ConWorldTradeBase::instance().getCityGoodsCfg(cityKey()).entries())
            if (items.isPropIdLegal(id) && entry["type"] == tabIndex())
                all[entry["prizeType"] == int(trade::GOLD)].goods.push(id);
        return all;
    }
    for (const Value name : items.getExtTypeArrNameArrList()[int(ConPropBase::MAIN_TYPE_SGTX_GOOD)].items()) {
        const auto term = PropSltTerm::getMainAndExtType(ConPropBase::MAIN_TYPE_SGTX_GOOD, int(all.size()));
        all.push_back({rt::toText(name), rt::array()});
        for (const auto& good : UPropList::instance().getPropVecMatchTerm(NAME, term))
            all.back().goods.push(good->id());
    }
    return all;
}

void ShangGuTianXia::setMainTabIndex(int index)
{
    if (index < 0 || index >= std::ssize(tabs)) return;
    sectionSwitch().set("tabIndex", index);
    tabs_->setSelectedIndex(index);
    refreshUi();
}

void ShangGuTianXia::refreshUi()
{
    giveBackAll(page);
    const auto add = [this](auto widget) {
        const auto node = keep(std::move(widget), page);
        bottomSprite()->addChild(node);
        return node;
    };
    const auto tag = add(QmImage::borrow("atv_tag", NAME));
    tag->moveTo(0, stY() - tag->height() - Ui::verSpace1());
    const auto city = UCityList::instance().getCity(UserData::pveKey(), cityKey(), false);
    centreIn(*add(makeText(QmTFStyle::BtnC_TF, city ? city->name() : "")), boxOf(*tag));

    const double top = stY() + tabs_->height() + Ui::verSpace1(), left = Ui::verSpace1();
    const rt::Rect card{left, top, modStageW() - 2 * left, Ui::stageH() - footHeight() - top};
    add(Scenery::card(Scenery::wares, card));
    addGoods({card.x, card.y + Ui::verSpace1(), card.width, card.height - 2 * Ui::verSpace1()});
    summary_ = add(makeText(QmTFStyle::Atv_sgtx_TF, ""));
    refreshRightDownTF();

    // A market that never closes has nothing to count.
    const std::int64_t end =
        UMission::instance().getTaskStOrEdTime(textOrEmpty(sectionSwitch()["missId"]), UMission::END, 0, true);
    if (end > 0 && end - now() <= GTimer::TOTAL_DAY_SECONDS) {
        const auto countdown = add(CDTimeTF::borrow());
        countdown->resetEndTimeStamp(CDTimeTF::TYPE_BLACK_TF0, "hh:mm:ss", end);
        centreIn(*countdown, footOf(Ui::leftGap3(), countdown->width()));
    }
    tabs_->resetTabEvent(bottomSprite().get(), card.x, card.y, card.width, card.height);
}

void ShangGuTianXia::addGoods(const rt::Rect& box)
{
    const int columns = std::max(Ui::tCard_LineNum(), 2);
    const double gap = Ui::tCard_cardDisX(), margin = Ui::leftGap3();
    const ListLayout layout{.cell = {(box.width - 2 * margin - (columns - 1) * gap) / columns, Ui::tCard_cardHeight()},
                            .gap = {gap, Ui::tCard_cardDisY()},
                            .lanes = columns};
    const auto panel = keep(ScrollUiDisplay::borrow(), page);
    panel->setScrollBase(box.width, box.height);
    double y = Ui::verSpace1();
    bool isEmpty = true;
    for (int index = 0; const auto& [name, goods] : groups()) {
        const bool hasHeader = index++ > 0 || !showsMarket();
        if (!goods.size()) continue;
        isEmpty = false;
        if (hasHeader) {
            const auto header = keep(SplitComponent::borrow(SplitStyle::TITLE2_STYLE), page);
            header->setText(name);
            panel->addToItemSpr(header);
            centreIn(*header, {0, y, box.width, Ui::verSpace5()});
            y += Ui::verSpace5();
        }
        const auto grid = keep(ItemList::borrow(layout, goods, rt::handler(this, &ShangGuTianXia::itemRefreshEvtFun),
                                                rt::handler(this, &ShangGuTianXia::onCell)),
                               page);
        panel->addToItemSpr(grid, margin, y);
        y += (goods.size() + columns - 1) / columns * (layout.cell.y + layout.gap.y);
    }
    panel->refreshItemSize(box.width, y);
    panel->moveTo(box.x, box.y);
    if (!isEmpty) return void(bottomSprite()->addChild(panel));

    const auto prompt = keep(WinPromptText::borrow(), page);
    prompt->resetPromptTF(say(tabs[tabIndex()].empty));
    prompt->setColor(Ui::fontColor5());
    centreIn(*prompt, box);
    bottomSprite()->addChild(prompt);
}

void ShangGuTianXia::refreshRightDownTF()
{
    const auto& tab = tabs[tabIndex()];
    const Value figures = rt::record();
    for (int currency = 0; const char* money : {"gameMoney", "userMoney"}) {
        const TradeBook& book = TradeBook::instance();
        const std::int64_t sum = showsMarket() ? trade::amountOf(book.worldFigure(tab.value, currency), currency)
                                               : TradeBook::storeTotal(currency);
        figures.set(money, TradeBook::signOf(currency) + ConResortUsrValue::getSortedNumTxt(sum));
        figures.set(rt::textOf("tradeTimes", currency), rt::toInt(book.worldFigure(tab.deals, currency)));
        ++currency;
    }
    summary_->setText(say(tab.summary, figures));
    shrinkTo(*summary_, modStageW() - Ui::px(170)); // beside the countdown
    centreIn(*summary_, footOf(modStageW() - Ui::leftGap3() - summary_->width(), summary_->width()));
}

void ShangGuTianXia::itemRefreshEvtFun(KivChildItem& cell)
{
    const rt::Key id = cell.itemDt().text();
    const auto good = Prop::getObject(NAME);
    good->resetProp(id);
    const int held = UPropList::instance().getPropNum(id);
    const auto& [face, icon] = cell.extraUiObj<Cell>();
    face->removeAll();
    face->addChild(
        makeImage(held > 0 ? "skill_selected" : "skill_unselected", NAME, {0, 0, cell.width(), cell.height()}));
    icon->resetPropIcon(good, IconBase::SIZE_TYPE6);
    icon->unsetNum();
    icon->moveTo(Ui::tCard_iconStX(), Ui::tCard_iconStY());

    const auto& tab = tabs[tabIndex()];
    std::string price = TradeBook::getGoodKeepPrzStr(id), count = rt::textOf(held);
    if (showsMarket()) {
        const int currency = rt::toInt(ConWorldTradeBase::instance().getCitySglGoodCfg(cityKey(), id)["prizeType"]);
        const Value market = TradeBook::instance().cityInfo(cityKey()), info = market["props"][id];
        price = market.isRecord() ? TradeBook::getGoodPrzStr(rt::toInt(info[tab.price]), currency)
                                  : TradeBook::getGoodUnknowPrzStr(currency);
        count = market.isRecord() ? rt::textOf(rt::toInt(info[tab.count])) : "??";
    }
    const std::string lines[]{good->name(), rt::textOf(say(tab.priceLabel), "：", price),
                              rt::textOf(say(tab.countLabel), "：", count, good->getRcdLiangCi())};
    const double left = icon->x() + icon->width() + Ui::verSpace1(), pitch = icon->height() / std::size(lines);
    for (int row = 0; const std::string& line : lines) {
        const auto words = makeText(QmTFStyle::Atv_sgtx_TF, line, row ? 2 : 0);
        if (row) words->setFontSize(Ui::fontSize0());
        shrinkTo(*words, cell.width() - left - Ui::verSpace1());
        centreIn(*words, {left, icon->y() + row++ * pitch, words->width(), pitch});
        face->addChild(words);
    }
}

void ShangGuTianXia::onCell(const rt::Key&, const rt::Key& type, int, int, KivChildItem& cell)
{
    if (type == TouchType::CLICK)
        goodWindow_->showGdWindow(SgtxGoodWindow::Kind(tabIndex()), cityKey(), cell.itemDt().text());
}

} // namespace game
