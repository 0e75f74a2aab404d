// The two pages of the forge's window: its introduction, and its recipes in tabs with the day's count and the time to
// wait. Page, tab and scroll place last as long as the program runs. Scripts tap a recipe as "HechengUI::TAB,PLACE".
#pragma once

#include "basic/component/list/ScrollUiDisplay.h"
#include "sections/message/Sheet.h"
#include "utils/Subscriptions.h"

namespace game {

class HechengUI final : public rt::Counted, Subscriptions
{
public:
    static constexpr auto NAME = "HechengUI";
    static HechengUI& instance() { return rt::singleton<HechengUI>(); }

    static constexpr int INTRODUCTION = 0, RECIPES = 1;
    using Click = rt::Handler<void(const rt::Value& recipe)>; // null from the button that starts

    void showUI(int type, rt::Sprite& container, double canvasWidth, double startX, double startY, const Click& click);
    int uiType() const { return uiType_; }
    void disposeUI();

    static std::vector<std::vector<rt::Value>> recipesByTab(); // that this client knows, each with its "key"
    static std::string coolText(std::int64_t seconds);

private:
    friend HechengUI& rt::singleton<HechengUI>();
    HechengUI() = default;

    void addIntroduction();
    void addRecipes();
    void fillGrid();
    void refreshLines();
    void notePlace();

    int uiType_ = INTRODUCTION, tab_ = 0;
    double scrollY_ = 0;
    rt::Rect canvas_;
    Click click_;
    rt::Ref<Sheet> page_, icons_;
    rt::Ref<ScrollUiDisplay> panel_;
    rt::Ref<QmTextfield> countLine_, coolLine_;
};

} // namespace game
