#include "sections/general/GenFightDetail.h"

#include "basic/component/city/CityIcon.h"
#include "basic/component/processbar/ProcessBar.h"
#include "basic/component/skill/SkillCard.h"
#include "basic/language/Say.h"
#include "basic/usrdtsystem/city/City.h"
#include "basic/usrdtsystem/gcondt/ConFightBase.h"
#include "basic/usrdtsystem/gcondt/ConGenStatusBase.h"
#include "basic/usrdtsystem/rules/Training.h"
#include "basic/verifying/BanHaoVerifying.h"
#include "sections/fightshowA/server/ServerFight.h"
#include "sections/general/GenWords.h"
#include "sections/generalKuangHuaMoHua/KuangHuaMoHuaManager.h"
#include "sections/message/MsgBox.h"

namespace game {

using rt::Key;
using rt::Value;
using Ui = UiBaseConfig;

namespace {

using Keys = std::array<const char*, 4>; // down the left column, then down the right one
constexpr Keys trained{"cmd", "iq", "agi", "frc"}, ofFights{"str", "ats", "dfs", "adf"};
constexpr std::string_view plainAttacks[] = {"sk10000", "sk10001", "sk10002"};

rt::Ref<FightSkill> skillOf(const Value& entry)
{
    const auto skill = rt::make<FightSkill>();
    skill->resetFightSkill(keyOf(entry["id"]), rt::record({{"lv", entry["lv"].orElse(entry["level"])}}));
    return skill;
}

// Values that differ from those before are coloured.
void addBlock(Sheet& sheet, const Keys& keys, const Value& now, const Value& before)
{
    const double top = sheet.end, width = 0.359375 * Ui::bottomBarWid();
    for (std::size_t i = 0; i < keys.size(); ++i) {
        if (i == 2) sheet.end = top;
        const double x = i < 2 ? sheet.left() : 0.5 * Ui::bottomBarWid();
        const double value = rt::toNumber(now[keys[i]].orElse(0)),
                     change = value - rt::toNumber(before[keys[i]].orElse(0));
        const auto name = sheet.label(ConGenStatusBase::instance().getStatusName(keys[i]), 0, 0);
        sheet.put(*name, x);
        const auto number = sheet.label(rt::textOf(rt::toInt(value)), 0, name->y());
        number->setX(x + width - number->width());
        if (change != 0) number->setColor(change > 0 ? Sheet::RAISED : Sheet::LOWERED);
    }
}

void addPowerAndHealth(Sheet& sheet, const Value& start, const Value& now)
{
    const double column = sheet.left() + Ui::px(155);
    sheet.put(*sheet.label(say("genStatus_zhanli"), 0, 0), sheet.left());
    sheet.label(rt::textOf(rt::toInt(start["zhanli"])), column, 0, 3);
    const auto name = sheet.label(say("genStatus_shengming"), 0, 0);
    sheet.put(*name, sheet.left());
    const int most = std::max(rt::toInt(now["maxHp"]), 0), held = most ? std::max(rt::toInt(now["hp"]), 0) : 0;
    const auto bar = sheet.add(QmBloodBar::borrow());
    bar->resetStyle(most && held >= most ? ProcessBarStyle::Blood_1 : ProcessBarStyle::Blood);
    bar->setMax(most);
    bar->setCur(held);
    bar->moveTo(column, name->y() + (name->height() - bar->height()) / 2);
}

void addStates(Sheet& sheet, const Value& now)
{
    std::string states;
    for (const Value name : ConFightBase::instance().getShowRoleStateArr().items())
        if (ServerFight::hasState(now, keyOf(name)) != 0) states += say(rt::textOf("fight_", name)) + "  ";
    if (!states.empty()) sheet.text(say("fight_stateDis") + states);
    for (const auto kind : {GenFightDetail::LOWERED, GenFightDetail::RAISED})
        if (const std::string line = GenFightDetail::getBufferStr(now, kind); !line.empty())
            sheet.text(line)->setColor(kind == GenFightDetail::RAISED ? Sheet::RAISED : Sheet::LOWERED);
}

} // namespace

std::string GenFightDetail::getBufferStr(const Value& now, BufferKind kind)
{
    constexpr double againstRounding = 1e-6; // 0.29 * 100 falls just short of 29
    std::string line;
    for (const Value buffer : now["buffer"].items()) {
        for (const Value action : buffer["action"].items()) {
            const double value = rt::toNumber(action["value"]);
            const bool isOnTroops = action["name"] == "hp"; // so many come or go each round; all others are shares
            const Value sign = isOnTroops ? Value(value < 0 ? "-" : "+") : action["op"];
            if (!(action["type"] == "attri" && sign == (kind == RAISED ? "+" : "-"))) continue;
            const bool isRenamed = action["name"] == "antHit" && BanHaoVerifying::genFightAttriChange();
            line += rt::textOf(say(rt::textOf("fight_", action["name"], isRenamed ? "_1" : "")),
                               rt::toInt(isOnTroops ? std::abs(value) : value * 100 + againstRounding),
                               isOnTroops ? "" : "%", kind == RAISED ? "↑  " : "↓  ");
        }
    }
    return line;
}

SheetBox::Look GenFightDetail::draw(Sheet& sheet)
{
    const auto general = generalAt("general");
    const Value start = sectionSwitch()["start"], now = sectionSwitch()["now"];
    const Key transformation = general ? KuangHuaMoHuaManager::instance().getskillIdWithGid(general->id()) : Key();
    addPowerAndHealth(sheet, start, now);
    for (const Value entry : start["skillListB"].items())
        if (transformation && keyOf(entry["id"]) == transformation)
            sheet.text(say(general->isGeneral() ? "kuanghuaji" : "mohuaji") + "  " + skillOf(entry)->name());
    addBlock(sheet, trained, start, start);
    sheet.put(*sheet.add(makeImage("line_fenge5", NAME, {0, 0, sheet.right() - sheet.left(), Ui::px(4)})), sheet.left(),
              Ui::standardGap1());
    addBlock(sheet, ofFights, now, start);
    if (general) drawSkills(sheet, transformation);
    addStates(sheet, now);

    Look look{.title = "", .buttons = QmBtnPm::getDefConfirmBtns(), .general = general, .showLine = false};
    if (general) {
        look.title = rt::toText(start["name"].orElse(general->fullNameXMZ()));
        return look;
    }
    const auto city = rt::make<City>();
    city->resetCity(keyOf(start["id"]));
    const auto icon = sheet.add(CityIcon::borrow());
    icon->resetCityIcon(city, IconBase::SIZE_TYPE1);
    look.title = city->name();
    look.icon = icon;
    return look;
}

// Each slot shows the first skill that belongs there.
void GenFightDetail::drawSkills(Sheet& sheet, const Key& transformation)
{
    std::array<rt::Ref<FightSkill>, rules::skillSlots> slots;
    bool hasAny = false;
    for (const char* list : {"skillList", "skillListB"}) {
        for (const Value entry : sectionSwitch()["start"][list].items()) {
            const auto skill = skillOf(entry);
            if (std::ranges::count(plainAttacks, skill->id().text()) || skill->id() == transformation) continue;
            hasAny = true;
            const int slot = rules::slotOf(skill->skillCfg());
            if (slot >= 0 && !slots[std::size_t(slot)]) slots[std::size_t(slot)] = skill;
        }
    }
    const double top = sheet.end;
    for (std::size_t i = 0; hasAny && i < slots.size(); ++i) {
        const auto card = sheet.add(rt::make<SkillCard>());
        card->refresh(slots[i]);
        const double pitch = card->width() + Ui::leftGap4(), fromMiddle = (double(i) - 3) * pitch;
        sheet.end = top;
        sheet.put(*card,
                  sheet.middle() + fromMiddle + (i < 3 ? Ui::leftGap4() - Ui::leftGap2() / 2 : Ui::leftGap2() / 2),
                  Ui::verSpace2());
        if (slots[i]) onTap(*card, NAME, rt::textOf(i), [this, skill = slots[i]] { clickSkill(*skill); });
    }
}

void GenFightDetail::clickSkill(const FightSkill& skill)
{
    const std::string use = skill.type() == FightSkill::TYPE_PASSIVE
                                ? say("skillDetain_xiaohaobeidongDes")
                                : say("fight_xiaohaoDes", rt::record({{"dotNum", skill.dot()}}));
    const std::string level = textOrEmpty(skill.skillCfg()[rt::textOf("levInfo", skill.lv())]);
    topSprite()->setVisible(false); // until the box has closed
    MsgBox::addMsg(rt::textOf(skill.intro(), "\n\n<#00ff00>", level, "</#>\n\n", use), NAME, spacedOut(skill.name()));
}

} // namespace game
