// Something to be claimed at 100: what it is, a bar of how far he is, and the button. Once it is claimed, words take
// their place.
#pragma once

#include "basic/component/processbar/ProcessBar.h"
#include "sections/atvList/AtvPage.h"

namespace game {

class QmHaoganBar final : public PooledSprite<QmHaoganBar, ProcessBar>
{
public:
    static constexpr auto NAME = "QmHaoganBar";
    static rt::Ref<QmHaoganBar> getQmHaoganBar() { return take(); }
    static void disQmHaoganBar(const rt::Ref<QmHaoganBar>& bar) { giveBack(bar); }
    QmHaoganBar() : PooledSprite(ProcessBarStyle::Haogan, Numbers::inside) {}
};

class LingquItem final : public PooledSprite<LingquItem, AtvPage>
{
public:
    static constexpr auto NAME = "LingquItem";
    static rt::Ref<LingquItem> getLingquItem() { return take(); }
    static void disLingquItem(const rt::Ref<LingquItem>& item) { giveBack(item); }

    std::string label; // the caller's name for it
    rt::Handler<void(LingquItem& item)> callBackFun;

    enum ButtonKind
    {
        AT_100,
        ALWAYS
    };
    void resetJindu(int progress, const std::string& description, const std::string& doneText = {},
                    ButtonKind kind = AT_100);

    double width() const override { return UiBaseConfig::rightSideModStageW() - UiBaseConfig::standardGap2(); }
    double height() const override { return UiBaseConfig::px(132); }

    void sclear() override;
};

} // namespace game
