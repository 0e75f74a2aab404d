// The base of small forms in a frame that rises from the bottom: some lines of text, a field or two, cancel and
// confirm.
//
//     void ModifyPhoneNumWin::draw()
//     {
//         addText("phoneNum_inputDes");
//         number_ = addField("number", 11);                  scripts find it as "ModifyPhoneNumWin::number"
//     }
//
// It is drawn anew at every run. Scripts tap "NAME_confirm" and "NAME_cancel".
#pragma once

#include "basic/component/text/TextBox.h"
#include "component/AutoTypeSet.h"
#include "core/ModWinBase.h"
#include "core/TopBars.h"

namespace game {

class FormWin : public ModWinBase
{
public:
    TopBarType::Word getTopBarValue() const override { return topBar_; }
    BotBarType::Word getBottomBarValue() const override { return BotBarType::NONE; }

protected:
    FormWin(const rt::Key& name, const rt::Key& titleKey, TopBarType::Word topBar);

    virtual void draw() = 0;
    virtual void confirm() { close(); }
    virtual bool hasCancel() const { return true; }
    void close(); // and releases it

    // --- For draw: each below the one before
    void add(const rt::Ref<rt::Node2D>& part, double indent = 0);
    void addText(const rt::Key& textKey, int variant = 0);
    rt::Ref<TextBox> addField(const rt::Key& key, int maxChars, const rt::Ref<rt::Node2D>& beside = {});
    void addLine();
    AutoTypeSet rows_;

    void showFun() override;
    void hideFun() override;
    void runCurModFun() override;
    void stopCurModFun() override { giveBackAll("def"); }

private:
    const rt::Key titleKey_;
    const TopBarType::Word topBar_;
};

} // namespace game
