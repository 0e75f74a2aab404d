#include "sections/chapter/ui/ChapterIteam.h"

#include "basic/language/Say.h"
#include "basic/usrdtsystem/MainBlock.h"
#include "basic/usrdtsystem/UMission.h"
#include "component/Placing.h"

namespace game {

using Ui = UiBaseConfig;

double ChapterIteam::rowHeight() { return Ui::leftGap0() + Ui::verSpace1(); }

ChapterIteam::ChapterIteam() { watchUserData(rt::handler(this, &ChapterIteam::onData)); }

void ChapterIteam::setData(const OneMissKeys& row, double width, const Go& go)
{
    row_ = row;
    width_ = width;
    go_ = go;
    refresh();
}

void ChapterIteam::onData(const DataChange& change)
{
    if (button_ && changesMainBlock(change) && change.value.has("mission")) refresh();
}

void ChapterIteam::refresh()
{
    button_.reset();
    removeAll();
    const double height = rowHeight(), textX = height + Ui::leftGap3();
    const bool isComplete = row_.isComplete();
    addChild(makeImage(isComplete ? "renwu_di_2" : "renwu_di_1", NAME, {0, 0, width_, height}));
    addChild(makeImage("renwu_di_4", NAME, {height, Ui::verSpace0(), width_ / 2, height / 2 - Ui::verSpace0()}));
    addChild(makeImage(row_.genIconUrl(), NAME, {0, 0, height, height}));

    const double placeWidth = Ui::px(130);
    for (const int line : {0, 1}) {
        const auto text = makeText(QmTFStyle::Task_Section_TF, line ? row_.missInfo() : row_.name(), 2 + line);
        shrinkTo(*text, width_ - placeWidth - textX);
        centreIn(*text, {textX, line * height / 2, text->width(), height / 2});
        addChild(text);
    }

    const rt::Rect place{width_ - placeWidth, 0, placeWidth, height};
    if (!isComplete) return addGoButton(place);
    for (const char* picture : {"renwu_hook_di", "renwu_hook"}) {
        const auto mark = makeImage(picture, NAME, {0, 0, Ui::px(60), Ui::px(60)});
        centreIn(*mark, place);
        addChild(mark);
    }
}

void ChapterIteam::addGoButton(const rt::Rect& place)
{
    button_ = QmButton::borrow(QmButtonStyle::Btn_Jz_huang_s, rt::textOf("Chapter_go_", row_.curMiss()));
    button_->setText(say("btn_go"));
    button_->setClickEnabled(UMission::instance().isMissStart(row_.curMiss()));
    button_->setMouseEvtFun(rt::handler(this, [this] { rt::Handler{go_}(rt::Key(row_.curMiss())); }));
    centreIn(*button_, place);
    addChild(button_.ref());
}

} // namespace game
