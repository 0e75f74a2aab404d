#include "sections/yuanbaoChouJiang/YuanBaoChouJiangMainView.h"

#include "basic/component/button/TipHelpBtn.h"
#include "basic/language/Say.h"
#include "basic/usrdtsystem/GTimer.h"
#include "basic/usrdtsystem/MainBlock.h"
#include "basic/usrdtsystem/UVip.h"
#include "basic/usrdtsystem/gcondt/ConRwdListBase.h"
#include "component/Placing.h"
#include "component/battlePlayer/BattlePlayer.h"
#include "sections/message/MsgBox.h"
#include "sections/prop/Shop.h"
#include "sections/yuanbaoChouJiang/YBCJ3DContainSp.h"
#include "sections/yuanbaoChouJiang/YBCJServerManager.h"
#include "sections/yuanbaoChouJiang/YBCJZhuanPanView.h"
#include "sections/yuanbaoChouJiang/ani/YbcjSteps.h"
#include "utils/events/TouchObjects.h"

namespace game {

namespace {

using Ui = UiBaseConfig;
using View = YuanBaoChouJiangMainView;
using rt::Value;

constexpr std::string_view mainMap = StateMod::STATE_MAIN_MAP, usersTurn = "ext_mainMap_useAtion",
                           waitsForServer = "ext_mainMap_waitServer";
constexpr StateRow states[]{
    {StateMod::STATE_NULL, "", true, false},
    {mainMap, "", true, true},
    {mainMap, StateMod::EXT_MAIN_MAP_ANI_PLAYING, false, false},
    {mainMap, usersTurn, false, true},
    {mainMap, waitsForServer, true, false},
    {mainMap, "ext_mainMap_waitClientMoive", false, false},
    {mainMap, "ext_mainMap_initData", false, false},
};

} // namespace

YuanBaoChouJiangMainView::YuanBaoChouJiangMainView() : StateMod(NAME) {}

YuanBaoChouJiangMainView::~YuanBaoChouJiangMainView() = default;

TopBarType::Word View::getTopBarValue() const
{
    using Bar = TopBarType;
    return Bar::GAME_MONEY | Bar::USER_MONEY | Bar::FOOD | Bar::LIU_BO_MONEY | Bar::LIU_BO_TICKET;
}

std::string View::getTimeOpenStr(const rt::Key&, const rt::Key&) const { return say("ybcjClient_choujiangTip"); }

// --- Life

void View::showFun()
{
    StateMod::showFun();
    runCurModule();
    refreshLockIndex();
}

void View::hideFun()
{
    stopCurModule();
    setShown(false);
    StateMod::hideFun();
}

// The board lies in the upper 3D view, and would cover a window that comes after it.
bool View::dormant(const rt::Key& nextSecName)
{
    const auto next = Sections::getSection(nextSecName);
    if (next && next->type() == type()) setShown(false);
    return true;
}

void View::setShown(bool isShown)
{
    scene_->setVisible(isShown);
    topSprite()->setVisible(isShown);
    BattlePlayer::setGpPlayerEnable(NAME, isShown);
}

void View::initUiFun()
{
    StateMod::initUiFun();
    const double tallness = Ui::stageH() / Ui::stageW(), height = tallness >= 2 ? 1950 + 500 * (tallness - 2) : 1900;
    scene_ = std::make_unique<BoardScene>("fight/section/yuanbaochoujiang/scene/data", topView3D(),
                                          BoardScene::Vec3{0, height, rules::ingotMiddle},
                                          BoardScene::Vec3{0, 0, rules::ingotMiddle});
    const rt::Rect stage{0, 0, Ui::stageW(), Ui::stageH()};
    const auto ground = keep(makeImage("@color@0xff1a100c", NAME, stage));
    bottomSprite()->addChild(ground);
    TouchObjects::add(ground.get(), NAME, "ground", stage);
    addTopRow();
}

void View::disposeUiFun()
{
    BattlePlayer::clearPlayers(NAME);
    BattlePlayer::setGpPlayerEnable(NAME, true);
    topSprite()->setVisible(true);
    ybcj3DContainSp = nullptr;
    ybcjZhuanPanView = nullptr;
    refresh_ = shop_ = nullptr;
    scene_.reset();
    StateMod::disposeUiFun();
}

void View::initEvtFun()
{
    StateMod::initEvtFun();
    const YBCJServerManager::Listener listener = rt::handler(this, [this](int type) {
        if (type == YBCJServerManager::YBCJ_LOCK_REFRESH) refreshLockIndex();
    });
    YBCJServerManager::instance().registFun(listener);
    atEnd([listener] { YBCJServerManager::instance().removeFun(listener); });
    watchUserData(rt::handler(this, &View::onData));
}

// --- What it shows

void View::addTopRow()
{
    const auto picture = keep(QmImage::borrow("cj_shang", NAME));
    picture->setHeight(Ui::stageW() / picture->WH_Scale());
    picture->setWidth(Ui::stageW());
    topSprite()->addChild(picture);

    const auto button = [&](int look, const char* label, void (View::*onClick)(), double right) {
        const auto made = keep(QmButton::borrow(QmButtonStyle::BtnE_V2, label));
        made->setType(look);
        made->setText(say(label));
        made->setMouseEvtFun(rt::handler(this, onClick));
        made->moveTo(right - Ui::leftGap3() - made->width(), Ui::topY2() + Ui::verSpace0());
        topSprite()->addChild(made);
        return made;
    };
    shop_ = button(1, "ybcjClient_jifenshagncheng", &View::onShop, Ui::stageW());
    refresh_ = button(0, "ybcjClient_refresh", &View::onRefresh, shop_->x());
    picture->setY(shop_->y() + shop_->height() + Ui::verSpace2() - picture->height());

    const auto help = keep(TipHelpBtn::borrow());
    help->resetHelpTipBtn("yuanbaochoujang_cishu");
    help->moveTo(Ui::leftGap3(), shop_->y() + (shop_->height() - help->height()) / 2);
    count_ = keep(makeText(QmTFStyle::ChouJiang_TF, "1/1"));
    putRightOf(*count_, *help, Ui::leftGap4());
    topSprite()->addChild(help);
    topSprite()->addChild(count_);
}

void View::init3DViewForAni()
{
    if (!ybcj3DContainSp) {
        ybcj3DContainSp = rt::make<YBCJ3DContainSp>(scene_->pieces);
        const double height = Ui::stageH();
        ybcjZhuanPanView = keep(rt::make<YBCJZhuanPanView>(height * 360 / 764 * 243 / 400, height * 0.5,
                                                           rt::handler(this, &View::request)));
        ybcjZhuanPanView->moveTo((Ui::stageW() - ybcjZhuanPanView->useWidth()) / 2, height * 184 / 764);
        topSprite()->addChild(ybcjZhuanPanView);
    }
    refreshViewList();
}

void View::refreshViewList()
{
    const Value cells = modObj()["cells"];
    const auto models = std::span(ybcjModelVec).first(std::size_t(std::min(cells.size(), rules::ingotCells)));
    for (int i = 0; YBCJModel & model : models)
        model.parse(cells[i++]);
    ybcj3DContainSp->refreshViewList(models);
}

void View::setTopBtnClickEnable(bool isOn)
{
    for (const auto& button : {refresh_, shop_})
        if (button) button->setClickEnabled(isOn);
}

void View::setControlsEnable(bool isOn)
{
    setTopBtnClickEnable(isOn);
    if (ybcjZhuanPanView) ybcjZhuanPanView->setClickEnable(isOn);
}

void View::setRotation(double degrees)
{
    scene_->scene->contain3d->setRotationX(degrees);
    scene_->pieces->setRotationX(degrees);
}

void View::setYbcjZhuanPanVisible(bool isVisible) { ybcjZhuanPanView->setVisible(isVisible); }

void View::refreshLockIndex()
{
    if (ybcjZhuanPanView) ybcjZhuanPanView->refreshLock(rt::toInt(modObj()["lockIndex"].orElse(-1)));
    refreshTimeView();
}

void View::refreshSelectCardView()
{
    ybcjZhuanPanView->refreshCardView(selectedCards());
    refreshLockIndex();
}

void View::refreshTimeView()
{
    const auto [used, limit] = drawsToday();
    count_->setText(rt::textOf(say("ybcjClient_choujiangcishu"), used, "/", limit));
    if (ybcjZhuanPanView) ybcjZhuanPanView->refreshPrice(used < limit);
}

std::pair<int, int> View::drawsToday() const
{
    const GTimer& clock = GTimer::instance();
    return {rules::ingotDrawsToday(modObj(), clock.calendar(), clock.getTimeStamp()),
            rt::toInt(UVip::instance().getUsrVipKeyIndexVal("luckyDrawDayTimes"))};
}

rules::Cards View::selectedCards() const
{
    const Value record = modObj();
    return {rt::toInt(record["color0"]), rt::toInt(record["color1"]), rt::toInt(record["color2"])};
}

void View::startAnimation(const rules::Cards& cards) const
{
    if (const auto cell = ybcj3DContainSp->getYBCJ3DViewWithColor(rules::colorCode(cards))) cell->playLightMeshAnim();
}

// --- What happens

// Tickets and VIP levels show in the count and the price, too.
void View::onData(const DataChange& change)
{
    const bool bringsLock = changesMainBlock(change) && change.value["ybcjData"].has("lockIndex");
    if (change.area == UserData::personalKey()) bringsLock ? refreshLockIndex() : refreshTimeView();
}

void View::onRefresh()
{
    const auto ask = [this] {
        const std::string price =
            ConRwdListBase::instance().getStrByArr(rules::ingotPrice(clientTables(), rules::INGOT_REFRESH));
        MsgBox::ask(NAME, {.text = say("yuanbaozhoujiang_refresh", rt::record({{"costStr", price}})),
                           .confirm = {rt::handler(this, [this] { request(&YBCJServerManager::getRefreshState); })}});
    };
    if (const auto [used, limit] = drawsToday(); used < limit) return ask();
    MsgBox::ask(NAME, {.text = say("yuanbaozhoujiang_noCiShuRefresh"), .confirm = {rt::handler(this, ask)}});
}

void View::onShop()
{
    Sections::hide(NAME, NAME);
    Sections::show(Shop::NAME, NAME, Shop::createLiuBoShop());
}

// Acts are taken in only while it waits. The last step of the answer brings the controls back.
void View::request(const std::function<void()>& send)
{
    if (!showing()) return;
    setControlsEnable(false);
    extState = waitsForServer;
    send();
}

// --- Its states

std::span<const StateRow> View::STATES_CFG() const { return states; }

Value View::modObj() const
{
    const Value main = mainBlock();
    return main.isRecord() ? main.ensure("ybcjData") : Value();
}

void View::reStartMainState(const std::string&)
{
    extState = waitsForServer;
    YBCJServerManager::getInitState();
}

bool View::isFrameRunEnable() const
{
    const bool isCurrent = Sections::nearActSection().get() == this;
    BattlePlayer::setGpPlayerEnable(NAME, isCurrent);
    return isCurrent;
}

void View::playStepAni(const Value& step, const rt::Handler<void()>& complete)
{
    if (auto list = ybcjStepList(step, complete))
        BattlePlayer::getBattlePlayer(std::move(*list), NAME);
    else
        complete();
}

void View::aniPlayCompleteCallBack()
{
    BattlePlayer::clearPlayers(NAME);
    extState = isUpToDate() ? usersTurn : waitsForServer;
}

bool View::isWaitingSrvCmd() const { return extState == waitsForServer; }

// Only an answer gives the controls back, and the one that was lost may have changed the board.
void View::stopWaitingSrvCmd() { reStartMainState(mainState); }

} // namespace game
