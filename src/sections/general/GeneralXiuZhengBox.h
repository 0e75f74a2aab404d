// A general rests, and has all his stamina again. The server judges the count and the gold.
#pragma once

#include "sections/message/SheetBox.h"

namespace game {

class GeneralXiuZhengBox final : public SheetBox
{
public:
    static constexpr auto NAME = "GeneralXiuZhengBox";
    static GeneralXiuZhengBox& instance() { return rt::singleton<GeneralXiuZhengBox>(); }
    static rt::Value createParam(const rt::Key& genArea, const rt::Key& genKey, const rt::Ref<General>& gen)
    {
        return rt::record({{"genArea", genArea}, {"genKey", genKey}, {"gen", gen}});
    }

private:
    friend GeneralXiuZhengBox& rt::singleton<GeneralXiuZhengBox>();
    GeneralXiuZhengBox() : SheetBox(NAME, BARS_STAY) {}

    Look draw(Sheet& sheet) override;
    void confirm() override;
};

} // namespace game
