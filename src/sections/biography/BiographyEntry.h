// The way to a biography: a folding screen of five kinds of life, and the biographies of one of them.
#pragma once

#include "core/BotBarType.h"
#include "sections/collection/CollectionWindow.h"

namespace game {

class BiographyEntry final : public FoldingScreenEntry
{
public:
    static constexpr auto NAME = "BiographyEntry", NAMECN = "列传入口窗口";
    static BiographyEntry& instance() { return rt::singleton<BiographyEntry>(); }
    static rt::Value createParam() { return rt::record(); }

    static void tryGotoBiography(const rt::Value& actPar,
                                 const rt::Key& parent);                 // or back into a battle that is running
    static void showBattle(const rt::Key& batId, const rt::Key& parent); // in place of the map

private:
    friend BiographyEntry& rt::singleton<BiographyEntry>();
    BiographyEntry() : FoldingScreenEntry(NAME, "liezhuan_bg", foldingScreens::ofBiographies()) {}

    void runCurModFun() override;
    void onPanel(int mainType) override;
};

class BioMainTypeList final : public CollectionWindow
{
public:
    static constexpr auto NAME = "BioMainTypeList", NAMECN = "mainType列传列表";
    static BioMainTypeList& instance() { return rt::singleton<BioMainTypeList>(); }
    static rt::Value createParam(int mainType = 0) { return rt::record({{"mainType", mainType}}); }

    BotBarType::Word getBottomBarValue() const override
    {
        return BotBarType::SHOW_AND_NO_SELETECT | BotBarType::BOTTOM_MASK;
    }

private:
    friend BioMainTypeList& rt::singleton<BioMainTypeList>();
    BioMainTypeList() : CollectionWindow(NAME) {}

    void initUiFun() override;
    void runCurModFun() override;
};

} // namespace game
