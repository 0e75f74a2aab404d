#include "sections/drugwine/DrugWineLevelUp.h"

#include "basic/component/cost/CostCmpt.h"
#include "basic/component/icon/ModIcon.h"
#include "basic/component/processbar/ProcessBar.h"
#include "basic/language/Say.h"
#include "basic/usrdtsystem/UMission.h"
#include "basic/usrdtsystem/gcondt/ConRwdListBase.h"
#include "component/AutoTypeSet.h"
#include "component/Placing.h"
#include "sections/drugwine/DrugWineUtils.h"
#include "sections/message/MsgBox.h"
#include "utils/sound/SoundManager.h"

namespace game {

namespace {

using Ui = UiBaseConfig;

struct House
{
    ModIcon::Feature icon;
    const char *title, *intro, *halfPriceIntro, *nextLevel, *confirm, *atTop;
};
constexpr House houses[]{
    {.icon = ModIcon::JIUDAN_DANLU,
     .title = "drugWinelevelUp_danluTitle",
     .intro = "drugWinelevelUp_danluDes",
     .halfPriceIntro = "drugWinelevelUp_danluLevelbanjia",
     .nextLevel = "DanLuLvUp",
     .confirm = "drugWinelevelUp_danlubtnSure",
     .atTop = "drugWine_DanLuTopLevel"},
    {.icon = ModIcon::JIUDAN_JIUFANG,
     .title = "drugWinelevelUp_jiufangTitle",
     .intro = "drugWinelevelUp_jiufangDes",
     .halfPriceIntro = "drugWinelevelUp_jiufangLevelbanjia",
     .nextLevel = "JiuFangLvUp",
     .confirm = "drugWinelevelUp_jiufangbtnSure",
     .atTop = "drugWine_JiuFangTopLevel"},
};

rt::Value button(int look, const char* text, const char* tag)
{
    return QmBtnPm::getSglBtn(look, say(text), tag, rt::textOf(DrugWineLevelUp::NAME, "_", tag));
}

} // namespace

void DrugWineLevelUp::showFun()
{
    ModWinBase::showFun();
    frame_ = keep(DownPubWin::borrow());
    watchUserData(rt::handler(this, &DrugWineLevelUp::refreshUi));
    refreshUi();
}

void DrugWineLevelUp::disposeUiFun()
{
    frame_ = nullptr;
    ModWinBase::disposeUiFun();
}

void DrugWineLevelUp::refreshUi()
{
    const House& house = houses[workshopType()];
    giveBackAll("page");
    const auto icon = keep(ModIcon::borrow(), "page");
    icon->resetModIcon(house.icon, IconBase::SIZE_TYPE1);
    icon->setLv(DrugWineUtils::levelOf(workshopType()).level + 1);
    frame_->open(*topSprite(), {.title = say(house.title),
                                .close = rt::handler(this, [] { Sections::backSection(); }),
                                .icon = icon,
                                .content = makeContent(),
                                .buttons = QmBtnPm::getAtsBtns(button(1, "drugWinelevelUp_btnCancel", "cancel"),
                                                               button(0, house.confirm, "qianghua")),
                                .click = rt::handler(this, &DrugWineLevelUp::onButton)});
}

rt::Ref<rt::Sprite> DrugWineLevelUp::makeContent()
{
    const House& house = houses[workshopType()];
    const rules::Workshop& shop = DrugWineUtils::workshop(workshopType());
    const DrugWineUtils::Level at = DrugWineUtils::levelOf(workshopType());
    const bool isHalfPrice = UMission::instance().isMissStart(shop.halfPrice),
               isTop = at.level >= rules::topWorkshopLevel;
    price_ = rules::strengtheningCost(
        ConRwdListBase::instance().getRealRwdList(rt::textOf(shop.levelCost, at.level + 1)), isHalfPrice);

    const auto content = rt::make<rt::Sprite>();
    AutoTypeSet rows(content, {0, 0, frame_->width(), 0}, AutoTypeSet::MIDDLE);
    rows.verSpace = Ui::textVerSpace2();
    const auto addText = [&](const rt::Key& key, const rt::Value& filling = {}) {
        const auto line = makeText(QmTFStyle::Intro_TF, "");
        line->setMultiLine(true);
        line->setWidth(DownPubWin::normalContainWidth());
        line->setText(say(key, filling));
        rows.add(line);
    };

    const auto bar = keep(QmExpBar::borrow(), "page");
    bar->setWidth(DownPubWin::normalContainWidth());
    bar->setMax(at.maxExp);
    bar->setCur(at.curExp);
    rows.add(bar);
    if (isHalfPrice)
        addText(house.halfPriceIntro, rt::record({{"timeStr", DrugWineUtils::timeLeftOf(shop.halfPrice)}}));
    else
        addText(house.intro);

    const auto heading = keep(SplitComponent::borrow(SplitStyle::TITLE1_STYLE), "page");
    heading->setText(say("drugWinelevelUp_IntroTitle"));
    rows.add(heading);
    if (!isTop) addText("drugWinelevelUp_levelCiShuDes", rt::record({{"curExp", at.curExp}, {"maxExp", at.maxExp}}));
    addText(rt::textOf(house.nextLevel, at.level + 2));

    const auto cost = keep(CostCmpt::borrow(), "page");
    cost->setShowTitle(true);
    cost->resetItems(price_);
    rows.add(keep(SplitComponent::borrow(SplitStyle::LINE_H1), "page"));
    rows.add(cost);
    cost->setX(DownPubWin::normalStartX());
    rows.add(keep(SplitComponent::borrow(SplitStyle::LINE_H1), "page"));
    return content;
}

void DrugWineLevelUp::onButton(ButtonBase& button)
{
    if (button.label() == "cancel") return Sections::backSection();
    if (DrugWineUtils::levelOf(workshopType()).level >= rules::topWorkshopLevel)
        return MsgBox::addMsg(say(houses[workshopType()].atTop), NAME);
    SoundManager::instance().PlaySound("sou_jiudanstrengthen");
    DrugWineUtils::send(workshopType(), {{"act", rules::ACT_STRENGTHEN}, {"levelTimes", 1}, {"price", price_}});
}

} // namespace game
