#include "sections/general/detail/GenJiuDanPanel.h"

#include "ani2d/AniManager.h"
#include "basic/component/button/QmButton.h"
#include "basic/component/button/QmButtonStyle.h"
#include "basic/component/button/TipHelpBtn.h"
#include "basic/component/processbar/ProcessBar.h"
#include "basic/component/prop/PropIcon.h"
#include "basic/language/Say.h"
#include "basic/net/command/Send.h"
#include "basic/usrdtsystem/GModuleOpen.h"
#include "basic/usrdtsystem/UPropList.h"
#include "basic/usrdtsystem/gcondt/ConGenPeriodBase.h"
#include "basic/usrdtsystem/gcondt/ConPropBase.h"
#include "basic/usrdtsystem/prop/Prop.h"
#include "basic/usrdtsystem/rules/Training.h"
#include "basic/verifying/BanHaoVerifying.h"
#include "sections/general/GenCommands.h"
#include "sections/general/GenMainDetailWindow2.h"
#include "sections/general/GenWords.h"
#include "sections/message/MsgBox.h"
#include "sections/message/Sheet.h"

namespace game {

using rt::Key;
using Ui = UiBaseConfig;
using Screen = GenMainDetailWindow2;

struct GenJiuDanPanel::Course
{
    int row, command;
    const char *sort, *helpId, *allModule; // the first is in the keys of its icons and of their texts
    const char *one, *oneKey, *all, *allKey;
    const char* superWord; // in the keys of the texts about the strong kind
    bool Screen::Choices::* isSuper;

    bool isWine() const { return command == NetCCmdType::HAS_DRINK; }
    bool& choice() const { return Screen::instance().choices.*isSuper; }
    Key itemOf(int level, bool super) const
    {
        return (isWine() ? rules::wineOf(level) : rules::pillOf(level)).id(super);
    }
};

namespace {

using Course = GenJiuDanPanel::Course;
constexpr Course courses[] = {
    {.row = 0,
     .command = NetCCmdType::HAS_DRINK,
     .sort = "jiu",
     .helpId = "jiudan_shuxing",
     .allModule = "niuyinBtn",
     .one = "喝酒",
     .oneKey = "btnjiu",
     .all = "牛饮",
     .allKey = "btnjiuAll",
     .superWord = "liexing",
     .isSuper = &Screen::Choices::isSuperJiu},
    {.row = 1,
     .command = NetCCmdType::HAS_PILL,
     .sort = "dan",
     .helpId = "jiudan_xueliang",
     .allModule = "jingtunBtn",
     .one = "服丹",
     .oneKey = "btndan",
     .all = "鲸吞",
     .allKey = "btndanall",
     .superWord = "dahuan",
     .isSuper = &Screen::Choices::isSuperDan},
};
constexpr const char* grades[] = {"yi", "er", "san", "si", "wu", "liu"};
constexpr int iconType = IconBase::SIZE_TYPE2;

double courseHeight() { return Ui::px(178); }

double inset() { return Ui::standardGap1(); }

// How far he has come, and how far it goes.
std::pair<int, int> progressOf(const Course& course, const General& general, int level)
{
    if (!course.isWine()) return {general.hp(), GenCommands::getDrugLmtWithIndex(level)};
    const int last = ConGenPeriodBase::instance().getGenTopPeriodIndex(),
              all = general.genPeriod().getPeriodStatusLmt(last);
    return {std::max(all - general.genPeriod().getPeriodStatusNeedToLmt(last), 0), all};
}

} // namespace

GenJiuDanPanel::GenJiuDanPanel(double width) : Sheet(width, Ui::modBottomGap() + Ui::leftGap3())
{
    end = 2 * courseHeight() + Ui::verSpace1();
    addChild(layer_);
    for (const Course& course : courses) {
        back("skill_unselected", boxOfCourse(course));
        addButtons(course);
    }
}

rt::Rect GenJiuDanPanel::boxOfCourse(const Course& course) const
{
    return {left(), course.row * (courseHeight() + Ui::verSpace1()), right() - left(), courseHeight()};
}

void GenJiuDanPanel::addButtons(const Course& course)
{
    const rt::Rect box = boxOfCourse(course);
    double x = box.x + box.width - inset();
    for (const bool takesAll : {true, false}) {
        const auto button = add(QmButton::borrow(
            QmButtonStyle::BtnD_V2, rt::textOf(Screen::NAME, "_genDetain_", takesAll ? course.allKey : course.oneKey)));
        button->setText(takesAll ? course.all : course.one);
        button->setType(takesAll ? 0 : 1);
        button->setMouseEvtFun(rt::handler(this, [this, &course, takesAll] { feed(course, takesAll); }));
        button->moveTo(x - button->width(), box.y + box.height - inset() - Ui::verSpace1() - button->height());
        x = button->x() - Ui::verSpace1();
    }
}

void GenJiuDanPanel::refresh(const rt::Ref<General>& general)
{
    general_ = general;
    layer_->removeAll();
    layer_->addChild(drawn_ = rt::make<Sheet>());
    for (const Course& course : courses)
        drawCourse(course);
}

void GenJiuDanPanel::drawCourse(const Course& course)
{
    const int level = GenCommands::getWineOrDrugType(*general_, course.command);
    const bool hidesSuper = BanHaoVerifying::isHideLieJiuDaDan();
    if (hidesSuper || UPropList::instance().getPropNum(course.itemOf(level, true)) <= 0) course.choice() = false;
    drawIcon(course, false, level);
    if (!hidesSuper) drawIcon(course, true, level);

    const rt::Rect box = boxOfCourse(course);
    const auto band =
        drawn_->add(makeImage("wake_back", NAME, {box.x + inset(), box.y + Ui::verSpace1(), Ui::px(250), Ui::px(46)}));
    const auto mark = drawn_->add(makeImage(course.isWine() ? periodPicture(level) : "icon_XL", NAME,
                                            {band->x() + Ui::px(14), band->y() + Ui::px(7), Ui::px(32), Ui::px(32)}));
    const std::string stage = course.isWine() ? general_->genPeriod().name() : GenCommands::getDrugNameWithLevel(level);
    putRightOf(*drawn_->label(stage + " " + ConPropBase::instance().getPropName(course.itemOf(level, false)), 0, 0,
                              course.row, QmTFStyle::NewGenJiuDan_TF),
               *mark, Ui::verSpace1());
    const auto help = drawn_->add(TipHelpBtn::borrow());
    help->resetHelpTipBtn(course.helpId, TipHelpBtn::SMALL);
    putRightOf(*help, *band, Ui::verSpace1());

    const auto [value, most] = progressOf(course, *general_, level);
    const auto bar = drawn_->add(QmWineDurgBar::borrow());
    bar->resetStyle(ProcessBarStyle::winedurg);
    bar->setWidth(box.x + box.width - inset() - help->x() - help->width() - Ui::verSpace1());
    bar->setMax(most);
    bar->setCur(value);
    putRightOf(*bar, *help, Ui::verSpace1());
}

// A tap chooses the other kind if there is any; else it tells about the item.
void GenJiuDanPanel::drawIcon(const Course& course, bool isSuper, int level)
{
    const Key id = course.itemOf(level, isSuper);
    const int held = UPropList::instance().getPropNum(id);
    const auto item = rt::make<Prop>();
    item->resetProp(id, rt::record({{"id", id}, {"num", held}}));
    const auto icon = drawn_->add(PropIcon::borrow());
    icon->resetPropIcon(item, iconType);
    icon->setNum(held);
    if (held <= 0) icon->setColor(DIMMED);
    if (course.choice() == isSuper) icon->setTick();
    const rt::Rect box = boxOfCourse(course);
    icon->moveTo(box.x + inset() + isSuper * (icon->width() + Ui::standardGap2()),
                 box.y + box.height - Ui::verSpace1() - icon->height());

    const Key textKey = rt::textOf(grades[std::clamp(level, 0, course.isWine() ? 3 : 5)], "pin",
                                   isSuper ? course.superWord : "", course.sort);
    onTap(*icon, Screen::NAME, rt::textOf(course.sort, isSuper ? "Super" : "", "PropIcon"), [=, this, &course] {
        if (course.choice() == isSuper || held <= 0) return MsgBox::addMsg(say(textKey), Screen::NAME);
        course.choice() = isSuper;
        refresh(general_);
    });
}

void GenJiuDanPanel::feed(const Course& course, bool takesAll) const
{
    if (takesAll && !GModuleOpen::instance().isModuleOpened(course.allModule, true)) return;
    GenCommands::startCommand(general_, course.command, course.choice(), takesAll ? GenCommands::allPar() + 10 : 1);
    GenCommands::stopCommand(true);
}

void GenJiuDanPanel::celebrate(bool isWine)
{
    const rt::Rect box = boxOfCourse(courses[!isWine]);
    AniManager::disposeAni(film_);
    addChild(film_ = AniManager::playAni(isWine ? "gen_pour" : "gen_swallow"));
    setScale(*film_, Ui::standardScale());
    film_->moveTo(middle() - 0.6 * film_->realWidth(), box.y + box.height - film_->realHeight());
}

} // namespace game
