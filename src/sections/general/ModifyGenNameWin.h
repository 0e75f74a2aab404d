// The player gives one of his generals a name, or with an empty one his own again.
#pragma once

#include "basic/component/text/TextBox.h"
#include "sections/message/SheetBox.h"

namespace game {

class ModifyGenNameWin final : public FormBox
{
public:
    static constexpr auto NAME = "ModifyGenNameWin";
    static ModifyGenNameWin& instance() { return rt::singleton<ModifyGenNameWin>(); }
    static rt::Value createParam(const rt::Key& genArea, const rt::Key& genKey)
    {
        return rt::record({{"genArea", genArea}, {"genKey", genKey}});
    }

private:
    friend ModifyGenNameWin& rt::singleton<ModifyGenNameWin>();
    ModifyGenNameWin() : FormBox(NAME, SHOWS_PLAYER) {}

    Look draw(Sheet& sheet) override;
    void confirm() override;

    rt::Weak<TextBox> input_;
};

} // namespace game
