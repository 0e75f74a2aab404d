/*
 * Fills a strip with either a line of talk or two figures, chosen by the state of the general's
 * task. A reset stores the general and calls refreshUi(), which clears the strip and builds it
 * anew from the back upwards. A timed check calls the same refreshUi(), so the strip can change
 * after a task runs out without another reset.
 */
#include "basic/component/general/GenProperBar.h"

#include "basic/TextureID.h"
#include "basic/component/cost/IconItemBase.h"
#include "basic/language/TalkText.h"
#include "component/Placing.h"

namespace game {

namespace {

constexpr auto taskLines = "GenTask";
constexpr int firstCheck = 1000, checkInterval = 90'000; // ms: stamina comes back slowly, and nobody tells
constexpr double staminaShare = 0.42;                    // of the width

} // namespace

rt::Ref<GenProperBar> GenProperBar::getGenProBar(const rt::Ref<General>& general)
{
    const auto bar = getObject();
    bar->resetGenProBar(general);
    return bar;
}

void GenProperBar::resetGenProBar(const rt::Ref<General>& general)
{
    general_ = general;
    show();
    refreshUi();
}

double GenProperBar::width() const { return QmImage::getPlanW(TextureID::HeadProperBk0()); }

double GenProperBar::height() const { return QmImage::getPlanH(TextureID::HeadProperBk0()); }

void GenProperBar::initEvtFun()
{
    const auto check = [this] {
        // Nothing is redrawn while the task still has time left.
        if (general_ && general_->running() && general_->genTask().remainTime() <= 0) refreshUi();
    };
    staminaKey_ = DelayCall::addTimeEvtFun(NAME, rt::handler(this, check), 0, firstCheck, checkInterval);
}

void GenProperBar::disposeEvtFun()
{
    DelayCall::dlt(std::exchange(staminaKey_, 0));
    DisplayBase::disposeEvtFun();
}

void GenProperBar::refreshUi()
{
    removeAll();
    addChild(QmImage::getQmImage(TextureID::HeadProperBk0(), NAME));
    if (!general_) return;
    const GenTask& task = general_->genTask();
    // A general with no task under way, or with a finished one, gets the figures instead of the
    // line.
    if (!task.isExecuting() || task.isFinished()) return addValues();
    const auto line =
        makeText(QmTFStyle::Proper_TF1, TalkText::getLanguage(taskLines, rt::toText(task.taskIndex()), general_), 1);
    line->setFontSize(0.75 * height());
    shrinkTo(*line, 0.9 * width());
    centreIn(*line, {0, 0, width(), height()});
    addChild(line);
}

void GenProperBar::addValues()
{
    const auto stamina = ProperItem::getProperItem(), power = ProperItem::getProperItem();
    stamina->resetData(ProperItem::PROPERTYPE, ProperItem::XINGDONGLI, general_->tl());
    // The divisor is at least 1, so a limit of 0 cannot divide by zero.
    stamina->setIconPercent(general_->tl() / double(std::max(general_->tlTopLmt(), 1)));
    power->resetData(ProperItem::PROPERTYPE, ProperItem::ZHANLI, general_->getFightPower());
    // Both items share this scale. Fight power starts at 0.40 of the width; the item may take 0.58
    // and its content 0.54, so the content ends by 0.94 of the strip.
    const double scale = std::min((1 - staminaShare) * width() / power->width(), // smaller, where five digits need it
                                  (0.96 - staminaShare) * width() / power->contentBounds().right());
    for (const auto& [item, x] : {std::pair{stamina, 0.02}, {power, staminaShare - 0.02}}) {
        setScale(*item, scale);
        item->moveTo(x * width(), (height() - item->height() * scale) / 2);
        addChild(item);
    }
}

} // namespace game
