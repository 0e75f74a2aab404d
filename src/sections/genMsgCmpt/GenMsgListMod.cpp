#include "sections/genMsgCmpt/GenMsgListMod.h"

#include "basic/component/back/BackGround.h"
#include "basic/component/back/Scenery.h"
#include "basic/component/button/QmButton.h"
#include "basic/component/button/QmButtonStyle.h"
#include "basic/component/general/GenIcon.h"
#include "basic/component/list/ScrollItemList.h"
#include "basic/component/rwd/RwdCmpt.h"
#include "basic/language/Say.h"
#include "basic/shells/FightShell.h"
#include "basic/usrdtsystem/UGenList.h"
#include "core/Sections.h"
#include "sections/message/FlyBox.h"
#include "sections/message/MsgBox.h"
#include "sections/message/Sheet.h"
#include "sections/rwdBox/RwdListBox.h"
#include "utils/events/TouchObjects.h"

namespace game {

using rt::Value;
using Ui = UiBaseConfig;

namespace {

double rowHeight() { return Ui::getIconWidth(IconBase::SIZE_TYPE2) + 2 * Ui::standardGap1(); }

rt::Ref<General> generalOf(const Value& entry)
{
    return UGenList::instance().getMyGeneral(GenMsgListMod::NAME, keyOf(entry["gid"]));
}

std::string lineOf(const Value& entry) { return textOrEmpty(entry["msgl"].orElse(entry["msg"])); }

struct Row
{
    explicit Row(rt::Sprite& cell) : cell(cell) {}
    rt::Sprite& cell;
    rt::Ref<Sheet> sheet;
};

} // namespace

// Under a pop-up it could be neither read nor closed, and the way out of a fight would close it unread.
bool GenMsgListMod::isExcuteEnable()
{
    const auto open = Sections::curSecVec();
    return !FightShell::isFightShown() && (open.empty() || open.back()->type() <= type());
}

// The answer may come when any screen is open, so the ground lies in front of them all, and of the line at its edge.
void GenMsgListMod::addGround()
{
    const rt::Rect whole{0, 0, modStageW(), Ui::stageH()};
    const auto ground = keep(BackGround::borrow());
    ground->resetBackGround(3, whole.width, whole.height);
    topSprite()->addChild(ground);
    topSprite()->addChild(keep(Scenery::behindListOf(NAME, whole.width)));
    if (modStageStartX() > 0)
        topSprite()->addChild(keep(makeImage("pc_tiao", NAME, {0, 0, QmImage::getPlanW("pc_tiao"), whole.height})));
    TouchObjects::add(ground.get(), NAME, "back", whole);
}

void GenMsgListMod::initUiFun()
{
    ModWinBase::initUiFun();
    shown_ = sectionSwitch();
    addGround();

    const double foot = Ui::ButtonB_H() + 2 * Ui::verSpace3(), width = modStageW() - 2 * Ui::leftGap2();
    const auto list = keep(ScrollItemList::borrow({.view = {width, Ui::stageH() - Ui::topH1() - foot},
                                                   .cell = {width, rowHeight()},
                                                   .gap = {0, Ui::verSpace1()},
                                                   .margin = {0, Ui::verSpace2()}},
                                                  shown_["value"]["msgArr"], rt::handler(this, &GenMsgListMod::fill),
                                                  rt::handler(this, &GenMsgListMod::pick)));
    list->moveTo(Ui::leftGap2(), Ui::topH1());
    topSprite()->addChild(list);

    const auto sure = keep(QmButton::borrow(QmButtonStyle::BtnB_V2, "GenMsgListMod_btn_sure"));
    sure->setText(say("btn_sure"));
    sure->setMouseEvtFun(rt::handler(this, [] { Sections::hide(NAME, NAME, true); }));
    centreIn(*sure, {0, Ui::stageH() - foot, modStageW(), foot});
    topSprite()->addChild(sure);
}

void GenMsgListMod::doSecAutoStart()
{
    if (sectionSwitch().identity() == shown_.identity()) return;
    disposeUi();
    initUi();
}

void GenMsgListMod::fill(KivChildItem& cell) const
{
    const Value entry = cell.itemDt();
    const double width = modStageW() - 2 * Ui::leftGap2();
    Row& row = cell.extraUiObj<Row>();
    if (row.sheet) row.sheet->removeFromParent();
    row.sheet = rt::make<Sheet>(width);
    row.cell.addChild(row.sheet);

    Sheet& sheet = *row.sheet;
    sheet.back("skill_unselected", {0, 0, width, sheet.end = rowHeight()});
    const auto head = sheet.add(GenIcon::borrow());
    head->resetGenIcon(generalOf(entry), IconBase::SIZE_TYPE2);
    head->moveTo(Ui::standardGap1(), Ui::standardGap1());
    double right = width - Ui::standardGap2();
    if (entry["rewardList"].size()) {
        const auto rewards = sheet.add(RwdCmpt::borrow());
        rewards->resetRwdCmpt(RwdCmpt::LINE, entry["rewardList"].slice(0, 2));
        right -= rewards->width();
        rewards->moveTo(right, (rowHeight() - rewards->height()) / 2);
    }
    const auto line = sheet.label(lineOf(entry), 0, 0);
    line->setColor(Ui::fontColor5());
    line->setMultiLine(true);
    line->setWidth(right - rowHeight() - Ui::verSpace1());
    putRightOf(*line, *head, Ui::standardGap2());
}

void GenMsgListMod::pick(const rt::Key&, const rt::Key& type, int, int, KivChildItem& cell) const
{
    if (type != TouchType::CLICK) return;
    const Value entry = cell.itemDt();
    if (entry["rewardList"].truthy()) {
        const auto text = entry["msg"].truthy() ? std::optional(rt::toText(entry["msg"])) : std::nullopt;
        Sections::actSection(RwdListBox::NAME, RwdListBox::createParamForReward(entry["rewardList"], text), NAME);
    } else if (sectionSwitch()["type"] == TYPE_BANQUET) {
        const auto general = generalOf(entry);
        MsgBox::showMsg(NAME, lineOf(entry), general ? MsgPm::getGen(general->id(), general) : nullptr);
    } else {
        FlyBox::addFlyMsg(lineOf(entry), NAME);
    }
}

} // namespace game
