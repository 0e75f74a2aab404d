// A general's lists of skills, of which a tap on the band in the middle chooses one, and what can be done with them.
#pragma once

#include "sections/message/Sheet.h"

namespace game {

class GenSkillPanel final : public Sheet
{
public:
    GenSkillPanel(const rt::Ref<General>& general, double width);

    const rt::Rect& cardStack() const { return cardStack_; }

private:
    void addList(int index);
    void addActionRow();
    void addResetRow();
    rt::Ref<rt::Node2D> addButton(const rt::Key& style, const std::string& words, std::string_view key, int color,
                                  void (GenSkillPanel::*act)() const);

    void recommend() const;
    void light() const;
    void redraw() const;
    void resetSkills() const;

    const rt::Ref<General> general_;
    rt::Rect cardStack_;
};

} // namespace game
