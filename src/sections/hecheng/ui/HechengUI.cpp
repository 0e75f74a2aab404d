/*
 * Builds one of two pages inside the caller's container and answers taps through a single handler,
 * which gets the recipe or null. showUI() takes down the former page before it builds the next. On
 * the page of recipes, the tabs come from recipesByTab() and a change of tab refills the grid,
 * while timers and changes of UAny renew the two lines at the bottom.
 */
#include "sections/hecheng/ui/HechengUI.h"

#include "basic/Application.h"
#include "basic/LocalResPath.h"
#include "basic/component/opt/TabTFOptions.h"
#include "basic/language/Say.h"
#include "basic/usrdtsystem/Now.h"
#include "basic/usrdtsystem/UAny.h"
#include "basic/usrdtsystem/UHecheng.h"
#include "basic/usrdtsystem/UVip.h"
#include "basic/usrdtsystem/gcondt/ConSynBase.h"
#include "component/Placing.h"
#include "component/text/KivCDText.h"
#include "sections/atvList/AtvIntro.h"
#include "sections/hecheng/ui/IconRows.h"

namespace game {

using rt::Value;

namespace {

using Ui = UiBaseConfig;
namespace forge = rules::forge;

// The first tab has pictures of its own, without frames. Older clients lack those of the two marks.
std::string pictureOf(const Value& recipe, int tab)
{
    if (!Application::checkVerValid("1.1.6")) {
        if (recipe["inFun"] == forge::GUYUANFUN) return LocalResPath::getPropIconPath("p30049");
        if (recipe["inFun"] == forge::TONGXINGFUN) return LocalResPath::getPropIconPath("p1062");
    }
    const std::string icon = textOrEmpty(recipe["icon"]);
    // The first tab's icon is used as a path just as it stands; the others hold names that are
    // turned into one.
    return tab == 0 ? icon : LocalResPath::getPropIconPath(icon);
}

} // namespace

void HechengUI::showUI(int type, rt::Sprite& container, double canvasWidth, double startX, double startY,
                       const Click& click)
{
    disposeUI();
    uiType_ = type;
    canvas_ = {startX, startY, canvasWidth, Ui::stageH() - startY};
    click_ = click;
    // The page is as wide as the canvas with the same margin on both sides: 20 and 600 give 640,
    // so its middle at 320 is the canvas's middle too.
    container.addChild(page_ = rt::make<Sheet>(2 * startX + canvasWidth));
    if (type == INTRODUCTION) addIntroduction();
    if (type == RECIPES) addRecipes();
}

void HechengUI::disposeUI()
{
    // The subscribed methods use the lines and the panel without testing them, so they must stop
    // before these are let go.
    endSubscriptions();
    if (page_) page_->removeFromParent();
    countLine_ = coolLine_ = nullptr;
    panel_ = nullptr;
    icons_ = page_ = nullptr;
}

// --- The introduction

void HechengUI::addIntroduction()
{
    const auto start = page_->add(QmButton::borrow(QmButtonStyle::BtnA_V2, "btnStart"));
    start->setType(2);
    start->setText(say("hecheng_startAtv"));
    // A copy is called because the handler may itself call showUI(), which overwrites click_ while
    // it is still running.
    start->setMouseEvtFun(rt::handler(this, [this] { Click{click_}(nullptr); }));
    start->moveTo(page_->middle() - start->width() / 2, canvas_.bottom() - Ui::verSpace2() - start->height());

    const rt::Rect box{canvas_.x, canvas_.y, canvas_.width, start->y() - Ui::verSpace1() - canvas_.y};
    page_->add(rt::make<AtvIntro>(say("jpsx_jichujieshao"), say("hecheng_des"), box, Scenery::arms));
}

// --- The recipes

std::vector<std::vector<Value>> HechengUI::recipesByTab()
{
    std::vector<std::vector<Value>> tabs;
    for (const auto& [id, row] : ConSynBase::instance().getHechengCfg().entries()) {
        const std::string lowVer = textOrEmpty(row["lowVer"]);
        // Left out are entries that are no records, those with a negative type, and those whose
        // lowVer this client does not reach. An empty lowVer sets no bound.
        if (!row.isRecord() || rt::toInt(row["type"]) < 0 || !(lowVer.empty() || Application::checkVerValid(lowVer)))
            continue;
        const auto tab = std::size_t(rt::toInt(row["type"]));
        // The type is the tab's index, so gaps become empty tabs: types 0 and 3 alone give four.
        // The maximum keeps a lower type from cutting off tabs already filled.
        tabs.resize(std::max(tabs.size(), tab + 1));
        // The row is copied before "key" is set, so the shared table stays as it was.
        tabs[tab].emplace_back(rt::deepCopy(row)).set("key", id);
    }
    // The highest power comes first, and recipes of equal power keep the order of the table.
    for (auto& recipes : tabs)
        std::ranges::stable_sort(recipes, std::greater(), [](const Value& recipe) { return recipe["power"].number(); });
    return tabs;
}

void HechengUI::addRecipes()
{
    page_->add(Scenery::wash(Scenery::arms, {0, 0, page_->width(), canvas_.bottom() - Ui::verSpace5()}));
    countLine_ = page_->label("", 0, 0, 0, QmTFStyle::Atv_Mainbody);
    coolLine_ = page_->label("", 0, 0, 0, QmTFStyle::Atv_Mainbody);
    // Fills and places the lines now, since the panel's height below is measured up to countLine_.
    refreshLines();

    std::vector<std::string> names(recipesByTab().size());
    for (std::size_t tab = 0; tab < names.size(); ++tab)
        names[tab] = say(rt::textOf("duanzao_fenlei", tab));
    // tab_ outlives the page, and there may be fewer tabs by now.
    if (tab_ >= std::ssize(names)) tab_ = 0;
    const auto tabs = page_->add(TabTFOptions::borrow());
    tabs->resetTabItems(std::move(names), tab_, NAME);
    tabs->setTabSltChgCallBack(rt::handler(this, [this](int tab) {
        tab_ = tab;
        fillGrid();
    }));
    tabs->moveTo(page_->middle() - tabs->width() / 2, canvas_.y);

    panel_ = page_->add(ScrollUiDisplay::borrow());
    panel_->setScrollBase(page_->width(), countLine_->y() - boxOf(*tabs).bottom() - Ui::verSpace1());
    panel_->setScrollEnable(false);
    panel_->setY(boxOf(*tabs).bottom());
    fillGrid();

    eachFrame(rt::handler(this, &HechengUI::notePlace));
    eachSecond(rt::handler(this, &HechengUI::refreshLines));
    refreshOn(UAny::instance(), rt::handler(this, &HechengUI::refreshLines));
}

void HechengUI::fillGrid()
{
    const auto tabs = recipesByTab();
    // With no recipes at all there is no tab 0 either, and the grid stays empty.
    const auto recipes = tab_ < std::ssize(tabs) ? tabs[std::size_t(tab_)] : std::vector<Value>();
    const auto fill = [&](ObjIcon& icon, int index) {
        const Value& recipe = recipes[std::size_t(index)];
        icon.setIconImg(pictureOf(recipe, tab_));
        if (tab_ == 0) icon.unsetBack();
        if (recipe["name"].truthy()) icon.setName(rt::toText(recipe["name"]));
    };
    if (icons_) panel_->removeFromItemSpr(icons_);
    icons_ = rt::make<Sheet>(page_->width());
    // fill is used only inside addTo() and may refer to recipes; tapped is called later and holds
    // its own copy. The key of the sixth icon in tab 2 is "2,5".
    IconRows{.count = int(recipes.size()),
             .fill = fill,
             .tapped = [this, recipes](int index) { Click{click_}(recipes[std::size_t(index)]); },
             .key = rt::textOf(tab_, ","),
             .isCentred = false}
        .addTo(*icons_, NAME);
    panel_->addToItemSpr(icons_);
    panel_->refreshItemSize(icons_->width(), icons_->height());
    // One place serves all tabs, so it is set again after each refill.
    panel_->setItemY(scrollY_);
}

// A tab that is too short to scroll does not make the others forget their place.
void HechengUI::notePlace()
{
    if (panel_->itemY() != 0) scrollY_ = panel_->itemY();
}

std::string HechengUI::coolText(std::int64_t seconds)
{
    if (seconds <= 0) return say("hecheng_noCoolTime");
    return sayNum("hecheng_coolTime", KivCDText::format("hh:mm:ss", seconds));
}

void HechengUI::refreshLines()
{
    const Value counts = rt::record({{"num0", UAny::instance().getDayAny(forge::dayCounter)},
                                     {"num1", UVip::instance().getUsrVipKeyIndexVal(forge::dayLimit)}});
    countLine_->setText(say("hecheng_duanzaoNum", counts));
    // Each line is moved after its text is set, because its place depends on its size. coolLine_
    // ends at the right edge and takes its height on the page from countLine_, which therefore
    // goes first.
    countLine_->moveTo(canvas_.x, canvas_.bottom() - countLine_->height() - Ui::verSpace1());
    coolLine_->setText(coolText(forge::secondsToCool(clientTables(), UHecheng::getLastHechengTime(), now())));
    coolLine_->moveTo(canvas_.right() - coolLine_->width(), countLine_->y());
}

} // namespace game
