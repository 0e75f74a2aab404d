// The team that holds a place on a ladder. Another player's can be challenged; his own place can be given up. Which
// place it is stands in the store.
#pragma once

#include "sections/yanwutai/TeamBox.h"

namespace game {

class YanWuTaiTeamBox final : public TeamBox
{
public:
    static constexpr auto NAME = "YanWuTaiTeamBox";
    static YanWuTaiTeamBox& instance() { return rt::singleton<YanWuTaiTeamBox>(); }

    static void giveUpList();

private:
    friend YanWuTaiTeamBox& rt::singleton<YanWuTaiTeamBox>();
    YanWuTaiTeamBox() : TeamBox(NAME) {}

    void initUiFun() override;
    Look draw(Sheet& sheet) override;
    void addMaxSkill(Sheet& sheet);
    void onButton(const std::string& tag) override;
    void challenge();

    bool wantsMaxSkill_ = false;
};

} // namespace game
