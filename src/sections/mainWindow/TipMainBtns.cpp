#include "sections/mainWindow/TipMainBtns.h"

#include "component/Placing.h"
#include "core/Sections.h"
#include "sections/mainWindow/otherclass/BtnListTip.h"
#include "utils/events/TouchObjects.h"

namespace game {

const rt::Key TipMainBtns::NAME{"TipMainBtns"};

namespace {

using Ui = UiBaseConfig;

constexpr double ARROW_WIDTH = 15, ARROW_TOP_DIS = 44; // of the back's pointer, in pixels of the stage

template <int type>
void openBeside(ButtonBase& button)
{
    const rt::Point middle = button.localToStage(button.width() / 2, button.height() / 2);
    Sections::show(TipMainBtns::NAME, MainBtn::NAME, TipMainBtns::createParmm(type, middle.x, middle.y));
}

} // namespace

void TipMainBtns::addMainBtns()
{
    MainBtn::add({.key = "atvlist",
                  .action = &openBeside<TYPE_FULI>,
                  .shown = [] { return BtnListTip::isAnyShowing(BtnListTip::totalTipBtns_fuli()); },
                  .redPoint = &BtnListTip::isFuLiRedPoint,
                  .countdown = &BtnListTip::getFuLiCdSeconds});
    MainBtn::add({.key = "tehui",
                  .action = &openBeside<TYPE_TEHUI>,
                  .shown = [] { return BtnListTip::isAnyShowing(BtnListTip::totalTipBtns_tehui()); },
                  .redPoint = &BtnListTip::isTeHuiRedPoint});
}

// --- Look

void TipMainBtns::disposeUiFun()
{
    BtnListTip::instance().clear();
    DownPopWinMod::disposeUiFun();
}

void TipMainBtns::runCurModFun()
{
    const rt::Value asked = sectionSwitch();
    const double gx = rt::finiteOr(asked["gx"], 0), gy = rt::finiteOr(asked["gy"], 0);
    const bool isLeft = gx < Ui::centerX();
    const double side = isLeft ? 1 : -1, gap = Ui::verSpace0(), pad = Ui::verSpace2();

    const auto grid = keep(rt::Ref(&BtnListTip::instance()));
    const auto keys = rt::toInt(asked["type"]) == TYPE_FULI ? grid->totalTipBtns_fuli() : grid->totalTipBtns_tehui();
    grid->resetTipBtnList(keys, isLeft, rt::handler(this, &TipMainBtns::onButton));
    grid->moveTo(side * (ARROW_WIDTH + pad + gap), pad);

    const double width = BtnListTip::maxCol * (Ui::modBtnW() + gap) + gap + 2 * pad + ARROW_WIDTH;
    const double height = grid->maxRow() * (Ui::modBtnH() + gap) + gap + 2 * pad;
    const auto backSpr = rt::make<rt::Sprite>();
    backSpr->addChild(makeImage("icon_di", NAME, {-width, 0, width, height}));
    backSpr->setScaleX(-side); // its pointer is on the right

    const auto mainSpr = keep(rt::make<rt::Sprite>());
    mainSpr->addChild(backSpr);
    mainSpr->addChild(grid);
    mainSpr->moveTo(gx + side * (Ui::modBtnW() / 2 + ARROW_WIDTH), gy - ARROW_TOP_DIS);
    topSprite()->addChild(mainSpr);
    TouchObjects::add(backSpr.get(), NAME, "back", {isLeft ? 0 : -width, 0, width, height},
                      rt::handler(this, &TipMainBtns::onOutside), {.negation = true});
}

// --- Taps

// This list closes first, since it lets no other screen open.
void TipMainBtns::onButton(ButtonBase& button)
{
    Sections::clearSection(NAME);
    MainBtnCall::callMainBtnAction(button);
}

void TipMainBtns::onOutside(const rt::Key&, const rt::Key& type)
{
    if (type == TouchType::CLICK) Sections::clearSection(NAME);
}

} // namespace game
