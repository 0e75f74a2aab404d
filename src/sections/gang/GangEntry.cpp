#include "sections/gang/GangEntry.h"

#include "ani2d/AniManager.h"
#include "basic/net/command/DoGangAction.h"
#include "basic/usrdtsystem/GModuleOpen.h"
#include "basic/usrdtsystem/UGang.h"
#include "basic/verifying/Verifying.h"
#include "component/Placing.h"
#include "component/Taps.h"
#include "core/Sections.h"
#include "sections/gang/GangMainDetailWindow.h"
#include "utils/events/TouchObjects.h"

namespace game {

namespace {

using Ui = UiBaseConfig;

enum Way
{
    CREATE,
    DETAIL,
    SHOP,
    JOIN,
    LIST
};
constexpr const char* iconListCfg[]{"banghui_chuangjian", "banghui_xingxi", "banghui_chengyuan", "banghui_jiaru",
                                    "banghui_liebiao"};
const std::vector<Way> aniTypeArr[]{{CREATE}, {CREATE, JOIN}, {DETAIL, SHOP, LIST}}; // by state, from the left
constexpr int guildMoneyTab = 3;

} // namespace

// --- Life

void GangEntry::initUiFun()
{
    const rt::Rect screen{0, 0, modStageW(), Ui::stageH()};
    background_ = AniManager::playAni(Verifying::isGangBackVerifying() ? "replace_banghui_bg" : "banghui_bg");
    setScale(*background_,
             std::max(screen.width / background_->realWidth(), screen.height / background_->realHeight()));
    background_->setX((screen.width - background_->realWidth()) / 2);
    const auto window = keep(rt::make<rt::Sprite>());
    window->setClipRect(screen);
    window->addChild(background_);
    bottomSprite()->addChild(window);
    TouchObjects::add(window.get(), NAME, "bkGroundMask", screen);
}

void GangEntry::disposeUiFun()
{
    dropButtons();
    AniManager::disposeAni(std::exchange(background_, nullptr));
    aniType_ = NOT_BUILT;
    GangWindow::disposeUiFun();
}

void GangEntry::initEvtFun()
{
    GangWindow::initEvtFun();
    followGuilds(rt::handler(this, &GangEntry::gangDataRefreshEvt));
}

void GangEntry::showFun()
{
    GangWindow::showFun();
    background_->gotoAndPlay(0);
    for (int frame = 0; const auto& button : buttons_)
        button->gotoAndPlay(frame++);
    judgeRedPoint();
    if (GGangList::instance().gangListObj().size() > 0) gangDataRefreshEvt(); // the next answer may be long in coming
    DoGangAction::getGangList();
}

// --- The buttons

void GangEntry::gangDataRefreshEvt()
{
    const bool hasGuilds = GGangList::instance().gangListObj().size() > 0;
    const State state = !hasGuilds ? NO_GUILDS : UGang::instance().gangId().empty() ? OUTSIDE : MEMBER;
    if (std::exchange(aniType_, state) != state) refAni();
    judgeRedPoint();
}

void GangEntry::refAni()
{
    dropButtons();
    const auto& ways = aniTypeArr[aniType_];
    const double count = double(ways.size());
    for (const Way way : ways) {
        const auto button = AniManager::playAni(iconListCfg[way]);
        setScale(*button, std::min(Ui::standardScale(), modStageW() / count / button->realWidth()));
        const double width = button->realWidth(), height = button->realHeight();
        const double gap = (modStageW() - width * count) / (count + 1);
        button->moveTo(gap + double(buttons_.size()) * (width + gap), Ui::bottomY1() - height - Ui::verSpace1());
        bottomSprite()->addChild(button);
        onTap(*button, NAME, rt::textOf("animationKeyClick", int(way)), {button->x(), button->y(), width, height},
              [this, way] { onAnimationClickFun(way); });
        buttons_.push_back(button);
    }
}

void GangEntry::dropButtons()
{
    for (const auto& button : std::exchange(buttons_, {})) {
        TouchObjects::remove(button.get());
        button->removeFromParent();
        AniManager::disposeAni(button);
    }
}

void GangEntry::judgeRedPoint() const
{
    if (aniType_ != MEMBER) return;
    buttons_.front()->resetRedPointPosition(-Ui::px(40), Ui::px(30));
    buttons_.front()->showRedPoint(rt::handler(&GGangList::instance(), &GGangList::hasNewApply));
}

void GangEntry::onAnimationClickFun(int index)
{
    switch (index) {
    case CREATE: return void(Sections::show("CreateWindow", NAME, createParam()));
    case DETAIL:
        return openInstead(GangMainDetailWindow::NAME, GangMainDetailWindow::createParam(UGang::instance().gangId()));
    case SHOP:
        if (GModuleOpen::instance().isModuleOpened("shoppingGangMoney", true))
            openInstead("Shop", rt::record({{"type", 0}, {"tabIndex", guildMoneyTab}}));
        return;
    default: return openInstead("GangListWindow", createParam());
    }
}

} // namespace game
