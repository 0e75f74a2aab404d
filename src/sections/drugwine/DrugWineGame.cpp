#include "sections/drugwine/DrugWineGame.h"

#include "ani2d/AniManager.h"
#include "basic/language/Say.h"
#include "basic/usrdtsystem/gcondt/ConBasicPubBase.h"
#include "component/Placing.h"
#include "sections/drugwine/DrugWineGameItem.h"
#include "sections/drugwine/DrugWineUtils.h"
#include "sections/mainWindow/BottomBar.h"
#include "sections/message/FlyBox.h"
#include "utils/sound/SoundManager.h"

namespace game {

namespace {

using Ui = UiBaseConfig;

constexpr int usualSeconds = 5;

// They start together. Each holds one note at its own moment, and all of them make one tune.
constexpr const char* fanfare[]{"sou_guangshu_1", "sou_guangshu_2", "sou_guangshu_3", "sou_guangshu_4",
                                "sou_guangshu_5", "sou_guangshu_6", "sou_guangshu_7", "ext_sou_Get_3",
                                "ext_sou_Get_4",  "ext_sou_Get_5",  "ext_sou_Get_6",  "ext_sou_Get_7",
                                "ext_sou_Get_8",  "ext_sou_Get_9"};

} // namespace

DrugWineGame::DrugWineGame() : ModWinBase(NAME) {}

DrugWineGame::~DrugWineGame() = default;

// --- Life

void DrugWineGame::showFun()
{
    ModWinBase::showFun();
    BottomBar::instance().refreshResPoint();
    runCurModule();
}

void DrugWineGame::hideFun()
{
    stopCurModule();
    ModWinBase::hideFun();
}

void DrugWineGame::initUiFun()
{
    ModWinBase::initUiFun();
    frame_ = keep(DownPubWin::borrow());
}

void DrugWineGame::disposeUiFun()
{
    frame_ = nullptr;
    ModWinBase::disposeUiFun();
}

// Under a pop-up its seconds would run out unseen.
bool DrugWineGame::isExcuteEnable()
{
    const auto open = Sections::curSecVec();
    return open.empty() || open.back()->type() <= type();
}

// It stays the current screen to the end: uncovered, it would begin anew.
bool DrugWineGame::dormant(const rt::Key&) { return items_.empty() || isReward_; }

void DrugWineGame::runCurModFun()
{
    isReward_ = false;
    useZiArr = DrugWineGenManager::instance().getRandomList(rt::toInt(sectionSwitch()["type"]));
    if (!useZiArr.empty()) return showIntro();

    FlyBox::addFlyMsg(say("drugWineGame_tooFewGenerals"), NAME);
    refreshSoon(rt::handler(this, [] { Sections::clearSection(NAME); })); // no screen can close while it opens
}

void DrugWineGame::stopCurModFun()
{
    DelayCall::dlt(std::exchange(timerKey_, 0));
    items_.clear();
    secondsText_ = nullptr;
    giveBackAll("page");
}

// --- What it shows

void DrugWineGame::open(const std::string& title, const rt::Ref<rt::Sprite>& content, const rt::Value& buttons)
{
    frame_->open(*topSprite(), {.title = title,
                                .close = rt::handler(this, [] { Sections::backSection(); }),
                                .content = content,
                                .buttons = buttons,
                                .click = rt::handler(this, &DrugWineGame::begin)});
}

void DrugWineGame::showIntro()
{
    const auto content = keep(rt::make<rt::Sprite>(), "page");
    const auto film = AniManager::playAni("jiudan_ririkao");
    setScale(*film, Ui::standardScale());
    film->setX((frame_->width() - film->realWidth()) / 2);

    const auto room = makeImage("@color@0xff000000", NAME, {film->x(), 0, film->realWidth(), film->realHeight()});
    room->setAlpha(0); // the frame takes its height from it: the film begins empty
    content->addChild(room);
    content->addChild(film);
    open("", content, QmBtnPm::getAtsBtns(QmBtnPm::getSglBtn(QmBtnPm::COLOR_RED, "猜表字", "beginGame", "beginGame")));
    for (const char* note : fanfare)
        SoundManager::instance().PlaySound(note);
}

void DrugWineGame::showQuestions()
{
    giveBackAll("page");
    const auto content = keep(rt::make<rt::Sprite>(), "page");
    const double margin = Ui::leftGap2(), room = (frame_->width() - 2 * margin) / double(useZiArr.size());
    for (const QuizQuestion& question : useZiArr) {
        const auto item = rt::make<DrugWineGameItem>(rt::textOf("DrugWineGameItem_", items_.size()), room);
        item->refresh(question, rt::handler(this, &DrugWineGame::onPick));
        item->setX(margin + room * double(items_.size()));
        content->addChild(items_.emplace_back(item));
    }

    secondsBox_ = {margin, content->height() + Ui::verSpace1(), frame_->width() - 2 * margin, Ui::px(120)};
    content->addChild(makeImage("atv_qa_guang", NAME, secondsBox_));
    const auto spacer =
        makeImage("atv_qa_guang", NAME, {margin, secondsBox_.y + secondsBox_.height, 1, Ui::verSpace2()});
    spacer->setAlpha(0);
    content->addChild(spacer);
    secondsText_ = makeText(QmTFStyle::DetailProper_SpeTF, "");
    secondsText_->setFontSize(Ui::px(72));
    content->addChild(secondsText_);
    showSeconds();
    open("请选择以下武将的【字】", content);
}

void DrugWineGame::showSeconds()
{
    secondsText_->setText(rt::textOf(seconds_));
    centreIn(*secondsText_, secondsBox_);
}

// --- The quiz

void DrugWineGame::begin()
{
    const rt::Key setting = rt::textOf("maxWineDrugGameTime", rt::toInt(sectionSwitch()["propLevel"]));
    seconds_ = rt::toInt(ConBasicPubBase::instance().getBasicPubKeyVal(setting, usualSeconds));
    showQuestions();
    after(1000, seconds_, &DrugWineGame::countDown);
    DrugWineUtils::send(DrugWineUtils::typeOf(sectionSwitch()["wineDrugType"]), {{"act", rules::ACT_QUIZ_START}});
}

void DrugWineGame::after(int milliseconds, int times, void (DrugWineGame::*step)())
{
    DelayCall::dlt(timerKey_);
    timerKey_ = DelayCall::addTimeEvtFun(NAME, rt::handler(this, step), times, milliseconds, milliseconds);
}

void DrugWineGame::countDown()
{
    --seconds_;
    showSeconds();
    if (seconds_ <= 0) finish();
}

void DrugWineGame::onPick()
{
    if (std::ranges::all_of(items_, [](const auto& item) { return item->selectIndex() != -1; }))
        after(1000, 1, &DrugWineGame::finish);
}

void DrugWineGame::finish()
{
    if (std::exchange(isReward_, true)) return;
    DelayCall::dlt(std::exchange(timerKey_, 0));
    DrugWineUtils::send(DrugWineUtils::typeOf(sectionSwitch()["wineDrugType"]),
                        {{"act", rules::ACT_QUIZ_RESULT},
                         {"rightNum", std::ranges::count_if(items_, [](const auto& item) { return item->isRight(); })},
                         {"propLevel", rt::toInt(sectionSwitch()["propLevel"])}});
    Sections::clearSection(NAME);
}

} // namespace game
