// Wine above and pills below: the two kinds of the general's level, how far he has come, and buttons for one or all.
#pragma once

#include "ani2d/Ani.h"
#include "basic/component/button/QmButton.h"
#include "sections/message/Sheet.h"

namespace game {

class GenJiuDanPanel final : public Sheet
{
public:
    explicit GenJiuDanPanel(double width); // its height never changes

    void refresh(const rt::Ref<General>& general);
    void celebrate(bool isWine); // a cup is poured, or a pill goes down

    struct Course;

private:
    rt::Rect boxOfCourse(const Course& course) const;
    void addButtons(const Course& course);
    void drawCourse(const Course& course);
    void drawIcon(const Course& course, bool isSuper, int level);
    void feed(const Course& course, bool takesAll) const;

    rt::Ref<General> general_;
    rt::Ref<Sheet> drawn_; // the buttons outlast it, so that no quick tap is lost
    const rt::Ref<rt::Sprite> layer_ = rt::make<rt::Sprite>();
    rt::Ref<Ani> film_;
};

} // namespace game
