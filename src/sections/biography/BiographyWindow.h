// One biography and its battles. A tap on a battle leads through the checks, the picker and the price to the board on
// which it is fought: with its own generals, or, once it is won, with the player's king in the chief's place.
#pragma once

#include "basic/usrdtsystem/biography/Biography.h"
#include "basic/usrdtsystem/rules/Biographies.h"
#include "component/otherclass/KivChildItem.h"
#include "sections/biography/ui/BioCard.h"
#include "sections/collection/CollectionWindow.h"
#include "utils/Patience.h"

namespace game {

class BiographyWindow final : public CollectionWindow
{
public:
    static constexpr auto NAME = "BiographyWindow", NAMECN = "单个列传窗口";
    static BiographyWindow& instance() { return rt::singleton<BiographyWindow>(); }
    static rt::Value createParam(const rt::Key& bioId) { return rt::record({{"bioId", bioId}}); }

private:
    friend BiographyWindow& rt::singleton<BiographyWindow>();
    BiographyWindow() : CollectionWindow(NAME) {}

    enum FightType
    {
        USUAL,
        WITH_KING
    };

    void initUiFun() override;
    void disposeUiFun() override;
    void initEvtFun() override;
    void runCurModFun() override;
    void stopCurModFun() override;
    rt::Key bioId() const { return keyOf(sectionSwitch()["bioId"]); }

    // --- From a tap to the command
    void onCard(const rt::Key& key, const rt::Key& type, int x, int y, KivChildItem& cell);
    void trySendGensToBattle(const rt::Ref<BiographyBattle>& battle, FightType type);
    bool mayFightToday(const rt::Ref<BiographyBattle>& battle);
    void pickGenerals(const std::vector<rt::Key>& required);
    rules::EntryCost costOfPicked(FightType type) const;
    void onPicked() const;
    void onPickConfirmed();
    void confirmGotoBattle();
    void watchTheWait();

    void onBattleChanged(const rt::Key& notice, const rt::Value& batId);

    rt::Ref<BioCard> header_;
    rt::Ref<BiographyBattle> battle_; // that was tapped last
    FightType fightType_ = USUAL;
    Patience patience_;
};

} // namespace game
