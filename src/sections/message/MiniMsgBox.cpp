#include "sections/message/MiniMsgBox.h"

#include "basic/component/button/QmBtnList.h"
#include "basic/component/msg/GenWordCard.h"
#include "basic/component/otherclass/AniMovie.h"
#include "component/Placing.h"
#include "core/Sections.h"
#include "runtime/app/App.h"
#include "sections/message/Turns.h"
#include "sections/worldmap/slg/SLGDraw.h"
#include "sections/worldmap/slg/SlgCamera.h"
#include "utils/events/TouchObjects.h"
#include "utils/sound/SoundManager.h"

namespace game {

const rt::Key MiniMsgBox::NAME{"MiniMsgBox"};

using Ui = UiBaseConfig;

constexpr double roofs = 95;

// --- Asking

void MiniMsgBox::ask(const rt::Key& requester, Question question)
{
    const bool isYesOrNo = question.confirm.isGiven() || question.cancel.isGiven();
    if (question.buttons.isNothing())
        question.buttons = QmBtnPm::getBtns(QmBtnPm::NOR_BTN_STYLE_D, 1,
                                            isYesOrNo ? QmBtnPm::BTN_CANCEL() : rt::Value(), QmBtnPm::BTN_CONFIRM());
    rt::make<MsgParam>(std::move(question))->ask(NAME, requester);
}

bool MiniMsgBox::isExcuteEnable()
{
    const auto stack = Sections::curSecVec();
    if (stack.empty() || stack.back() != Sections::nearActSection()) return false;
    const std::string& top = stack.back()->name().text();
    return top == "AtvStoryPlayer" || (top == "worldMap" && isTurnOf(Turn::STORY));
}

// --- The map

void MiniMsgBox::runCurModFun()
{
    MapMsgBox::runCurModFun();
    if (param().speaker->showType == MsgPm::GEN_FORCE_MAP_SCALE) return scaleMap();
    if (!param().city) return refreshUi();
    const rt::Key city = param().city->cityKey;
    if (!isOnTheMap(city)) return onArrival();
    SLGDraw::getInstance().cameraMoveToCity(city, whileThisOneShows([this] { onArrival(); }));
}

void MiniMsgBox::stopCurModFun()
{
    if (param().city) SLGDraw::getInstance().hideOneCityName(param().city->cityKey);
    SLGDraw::getInstance().showChoseCityPar({});
    MapMsgBox::stopCurModFun();
}

void MiniMsgBox::scaleMap()
{
    const std::string& scale = param().speaker->mapMoveKey.text();
    if (scale == "mScaleSmall") SlgCamera::getInstance().refreshScaleCamera(1.7);
    if (scale == "mScaleMiddle") SlgCamera::getInstance().autoMove();
    if (scale == "mScaleBig") SlgCamera::getInstance().refreshScaleCamera(0.8);
    closeAfter(1);
}

void MiniMsgBox::onArrival()
{
    const auto& gen = *param().speaker;
    const bool isNobody =
        gen.showType == MsgPm::GEN_NONE || (gen.showType == MsgPm::GEN_FORCE_ICON_URL && gen.iconUrl.text().empty());
    param().text.empty() && isNobody ? closeAfter(1) : refreshUi();
}

// --- Look

void MiniMsgBox::refreshUi()
{
    const auto box = makeBox();
    const double width = box->width(), height = box->height();
    const auto backQd = rt::make<rt::Quad>(width, height);
    backQd->setAlpha(0);
    box->insertChild(backQd, 0);
    box->moveTo(-width / 2, -height - Ui::verSpace4());
    anchor()->addChild(box);
    TouchObjects::add(backQd.get(), NAME, "miniMsgBoxBack", {0, 0, std::max(width, 1.0), std::max(height, 1.0)},
                      rt::handler(this, &MiniMsgBox::onClickOut), {.negation = true});
    if (param().clickOut == ClickOut::CONFIRM && !hasButtons()) inviteTap(*box, {0, 0, width, height});
    placeAnchor({box->x(), box->y(), width, height});

    const int frames = addAnimation();
    if (frames >= 0 && param().text.empty())
        closeAfter(frames > 0 ? frames : int(2 * rt::App::instance().frameRate()));
    else if (frames < 0 && height == 0)
        closeAfter(1); // there is nothing that the player could see and answer
    SoundManager::instance().PlaySound("tongyong");
}

bool MiniMsgBox::hasText() const { return !param().text.empty() && !MsgPm::isNullMsg(param().text); }

bool MiniMsgBox::hasButtons() const
{
    const bool closesByItself = param().text.empty() && param().speaker->showType == MsgPm::GEN_FORCE_ANI;
    return (hasText() && param().buttons["btnPmObjVec"].size() > 1) || (param().saidByTap().empty() && !closesByItself);
}

// Where any tap goes on, the card is the first thing that a player tries.
void MiniMsgBox::inviteTap(rt::Sprite& box, const rt::Rect& card)
{
    if (!hasText()) return;
    const auto sign = keep(AniMovie::borrow());
    sign->resetAniMovie("word_card_next");
    setScale(*sign, Ui::standardScale());
    sign->moveTo(card.width - sign->realWidth() - Ui::px(8), card.height - Ui::px(14));
    box.addChild(sign);
    TouchObjects::add(sign.get(), NAME, "miniMsgBoxCard", card, rt::handler(this, &MiniMsgBox::onClickOut));
}

rt::Ref<rt::Sprite> MiniMsgBox::makeBox()
{
    const rt::Value buttons = param().buttons;
    rt::Ref<QmBtnList> row;
    if (hasButtons()) {
        row = keep(QmBtnList::borrow());
        row->resetQmBtnList(buttons,
                            rt::handler(this, [this](ButtonBase& button) { answer(rt::toText(button.label())); }));
    }
    const auto box = rt::make<rt::Sprite>();
    const auto speaker = makeSpeaker(row ? row->height() : 0);
    if (speaker) box->addChild(speaker);
    if (!row) return box;
    if (rt::refCast<GenWordCard>(speaker)) {
        const double inset = Ui::px(16);
        row->moveTo(speaker->width() - row->width() - inset, speaker->height() - row->height() - inset);
    } else if (speaker) {
        speaker->setX(std::max(row->width() - speaker->width(), 0.0) / 2);
        row->moveTo(std::max(speaker->width() - row->width(), 0.0) / 2, speaker->height());
    }
    box->addChild(row);
    return box;
}

// Above its city's roofs, as far as the stage has room there.
void MiniMsgBox::placeAnchor(const rt::Rect& box)
{
    std::optional<rt::Point> place;
    if (const auto& city = param().city; city && isOnTheMap(city->cityKey)) {
        place = SLGDraw::getInstance().getCitySprXY(city->cityKey);
        SLGDraw::getInstance().showChoseCityWithName(city->cityKey);
        SLGDraw::getInstance().showOneCityName(city->cityKey);
    }
    if (!place) return anchor()->moveTo(Ui::centerX(), Ui::centerY() - box.y - box.height / 2);
    anchor()->moveTo(std::clamp(place->x, -box.x, std::max(-box.x, Ui::stageW() - box.right())),
                     std::clamp(place->y - Ui::px(roofs), -box.y, std::max(-box.y, Ui::stageH())));
}

// --- The answer

void MiniMsgBox::onClickOut(const rt::Key&, const rt::Key& type)
{
    const std::string said = param().saidByTap();
    if (type == TouchType::CLICK && !said.empty()) answer(said);
}

bool MiniMsgBox::tryDoEscapeEvtFun()
{
    if (param().isCancelledByKey()) answer(BTN_CANCEL);
    return true;
}

} // namespace game
