// What the player chooses and enters with: tabs, options, sliders and fields.
#include "basic/component/bar/TopSearchBar.h"
#include "basic/component/box/BtnListBox.h"
#include "basic/component/opt/OptionsSheet.h"
#include "basic/component/opt/TabTFOptions.h"
#include "basic/component/slidebar/SlideNumBar.h"
#include "component/opt/KivCheckBox.h"
#include "component/text/KivOptionText.h"
#include "tests/play/gallery/Page.h"

using namespace page;

namespace {

rt::Ref<rt::Sprite> tabs()
{
    Part part("TabTFOptions");
    const auto few = keep(TabTFOptions::borrow());
    few->resetTabItems({"军报", "书信", "公告"});
    few->setTabRedPoint(1, rt::handler(+[] { return true; }));
    part.layout.add(few);

    const auto many = keep(TabTFOptions::borrow());
    many->resetTabItems({"全部", "兵器", "甲胄", "坐骑", "丹药", "美酒", "图纸", "武将碎片", "其他"}, 0, "Bag", 0, 1);
    many->setSelectedIndex(4);
    part.layout.add(many);
    return part.sprite;
}

rt::Ref<rt::Sprite> options()
{
    Part part("OptionButtonQMR");
    for (const int clsType : {0, 1}) {
        std::vector<rt::Ref<rt::Node2D>> row;
        for (const char* word : {"步兵", "骑兵", "水军"}) {
            const auto option = keep(OptionButtonQMR::borrow());
            option->resetOptButton(word, 1, clsType);
            option->setGroupName(rt::textOf("troops", clsType));
            option->setEnabled(row.size() < 2);
            row.push_back(option);
        }
        part.line(row, 60);
    }
    return part.sprite;
}

rt::Ref<rt::Sprite> marks()
{
    Part part("KivOptionText");
    std::vector<rt::Ref<rt::Node2D>> row;
    for (const char* word : {"锁定", "升级"}) {
        const auto option = keep(KivOptionText::borrow());
        option->init(word, word, UiBaseConfig::fontSize2(), UiBaseConfig::fontColor3());
        option->setIsNear(true);
        option->setSelected(row.empty());
        option->setClickEnabled(row.empty());
        row.push_back(option);
    }
    part.line(row, 50);
    return part.sprite;
}

rt::Ref<rt::Sprite> checkBoxes()
{
    Part part("KivCheckBox");
    std::vector<rt::Ref<rt::Node2D>> row;
    for (const bool isSelected : {true, false}) {
        const auto box = keep(KivCheckBox::borrow());
        box->init(NAME, 58, 58);
        box->setSelected(isSelected);
        row.push_back(box);
    }
    part.line(row, 50);
    return part.sprite;
}

rt::Ref<rt::Sprite> sheet()
{
    Part part("OptionsSheet");
    const auto sheet = keep(OptionsSheet::borrow());
    sheet->resetOptions({OptionsSheet::getSglOptions("排序", 1, {"按等级", "按战力"}),
                         OptionsSheet::getMultyOptions("只看", 2, {"文官", "武官", "空闲"})});
    sheet->setSelected(1, 0);
    sheet->setSelected(1, 2);
    sheet->moveTo(140, 0);
    const auto room = rt::make<rt::Sprite>(); // its mask is as large as the stage
    room->setClipRect(rt::Rect{0, 0, columnWidth, sheet->height() + 20});
    room->addChild(sheet);
    part.layout.add(room);
    return part.sprite;
}

rt::Ref<rt::Sprite> sliders()
{
    Part part("SlideNumBar");
    for (const auto& [most, value] : {std::pair{100, 42}, {20, 0}, {0, 0}}) {
        const auto slider = keep(SlideNumBar::borrow());
        slider->resetSldNumBar(0, most, value);
        part.layout.add(slider);
    }
    return part.sprite;
}

rt::Ref<rt::Sprite> fields()
{
    Part part("TextBox");
    const auto field = [](double width, double height, const char* typed, const TextBoxOptions& options) {
        const auto box = keep(TextBox::borrow());
        box->resetBox(NAME, QmTFStyle::Gang_OptTF, width, height, options);
        box->setText(typed);
        return box;
    };
    part.line(
        {field(290, 60, "", {.maxChars = 6, .hint = "请输入帮会名"}), field(290, 60, "secret", {.isPassword = true})});
    part.layout.add(field(592, 130, "今夜三更，诸位齐聚北门，同取渡口。迟到者罚酒三杯。", {.multiline = true}));
    return part.sprite;
}

rt::Ref<rt::Sprite> search()
{
    Part part("TopSearchBar");
    const auto bar = keep(TopSearchBar::borrow());
    bar->resetTopSearchBar({}, {});
    part.layout.add(bar);
    return part.sprite;
}

rt::Ref<rt::Sprite> confirmBoxes()
{
    Part part("BtnListBox");
    const auto pair = keep(BtnListBox::borrow());
    pair->resetBtnListBox("已选 3 / 5 名武将", {}, {}, UiBaseConfig::bottomBarWid());
    part.layout.add(pair, 0, 0, 0, UiBaseConfig::flyBoxH());

    const auto three = keep(DownConfirmBox::borrow());
    three->resetBatchToFightBox({}, {}, UiBaseConfig::bottomBarWid(), true);
    three->setBtnClickEnable(2, false);
    part.layout.add(three);
    return part.sprite;
}

Parts choices()
{
    return {tabs(), sheet(), confirmBoxes(), options(), sliders(), fields(), marks(), checkBoxes(), search()};
}

} // namespace

TEST(Gallery, ChoicesWide) { showWide("choices", choices); }

TEST(Gallery, ChoicesTall) { showTall("choices", choices); }
