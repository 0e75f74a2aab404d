// Where a guild opens its boss, as hard as its level allows.
#pragma once

#include "sections/atvList/fight/FightSheet.h"

namespace game {

class OpenGangBoss final : public FightWindow
{
public:
    static constexpr auto NAME = "OpenGangBoss";
    static OpenGangBoss& instance() { return rt::singleton<OpenGangBoss>(); }

private:
    friend OpenGangBoss& rt::singleton<OpenGangBoss>();
    OpenGangBoss() : FightWindow(NAME) {}

    void refreshUi() override;
    void disposeUiFun() override;
    rt::Borrowed<Mission> mission() const;
    rt::Value curFight() const;
    void pick(int index);

    void onCan() override;
    void onOk() override;
    void send();

    int hardLevel_ = 0;
};

} // namespace game
