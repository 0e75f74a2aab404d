#include "basic/component/skill/SkillCard.h"

#include "component/Placing.h"
#include "component/UiBaseConfig.h"

#include <numbers>

namespace game {

namespace {

using Ui = UiBaseConfig;

constexpr std::uint32_t ofAssistant = 0xFFF000;
constexpr std::size_t longestColumn = 3;

// One letter below the other; of a long name two and two, or they would be too small to read.
rt::Ref<rt::Sprite> makeName(const std::string& name, int variant)
{
    const auto letters = rt::toCodePoints(name);
    if (letters.size() <= longestColumn) return makeColumn(QmTFStyle::Skill_TF, name, variant);
    const auto block = rt::make<rt::Sprite>();
    for (std::size_t i = 0; i < letters.size(); i += 2) {
        const auto line = makeText(QmTFStyle::Skill_TF, rt::fromCodePoints(letters.substr(i, 2)), variant);
        line->setY(block->height());
        block->addChild(line);
    }
    return block;
}

} // namespace

double SkillCard::width() const { return Ui::px(skill_ ? 55 : 52); }

double SkillCard::height() const { return Ui::px(110); }

void SkillCard::refresh(const rt::Ref<FightSkill>& skill)
{
    skill_ = skill;
    removeAll();
    const rt::Rect box{0, 0, width(), height()};
    if (!skill) addChild(makeImage("skill_place", NAME, box));
    const auto back = makeImage("iconbk_skill_sign0", NAME, box);
    addChild(back);
    if (!skill) return back->setAlpha(0.2);

    const bool isLearnt = skill->lv() > 0, isTaught = skill->asstType() != -1;
    back->setAlpha(isLearnt ? 1 : 0.5);
    if (isTaught) back->setColor(ofAssistant);
    const rt::Rect room{0, Ui::px(25), width(), Ui::px(80)};
    const auto name = makeName(skill->name(), isTaught);
    setScale(*name, std::min({1.0, room.height / name->height(), 0.8 * room.width / name->width()}));
    centreIn(*name, room);
    name->setAlpha(isLearnt ? 1 : 0.7);
    addChild(name);
    if (isLearnt) addLevel();
    if (skill->lock() == 1) addLock();
}

void SkillCard::addLevel()
{
    rt::Ref<rt::Node2D> level = QmImage::getQmImage("skill_max_dot", NAME); // for a skill that has but one
    if (skill_->topLvLmt() != 1) {
        const auto number = makeText(QmTFStyle::Skill_TF, std::to_string(skill_->lv()), 3);
        number->setFontSize(Ui::px(21));
        level = number;
    }
    centreIn(*level, {0, Ui::px(2), width(), Ui::px(23)});
    addChild(level);
}

void SkillCard::addLock()
{
    const auto lock = QmImage::getQmImage("icon_lock", NAME);
    centreIn(*lock, {});
    const auto hanging = rt::make<rt::Sprite>();
    hanging->addChild(lock);
    hanging->moveTo(0.7 * width(), height());
    hanging->setRotation(-std::numbers::pi / 8);
    addChild(hanging);
}

} // namespace game
