#include "sections/atvList/fight/FightSheet.h"

#include "basic/component/rwd/RwdCmpt.h"
#include "basic/language/Say.h"
#include "basic/usrdtsystem/UCityList.h"
#include "basic/usrdtsystem/gcondt/ConFightBase.h"
#include "basic/usrdtsystem/gcondt/ConGenBase.h"

namespace game {

using rt::Value;
using Ui = UiBaseConfig;

// --- The sheet

void FightSheet::intro(const Value& entry)
{
    if (entry["intro"].truthy()) text(rt::toText(entry["intro"]));
    heading(say("trainFight_detail_t"));
}

void FightSheet::heading(const std::string& words)
{
    if (Ui::isHorVersionClient()) end += Ui::verSpace1(); // these windows are low enough for it
    title(words);
}

void FightSheet::term(const std::string& words)
{
    constexpr int pale = 2;
    if (!words.empty()) text(words, pale);
}

void FightSheet::generals(const Value& entry)
{
    std::string names;
    for (const Value id : entry["fixedGen"].items())
        names += ConGenBase::instance().getGenName(rules::keyOf(id)) + "  ";
    term(say("trainFight_detail_role") + (names.empty() ? say("trainFight_detail_any") : names));
    if (entry["fightGenMax"].truthy()) term(rt::textOf(say("trainFight_detail_rolemax"), entry["fightGenMax"]));
}

// Spread over the line, or in its middle when they are few; those that do not fit go on below.
void FightSheet::difficulties(const rt::Key& group, int count, int chosen, const rt::Handler<void(int)>& picked)
{
    if (count < 2) return;
    heading(say("yidaizhao_missDiff"));
    std::vector<rt::Ref<OptionButtonQMR>> options;
    for (int i = 0; i < count; ++i) {
        const auto option = options.emplace_back(add(OptionButtonQMR::borrow(rt::textOf(group.text(), i))));
        option->resetOptButton(difficultyName(count, i), 1);
        option->setGroupName(group);
        option->tag = i;
    }
    options.at(std::size_t(chosen))->setSelected(true);

    const double wide = options.front()->width(), spare = right() - left() - wide * count;
    const double gap = spare > 0 ? std::min(spare / (count - 1), 2 * Ui::leftGap1()) : Ui::leftGap3();
    double x = left() + std::max(spare - gap * (count - 1), 0.0) / 2, y = end + Ui::verSpace1();
    for (const auto& option : options) {
        if (x + wide > right() + 1) std::tie(x, y) = std::pair(left(), end + Ui::verSpace1());
        option->moveTo(x, y);
        x += wide + gap;
        end = y + option->height();
    }
    OptionButton::addGroupCallBack(group, rt::handler(this, [picked](const rt::Key& group) {
                                       const Value tag = OptionButton::getSltTags(group)[0];
                                       if (tag.isNumber()) picked(rt::toInt(tag));
                                   }));
}

void FightSheet::rewards(const Value& rwdId)
{
    if (!rwdId.truthy()) return;
    heading(say("trainFight_detail_get"));
    const auto row = add(RwdCmpt::borrow());
    row->resetRwdCmpt(RwdCmpt::LINE);
    row->resetItemsById(rules::keyOf(rwdId));
    centre(*row);
}

rt::Ref<CostCmpt> FightSheet::price(const Value& rwdId)
{
    const auto row = add(CostCmpt::borrow());
    row->setShowTitle(true);
    row->resetItemsById(rules::keyOf(rwdId));
    put(*row, left());
    return row;
}

rt::Ref<GenTeam> FightSheet::enemies(const std::string& title, const FtMembers& list)
{
    const auto team = add(GenTeam::borrow());
    const int teams = (int(list.size()) - 1 + MEMBER_NUM_PER_TEAM - 1) / MEMBER_NUM_PER_TEAM;
    team->resetData(title, width() - 2 * Ui::verSpace2(), std::max(teams, 1));
    team->setReadyArr(list);
    team->showBloodMax(true);
    if (list.size() > 1 && list[1]) team->setSltGen(list[1]);
    centre(*team);
    return team;
}

std::string FightSheet::placeOf(const Mission& mission, const Value& entry)
{
    const auto nameOf = [&](const Value& key) {
        return UCityList::instance().getCityName(mission.areaKey(), rules::keyOf(key));
    };
    const auto moving = mission.moveType() ? mission.city() : nullptr;
    const Value source = entry["sourceCity"], target = entry["city"];
    if (!moving && source.truthy() && source != target)
        return say("trainFight_detail_city1", rt::record({{"c0", nameOf(source)}, {"c1", nameOf(target)}}));
    return say("trainFight_detail_city0", rt::record({{"name", moving ? moving->name() : nameOf(target)}}));
}

std::string FightSheet::difficultyName(int count, int index)
{
    const Value names = ConFightBase::instance().getFightChooseDetail(count);
    return names.size() ? rt::toText(names[index % names.size()]) : "";
}

// --- The window

void FightWindow::hideFun()
{
    stopCurModule();
    frame_.reset();
    sheet_ = nullptr;
    ModWinBase::hideFun();
}

rt::Ref<FightSheet> FightWindow::newSheet()
{
    if (sheet_) sheet_->clear(); // its options leave their group before others join it
    return sheet_ = rt::make<FightSheet>();
}

void FightWindow::open(const std::string& title, const Buttons& buttons)
{
    const auto button = [this](int color, const char* text, const char* tag) {
        return text ? QmBtnPm::getSglBtn(color, say(text), tag, rt::textOf(name().text(), "_", tag)) : Value();
    };
    const int sideColor = buttons.ok ? QmBtnPm::COLOR_GREEN : QmBtnPm::COLOR_RED;
    if (!frame_) frame_ = DownPubWin::borrow();
    frame_->open(
        *topSprite(),
        {.title = title,
         .close = rt::handler(this, &FightWindow::onClose),
         .content = sheet_,
         .buttons =
             QmBtnPm::getAtsBtns(button(sideColor, buttons.can, "can"), button(QmBtnPm::COLOR_RED, buttons.ok, "ok")),
         .click = rt::handler(this, [this](ButtonBase& pressed) { pressed.label() == "ok" ? onOk() : onCan(); })});
    topSprite()->setVisible(true);
}

} // namespace game
