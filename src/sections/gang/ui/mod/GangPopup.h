// The base of the small windows about a guild: a frame at the bottom with something to read or fill in, a price between
// two lines, and two buttons. They only send: rights, money and limits are for the server to judge.
#pragma once

#include "basic/component/cost/CostCmpt.h"
#include "basic/component/text/TextBox.h"
#include "component/AutoTypeSet.h"
#include "sections/gang/GangWindow.h"

namespace game {

struct GangPopupRow
{
    const char *name, *title, *confirmText, *line;
    bool hasCostTitle = true;
    bool takesBackKey = false;
    const char* confirmTag = "confirm";
};

class GangPopup : public GangWindow
{
public:
    BotBarType::Word getBottomBarValue() const override { return BotBarType::NONE; }
    bool screenMaskEnable() const override { return true; } // on a wide stage the map shows beside it
    bool dormant(const rt::Key& nextSecName) override;
    void stop(bool /*dispose*/) override { release(); }
    bool tryDoEscapeEvtFun() override { return row_.takesBackKey && close(); }

protected:
    explicit GangPopup(const GangPopupRow& row) : GangWindow(row.name), row_(row) {}

    // --- What each says for itself
    virtual void addContent(AutoTypeSet& rows) = 0;
    virtual rt::Value cost() const { return {}; } // a list; none: there is no such row
    virtual std::string footnote() const { return {}; }
    virtual std::string confirmText() const { return say(row_.confirmText); }
    virtual void confirm() = 0;

    // --- For them
    bool close() const; // false unless it is the current screen
    void refreshCost(bool showsStock = false) const;
    static rt::Value gold(int price);
    static rt::Ref<QmTextfield> addText(AutoTypeSet& rows, const std::string& text, int variant = 0);
    static void addLine(AutoTypeSet& rows,
                        std::initializer_list<rt::Ref<rt::Node2D>> parts); // side by side, from the left
    rt::Ref<TextBox> addBox(AutoTypeSet& rows, const rt::Key& hint, TextBoxOptions options);

    void initUiFun() override;
    void disposeUiFun() override;
    void runCurModFun() override { setLayersVisible(true); }

private:
    void addLowerArea(const rt::Ref<rt::Sprite>& area);

    const GangPopupRow row_;
    rt::Ref<CostCmpt> cost_;
};

} // namespace game
