// The panels of the ennoblement war. Each is drawn anew when it is refreshed.
#pragma once

#include "sections/fenghou/model/FengHouDataMananger.h"
#include "sections/yanwutai/view/RankRow.h"

namespace game {

inline constexpr auto WAR_GROUND = "textures/other/fh_bg.atf";

class WarPanel : public rt::Sprite
{
public:
    static constexpr auto NAME = "FengHouPanel";
    rt::Rect contentBounds() const override { return {0, 0, size_.x, size_.y}; }
    double width() const override { return size_.x; }
    double height() const override { return size_.y; }

protected:
    explicit WarPanel(rt::Point size) : size_(size) {}

    template <class Part>
    auto add(Part part, const rt::Key& group = NAME)
    {
        const auto node = parts_.keep(std::move(part), group);
        addChild(node);
        return node;
    }
    rt::Ref<QmTextfield> addCentred(const std::string& words, const rt::Rect& box,
                                    int variant = 0); // it is made to fit
    rt::Ref<PlayerHead> addHead(const std::string& uid, int sizeType);
    void takeDown() { parts_.giveBackAll(NAME); }

    const rt::Point size_;

private:
    BorrowedGroups parts_;
};

// An entrant's head, name and power.
class FengHouIconView final : public WarPanel
{
public:
    explicit FengHouIconView(double width) : WarPanel({width, UiBaseConfig::px(130)}) {}
    void refresh(const std::string& uid, const std::string& name, double power);
    void refreshViewShow(bool isShown) { setVisible(isShown); }
};

// The entrants one at a time, each with his slogan.
class FengHouContentView final : public WarPanel
{
public:
    FengHouContentView(double width, const rt::Key& module);

    void refreshView(bool isFromArrow = false);
    double curViewHeight() const { return size_.y; }

    int miniIndex = 0;
    bool isInList = false;

private:
    void drawWords(const std::string& position, const std::string& slogan);
    void turn(int step);

    rt::Ref<FengHouIconView> portrait_;
    std::vector<rt::Ref<rt::Node2D>> arrows_;
    rt::Ref<rt::Node2D> pencil_;
};

// One side of a fight, on a banner.
class FengHouZhanLiView final : public WarPanel
{
public:
    static constexpr auto SIDE_LEFT = "sideLeft", SIDE_RIGHT = "sideRight";
    using Click = rt::Handler<void(const std::string& uid)>;
    explicit FengHouZhanLiView(Click click = {});

    void refresh(std::string_view side, const std::string& uid, const std::string& name, double power);
    void refresh(std::string_view side, const FengHouMiniDataModel& entrant);
    void showTip(const std::string& slogan);

private:
    const Click click_;
    bool isLeft_ = true;
};

// The rounds as steps up to a throne, and how strong the next opponent fights.
class FengHouContent2View final : public WarPanel
{
public:
    explicit FengHouContent2View(double width);
    void refreshView(int rounds);
};

// Both sides face each other while their fight is loading.
class FengHouFightView final : public WarPanel
{
public:
    FengHouFightView();
    void refresh(const std::optional<FengHouMiniDataModel>& left, const std::optional<FengHouMiniDataModel>& right);

private:
    std::array<rt::Ref<FengHouZhanLiView>, 2> sides_;
};

// A rank: {index, uid, nickName, rounds, revivals}.
class FengHouJFListItemer : public RankRow
{
public:
    using RankRow::RankRow;
    void refresh(const rt::Value& record);

    int index = 0;
};

} // namespace game
