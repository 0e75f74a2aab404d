#include "sections/gang/GangListWindow.h"

#include "basic/net/command/DoGangAction.h"
#include "basic/usrdtsystem/UGang.h"
#include "component/Placing.h"
#include "core/Sections.h"
#include "runtime/value/Sort.h"
#include "sections/gang/GangMainDetailWindow.h"
#include "sections/gang/ui/cmpt/GangListItem.h"
#include "sections/message/FlyBox.h"
#include "sections/message/MsgBox.h"

namespace game {

using Ui = UiBaseConfig;

void GangListWindow::initUiFun()
{
    setBottom();
    const rt::Rect strip = addStrip("gangList_heading");
    mainButton_ = keep(gang::makeButton(QmButtonStyle::BtnD_V2, NAME, "btn_Create", "btn_Create",
                                        rt::handler(this, &GangListWindow::onMainButton)));
    centreIn(*mainButton_,
             {strip.width - Ui::leftGap2() - mainButton_->width(), strip.y, mainButton_->width(), strip.height});
    bottomSprite()->addChild(mainButton_);

    const double top = strip.bottom() + Ui::verSpace2();
    rows_ = keep(rt::make<GangRowList>(NAME, modStageW(), Ui::bottomY1() - top, rt::handler(this, [] { return 0; })));
    rows_->setY(top);
    bottomSprite()->addChild(rows_);
}

void GangListWindow::disposeUiFun()
{
    mainButton_ = nullptr;
    rows_ = nullptr;
    GangWindow::disposeUiFun();
}

void GangListWindow::initEvtFun()
{
    GangWindow::initEvtFun();
    followGuilds(rt::handler(this, &GangListWindow::refreshData));
}

// Whoever looks for a guild sees those with room first.
void GangListWindow::refreshData()
{
    const bool isOutside = UGang::instance().gangId().empty();
    auto gangs = Gang::refGangDataVec();
    rt::sortBy(gangs, [](const auto& gang) { return double(gang->score()); }, rt::Order::falling);
    if (isOutside)
        std::ranges::stable_partition(gangs, [](const auto& gang) { return gang->maxNum() > gang->curNum(); });

    mainButton_->setText(say(isOutside ? "btn_Create" : "btn_MyGang"));
    rows_->show<GangListItem>(gangs.size(), [&](GangListItem& row, std::size_t index) {
        row.callBackFun = rt::handler(this, &GangListWindow::onRowButton);
        row.resetData(*gangs[index]);
    });
}

void GangListWindow::onMainButton()
{
    const std::string own = UGang::instance().gangId();
    if (!own.empty()) return onRowButton("detail", own);
    if (!GGangList::instance().judgePow(GGangList::CREATEPOW)) return FlyBox::addFlyMsg(say("Gang_CreateTip"), NAME);
    Sections::show("CreateWindow", NAME, createParam());
}

void GangListWindow::onRowButton(const rt::Key& label, const std::string& gangId)
{
    if (label.text() == "detail")
        return openInstead(GangMainDetailWindow::NAME, GangMainDetailWindow::createParam(gangId));
    if (label.text() == "apply") return DoGangAction::applyGang(gangId);
    if (!UGang::instance().isCanGangJoin()) return FlyBox::addFlyMsg("今天已经请求过", NAME);
    const auto send = [gangId] { DoGangAction::sendJoinMail(gangId); };
    MsgBox::ask(NAME, {.text = say("Gang_AskJoin"), .title = say("btn_join"), .confirm = {rt::handler(this, send)}});
}

} // namespace game
