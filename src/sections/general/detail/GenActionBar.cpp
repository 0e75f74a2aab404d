#include "sections/general/detail/GenActionBar.h"

#include "ani2d/AniManager.h"
#include "basic/component/msg/SmallHelp.h"
#include "basic/language/Say.h"
#include "basic/usrdtsystem/MissConditionFun.h"
#include "basic/usrdtsystem/rules/Training.h"
#include "component/text/KivCDText.h"
#include "core/Sections.h"
#include "sections/general/GenMainDetailWindow2.h"
#include "sections/general/GeneralXiuZhengBox.h"
#include "sections/message/MsgBox.h"
#include "sections/message/Sheet.h"
#include "utils/events/TouchGuideManager.h"
#include "utils/events/TouchObjects.h"
#include "utils/sound/SoundManager.h"

namespace game {

using rt::Key;
using Ui = UiBaseConfig;
using Screen = GenMainDetailWindow2;

namespace {

constexpr int fewSeconds = 10, citiesOfABeginner = 40, wornOut = 3;

// A sign, a word and a figure side by side.
rt::Ref<Sheet> makeGroup(const Key& sign, const Key& word, const std::string& figure, double height)
{
    const auto number = makeText(QmTFStyle::DetailProper_SpeTF, figure);
    number->setFontSize(Ui::fontSize10());
    const double gap = Ui::verSpace0();
    const auto group = rt::make<Sheet>(QmImage::getPlanW(sign) + QmImage::getPlanW(word) + number->width() + 2 * gap);
    const auto first = group->image(sign), second = group->image(word);
    first->setY((height - first->height()) / 2);
    putRightOf(*second, *first, gap);
    putRightOf(*group->add(number), *second, gap);
    group->end = height;
    return group;
}

} // namespace

GenActionBar::GenActionBar(double width) : Sheet(width, Ui::modBottomGap() + Ui::verSpace1())
{
    end = Ui::px(68);
    const auto ground = back("b_back", {Ui::px(-2), 0, width + Ui::px(4), end});
    back("@color@0xFF2A1D18", boxOf(*ground));
    onTap(*ground, Screen::NAME, "actionBar", [] {});
    previous_ = image("page_switch");
    next_ = image("page_switch");
    const double side = next_->width(), y = (end - next_->height()) / 2;
    previous_->setScaleX(-1);
    previous_->moveCornerTo(left(), y);
    next_->moveTo(right() - side, y);
    rest_ = image("xiuzheng");
    countDown_ = add(KivCDText::borrow());
    countDown_->init(QmTFStyle::CD_TF3, 0, true, rt::handler(this, &GenActionBar::tick));
    countDown_->setType(1);
    countDown_->setFontSize(Ui::fontSize0());
}

int GenActionBar::countDownOf(int secondsToFull, int secondsPerPoint)
{
    if (secondsToFull <= secondsPerPoint) return std::max(secondsToFull, 0);
    const int seconds = secondsToFull % secondsPerPoint;
    return seconds < fewSeconds ? seconds + secondsPerPoint : seconds;
}

void GenActionBar::refresh(const rt::Ref<General>& general, bool canPage)
{
    const bool hasRisen = general == general_ && power_ > 0 && general->getFightPower() > power_;
    general_ = general;
    power_ = general->getFightPower();
    const int seconds = countDownOf(general->genTL().cdRealLastTime(), ConGenBase::instance().getTlSecondsToTl());
    countDown_->setTime(double(refreshedAt_ = seconds));
    DelayCall::dlt(std::exchange(tickKey_, 0));
    if (seconds > 0) tickKey_ = DelayCall::addTimeEvtFun(Screen::NAME, rt::handler(this, &GenActionBar::tick), 0, 1);

    layOut(seconds > 0);
    const auto addPaging = [&](QmImage& button, const Key& key, double x, int step) {
        const double margin = Ui::verSpace1(), side = next_->width();
        const rt::Rect box{x, next_->y(), side, side};
        TouchObjects::add(&button, Screen::NAME, key,
                          {x - margin, box.y - margin, side + 2 * margin, side + 2 * margin},
                          rt::handler(this,
                                      [this, step, box](const Key&, const Key& type) {
                                          if (type == TouchType::CLICK) turn(step, box);
                                      }),
                          {.touchable = canPage});
        button.setAlpha(canPage ? 1 : 0.4);
    };
    addPaging(*previous_, "prevBtn", left(), -1);
    addPaging(*next_, "nextBtn", next_->x(), 1);
    if (!hasRisen) return;
    play(flash_, "dz_jn", boxOf(*powerGroup_));
    SoundManager::instance().PlaySound("sou_power");
}

void GenActionBar::stop()
{
    DelayCall::dlt(std::exchange(tickKey_, 0));
    countDown_->setTime(0);
    AniManager::disposeAni(flash_);
    AniManager::disposeAni(click_);
    general_ = nullptr;
}

void GenActionBar::layOut(bool isRecovering)
{
    const auto renew = [&](rt::Ref<Sheet>& group, const Key& sign, const Key& word, const std::string& figure) {
        if (group) group->removeFromParent();
        addChild(group = makeGroup(sign, word, figure, end));
    };
    renew(powerGroup_, "icon_combatEft", "word_zhanli", rt::textOf(power_));
    renew(staminaGroup_, "icon_actIn0", "word_xingdongli", rt::textOf(general_->tl(), "/", general_->tlTopLmt()));
    const double from = left() + next_->width(),
                 tail = isRecovering ? rest_->width() + countDown_->width() + 2 * Ui::verSpace0() : 0;
    const double free = next_->x() - from - powerGroup_->width() - staminaGroup_->width() - tail;
    const double gap = std::clamp(free / 4, Ui::verSpace0(), Ui::leftGap1());
    powerGroup_->setX(from + gap);
    staminaGroup_->setX(next_->x() - gap - tail - staminaGroup_->width());
    putRightOf(*rest_, *staminaGroup_, Ui::verSpace0());
    putRightOf(*countDown_, *rest_, Ui::verSpace0());
    rest_->setVisible(isRecovering);
    countDown_->setVisible(isRecovering);

    onTap(*powerGroup_, Screen::NAME, "zhanliIcon", [] { MsgBox::addMsg(say("zhanli"), Screen::NAME); });
    onTap(*staminaGroup_, Screen::NAME, "xingdongliIcon", [] { MsgBox::addMsg(say("xingdongli"), Screen::NAME); });
    onTap(
        *rest_, Screen::NAME, "xiuzhengImage",
        [this] {
            Sections::actSection(GeneralXiuZhengBox::NAME,
                                 GeneralXiuZhengBox::createParam(general_->area(), general_->genKey(), general_),
                                 Screen::NAME);
        },
        Ui::verSpace0());
}

void GenActionBar::showTipXingDongLi() const
{
    if (TouchGuideManager::isGuide || !rest_->visible() || general_->tl() > wornOut ||
        general_->genAct().xiuzhengTimes() >= rules::restsADay.in(clientTables()) ||
        MissConditionFun::instance().ownCityNumFun() > citiesOfABeginner)
        return;
    const rt::Point top = rest_->localToStage(rest_->width() / 2, 0);
    SmallHelp::showCustSmallTipHelp(say("xiuzhengTip"), top.x, top.y);
}

void GenActionBar::turn(int step, rt::Rect button)
{
    Screen::instance().turnPage(step);
    play(click_, "dianjishifang", button, step < 0);
}

void GenActionBar::play(rt::Ref<Ani>& ani, const Key& aniKey, const rt::Rect& over, bool isMirrored)
{
    AniManager::disposeAni(ani);
    addChild(ani = AniManager::playAni(aniKey));
    setScale(*ani, Ui::standardScale());
    if (isMirrored) ani->setScaleX(-ani->scaleX());
    ani->moveTo(over.x + (over.width - ani->realWidth()) / 2, over.y + (over.height - ani->realHeight()) / 2);
}

// A point has come back when the count-down stands on a whole period: once for each second that it shows.
void GenActionBar::tick()
{
    const auto shown = countDown_->time();
    if (general_ && shown != refreshedAt_ && shown % ConGenBase::instance().getTlSecondsToTl() == 0)
        Screen::instance().refreshView(false);
}

} // namespace game
