// Plays one animation over the whole stage, and closes at its end. Nothing else happens meanwhile.
#pragma once

#include "core/ModWinBase.h"

namespace game {

class ShowAni final : public ModWinBase
{
public:
    static constexpr auto NAME = "ShowAni";
    static ShowAni& instance() { return rt::singleton<ShowAni>(); }
    static rt::Value createParam(const rt::Key& aniKey) { return rt::record({{"aniKey", aniKey}}); }

    bool dormant(const rt::Key&) override { return false; }
    bool tryDoEscapeEvtFun() override { return true; }
    void stop(bool) override { release(); }
    bool isFilm() const override { return true; }
    TopBarType::Word getTopBarValue() const override { return TopBarType::NONE; }
    BotBarType::Word getBottomBarValue() const override { return BotBarType::NONE; }

private:
    friend ShowAni& rt::singleton<ShowAni>();
    ShowAni() : ModWinBase(NAME) {}

    void initEvtFun() override;
    void close();
};

} // namespace game
