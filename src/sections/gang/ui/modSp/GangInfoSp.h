// The first page about a guild: emblem, name and master, how far it is built, its notice, and the ways to all that the
// player may do for it. The notice is edited where it stands.
#pragma once

#include "component/scrollArea/ScrollArea.h"
#include "sections/gang/ui/modSp/GangTab.h"

namespace game {

class GangInfoSp final : public GangTab
{
public:
    static constexpr auto NAME = "GangInfoSp";
    GangInfoSp() : GangTab(NAME) {}

    void stop() override;
    double titleBotY() const override { return titleBotY_; }

private:
    void start() override;
    void showGang(const Gang& gang) override;

    void addHead(const Gang& gang);
    double addProperties(const Gang& gang, double y); // these give the y at which they end
    double addNotice(const Gang& gang, double y);
    double addButtons(double y);
    bool may(const char* right) const;
    rt::Handler<void()> opening(const char* screen, const rt::Value& param = GangWindow::createParam());

    void editNotice();
    void onTyped(const std::string& text);
    void onScreenClosed();

    BorrowedGroups widgets_;
    const rt::Ref<rt::Sprite> block_ = rt::make<rt::Sprite>(); // what scrolls
    const rt::Borrowed<ScrollArea> area_ = ScrollArea::borrow();
    double titleBotY_ = 0;

    rt::Ref<QmTextfield> notice_;
    rt::Rect noticeRoom_;              // in the block
    std::optional<std::string> draft_; // shown for the notice while he types, and while he is asked
    std::string previous_;
    bool isTyping_ = false;
};

} // namespace game
