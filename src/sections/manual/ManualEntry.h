// The handbook of all generals: a folding screen of seven kinds, and the entries of one of them.
#pragma once

#include "basic/usrdtsystem/general/General.h"
#include "component/otherclass/KivChildItem.h"
#include "core/BotBarType.h"
#include "sections/collection/CollectionWindow.h"
#include "utils/user/DataChange.h"

namespace game {

class ManualEntry final : public FoldingScreenEntry
{
public:
    static constexpr auto NAME = "ManualEntry", NAMECN = "图鉴入口窗口";
    static ManualEntry& instance() { return rt::singleton<ManualEntry>(); }
    static rt::Value createParam() { return rt::record(); }

private:
    friend ManualEntry& rt::singleton<ManualEntry>();
    ManualEntry() : FoldingScreenEntry(NAME, "tujian_bg", foldingScreens::ofHandbook()) {}

    void disposeUiFun() override;
    void runCurModFun() override;
    void onPanel(int mainType) override;
};

class ManualMainTypeList final : public CollectionWindow
{
public:
    static constexpr auto NAME = "ManualMainTypeList", NAMECN = "mainType图鉴列表";
    static ManualMainTypeList& instance() { return rt::singleton<ManualMainTypeList>(); }
    static rt::Value createParam(int mainType = 0) { return rt::record({{"mainType", mainType}}); }

    BotBarType::Word getBottomBarValue() const override
    {
        return BotBarType::SHOW_AND_NO_SELETECT | BotBarType::BOTTOM_MASK;
    }

private:
    friend ManualMainTypeList& rt::singleton<ManualMainTypeList>();
    ManualMainTypeList() : CollectionWindow(NAME) {}

    void initUiFun() override;
    void disposeUiFun() override;
    void initEvtFun() override;
    void runCurModFun() override { redraw(); }

    int mainType() const { return rt::toInt(sectionSwitch()["mainType"]); }
    void announceOnceADay() const;
    void redraw();
    void onCell(const rt::Key& key, const rt::Key& type, int x, int y, KivChildItem& cell);
    void onData(const DataChange& change);

    rt::Ref<General> selected_;
};

} // namespace game
