#include "basic/component/msg/SmallHelp.h"

#include "utils/Notice.h"
#include "utils/events/TouchObjects.h"
#include "utils/view/View.h"

namespace game {

namespace {

const rt::Key screenClosed{"SECTION_UNACTIVE"}; // by the back key, say; then what it points at is gone
constexpr int readingMs = 4000;

} // namespace

void SmallHelp::show(const std::string& text, double x, double y, bool isWide, double leftBy)
{
    hide();
    if (text.empty()) return;
    bubble_ = WordBubble::borrow();
    View::getContainByKey("topSprite")->addChild(bubble_.ref());
    if (leftBy)
        bubble_->showLeftOf(text, x, y, leftBy);
    else
        bubble_->showAutoSetWordBubble(text, x, y, 0, isWide);
    TouchObjects::registGlobalTouch(rt::handler(this, &SmallHelp::onTouch), NAME);
    Notice::addEventListener(NAME, screenClosed, rt::handler(this, &SmallHelp::hide));
    if (!isWide) leaving_ = DelayCall::addTimeEvtFun(NAME, rt::handler(this, &SmallHelp::hide), 1, readingMs);
}

void SmallHelp::hide()
{
    if (!bubble_) return;
    bubble_.reset();
    DelayCall::dlt(std::exchange(leaving_, 0));
    TouchObjects::deleteGlobalTouch(rt::handler(this, &SmallHelp::onTouch), NAME);
    Notice::removeEventListener(NAME, screenClosed, rt::handler(this, &SmallHelp::hide));
}

// At the press: the release may still be that of the tap which has asked for it.
void SmallHelp::onTouch(const rt::Key&, const rt::Key& type)
{
    if (type == TouchType::DOWN) hide();
}

} // namespace game
