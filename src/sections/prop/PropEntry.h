// The storehouse behind the bottom bar's items button: the ways to the pieces of generals and to the bag.
#pragma once

#include "core/ModWinBase.h"

#include <set>

namespace game {

class PropEntry final : public ModWinBase
{
public:
    static constexpr auto NAME = "PropEntry";
    static PropEntry& instance() { return rt::singleton<PropEntry>(); }
    static rt::Value createParam() { return rt::record(); }

    BotBarType::Word getBottomBarValue() const override { return BotBarType::SHOP; }

private:
    friend PropEntry& rt::singleton<PropEntry>();
    PropEntry() : ModWinBase(NAME) {}

    void showFun() override;
    void hideFun() override;
    void initUiFun() override { setBottom(); }
    void runCurModFun() override;
    void stopCurModFun() override;

    void putBackground(const rt::Key& aniKey);
    void putEntries();

    bool hasBackground_ = false;
    std::set<std::string> readyEntries_;
};

} // namespace game
