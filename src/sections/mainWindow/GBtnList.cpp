/*
 * Lays out a corner group from the keys that a subclass gives in atvBtns. Each refresh takes all
 * buttons off, asks which keys show and how they look, reuses or makes their buttons and then
 * places the rows. Buttons stay in btnsObj_ until the UI is disposed, so having a parent is what
 * marks one as shown. A tap passes the module check before it reaches the owner's handler.
 */
#include "sections/mainWindow/GBtnList.h"

#include "basic/usrdtsystem/GModuleOpen.h"
#include "basic/usrdtsystem/MissConditionFun.h"
#include "basic/verifying/BanHaoVerifying.h"
#include "basic/verifying/Verifying.h"
#include "component/UiBaseConfig.h"
#include "utils/user/RootKey.h"
#include "utils/user/UserData.h"

namespace game {

using Ui = UiBaseConfig;

// --- Life

void GBtnList::resetBtnList(const Click& click, int pstType)
{
    // Both have to be set before the layout runs, since layOut reads the corner from pstType_.
    clickBtnEvtFun_ = click;
    pstType_ = pstType;
    showing() ? refreshUi() : show();
}

void GBtnList::showFun()
{
    DisplayBase::showFun();
    refreshUi();
}

void GBtnList::disposeEvtFun()
{
    endSubscriptions();
    DisplayBase::disposeEvtFun();
}

void GBtnList::disposeUiFun()
{
    // The map is emptied before the buttons are given back, so no returned button can be found
    // through it.
    for (const auto& [key, each] : std::exchange(btnsObj_, {}))
        QmModBtn::disQmModBtn(each);
    DisplayBase::disposeUiFun();
}

void GBtnList::disposeFun()
{
    DisplayBase::disposeFun();
    clickBtnEvtFun_ = {};
}

// --- Buttons

rt::Ref<QmModBtn> GBtnList::button(const rt::Key& key) const
{
    const auto found = btnsObj_.find(key);
    return found != btnsObj_.end() && found->second->parent() ? found->second : nullptr;
}

void GBtnList::refreshUi()
{
    // prepare touches only keys that show now; without this, a key that has dropped out would keep
    // its place and its red point.
    for (const auto& [key, each] : btnsObj_) {
        each->removeFromParent();
        each->showRedPoint({});
    }
    const int pveCityNum = MissConditionFun::instance().ownCityNumFun();
    std::vector<std::vector<rt::Ref<QmModBtn>>> rows;
    const auto mostInRow = std::size_t(Ui::standardStageWidth2() / (Ui::modBtnW() + Ui::verSpace0()));
    for (const Keys& keys : atvBtns()) {
        std::size_t count = 0;
        for (const rt::Key& key : keys) {
            const auto made = isMainBtnShowing(key, pveCityNum) ? prepare(key) : nullptr;
            if (!made) continue;
            // With mostInRow 5, seven shown buttons make rows of 5 and 2. A row opens only for a
            // button that was made, so hidden keys leave no empty line.
            if (count++ % std::max<std::size_t>(mostInRow, 1) == 0) rows.emplace_back(); // also when the stage is full
            rows.back().push_back(made);
        }
    }
    layOut(rows);
    refreshBtnsRedPoint();
    refreshBtnsAni(); // last: hints point at the buttons' new places
}

rt::Ref<QmModBtn> GBtnList::prepare(const rt::Key& key)
{
    const MainBtnCfg cfg = getBtnCfg(key);
    // Has to come before btnsObj_[key], which would insert an empty reference that the loops over
    // the map then call through.
    if (cfg.btnType == MainBtnCfg::NONE) return {};
    auto& made = btnsObj_[key];
    const std::string name = rt::textOf(NAME, "_", key.text());
    if (!made && cfg.btnType == MainBtnCfg::QmAtvBtn) made = QmAtvBtn::getQmAtvBtn(name);
    if (!made) made = QmModBtn::getQmModBtn(cfg.botImgKey, cfg.tfImgKey, name);
    made->setLabel(key);
    made->setMouseEvtFun(rt::handler(this, &GBtnList::clickBtnListEvtFun));
    made->setColor(isBtnStateLegal(key) ? Ui::WHITE() : Ui::GRAY1());
    refreshBtnCdTime(key, *made);
    return made;
}

// The corner is the origin, with negative x for a group at the right and negative y for one that
// stands. Of three standing rows the first has fromCorner 2 and so is the highest.
void GBtnList::layOut(const std::vector<std::vector<rt::Ref<QmModBtn>>>& rows)
{
    const bool isRight = pstType_ == PST_TYPE_UP_RIGHT || pstType_ == PST_TYPE_DOWN_RIGHT;
    const bool stands = pstType_ == PST_TYPE_DOWN_LEFT || pstType_ == PST_TYPE_DOWN_RIGHT;
    const double gap = Ui::verSpace0(), stepX = Ui::modBtnW() + gap, stepY = Ui::modBtnH() + gap;
    const int count = int(rows.size()), most = std::max(mostRows(), 1);
    rt::Extent extent;
    for (int r = 0; r < count; ++r) {
        const auto& row = rows[std::size_t(r)];
        const int fromCorner = stands ? count - 1 - r : r, place = fromCorner % most;
        // The whole-number division gives the column: with most 4, fromCorner 5 has place 1 in
        // column 1, one stepX further in. The width leaves out the last gap, so a row at the right
        // ends exactly at the corner.
        const double width = double(row.size()) * stepX - gap, inwards = fromCorner / most * stepX;
        const double y = stands ? -Ui::modBtnH() - place * stepY : gap + place * stepY;
        double x = isRight ? -width - inwards : inwards;
        extent.add({}, {x, y, width, Ui::modBtnH()});
        for (const auto& each : row) {
            each->moveTo(std::exchange(x, x + stepX), y);
            addChild(each);
        }
    }
    block_ = extent.rect();
}

void GBtnList::refreshBtnCdTime(const rt::Key& key, QmModBtn& button) const
{
    const MainBtnCfg cfg = getBtnCfg(key);
    const auto countdown = getBtnCdFun(key);
    if (!cfg.cdImgKey || !countdown) return;
    const int seconds = countdown();
    button.setBtnClsName(seconds > 0 ? cfg.cdImgKey : cfg.botImgKey);
    // The button is reused, so a countdown from an earlier refresh has to be taken off again.
    seconds > 0 ? button.setCd(seconds) : button.unsetCd();
}

void GBtnList::refreshBtnsRedPoint()
{
    for (const auto& [key, each] : btnsObj_)
        if (const auto test = MainBtnRp::getRptCallBack(key); test && each->parent()) each->showRedPoint(test);
}

void GBtnList::refreshBtnsAni()
{
    // A button that is not shown gets hideAni too, as && binds before the choice.
    for (const auto& [key, each] : btnsObj_)
        if (!rt::refCast<QmAtvBtn>(each)) each->parent() && getAniShow(key) ? each->showAni() : each->hideAni();
}

// An error of the owner's is logged and uploaded, like that of any touch handler.
void GBtnList::clickBtnListEvtFun(ButtonBase& button) const
{
    if (const rt::Key module = getBtnCfg(rt::toText(button.label())).canOpenMode)
        if (!GModuleOpen::instance().isModuleOpened(module, true) || !MainBtn::isModOpenCustCheck(module, true)) return;
    // The handler is copied because the owner may dispose this group while it runs, and disposeFun
    // empties the member.
    rt::guarded(NAME, [&, click = clickBtnEvtFun_] { click(button); });
}

// --- The main screen's groups

void MainBtnList::initEvtFun()
{
    GBtnList::initEvtFun();
    watchUserData(rt::handler(this, &MainBtnList::onWarNews));
}

// News of the war may come at any time.
void MainBtnList::onWarNews(const DataChange& change)
{
    if (change.area == UserData::personalKey() && change.rootKey == RootKey::AREA_DATA_PVP) refreshBtnsRedPoint();
}

GBtnList::Rows MainBtnList::eachInARow(const Keys& keys)
{
    // {a, b} becomes {{a}, {b}}, which layOut stacks into a column.
    Rows rows;
    for (const rt::Key& key : keys)
        rows.push_back({key});
    return rows;
}

bool MainBtnList::isReviewServer() { return Verifying::isMainBtnsVerifying(); }

bool MainBtnList::isReviewBuild() { return BanHaoVerifying::isMainBtnsBaoHao() || Verifying::isMyMainBtnsVerifying(); }

} // namespace game
