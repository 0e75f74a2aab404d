// What the player has received, as one step of an act. It waits as a message box of MsgAni does.
#pragma once

#include "sections/message/MsgAni.h"
#include "sections/rwdBox/RwdListBox.h"

namespace game {

struct RwdGetAnis
{
    static constexpr auto NAME = "RwdGetAnis";

    static Timeline getRwdGetAnis(const rt::Value& rwdArr, const rt::Value& title, const StepList::Done& done)
    {
        const auto show = [=] {
            const auto words = title.isText() ? std::optional(rt::toText(title)) : std::nullopt;
            if (rwdArr.size()) Sections::show(RwdListBox::NAME, NAME, RwdListBox::createParamForReward(rwdArr, words));
        };
        return MsgAni::instance().showing(show, 3, done);
    }
};

} // namespace game
