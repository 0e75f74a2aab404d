// Tabs, options, sliders, boxes and fields in a player's hands.
#include "basic/component/bar/TopSearchBar.h"
#include "basic/component/box/BtnListBox.h"
#include "basic/component/listbox/ListBox.h"
#include "basic/component/opt/OptionsSheet.h"
#include "basic/component/opt/TabTFOptions.h"
#include "basic/component/slidebar/SlideNumBar.h"
#include "component/opt/KivCheckBox.h"
#include "component/text/KivCDText.h"
#include "tests/play/gallery/Ranks.h"
#include "tests/play/widgets/Trial.h"

using namespace game;

// --- Tabs

TEST(Tabs, AreSwitchedByTapAndSwipeUnlessTheOwnerRefuses)
{
    const auto trial = rt::make<Trial>();
    auto tabs = trial->put(TabTFOptions::borrow());
    tabs->setTabSltChgCallBack(trial->listener());
    tabs->setCheckTabSltLegalCallBack(rt::handler(+[](int index) { return index != 2; }));
    tabs->resetTabItems({"一", "二", "三"}, 0, "Mail");
    tabs->resetTabEvent(tabs->parent(), 0, 100, 720, 900);
    for (const char* key : {"Mail_tab1", "Mail_tab1", "Mail_tab2", "Mail_tab0"})
        EXPECT_TRUE(trial->tap("TFTab", key));
    EXPECT_EQ(trial->heard(), "1 0 ");

    struct Swipe
    {
        rt::Point by;
        int frames;
        const char* heard;
        bool turnsAPage;
    };
    for (const auto& [by, frames, heard, turnsAPage] : {Swipe{{200, 0}, 3, "", true}, // there is none before the first
                                                        {{-60, 0}, 3, "", false},
                                                        {{-200, 0}, 12, "", false},
                                                        {{-200, 200}, 3, "", false},
                                                        {{-200, 90}, 3, "1 ", true},
                                                        {{-200, 0}, 3, "", true},
                                                        {{200, 0}, 3, "0 ", true}})
    {
        trial->swipe({360, 500}, {360 + by.x, 500 + by.y}, frames);
        EXPECT_EQ(trial->heard(), heard);
        EXPECT_EQ(rt::refCast<rt::Sprite>(trial->stage()->children().back())->childCount(), turnsAPage);
        trial->driver.step(15);
    }
    tabs->setTabSltChgCallBack(rt::handler(trial.get(), [&] { tabs.reset(); }));
    trial->swipe({500, 500}, {300, 500});
    EXPECT_EQ(trial->stage()->childCount(), 0);
    EXPECT_EQ(trial->reports, "");
}

TEST(Tabs, StandInTheMiddleOrGlideThere)
{
    const auto trial = rt::make<Trial>();
    const auto tabs = trial->put(TabTFOptions::borrow());
    const auto middleOf = [](const char* key) {
        const auto place = TouchObjects::getTouchRectObj(key, "TFTab");
        return place ? place->x + place->width / 2 : -1;
    };
    tabs->setTabSltChgCallBack(trial->listener());
    tabs->resetTabItems(std::vector<std::string>(20, "兵器"));
    tabs->setSelectedIndex(9);
    trial->driver.step(12);
    EXPECT_NEAR(middleOf("_tab9"), 360, 2);
    trial->swipe({400, 30}, {300, 30});
    EXPECT_LT(middleOf("_tab9"), 270);

    tabs->resetTabItems({"一", "二", "三"});
    trial->driver.press(400, 30);
    trial->driver.moveTo(300, 30);
    trial->driver.step(3);
    EXPECT_EQ(middleOf("_tab1"), 360);
    EXPECT_EQ(middleOf("_tab3"), -1);
    EXPECT_EQ(trial->heard(), "");
}

// --- Options

TEST(Options, OnASheetTellTheirGroupAndDropTheOldest)
{
    const auto trial = rt::make<Trial>();
    const auto sheet = OptionsSheet::borrow();
    sheet->setOptionSheetCallBack(trial->listener(), trial->listener("close"));
    sheet->resetOptions({OptionsSheet::getSglOptions("排序", 1, {"等级", "战力"}),
                         OptionsSheet::getMultyOptions("只看", 2, {"文", "武", "闲"})});
    sheet->moveTo(200, 300);
    trial->stage()->addChild(sheet.ref());
    trial->driver.step(5);
    const auto chosen = [&] { return std::pair(sheet->getGpSltIndex(0), sheet->getGpSltIndex(1)); };
    EXPECT_EQ(chosen(), std::pair(1, -1));
    for (const char* option : {"0_0", "0_0", "1_2", "1_0", "1_1"})
        EXPECT_TRUE(trial->tap("OptionButton", rt::textOf("OptionsMaskSheet_", option, "_option")));
    EXPECT_EQ(trial->heard(), "0 0 1 1 1 ");
    EXPECT_EQ(chosen(), std::pair(0, 0));
    EXPECT_FALSE(sheet->getSelected(1, 2));
    EXPECT_FALSE(sheet->getSelected(0, 2));
    sheet->setSelected(0, 0, false);
    EXPECT_EQ(chosen(), std::pair(-1, 0));

    EXPECT_TRUE(trial->tap(OptionsSheet::NAME, "sheet"));
    trial->heard();
    trial->driver.tap(20, 600);
    trial->driver.step();
    EXPECT_EQ(trial->heard(), "close ");
    EXPECT_EQ(trial->reports, "");
}

TEST(Options, KeepTheirColourAndTakeTheirAnimationAlong)
{
    const auto trial = rt::make<Trial>();
    auto option = trial->put(OptionButtonQMR::borrow("sound"), 100, 100);
    option->resetOptButton("音效", 1);
    option->setGroupName("settings");
    OptionButton::setGroupMulti("settings", true);
    option->setFontColor(0x112233);
    option->setEnabled(false);
    EXPECT_TRUE(trial->tap("OptionButton", "sound_option"));
    EXPECT_FALSE(option->selected());
    option->setEnabled(true);
    EXPECT_EQ(option->fontColor(), 0xFFD29Au);
    option->setUseCustColor(true);
    option->resetOptButton("音乐", 1);
    EXPECT_EQ(option->fontColor(), 0x112233u);

    trial->tap("OptionButton", "sound_option");
    EXPECT_TRUE(option->selected());
    EXPECT_EQ(trial->stage()->childCount(), 2);
    option.reset();
    EXPECT_EQ(trial->stage()->childCount(), 0);

    const auto box = trial->put(KivCheckBox::borrow());
    box->init("Login", 58, 58, trial->listener());
    trial->tap("Login", "checkBox");
    trial->tap("Login", "checkBox");
    EXPECT_EQ(trial->heard(), "true false ");
}

// --- The slider

TEST(Slider, ThatIsHeldCountsFasterAndFaster)
{
    const auto trial = rt::make<Trial>();
    const auto slider = trial->put(SlideNumBar::borrow(), 100, 100);
    const auto hold = [&](const char* button, int frames) {
        EXPECT_TRUE(trial->press("ButtonBase", rt::textOf("slide_", button, "_buttonBk")));
        trial->driver.step(frames);
    };
    const auto letGo = [&] {
        trial->driver.release(1, 1);
        trial->driver.step(6);
        return trial->heard();
    };
    slider->resetSldNumBar(1, 100, 1, trial->listener());
    hold("add", 9);
    EXPECT_EQ(slider->getCurValue(), 2);
    for (const auto& [frames, value] : {std::pair{1, 3}, {9, 12}, {10, 32}, {10, 62}, {9, 98}, {1, 100}}) {
        trial->driver.step(frames);
        EXPECT_EQ(slider->getCurValue(), value);
    }
    letGo();

    struct Hold
    {
        double min, max, from, slideMax;
        const char *button, *heard;
    };
    for (const auto& [min, max, from, slideMax, button, heard] : {Hold{1, 100, 1, 0, "addSuper", "2 9 23 45 76 100 "},
                                                                  {0, 37, 0, 0, "addSuper", "1 5 14 26 37 "},
                                                                  {1, 100, 30, 0, "rdcSuper", "29 22 8 1 "},
                                                                  {0, 0, 0, 0, "add", ""},
                                                                  {1, 100, 1, 10, "addSuper", "2 9 10 "}})
    {
        slider->resetSldNumBar(min, max, from, trial->listener(), 0, slideMax);
        hold(button, 8);
        EXPECT_EQ(letGo(), heard);
    }
    slider->resetSldNumBar(1, 100, 1, trial->listener()); // the last button was disabled when it was let go
    trial->driver.step(5);
    EXPECT_EQ(trial->heard(), "");
}

TEST(Slider, ThatIsDraggedTellsInEveryFrameAndBearsErrors)
{
    const auto trial = rt::make<Trial>();
    auto slider = trial->put(SlideNumBar::borrow(), 100, 100);
    slider->resetSldNumBar(0, 10, 5, trial->listener());
    EXPECT_TRUE(trial->press(SlideNumBar::NAME, "slideNumBar_Ball"));
    trial->driver.step(3);
    trial->driver.moveTo(700, 400);
    trial->driver.step(2);
    EXPECT_EQ(trial->heard(), "5 5 5 10 10 ");

    slider->resetSldNumBar(0, 10, 5, rt::handler(trial.get(), [&] {
                               slider.reset();
                               throw rt::Error("closed");
                           }));
    trial->driver.step(3);
    EXPECT_EQ(trial->reports, "closed\n");
}

// --- Boxes

TEST(Boxes, AListThatIsOpenTakesEveryTap)
{
    const auto trial = rt::make<Trial>();
    const auto beneath = trial->put(QmButton::borrow(QmButtonStyle::BtnC, "beneath"), 100, 600);
    beneath->setMouseEvtFun(trial->listener("pressed"));
    const auto names = rt::array({"岑瑛", "秦朔"});
    const auto box = trial->put(ListBox::borrow(), 100, 100);
    box->callbackFun = trial->listener();
    box->callbackCloseFun = rt::handler(trial.get(), [&](const std::string& name) {
        names.removeAt(names.indexOf(name));
        box->reset(names, 400, 200);
    });
    box->closeListFun = rt::handler(trial.get(), [&] { box->removeFromParent(); });
    box->reset(names, 400, 200);
    EXPECT_TRUE(trial->tap(ListBoxItem::NAME, "delete_岑瑛"));
    EXPECT_EQ(Trial::wordsOn(*box), "秦朔");
    EXPECT_TRUE(trial->tap(ListBoxItem::NAME, "pick_秦朔"));
    trial->driver.tap(200, 280);
    trial->swipe({150, 630}, {150, 900});
    EXPECT_TRUE(box->parent());

    trial->driver.tap(150, 630);
    trial->driver.step(5);
    EXPECT_FALSE(box->parent());
    EXPECT_EQ(trial->heard(), "秦朔 ");
    trial->tapButton("beneath");
    EXPECT_EQ(trial->heard(), "pressed ");
}

TEST(Boxes, OfButtonsSpringUpAndTellTheirTags)
{
    const auto trial = rt::make<Trial>();
    const auto box = trial->put(BtnListBox::borrow(), 0, 1000);
    box->extKey = "Picker";
    box->resetBatchToFightBox("已选", trial->listener(), -1, true);
    for (const double scale : {0.4, 0.8, 1.0, 0.95, 0.8, 0.9, 1.0, 1.0}) {
        EXPECT_EQ(box->childAt(0)->scaleY(), scale);
        trial->driver.step();
    }
    box->setBtnClickEnable(2, false);
    box->setBtnClickEnable(3, false);
    for (const char* key : {"Pickercancel", "PickerbatchToFight", "Pickerconfirm"})
        EXPECT_TRUE(trial->tapButton(key));
    EXPECT_EQ(trial->heard(), "cancel batchToFight ");
    box->resetBtnListBox();
    EXPECT_EQ(Trial::wordsOn(*box), "取 消确 定");
}

// --- Typing

TEST(Typing, TheSearchBarHandsOverWordsWithoutBlanks)
{
    const auto trial = rt::make<Trial>();
    const auto bar = TopSearchBar::borrow();
    const auto type = [&](const char* text) {
        bar->resetTopSearchBar(trial->listener(), trial->listener("cancel"));
        trial->stage()->addChild(bar.ref());
        trial->driver.step(3);
        trial->driver.type(text);
    };
    type(" 贺兰 朔风 ");
    trial->driver.key(rt::enterKey);
    trial->driver.step();
    type("岑 瑛");
    EXPECT_TRUE(trial->tapButton("TopSearchBar_btn_Search"));
    type("   ");
    trial->tapButton("TopSearchBar_btn_Search");
    trial->tapButton("TopSearchBar_btn_cancel");
    EXPECT_EQ(trial->heard(), "贺兰朔风 岑瑛 cancel ");
}

TEST(Typing, StopsAtTheLimitAndEndsWithItsBox)
{
    const auto trial = rt::make<Trial>();
    auto box = trial->put(TextBox::borrow(), 100, 100);
    box->resetBox("Guild", QmTFStyle::Gang_OptTF, 400, 60,
                  {.maxChars = 4, .hint = "帮会名", .onFocus = trial->listener()});
    EXPECT_EQ(std::pair(box->text(), Trial::wordsOn(*box)), std::pair(std::string(), std::string("帮会名")));
    EXPECT_TRUE(trial->tap("Guild", "textBox"));
    trial->driver.type("山河a万里");
    trial->driver.tap(600, 600);
    trial->driver.step();
    EXPECT_EQ(box->text(), "山河a万");
    box->setIsPassword(true);
    EXPECT_EQ(Trial::wordsOn(*box), "••••");

    box->startInput();
    box->setVisible(false);
    trial->driver.step();
    EXPECT_FALSE(InputText::activate());
    box->setVisible(true);
    box->startInput();
    box.reset();
    EXPECT_FALSE(InputText::activate());
    EXPECT_EQ(trial->heard(), "true false true false true ");
}

// --- All of them in one window

TEST(Gallery, APlayerTurnsPagesThrowsAListAndFillsInAForm)
{
    const auto trial = rt::make<Trial>();
    const auto ground = trial->put(BackGround::borrow());
    ground->resetBackGround(3);
    const ListLayout rows{.view = {720, 1100}, .cell = {680, 84}, .gap = {0, 8}, .margin = {20, 10}};
    const auto list = trial->put(ScrollItemList::borrow(rows, ranks(1000), rt::handler(&fillRank)), 0, 80);
    list->setLockDirection(true);

    const auto form = rt::make<rt::Sprite>();
    trial->stage()->addChild(form);
    AutoTypeSet lines(form, {0, 160, 720, 0}, AutoTypeSet::MIDDLE);
    lines.verSpace = 50;
    std::vector<rt::Borrowed<OptionButtonQMR>> options;
    for (const char* word : {"步兵", "骑兵"}) {
        const auto& option = options.emplace_back(OptionButtonQMR::borrow(word));
        option->resetOptButton(word, 1);
        option->setGroupName("troops");
        lines.add(option.ref());
    }
    const auto amount = SlideNumBar::borrow();
    amount->resetSldNumBar(1, 50, 1);
    lines.add(amount.ref());
    const auto name = TextBox::borrow();
    name->resetBox("Form", QmTFStyle::Gang_OptTF, 400, 60, {.hint = "营名"});
    lines.add(name.ref());
    const auto left = KivCDText::borrow();
    left->init(QmTFStyle::CD_TF0, 10, false, trial->listener("ready"));
    lines.add(left.ref());

    const auto tabs = trial->put(TabTFOptions::borrow());
    const auto showPage = [&](int index) {
        list->setVisible(index == 0);
        form->setVisible(index == 1);
    };
    tabs->setTabSltChgCallBack(rt::handler(trial.get(), showPage));
    tabs->resetTabItems({"排行", "募兵"});
    tabs->resetTabEvent(tabs->parent(), 0, 80, 720, 1100);
    showPage(0);

    trial->swipe({360, 1000}, {360, 500});
    trial->save("played-thrown");
    EXPECT_TRUE(trial->driver.stepUntil([] { return rt::App::instance().frameRate() == 15; }, 50));
    EXPECT_LT(list->itemY(), -800);
    trial->driver.press(560, 600);
    trial->driver.moveTo(200, 610);
    trial->driver.release(200, 610);
    trial->save("played-turning");
    trial->driver.step(10);
    EXPECT_TRUE(trial->tapButton("slide_add"));
    EXPECT_TRUE(trial->tap("Form", "textBox"));
    trial->driver.type("飞骑营");
    trial->driver.tap(350, 270);
    trial->save("played-form");
    EXPECT_TRUE(options[1]->selected());
    EXPECT_EQ(amount->getCurValue(), 2);
    EXPECT_EQ(name->text(), "飞骑营");
    EXPECT_EQ(trial->heard(), "");
    trial->driver.step(150);
    EXPECT_EQ(trial->heard(), "ready ");
    EXPECT_EQ(left->text(), "00:00:00");
}
