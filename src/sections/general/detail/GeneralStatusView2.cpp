/*
 * Builds the two plates of a general from top to bottom, reading his figures once in the
 * constructors, so changed figures need a new plate. The sheet's end is the running lower edge:
 * placing a line moves it on, and the larger plate notes it in lineEnds_ after each line.
 * heightOfLinesWithin later uses these notes to find how much of the plate can be shown without
 * cutting a line. The backgrounds get their size last, when the content is known.
 */
#include "sections/general/detail/GeneralStatusView2.h"

#include "basic/component/processbar/ProcessBar.h"
#include "basic/usrdtsystem/gcondt/ConGenStatusBase.h"
#include "core/Sections.h"
#include "sections/general/GenMainDetailWindow2.h"
#include "sections/general/GenWords.h"
#include "sections/general/GeneralDetailNewBox.h"
#include "sections/general/ModifyGenNameWin.h"
#include "sections/message/Sheet.h"

namespace game {

using rt::Key;
using rt::Value;
using Ui = UiBaseConfig;
using Screen = GenMainDetailWindow2;

namespace {

double plateWidth() { return 0.47 * Ui::bottomBarWid(); }

rt::Ref<QmTextfield> smallLabel(Sheet& plate, std::string_view words, int variant = 0)
{
    const auto field = plate.label(words, 0, 0, variant, QmTFStyle::NewGenshuxiang_TF);
    field->setFontSize(Ui::fontSize0());
    return field;
}

// Just the name is put, so the pair moves end on by one line; the value then takes over its y. The
// value shrinks to what the name leaves: of 300 between the edges, a name 80 wide leaves 220.
void addPair(Sheet& plate, std::string_view left, std::string_view right, int variant = 1)
{
    const auto name = smallLabel(plate, left), value = smallLabel(plate, right, variant);
    plate.put(*name, plate.left(), 0);
    shrinkTo(*value, plate.right() - plate.left() - name->width());
    value->moveTo(plate.right() - value->width(), name->y());
}

} // namespace

GeneralStatusView2::GeneralStatusView2(const rt::Ref<General>& general, const Value& gains)
    : Sheet(plateWidth(), Ui::standardGap2() + Ui::px(5))
{
    const auto ground = image("gen_plate"); // first, so that the name's area lies in front of its own
    end = Ui::verSpace1();
    addName(general);
    lineEnds_.push_back(end);
    // Grades and levels count from 0 and are shown from 1, so grade 2 passes 3 to starsOf and
    // level 0 reads as 1.
    addPair(*this, general->govPst().name(), starsOf(general->grade() + 1, 6), 3);
    lineEnds_.push_back(end);

    const auto level = smallLabel(*this, rt::textOf(general->lv() + 1, "级"));
    put(*level, left(), 0);
    const auto bar = add(QmExpBar::borrow());
    bar->setWidth(right() - left() - Ui::px(75));
    bar->setMax(general->genLv().curLvMaxExp());
    bar->setCur(general->genLv().curLvExp());
    // The gap makes up for the width of the level text: 40 wide, it leaves 35 of the 75, so the
    // bar starts where the gauges of addValue do.
    putRightOf(*bar, *level, Ui::px(75) - level->width());
    lineEnds_.push_back(end);

    addValue("hp", general->hp(), general->hpTopLmt(), gains);
    for (const Key key : {"cmd", "frc", "iq", "agi"})
        addValue(key, general->genStatus().getStBase(key), general->genStatus().getStRealLmt(key), gains);
    ground->setWidth(width());
    // Moves end past the bottom margin too; the last entry of lineEnds_ lies before that margin.
    ground->setHeight(end += Ui::standardGap1());
    onTap(*ground, Screen::NAME, "statusView", [general] {
        Sections::actSection(GeneralDetailNewBox::NAME, GeneralDetailNewBox::createParam(general), Screen::NAME);
    });
}

void GeneralStatusView2::addName(const rt::Ref<General>& general)
{
    const auto name = label(general->name(), 0, 0, 3, QmTFStyle::Title_TF2);
    name->setColor(Ui::fontColor19());
    // Keeps room for the brush, which follows right after the name, however long that is.
    shrinkTo(*name, right() - left() - Ui::px(50));
    put(*name, left(), 0);
    const auto brush = image("gen_rename");
    putRightOf(*brush, *name, Ui::verSpace1());
    const auto rename = [general] {
        Sections::actSection(ModifyGenNameWin::NAME, ModifyGenNameWin::createParam(general->area(), general->genKey()),
                             Screen::NAME);
    };
    onTap(*name, Screen::NAME, "genName", rename);
    onTap(*brush, Screen::NAME, "genRename", rename, Ui::verSpace1());
}

void GeneralStatusView2::addValue(const Key& stKey, int value, int limit, const Value& gains)
{
    // The gain is shown but not added to the value: 5 points on 80 of 120 read "+5  80/120", and a
    // missing or zero gain leaves its part out.
    const std::string gain = gains[stKey].truthy() ? rt::textOf("<#6ee06a>+", gains[stKey], "</#>  ") : "";
    addPair(*this, ConGenStatusBase::instance().getStatusName(stKey), rt::textOf(gain, value, "/", limit));

    // How near it is to its limit shows at a glance.
    const double from = left() + Ui::px(75), room = right() - from;
    // Two strips lie on the same spot, a faint one at full length and a strong one for the share:
    // 80 of 120 fills two thirds. A limit of 0 divides by 1 instead, and a value above its limit
    // stays at full length.
    for (const auto& [share, alpha] :
         {std::pair{1.0, 0.2}, {std::clamp(double(value) / std::max(limit, 1), 0.0, 1.0), 0.9}})
    {
        const auto line = image("gen_gauge");
        line->setWidth(room * share);
        line->setHeight(Ui::px(3));
        line->setAlpha(alpha);
        line->moveTo(from, end - line->height());
    }
    lineEnds_.push_back(end);
}

double GeneralStatusView2::heightOfLinesWithin(double room) const
{
    if (room >= height()) return height();
    // Needs the ends in ascending order, as they were noted. With ends at 30, 60 and 90, a room of
    // 70 or of exactly 60 gives 60, and a room of 20 gives 0.
    const auto cut = std::ranges::upper_bound(lineEnds_, room);
    return cut == lineEnds_.begin() ? 0 : *std::prev(cut);
}

GeneralQiXianView::GeneralQiXianView(const General& general) : Sheet(plateWidth(), Ui::standardGap2() + Ui::px(5))
{
    const auto told = [&](const Key& key) {
        return rt::textOf(ConGenStatusBase::instance().getStatusName(key), " ", general.genStatus().getSt(key));
    };
    end = Ui::verSpace1();
    const auto sign = image(periodPicture(general.genPeriod().periodIndex()));
    put(*sign, left(), Ui::verSpace0());
    putRightOf(*smallLabel(*this, general.genPeriod().name() + "期", 3), *sign, Ui::verSpace1());
    addPair(*this, told("str"), told("dfs"), 0);
    addPair(*this, told("ats"), told("adf"), 0);
    end += Ui::standardGap1();
    // Comes last because the plate is fitted to the bounds of what is already there.
    back("gen_plate", contentBounds());
}

} // namespace game
