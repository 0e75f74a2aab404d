#include "sections/fightshowA/talk/TalkManager.h"

#include "basic/net/command/PlayerCommands.h"
#include "basic/usrdtsystem/gcondt/ConBasicPubBase.h"
#include "sections/fightshowA/FightShowA.h"
#include "sections/fightshowA/FightShowUi.h"
#include "sections/fightshowA/camera/FightCamera.h"
#include "sections/fightshowA/data/FightData.h"
#include "sections/fightshowA/face/FightShowAInterface.h"
#include "sections/fightshowA/ui/ControlParts.h"
#include "utils/sound/SoundManager.h"
#include "utils/view/View.h"

namespace game {

namespace {

using rt::Value;
using Ui = UiBaseConfig;

constexpr int usualDelayMs = 1000, walkFrames = 5;
constexpr double walkStep = 3, nearEnough = 20;

Value settings() { return ConBasicPubBase::instance().getBasicPubKeyVal("fightTalk"); }

void report(const char* step) { DoNewPlayerActAny::newPlayerActAny(FightData::tongJiId() + step); }

void rest(world::DisplayObject& role) { role.PlayAction(Fighter::ACTION_READY); }

} // namespace

void TalkManager::start(const std::string& talkId, const rt::Handler<void()>& ended)
{
    talkData_ = settings()[talkId];
    if (!talkData_.isArray()) return ended();
    report("_startTalk");
    FightShowUi::instance().setBarState(FighterBar::HIDDEN);
    callBack_ = ended;
    default_ = FightCamera::instance().now();
    FightCamera::instance().setCamera(FightCamera::HELD);
    wordIndex_ = 0;
    showNext();
}

void TalkManager::stop()
{
    FightShowUi::instance().setBarState(FighterBar::NAMED);
    FightCamera::instance().setCamera();
    for (auto* appointment : {&moving_, &walking_, &movingOn_, &following_})
        appointment->cancel();
    talkBackImg_.reset();
    wordBubble_.reset();
    if (quad_) std::exchange(quad_, nullptr)->removeFromParent();
    FightShowUi::instance().resetAllPos();
    talkFinish_ = false;
    callBack_ = {};
    wordRole_ = walkRole_ = nullptr;
}

rt::Ref<Fighter> TalkManager::speaker() const
{
    const auto line = talkData_[wordIndex_];
    return line.truthy()
               ? FightShowUi::instance().getObjectByGid(keyOf(line["gid"]), rt::toInt(line["team"].orElse(-1)))
               : nullptr;
}

void TalkManager::showNext()
{
    if (wordRole_) rest(*wordRole_);
    movingOn_.cancel();
    while (wordIndex_ < talkData_.size() && !speaker())
        ++wordIndex_;
    const auto role = speaker();
    talkFinish_ = !role;
    if (talkFinish_) return moveCamera(default_);

    showPicture(FightShowUi::instance().getTalkBackAtfUrl(*role));
    const auto shot = FightShowUi::instance().getTalkCameraPos(*role);
    if (!shot) return showLine(role);
    moveCamera(*shot);
    turn(role, talkData_[wordIndex_]);
}

void TalkManager::showPicture(const std::string& picture)
{
    talkBackImg_.reset();
    if (picture.empty()) return;
    const double width = (Ui::isHorVersionClient() ? 2 : 0.8) * Ui::stageH();
    talkBackImg_ = QmImage::borrow(picture, NAME);
    talkBackImg_->setWidth(width);
    talkBackImg_->setHeight(Ui::stageH());
    talkBackImg_->setX((Ui::stageW() - width) / 2);
    View::getContainByKey("mapSprite")->addChild(talkBackImg_.ref());
}

void TalkManager::moveCamera(const field::Shot& shot)
{
    wordBubble_.reset();
    target_ = shot;
    if (!moving_) moving_.eachFrame(rt::handler(this, &TalkManager::onCameraFrame));
}

// The camera jumps to the speaker in one frame, and his line shows in the next.
void TalkManager::onCameraFrame()
{
    const bool wasThere = FightCamera::instance().now().distanceTo(target_) < nearEnough;
    FightCamera::instance().outSetCameraPos(target_);
    if (!wasThere) return;
    moving_.cancel();
    if (const auto role = speaker()) showLine(role);
    if (!talkFinish_) return;
    report("_overTalk");
    const auto ended = callBack_;
    stop();
    ended();
}

void TalkManager::turn(const rt::Ref<Fighter>& role, const Value& line)
{
    if (line["toTeam"].isNothing()) return;
    const bool walks = line["walk"].truthy();
    FightShowAInterface::setRoleToward(
        *role, walks ? Fighter::ACTION_WALK : Fighter::ACTION_READY,
        FightShowUi::instance().getObjectByInt(rt::toInt(line["toPos"]), rt::toInt(line["toTeam"])));
    if (!walks) return;
    walkRole_ = role;
    walkFrameIndex_ = 0;
    walking_.eachFrame(rt::handler(this, &TalkManager::walk));
}

void TalkManager::walk()
{
    walkRole_->moveTo(walkRole_->position() + field::ahead(walkRole_->angle()) * walkStep);
    if (++walkFrameIndex_ < walkFrames) return;
    walking_.cancel();
    if (walkRole_->realAction() == Fighter::ACTION_WALK) rest(*walkRole_); // or he would walk on the spot
    walkRole_ = nullptr;
}

void TalkManager::showLine(const rt::Ref<Fighter>& role)
{
    const auto line = talkData_[wordIndex_++];
    const auto& top = FightShowA::instance().topSprite();
    if (!quad_) {
        top->addChild(quad_ = rt::make<rt::Quad>(Ui::stageW(), Ui::stageH()));
        quad_->setAlpha(0);
        onTap(*quad_, NAME, NAME, [this] { showNext(); });
    }
    wordRole_ = role;
    wordBubble_ = WordBubble::borrow();
    top->addChild(wordBubble_.ref());
    words_ = textOrEmpty(line["tip"]);
    bubbleAt_ = {};
    placeBubble();
    following_.eachFrame(rt::handler(this, &TalkManager::placeBubble));

    if (line["action"].truthy())
        role->PlayAction(line["action"].text(), {.forcePlay = true, .times = 0, .callback = rt::handler(&rest)});
    if (const auto sound = line["sound"]; sound.truthy()) SoundManager::instance().PlaySound(sound);
    movingOn_.afterMs(rt::toInt(settings()["delayTime"].orFalsy(usualDelayMs)),
                      rt::handler(this, &TalkManager::showNext));
}

// The speaker may still be on the way to his place.
void TalkManager::placeBubble()
{
    if (!wordBubble_ || !wordRole_) return following_.cancel();
    const auto head = wordRole_->getCameraV3d();
    if (std::hypot(head.x - bubbleAt_.x, head.y - bubbleAt_.y) < 1) return;
    bubbleAt_ = {head.x, head.y};
    wordBubble_->showAutoSetWordBubble(words_, head.x, head.y, Ui::verSpace1());
}

} // namespace game
