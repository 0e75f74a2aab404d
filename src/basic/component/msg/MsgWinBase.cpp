/*
 * Dresses a borrowed window frame with a head or a half body, and showing one drops the other.
 * Both ways to reset pass through resetFrame, which also calls off a removal that clearItems has
 * put off. Thanks to that delay a half body can stay from one box to the next if the picture is
 * the same. sclear waits for nothing and lets go of the frame last.
 */
#include "basic/component/msg/MsgWinBase.h"

#include "basic/language/Say.h"
#include "basic/usrdtsystem/general/General.h"

namespace game {

namespace {

constexpr int centred = 0, besideHead = 1; // the title
constexpr int framesKept = 10;

} // namespace

std::string MsgWinBase::adviserHead()
{
    // An empty id is never looked up. An empty id and a general without a picture both lead to the
    // default head.
    const std::string id = ConPart{"basicPub", "aide"}.text(), url = id.empty() ? "" : General::ofId(id)->iconUrl();
    return url.empty() ? DEFAULT_HEAD : url;
}

// --- Showing

void MsgWinBase::resetWin(const std::string& title, const std::string& url, int lv, int showType)
{
    resetFrame(title);
    showType == HEAD ? showHead(url, lv) : showHalfBody(General::ofId(url));
}

void MsgWinBase::resetWinByGen(const std::string& title, const rt::Ref<General>& gen, int showType)
{
    if (!gen) return resetWin(title, adviserHead(), 0);
    resetFrame(title.empty() ? say("msg_title") : title);
    // HALF_BODY is only a wish: a general without one is shown by his head.
    const bool isHead = showType == HEAD || !MsgFigure::exists(*gen);
    isHead ? showHead(gen->iconUrl(), gen->lv(), gen) : showHalfBody(gen);
}

void MsgWinBase::resetFrame(const std::string& title)
{
    if (!back_) back_ = DownPubWin::borrow();
    back_->resetDownPubWin(title);
    back_->setMaskQuadVisible(true);
    addChild(back_.ref());
    // A removal still pending from the last box would otherwise take away what this one is about
    // to show.
    DelayCall::dlt(std::exchange(disposeKey_, 0));
}

// It is bound anew each time: two generals may have one picture, but not one level.
void MsgWinBase::showHead(const std::string& path, int lv, const rt::Ref<General>& gen)
{
    dropHalfBody();
    const bool isThere = gen || !path.empty();
    back_->setTitleXType(isThere ? besideHead : centred);
    if (!isThere) return dropHead();
    if (!head_) head_ = GenIcon::borrow();
    head_->resetGenIcon(gen, 1);
    head_->setIconImg(path);
    // The level passed in counts from 0 and is shown one higher: 0 becomes 1, 4 becomes 5. With a
    // general it is left to resetGenIcon.
    if (!gen) lv >= 0 ? head_->setLv(lv + 1) : head_->unsetLv();
    back_->addIconToPubWin(head_.ref());
}

void MsgWinBase::showHalfBody(const rt::Ref<General>& gen)
{
    dropHead();
    back_->setTitleXType(centred);
    // curUrl_ can outlast the figure it belongs to, so equal urls alone do not mean that one is
    // there; the check before making one covers that.
    if (!gen || gen->halfBodyUrl() != curUrl_) dropHalfBody();
    if (!gen) return;
    curUrl_ = gen->halfBodyUrl();
    if (!halfBody_) halfBody_ = rt::make<MsgFigure>(gen);
    halfBody_->standOn(*back_);
}

// --- Taking down

void MsgWinBase::stopHalfBody() const
{
    if (halfBody_) halfBody_->halfBody().stop();
}

void MsgWinBase::clearItems()
{
    // The older timer goes first, so a second call starts the ten frames again instead of leaving
    // two timers.
    DelayCall::dlt(disposeKey_);
    disposeKey_ = DelayCall::addFrameEvtFun(NAME, rt::handler(this, &MsgWinBase::dropItems), 1, framesKept);
}

void MsgWinBase::dropHead()
{
    // The frame is told to show no icon before the head is given back, so it does not keep one
    // that may be borrowed elsewhere.
    if (back_) back_->addIconToPubWin();
    head_.reset();
}

void MsgWinBase::dropHalfBody()
{
    if (halfBody_) std::exchange(halfBody_, nullptr)->removeFromParent();
}

void MsgWinBase::dropItems()
{
    DelayCall::dlt(std::exchange(disposeKey_, 0));
    dropHead();
    dropHalfBody();
}

void MsgWinBase::sclear()
{
    dropItems();
    back_.reset();
    Sprite::sclear();
}

} // namespace game
