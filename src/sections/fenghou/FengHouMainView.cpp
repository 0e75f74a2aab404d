#include "sections/fenghou/FengHouMainView.h"

#include "basic/component/sani/HalfBody.h"
#include "basic/language/Say.h"
#include "sections/worldmap/GoFight.h"
#include "sections/yanwutai/GoFightArena.h"

namespace game {

using Ui = UiBaseConfig;
using War = FengHouDataMananger;

namespace {

void beginFightFun(const FtMembers& members, int totalPower)
{
    War::signUp(GoFight::getGoFightPar(members), totalPower);
}
void pickTeam() { GoFightFengHou::instance().chooseGeneralForFight(War::cityKey(), rt::handler(&beginFightFun)); }

} // namespace

void FengHouMainView::initUiFun()
{
    addGround(WAR_GROUND);
    const auto button = keep(QmButton::borrow(QmButtonStyle::BtnB_V2, "FengHouMainView_baoming"));
    button->setText(say("fenghou_c_baomingBtn"));
    button->setMouseEvtFun(rt::handler(&pickTeam));
    button->moveTo((modStageW() - button->width()) / 2, Ui::bottomY1() - button->height() - Ui::verSpace2());

    const auto entrants = keep(rt::make<FengHouContentView>(modStageW(), NAME));
    entrants->setY(button->y() - Ui::verSpace2() - entrants->curViewHeight());
    entrants_ = entrants;

    const double room = entrants->y() - Ui::topY1();
    const auto host = keep(HalfBody::borrow());
    host->resetHalfBody("g1055", HalfBody::TYPE1);
    const double height = std::min(0.92 * room, Ui::px(520));
    host->resetWH(host->width() * height / std::max(host->height(), 1.0), height);
    host->moveTo(0, entrants->y() - height);

    const auto title = keep(QmImage::borrow("fh_title", NAME));
    centreIn(*title, {modStageW() - title->width() - Ui::leftGap1(), Ui::topY1(), title->width(), room});
    for (const auto& part : std::initializer_list<rt::Ref<rt::Node2D>>{title, host, entrants, button})
        bottomSprite()->addChild(part);
}

void FengHouMainView::initEvtFun()
{
    SidePanel::initEvtFun();
    follow(War::instance(), rt::handler(this, [this](const std::string& notice) {
               if (notice == War::FENGHOU_ENTERLIST) entrants_.lock()->refreshView();
           }));
    War::setupEnterList();
}

} // namespace game
