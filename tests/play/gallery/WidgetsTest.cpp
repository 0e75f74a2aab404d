// Images, backgrounds, dividers, rows, options and marks together, as a window would have them.
#include "basic/component/back/BackGround.h"
#include "basic/component/base/MirrorDisplay.h"
#include "basic/component/img/PubMask.h"
#include "basic/component/splitComponent/SplitComponent.h"
#include "basic/component/text/SpecialNameText.h"
#include "component/UiBaseConfig.h"
#include "component/image/RollingImg.h"
#include "component/opt/OptionButton.h"
#include "component/text/KivProperText.h"
#include "tests/play/gallery/Page.h"

using namespace game;
using namespace page;

namespace {

rt::Ref<rt::Sprite> grounds()
{
    Part part("背景");
    std::vector<rt::Ref<rt::Node2D>> swatches;
    for (int type = 0; type < 7; ++type) {
        const auto ground = BackGround::getObject();
        ground->resetBackGround(type, 76, 110);
        swatches.push_back(ground);
    }
    part.line(swatches, 10);
    return part.sprite;
}

rt::Ref<rt::Sprite> images()
{
    Part part("图像");
    std::vector<rt::Ref<rt::Node2D>> heads, cut;
    for (const char* quality : {"genback_green", "genback_blue", "genback_purper", "genback_gold", "genback_red"})
        heads.push_back(image(quality, 104, 104));
    heads[4] = image("genback_red", 104, 104);
    rt::refCast<QmImage>(heads[4])->showRedPoint(rt::handler(+[] { return true; }));
    part.line(heads);
    for (const auto shape : {PubMask::square, PubMask::circle, PubMask::downCircle, PubMask::diamond}) {
        cut.push_back(image("genback_gold", 104, 104));
        PubMask::put(*rt::refCast<QmImage>(cut.back()), shape, 104, 104);
    }
    const auto grey = image("genback_gold", 104, 104);
    grey->setColor(UiBaseConfig::buttonGrayColor());
    cut.push_back(grey);
    part.line(cut);
    const auto mirrored = [](const char* name, bool isQuarter) { // what a half or quarter of a picture becomes
        const auto whole = rt::make<RollingImg>(Textures::getTexture(NAME, name), isQuarter);
        whole->setWidth(96);
        whole->setHeight(60);
        return whole;
    };
    part.line({image("fk_card0", 160, 60), image("fk_card5_grid", 112, 60), image("barbk_grid", 60, 60),
               mirrored("Login_LR_title", false), mirrored("title_LR_pattern", true)});
    return part.sprite;
}

rt::Ref<rt::Sprite> dividers()
{
    Part part("分隔");
    for (const char* style :
         {SplitStyle::LOGIN_TITLE_STYLE, SplitStyle::TITLE3_STYLE, SplitStyle::TITLE4_STYLE, SplitStyle::TITLE5_STYLE,
          SplitStyle::TITLE1_STYLE0, SplitStyle::LINE_H1, SplitStyle::LINE_H2, SplitStyle::LINE_H3, SplitStyle::LINE_H4,
          SplitStyle::TOP_LIGHT_LINE, SplitStyle::BOT_LIGHT_LINE})
    {
        const auto divider = SplitComponent::getSplitComponent(style);
        divider->setText("山河万里");
        if (divider->width() > columnWidth) divider->setScaleX(columnWidth / divider->width());
        part.layout.add(divider);
    }
    return part.sprite;
}

rt::Ref<rt::Sprite> options()
{
    Part part("选项");
    std::vector<rt::Ref<rt::Node2D>> rows[2];
    for (int group = 0; group < 2; ++group)
        for (const char* words : {"步兵", "骑兵", "水军"}) {
            const auto option = OptionButton::getOptionButton();
            option->init();
            option->setStyleType(1);
            using Ui = UiBaseConfig;
            const bool isRadio = group == 0;
            const auto mark =
                isRadio ? image(Ui::OptionButtonClsB1(), Ui::OptionButtonClsB1_W(), Ui::OptionButtonClsB1_H())
                        : image(Ui::OptionButtonClsB0(), Ui::OptionButtonClsB0_W(), Ui::OptionButtonClsB0_H());
            if (isRadio) mark->moveTo(Ui::OptionButton1_GapX(), Ui::OptionButton1_GapY());
            option->setStyleImgA(image(isRadio ? Ui::OptionButtonClsA1() : Ui::OptionButtonClsA0(), 40, 40));
            option->setStyleImgB(mark);
            option->setText(words);
            option->setFontSize(30);
            option->setFontColor(UiBaseConfig::fontColor3());
            option->setGroupName(rt::textOf("group", group));
            if (group == 1) OptionButton::setGroupMulti("group1", true), OptionButton::setGroupMaxSltNum("group1", -1);
            option->setSelected(group == 1);
            rows[group].push_back(option);
        }
    rt::refCast<OptionButton>(rows[0][0])->setSelected(true);
    rt::refCast<OptionButton>(rows[1][2])->setEnabled(false);
    for (const auto& row : rows)
        part.line(row, 60);
    return part.sprite;
}

rt::Ref<rt::Sprite> values()
{
    Part part("武将");
    const auto row = [&](const char* name, const char* value, int icon) {
        const auto line = KivProperText::getKivProperText(name, value, QmTFStyle::Proper_TF2, icon);
        line->setWidth(360);
        return line;
    };
    const auto list = rt::make<rt::Sprite>();
    AutoTypeSet lines(list, {0, 0, 360, 0});
    lines.verSpace = 16;
    lines.add(row("行动", "12 / 20", 1));
    lines.add(row("体力", "8,640", 2));
    lines.add(row("战力", "125,300", 3));
    lines.add(row("官职", "安北将军", 0));
    const auto paper = BackGround::getObject();
    paper->resetBackGround(4, 200, 230);
    const auto letter = rt::make<rt::Sprite>(), name = rt::make<rt::Sprite>();
    letter->addChild(paper);
    const auto signature = rt::make<SpecialNameText>();
    signature->setName("陆望舒", "怀瑾");
    signature->moveTo(56, 36);
    letter->addChild(signature);
    part.line({letter, list}, 36);

    const auto ends = MirrorDisplay::getObject();
    const auto title = text(QmTFStyle::PropName_TF, "青釭剑");
    ends->resetMirrorDisplay("beibao_01", MirrorDisplay::TYPE_LEFT_RIGHT, title->width() + 20, 0, 0, true);
    title->moveTo(40, (ends->height() - title->height()) / 2);
    name->addChild(ends);
    name->addChild(title);
    part.layout.add(name);
    return part.sprite;
}

rt::Ref<rt::Sprite> letter()
{
    Part part("书信");
    const auto page = rt::make<rt::Sprite>();
    const auto paper = image("textures/patterns/patterns3.atf", columnWidth, 230);
    page->addChild(paper);
    AutoTypeSet lines(page, {32, 24, columnWidth - 64, 0});
    lines.verSpace = 12;
    lines.setHAlignType(AutoTypeSet::MIDDLE);
    const auto heading = SplitComponent::getSplitComponent(SplitStyle::TITLE2_STYLE);
    heading->setText("致安北将军");
    lines.add(heading);
    lines.setHAlignType(AutoTypeSet::START);
    const auto body =
        text(QmTFStyle::EmailContent_TF, "江水已涨，粮船三日可至。城中百姓开门相迎，愿将军守此一方，勿负山河。");
    body->setMultiLine(true);
    body->setWidth(columnWidth - 64);
    lines.add(body);
    lines.setHAlignType(AutoTypeSet::END);
    lines.add(text(QmTFStyle::EmailContent_TF, "怀瑾 敬上", 3));
    part.layout.add(page);
    return part.sprite;
}

Parts widgets() { return {grounds(), images(), values(), dividers(), options(), letter()}; }

} // namespace

TEST(Gallery, WidgetsWide) { showWide("widgets", widgets); }

TEST(Gallery, WidgetsTall) { showTall("widgets", widgets); }
