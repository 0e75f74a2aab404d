#include "sections/gang/GangMainDetailWindow.h"

#include "basic/component/back/BackGround.h"
#include "basic/component/opt/TabTFOptions.h"
#include "basic/net/command/DoGangAction.h"
#include "basic/usrdtsystem/UGang.h"
#include "basic/usrdtsystem/rules/Tables.h"
#include "component/Placing.h"
#include "sections/gang/ui/modSp/GangInfoSp.h"
#include "sections/gang/ui/modSp/GangPeopleSp.h"

namespace game {

namespace {

using Ui = UiBaseConfig;

template <class Tab>
rt::Ref<GangTab> make()
{
    return rt::make<Tab>();
}
constexpr std::pair<const char*, rt::Ref<GangTab> (*)()> tabs[]{
    {"Gang_Info", &make<GangInfoSp>}, {"Gang_Mem", &make<GangMemListSp>}, {"Gang_Apply", &make<GangApplySp>}};

double pageY() { return Ui::topY3() + TabTFOptions::optionsHeight() + Ui::verSpace2(); }

} // namespace

// --- Life

GangMainDetailWindow::GangMainDetailWindow() : GangWindow(NAME) {}
GangMainDetailWindow::~GangMainDetailWindow() = default;

void GangMainDetailWindow::initUiFun()
{
    setBottom();
    addButtons();
    titleBack_ = keep(BackGround::borrow());
    titleBack_->resetBackGround(2, modStageW(), Ui::px(260));
    titleBack_->setY(Ui::topY3());
    bottomSprite()->addChild(titleBack_);
    if (!Ui::isHorVersionClient()) {
        shadow_ = keep(makeImage("Opt_BkShadow", NAME, {0, 0, modStageW(), Ui::verSpace1()}));
        bottomSprite()->addChild(shadow_);
    }
    page_ = keep(rt::make<rt::Sprite>());
    page_->moveTo(bottomGap(), pageY());
    bottomSprite()->addChild(page_);
    tabBar_ = keep(TabTFOptions::borrow());
    tabBar_->setTabSltChgCallBack(rt::handler(this, &GangMainDetailWindow::chooseTab));
    tabBar_->setY(Ui::topY3());
    bottomSprite()->addChild(tabBar_);
}

void GangMainDetailWindow::addButtons()
{
    const rt::Rect strip = addStrip();
    double right = strip.width - Ui::leftGap2();
    const auto add = [&](rt::Sprite& parent, const char* key, int variant, const std::function<void()>& click) {
        const auto button =
            keep(gang::makeButton(QmButtonStyle::BtnE_V2, NAME, key, key, rt::handler(this, click), variant));
        centreIn(*button, {right - button->width(), strip.y, button->width(), strip.height});
        right = button->x() - Ui::ButtonD_VerGap();
        parent.addChild(button);
    };
    answers_ = keep(rt::make<rt::Sprite>());
    bottomSprite()->addChild(answers_);
    add(*bottomSprite(), "btn_GangList", 1, [this] { openInstead("GangListWindow", GangWindow::createParam()); });
    add(*answers_, "onkeyDeny", 0, [this] { answerAll(1); });
    add(*answers_, "onkeyAgree", 1, [this] { answerAll(0); });
}

void GangMainDetailWindow::disposeUiFun()
{
    tabBar_ = nullptr;
    titleBack_ = nullptr;
    shadow_ = page_ = answers_ = nullptr;
    GangWindow::disposeUiFun();
}

void GangMainDetailWindow::initEvtFun()
{
    GangWindow::initEvtFun();
    followGuilds(rt::handler(this, &GangMainDetailWindow::layOut)); // the tabs follow the guilds by themselves
    watch(UGang::instance(), rt::handler(this, &GangMainDetailWindow::onMembership));
}

// Which tabs there are is decided here, and never by a push.
void GangMainDetailWindow::runCurModFun()
{
    std::vector<std::string> names;
    for (const auto& [name, make] : std::span(tabs).first(mayAnswer() ? 3 : 2))
        names.push_back(say(name));
    const int asked = rt::toInt(sectionSwitch()["optIndex"]),
              index = asked >= 0 && asked < std::ssize(names) ? asked : INFO;
    tabBar_->resetTabItems(std::move(names), index, NAME);
    tabBar_->resetTabEvent(bottomSprite().get(), 0, pageY(), modStageW(), Ui::bottomY1() - pageY());
    chooseTab(index);
}

void GangMainDetailWindow::hideFun()
{
    if (tab_) std::exchange(tab_, nullptr)->stop();
    tabIndex_ = -1;
    GangWindow::hideFun();
}

// --- Tabs

rt::Key GangMainDetailWindow::gangId() const { return rules::textOrEmpty(sectionSwitch()["gangId"]); }

bool GangMainDetailWindow::mayAnswer() const
{
    return GGangList::instance().judgePow(GGangList::DEALAPPLYPOW, gangId());
}

void GangMainDetailWindow::chooseTab(int index)
{
    if (index == APPLICANTS && !mayAnswer()) return tabBar_->setSelectedIndex(tabIndex_);
    if (std::exchange(tabIndex_, index) != index) {
        if (tab_) tab_->stop();
        tab_ = tabs[index].second();
        page_->addChild(tab_);
    }
    if (sectionSwitch().isRecord()) sectionSwitch().set("optIndex", index);
    tab_->show(gangId(), pageY());
    answers_->setVisible(index == APPLICANTS);
    layOut();
}

void GangMainDetailWindow::layOut() const
{
    const double bottom = pageY() + tab_->titleBotY();
    titleBack_->setHeight(bottom - Ui::topY3());
    if (shadow_) shadow_->setY(bottom);
}

// --- What happens

// Always those of his own guild, whichever is shown.
void GangMainDetailWindow::answerAll(int type) const
{
    const auto own = gang::own();
    if (!own) return;
    std::vector<std::string> uids;
    for (const rt::Value application : own->pendingList().items())
        uids.push_back(rt::toText(application["uid"]));
    DoGangAction::dealMultiApply(uids, type);
}

void GangMainDetailWindow::onMembership()
{
    const bool isMerged = !GGangList::instance().getGangDt(gangId()); // into the one that is his now
    if (isMerged || UGang::instance().gangId().empty()) gang::returnToHub(NAME);
}

} // namespace game
