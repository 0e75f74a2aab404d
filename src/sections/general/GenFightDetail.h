// One unit of a fight: what it came with, and what has become of it.
#pragma once

#include "sections/message/SheetBox.h"

namespace game {

class GenFightDetail final : public SheetBox
{
public:
    static constexpr auto NAME = "GenFightDetail";
    static GenFightDetail& instance() { return rt::singleton<GenFightDetail>(); }
    // Its records at the start and now. A city has no general.
    static rt::Value createParam(const rt::Value& start, const rt::Value& now, const rt::Ref<General>& general)
    {
        return rt::record({{"start", start}, {"now", now}, {"general", general}});
    }
    enum BufferKind
    {
        RAISED,
        LOWERED
    };
    static std::string getBufferStr(const rt::Value& now, BufferKind kind); // "" when there is none

private:
    friend GenFightDetail& rt::singleton<GenFightDetail>();
    GenFightDetail() : SheetBox(NAME, BARS_STAY) {}

    Look draw(Sheet& sheet) override;
    void decorate(DownPubWin&, Sheet&) override { topSprite()->setVisible(true); }
    void drawSkills(Sheet& sheet, const rt::Key& transformation);
    void clickSkill(const FightSkill& skill);
};

} // namespace game
