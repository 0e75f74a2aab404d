// One of a general's lists of skills: three cards on either side of a band that says whether it is the list he fights
// with.
//
//     const auto row = keep(rt::make<SkillCardList>(10 * index));
//     row->refreshSkillList(general, index);
//     row->setSelect(index == general->genSkillList().skListSltIndex());
//
// The touch key of a card is "skill" and the row's number plus the card's place. Its touches go on to what lies behind.
#pragma once

#include "basic/component/img/QmImage.h"
#include "basic/component/skill/SkillCard.h"
#include "basic/usrdtsystem/general/General.h"

namespace game {

class SkillCardList final : public rt::Sprite
{
public:
    static constexpr auto NAME = "SkillCardList";
    static constexpr int slots = 6;

    explicit SkillCardList(int number = 0);

    void refreshSkillList(const rt::Ref<General>& general, int listIndex, bool isDefSkillList = false);
    void setSelect(bool isSelected);
    const std::vector<rt::Ref<SkillCard>>& skillListVec() const { return cards_; }

    using Click = rt::Handler<void(const rt::Ref<FightSkill>& skill)>; // not for an empty slot
    void setSkillClickFun(const Click& click) { click_ = click; }
    void setTouchEnble(bool isEnabled) { isTouchable_ = isEnabled; }

    const rt::Ref<QmImage>& backImage() const { return back_; } // whose size is the row's
    double skillUseVer() const;                                 // half the width of the band
    double width() const override { return back_->width(); }
    double height() const override { return back_->height(); }

private:
    rt::Ref<QmImage> back_, chosen_;
    std::vector<rt::Ref<SkillCard>> cards_;
    Click click_;
    bool isTouchable_ = true;
};

} // namespace game
