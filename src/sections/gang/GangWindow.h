// What the screens of guilds have in common.
#pragma once

#include "basic/component/button/QmButton.h"
#include "basic/language/Say.h"
#include "basic/usrdtsystem/GGangList.h"
#include "core/ModWinBase.h"
#include "core/TopBars.h"

namespace game {

// A window or tab that follows the guilds.
class GangFollower : public Subscriptions
{
public:
    // The handler is called after each push of any guild, and when the player has joined or left one: he hears of that
    // only after the guild's own push.
    void follow(const rt::Key& name, const Work& handler);
    using Subscriptions::endSubscriptions;
};

class GangWindow : public ModWinBase
{
public:
    static rt::Value createParam() { return rt::record(); }
    TopBarType::Word getTopBarValue() const override { return TopBars::WEALTH; }

protected:
    using ModWinBase::ModWinBase;

    void followGuilds(const Work& handler) { follower_.follow(name(), handler); } // in initEvtFun
    void openInstead(const rt::Key& screen, const rt::Value& param);              // it hides until that one is closed
    void setLayersVisible(bool isVisible) const;
    rt::Rect addStrip(const rt::Key& headingKey = {}); // the dark one under the top bar, for buttons

    void showFun() override;
    void hideFun() override;
    void disposeEvtFun() override;

private:
    GangFollower follower_;
};

namespace gang {

constexpr auto gong = "sou_gang_gong", clap = "sou_gang_clap";

rt::Ref<Gang> own(); // none without a guild, or while it is unknown
std::string positionName(int position);

// "module_key" is the name by which scripts find it.
rt::Ref<QmButton> makeButton(const rt::Key& style, const rt::Key& module, const char* key, const rt::Key& text,
                             const rt::Handler<void()>& click, int variant = 1);

// --- Each tells the player what is wrong
bool checkWords(const std::string& text, const rt::Key& module);
std::optional<std::string> checkName(const std::string& typed, const rt::Key& module); // gives it trimmed

void returnToHub(const rt::Key& requester); // closes every other screen

} // namespace gang

} // namespace game
