// The player's own profile: an official's register of his account, his visits and what he holds. From here he changes
// his name, binds his account, goes to another server, and reaches the settings.
#pragma once

#include "component/AutoTypeSet.h"
#include "core/ModWinBase.h"
#include "core/TopBars.h"
#include "sections/user/ProfileLines.h"

namespace game {

class ScrollArea;
class UsrInfo;

class UsrMainDetail final : public ModWinBase
{
public:
    static constexpr auto NAME = "UsrMainDetail";
    static UsrMainDetail& instance() { return rt::singleton<UsrMainDetail>(); }

    TopBarType::Word getTopBarValue() const override { return TopBars::WEALTH_AND_NAME; }
    BotBarType::Word getBottomBarValue() const override { return BotBarType::SHOW_AND_NO_SELETECT; }

protected:
    void showFun() override;
    void doSecAutoStart() override { refreshUi(); }
    void initUiFun() override;
    void initEvtFun() override;
    void disposeUiFun() override;

private:
    friend UsrMainDetail& rt::singleton<UsrMainDetail>();
    UsrMainDetail();
    ~UsrMainDetail() override;

    void refreshUi();

    // --- The title strip
    void drawStrip();
    void addLink(const std::string& text, const rt::Key& touchKey, const rt::Key& screen, const rt::Point& place,
                 bool endsThere);
    void addIconButtons();

    // --- The column
    void drawColumn();
    void addLine(AutoTypeSet& rows, const ProfileLine& line);
    rt::Ref<rt::Node2D> controlOf(const ProfileLine& line);
    void addFootnotes(AutoTypeSet& rows);
    void btnClick(const std::string& label);

    rt::Ref<UsrInfo> usrInfo_;
    ProfileFacts facts_;
    bool mayBind_ = true;
    rt::Ref<rt::Sprite> strip_, column_;
    rt::Ref<ScrollArea> scroll_;
};

} // namespace game
