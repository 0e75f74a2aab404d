#include "basic/component/skill/SkillCardList.h"

#include "component/Placing.h"
#include "component/UiBaseConfig.h"
#include "utils/events/TouchObjects.h"

namespace game {

using Ui = UiBaseConfig;

SkillCardList::SkillCardList(int number)
    : back_(makeImage("fk_card13", NAME, {0, 0, Ui::introTF_Width(), Ui::skillCardH()})),
      chosen_(QmImage::getQmImage("skill_list_chosen", NAME))
{
    const auto idle = QmImage::getQmImage("skill_list_idle", NAME);
    addChild(back_);
    for (const auto& mark : {idle, chosen_}) {
        centreIn(*mark, boxOf(*back_));
        addChild(mark);
    }
    setSelect(false);

    const double margin = Ui::leftGap3(), pitch = (width() - 2 * margin - 2 * skillUseVer()) / slots;
    for (int i = 0; i < slots; ++i) {
        SkillCard* card = cards_.emplace_back(rt::make<SkillCard>()).get();
        card->refresh({});
        centreIn(*card, {margin + i * pitch + (i < slots / 2 ? 0 : 2 * skillUseVer()), 0, pitch, height()});
        addChild(cards_.back());
        const auto onTouch = [this, card](const rt::Key&, const rt::Key& type) {
            if (type == TouchType::CLICK && isTouchable_ && card->fightSkill()) click_(card->fightSkill());
        };
        TouchObjects::add(card, NAME, rt::textOf("skill", number + i), boxOf(*card), rt::handler(this, onTouch),
                          {.stopEvt = false});
    }
}

void SkillCardList::refreshSkillList(const rt::Ref<General>& general, int listIndex, bool isDefSkillList)
{
    GenSkillList::Skills skills;
    if (general && !isDefSkillList) skills = general->genSkillList().getFightSkillList(listIndex);
    if (general && isDefSkillList) {
        const auto lists = general->genSkillList().defSkillVec();
        if (std::size_t(listIndex) < lists.size()) skills = lists[std::size_t(listIndex)];
    }
    skills.resize(slots);
    for (std::size_t i = 0; i < skills.size(); ++i)
        cards_[i]->refresh(skills[i]);
}

void SkillCardList::setSelect(bool isSelected) { chosen_->setVisible(isSelected); }

double SkillCardList::skillUseVer() const { return 0.1 * width(); }

} // namespace game
