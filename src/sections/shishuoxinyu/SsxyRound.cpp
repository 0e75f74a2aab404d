#include "sections/shishuoxinyu/SsxyRound.h"

#include "ani2d/AniResource.h"
#include "basic/component/otherclass/AniMovie.h"
#include "basic/language/Say.h"
#include "basic/usrdtsystem/Now.h"
#include "sections/atvList/QuestWin.h"
#include "utils/events/KeptPlace.h"
#include "utils/sound/SoundManager.h"

namespace game {

namespace {

using Ui = UiBaseConfig;
constexpr auto opening = "ssxy_ani0";
constexpr int tickingSeconds = 5;

} // namespace

SsxyRound::SsxyRound(const rules::Quiz& quiz, Answered answered, Action overtime)
    : record_(rt::deepCopy(quiz.record())),
      roundsLeft_(quiz.roundsLeft()),
      answerTime_(rt::toInt(quiz.settings()["answerTime"])),
      deadline_(quiz.deadline()),
      answered_(std::move(answered)),
      overtime_(std::move(overtime))
{}

bool SsxyRound::isOf(const rt::Value& record) const
{
    return record["lastReqTime"] == record_["lastReqTime"] && record["roundTimes"] == record_["roundTimes"];
}

void SsxyRound::open()
{
    if (!AniResource::hasAniKey(opening)) return begin();
    const rt::Rect card = drawFrame();
    const auto scroll = put(AniMovie::borrow());
    scroll->resetAniMovie(opening);
    const double width = card.width / 2, height = scroll->realHeight() * width / scroll->realWidth();
    setScale(*scroll, width / scroll->realWidth());
    scroll->moveTo(card.x + (card.width - width) / 2, card.y + (card.height - height) / 2);
    // Not from within the animation, which the first question takes away.
    scroll->addEventListener(
        Ani::COMPLETE, rt::handler(this, [this](rt::Event&) { refreshSoon(rt::handler(this, &SsxyRound::begin)); }));
}

void SsxyRound::begin()
{
    if (!record_["questions"].size()) return answered_(answers_);
    eachFrame(rt::handler(this, &SsxyRound::onFrame));
    refresh();
}

// Gives the card.
rt::Rect SsxyRound::drawFrame()
{
    const rt::Rect line{0, Ui::standardGap2(), room().width, Ui::verSpace5()}, card = bodyFrom(line.bottom());
    putLine(sayNum("Ssxy_LeftTimes", roundsLeft_), line, {Writing::left});
    putPaintedCard(card, Scenery::friends);
    return card;
}

void SsxyRound::compose()
{
    const int index = int(answers_.size());
    const rt::Value question = record_["questions"][index], choices = question["answers"];
    rt::Rect column = beginScroll(shrunk(drawFrame(), Ui::leftGap2()));
    addText(column, rt::textOf(index + 1, "、", question["title"]), 0, QmTFStyle::Atv_ssxy_question);
    cut(column, Ui::verSpace1());
    for (int j = 0; j < choices.size(); ++j)
        addText(column, rt::textOf(j + 1, "、", choices[j]), brown, QmTFStyle::Atv_ssxy_question);
    endScroll(column.y);

    const double pitch = room().width / std::max(choices.size(), 1);
    for (int j = 0; j < choices.size(); ++j)
        putButton(QmButtonStyle::BtnD_V2, rt::textOf("Ssxy_answer", j), sayNum("Ssxy_AnswerIndex", j + 1),
                  {j * pitch, foot().y, pitch, foot().height}, rt::handler(this, [this, j] { answer(j); }))
            ->setType(QmBtnPm::COLOR_GREEN);

    countdown_ = put(KivCDText::borrow());
    countdown_->resetCDTime(QmTFStyle::Atv_Title, "mm:ss", answerTime_,
                            rt::handler(this, [this] { answer(rules::Quiz::TIMED_OUT); }));
    countdown_->moveTo(room().width - countdown_->width() - Ui::leftGap4(), Ui::standardGap2());
}

void SsxyRound::answer(int choice)
{
    onFrame();
    if (!countdown_) return;
    answers_.push_back(choice);
    KeptPlace::pageTurned(); // the next question, or the result, which he has not read yet
    if (std::ssize(answers_) < record_["questions"].size()) return refresh();
    countdown_->setVisible(false);
    countdown_ = nullptr;
    answered_(answers_);
}

void SsxyRound::onFrame()
{
    if (!countdown_) return;
    if (now() > deadline_) {
        countdown_ = nullptr;
        return overtime_();
    }
    const std::int64_t left = countdown_->time();
    if (std::exchange(lastTick_, left) == left || left > tickingSeconds || left == 0) return;
    countdown_->setType(wine);
    SoundManager::instance().PlaySound("ssxy_tick");
}

} // namespace game
