#include "sections/user/mod/ModifyPlayerHead.h"

#include "basic/ApplicationConfigure.h"
#include "basic/language/Say.h"
#include "basic/net/command/PlayerCommands.h"
#include "basic/usrdtsystem/UIdentity.h"
#include "core/Sections.h"
#include "sections/message/FlyBox.h"
#include "sections/message/MsgBox.h"
#include "sections/user/mod/HeadPicturePanel.h"
#include "sections/user/mod/SelectHeadList.h"

namespace game {

void ModifyPlayerHead::showFun()
{
    constexpr int veil = 5; // all that there is to see while the device's own dialog is open
    ModWinBase::showFun();
    setBottom(veil);
    const auto start = [this] { return startPicker(), true; };
    if (!rt::guarded(NAME, start)) closeSoon();
}

void ModifyPlayerHead::hideFun()
{
    SelectHeadList::instance().dispose();
    if (panel_) std::exchange(panel_, nullptr)->dispose();
    DelayCall::dlt(std::exchange(closeKey_, 0));
    unsetBottom();
    ModWinBase::hideFun();
}

bool ModifyPlayerHead::dormant(const rt::Key&)
{
    hide();
    return true;
}

void ModifyPlayerHead::startPicker()
{
    const int type = rt::toInt(sectionSwitch()["type"]);
    if (type == TYPE_LIST)
        return SelectHeadList::instance().init(*topSprite(), NAME, rt::handler(this, &ModifyPlayerHead::onIcon));

    const bool isDesktop = ApplicationConfigure::PLANT_TYPE == ApplicationConfigure::DESKTOP;
    if (type != TYPE_LIBRARY && isDesktop) return onPicture(HeadPicturePanel::UNAVAILABLE, "");
    panel_ = type != TYPE_LIBRARY ? &LocalCameraUI::instance()
             : isDesktop          ? &LocalCameraPCUI::instance()
                                  : &LocalCameraRollUI::instance();
    panel_->show(*topSprite(), NAME, rt::handler(this, &ModifyPlayerHead::onPicture));
}

// --- What he has chosen

void ModifyPlayerHead::onIcon(int iconId)
{
    const UIdentity& own = UIdentity::instance();
    const bool isShown = own.getUsrIconData().empty() && iconId == rt::toInt(rt::Value(own.getUsrIconId()));
    if (isShown) return FlyBox::addFlyMsg(say("head_notchongfu"), NAME);
    askToPay(rt::handler(this, [iconId] { DoUsrAction::dispatchSetHeadIconCommand(iconId); }));
}

void ModifyPlayerHead::onPicture(int state, const std::string& text)
{
    if (state == HeadPicturePanel::READY)
        return askToPay(rt::handler(this, [text] { DoUsrAction::dispatchSetHeadUrlCommand(text); }));
    if (state == HeadPicturePanel::UNAVAILABLE) FlyBox::addFlyMsg(say("head_notopen"), NAME);
    if (state == HeadPicturePanel::FAILED) FlyBox::addFlyMsg(text, NAME);
    closeSoon();
}

void ModifyPlayerHead::askToPay(const rt::Handler<void()>& send)
{
    MsgBox::ask(NAME, {.text = headPriceText(), .confirm = {rt::handler(this, [this, send] {
                                                    send();
                                                    close();
                                                })}});
}

// A picker may fail while the window is still being opened, and then it cannot be closed yet.
void ModifyPlayerHead::closeSoon()
{
    constexpr int delayMs = 100;
    if (!closeKey_)
        closeKey_ = DelayCall::addTimeEvtFun(NAME, rt::function(this, &ModifyPlayerHead::close), 1, delayMs);
}

void ModifyPlayerHead::close() { Sections::clearSection(NAME, true); }

} // namespace game
