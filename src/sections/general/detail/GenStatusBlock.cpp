#include "sections/general/detail/GenStatusBlock.h"

#include "ani2d/AniResource.h"
#include "basic/language/Say.h"
#include "core/Sections.h"
#include "sections/general/GenMainDetailWindow2.h"
#include "sections/general/GenRiseWindows.h"
#include "sections/general/GenWords.h"
#include "sections/general/detail/GeneralStatusView2.h"
#include "sections/message/Sheet.h"
#include "utils/events/TouchGuideManager.h"

namespace game {

using rt::Key;
using rt::Value;
using Ui = UiBaseConfig;
using Screen = GenMainDetailWindow2;

GenStatusBlock::GenStatusBlock()
    : details_(buttons_->image("xiangqing")),
      grade_(buttons_->image("tupo")),
      post_(buttons_->image("shengguan"))
{
    for (const auto& button : {details_, grade_, post_}) {
        button->setWidth(1.1 * button->width());
        button->setHeight(1.1 * button->height());
    }
    for (const auto& [button, word] : {std::pair{grade_, "tupo_word"}, {post_, "shengguan_word"}}) {
        const auto letters = makeImage(word, Screen::NAME, {0, 0, button->width(), button->height()});
        letters->setAlpha(0.45); // the tint of what is out of reach spares them, so that they can still be read
        button->addChild(letters);
    }
    addChild(plates_);
    addChild(buttons_);
}

// With too little room the gaps close, and then the name plate sinks behind the action bar; with much there is a second
// plate.
void GenStatusBlock::refresh(const rt::Ref<General>& general, const Value& gains, double right, double bottom,
                             double room)
{
    general_ = general;
    plates_->removeAll();
    const auto plate = rt::make<GeneralStatusView2>(general, gains);
    const auto second = rt::make<GeneralQiXianView>(*general);
    const double rest = room - plate->height() - post_->height(), gap = std::clamp(rest / 2, 0.0, Ui::verSpace1());
    const double spare = rest - 2 * gap;
    double top = bottom - plate->height();
    if (spare < 0) top = bottom + Ui::verSpace0() - plate->heightOfLinesWithin(plate->height() + spare);
    plate->moveTo(right - plate->width(), top);
    plates_->addChild(plate);
    if (spare > second->height() + gap) {
        top -= second->height() + gap;
        second->moveTo(plate->x(), top);
        plates_->addChild(second);
    }
    placeButtons(right, top - gap);
    refreshShowTupoShengGuanTio();
}

void GenStatusBlock::placeButtons(double right, double bottom)
{
    const auto place = [&](QmImage& button, const Key& key, std::function<void()> tapped) {
        button.moveTo(right - button.width(), bottom - button.height());
        right = button.x() - Ui::verSpace2();
        onTap(button, Screen::NAME, key, std::move(tapped), Ui::verSpace2() / 2);
    };
    place(*details_, "xiangqingBtn", [this] { showIntroOf(general_, Screen::NAME); });
    place(*post_, "shengguanBtn",
          [this] { Sections::actSection(GenUpPvtWindow::NAME, GenUpPvtWindow::createParam(general_), Screen::NAME); });
    place(*grade_, "tupoBtn", [this] {
        Sections::actSection(GenUpGradeWindow::NAME, GenUpGradeWindow::createParam(general_), Screen::NAME);
    });
    grade_->showRedPoint(rt::handler(this, &GenStatusBlock::canGrade));
    post_->showRedPoint(rt::handler(this, &GenStatusBlock::canGovPstLvUp));
}

// One hint at a time, and the grade comes first. It stands left of all three buttons, so that it covers none, and
// details are the last of them, so that it points at what it speaks of.
void GenStatusBlock::refreshShowTupoShengGuanTio()
{
    grade_->setColor(canGrade() ? Ui::WHITE() : Sheet::DIMMED);
    post_->setColor(canGovPstLvUp() ? Ui::WHITE() : Sheet::DIMMED);
    if (TouchGuideManager::isGuide) return; // the adviser speaks
    if (!canGrade() && !canGovPstLvUp()) return hint_->hide();
    const AniConfig& box = AniResource::getAniData("ts_tiao")->config;
    hint_->show(say(canGrade() ? "tupo" : "shegnguan"), this, grade_->x() - box.width,
                grade_->y() + (grade_->height() - box.height) / 2);
}

} // namespace game
