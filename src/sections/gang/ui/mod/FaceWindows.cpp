#include "sections/gang/ui/mod/FaceWindows.h"

#include "basic/component/splitComponent/SplitStyle.h"
#include "basic/language/Say.h"
#include "basic/net/command/DoGangAction.h"
#include "basic/usrdtsystem/UGang.h"
#include "basic/usrdtsystem/rules/Guilds.h"
#include "component/Placing.h"
#include "sections/message/FlyBox.h"
#include "utils/sound/SoundManager.h"

namespace game {

namespace {

using rules::guilds::Emblem;

constexpr GangPopupRow founding{.name = CreateWindow::NAME,
                                .title = "Title_CreateGang",
                                .confirmText = "btn_Create",
                                .line = SplitStyle::LINE_H2,
                                .hasCostTitle = true,
                                .takesBackKey = true},
    renaming{EditNameWindow::NAME, "Title_EditName", "btn_Edit", SplitStyle::LINE_H2, true, true},
    redrawing{EditIconWindow::NAME, "Title_EditIcon", "btn_Edit", SplitStyle::LINE_H1};

int longestName() { return rt::toInt(GGangList::gangCfg()["gangNmMaxChar"]); }

} // namespace

// --- Founding

CreateWindow::CreateWindow() : GangPopup(founding) {}

void CreateWindow::initEvtFun()
{
    GangPopup::initEvtFun();
    watch(UGang::instance(), rt::handler(this, &CreateWindow::onMembership));
}

void CreateWindow::addContent(AutoTypeSet& rows)
{
    addText(rows, say("Win_CreateGang_Tip0"));
    box_ = addBox(rows, "Win_CreateGang_Tip0", {.maxChars = longestName()});
}

rt::Value CreateWindow::cost() const { return gold(rules::guilds::foundingPrice); }

std::string CreateWindow::footnote() const
{
    const int level = GGangList::creatVipLimit();
    return level > 0 ? sayNum("Win_CreateGang_Tip1", level) : say("Win_CreateGang_anybody");
}

void CreateWindow::confirm()
{
    if (box_->text().empty()) return FlyBox::addFlyMsg(say("Gang_NameNotEmpty"), NAME);
    if (const auto name = gang::checkName(box_->text(), NAME)) DoGangAction::createGang(*name, Emblem::draw().id());
}

void CreateWindow::onMembership()
{
    if (UGang::instance().gangId().empty()) return;
    if (UGang::instance().isGangMaster()) SoundManager::instance().PlaySound(gang::gong);
    gang::returnToHub(NAME);
}

// --- Another name

EditNameWindow::EditNameWindow() : GangPopup(renaming) {}

void EditNameWindow::initEvtFun()
{
    GangPopup::initEvtFun();
    followGuilds(rt::handler(this, &EditNameWindow::checkNameChange));
}

void EditNameWindow::addContent(AutoTypeSet& rows)
{
    sent_.reset();
    addText(rows, say("Win_EditName_Tip"));
    box_ = addBox(rows, "Win_CreateGang_Tip0", {.maxChars = longestName()});
}

rt::Value EditNameWindow::cost() const { return gold(rules::guilds::renamingPrice(GGangList::gangCfg())); }

void EditNameWindow::confirm()
{
    const auto own = gang::own();
    if (box_->text().empty()) return FlyBox::addFlyMsg(say("Fly_CreateGang_Tip0"), NAME);
    if (own && box_->text() == own->gangName()) return FlyBox::addFlyMsg(say("Fly_CreateGang_Tip1"), NAME);
    const auto name = gang::checkName(box_->text(), NAME);
    if (!name) return;
    sent_ = name;
    DoGangAction::changeName(*name);
}

void EditNameWindow::checkNameChange()
{
    if (const auto own = gang::own(); own && own->gangName() == sent_) close();
}

// --- Another emblem

EditIconWindow::EditIconWindow() : GangPopup(redrawing) {}

void EditIconWindow::addContent(AutoTypeSet& rows)
{
    const auto own = gang::own();
    curIconId_.clear();
    icon_ = keep(GangIcon::borrow());
    icon_->resetGangIcon(own ? own->icon() : "");
    const auto redraw = keep(gang::makeButton(QmButtonStyle::iconBtnRefreshgang, NAME, "refresh", {},
                                              rt::handler(this, &EditIconWindow::refGangIcon), 0));
    addLine(rows, {makeText(QmTFStyle::Intro_TF, say("Win_EditIcon_Tip")), icon_, redraw});
    redraw->setY(icon_->height() * 0.85 - redraw->height());
}

rt::Value EditIconWindow::cost() const
{
    const rt::Value price = GGangList::gangCfg()["changeIconPrice"];
    return price.isNumber() ? gold(rt::toInt(price)) : rt::array();
}

void EditIconWindow::refGangIcon()
{
    curIconId_ = Emblem::draw().id();
    icon_->resetGangIcon(curIconId_);
}

void EditIconWindow::confirm()
{
    if (curIconId_.empty()) return;
    DoGangAction::changeIcon(curIconId_);
    close();
}

} // namespace game
