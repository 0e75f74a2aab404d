// One guild, the player's own or any other: its state, its members, and for whoever may answer them its applicants.
//
//     Sections::show(GangMainDetailWindow::NAME, NAME, GangMainDetailWindow::createParam(gangId));
#pragma once

#include "sections/gang/GangWindow.h"

namespace game {

class BackGround;
class GangTab;
class TabTFOptions;

class GangMainDetailWindow final : public GangWindow
{
public:
    static constexpr auto NAME = "GangDetailWindow";
    static GangMainDetailWindow& instance() { return rt::singleton<GangMainDetailWindow>(); }
    ~GangMainDetailWindow() override;

    enum Tab
    {
        INFO,
        MEMBERS,
        APPLICANTS
    };
    static rt::Value createParam(std::string_view gangId, int optIndex = INFO)
    {
        return rt::record({{"gangId", gangId}, {"optIndex", optIndex}});
    }

    BotBarType::Word getBottomBarValue() const override { return BotBarType::SHOW_AND_NO_SELETECT; }

private:
    friend GangMainDetailWindow& rt::singleton<GangMainDetailWindow>();
    GangMainDetailWindow();

    void initUiFun() override;
    void disposeUiFun() override;
    void initEvtFun() override;
    void runCurModFun() override;
    void hideFun() override;

    void addButtons();
    rt::Key gangId() const;
    bool mayAnswer() const;
    void chooseTab(int index);
    void layOut() const;
    void answerAll(int type) const;
    void onMembership();

    int tabIndex_ = -1;
    rt::Ref<GangTab> tab_;
    rt::Ref<TabTFOptions> tabBar_;
    rt::Ref<BackGround> titleBack_;
    rt::Ref<rt::Node2D> shadow_; // on a tall stage
    rt::Ref<rt::Sprite> page_, answers_;
};

} // namespace game
