// One unit of a fight: what it came with, and what has become of it.
#pragma once

#include "sections/general/GenBox.h"

namespace game {

class GenFightDetail final : public GenBox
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
    GenFightDetail() : GenBox(NAME, BARS_STAY) {}

    Look draw(GenSheet& sheet) override;
    void decorate(DownPubWin&, GenSheet&) override { topSprite()->setVisible(true); }
    void drawSkills(GenSheet& sheet, const rt::Key& transformation);
    void clickSkill(const FightSkill& skill);
};

} // namespace game
