/*
 * Ties one uid at a time to its user info, its change callback and its drawing. A new uid releases
 * the old hold first; news then asks for a deferred redraw, which clears everything and lets the
 * subclass draw through showText.
 */
#include "basic/component/player/PUiBase.h"

#include "basic/usrdtsystem/UIdentity.h"
#include "basic/usrdtsystem/UsrInfoList.h"
#include "component/Placing.h"
#include "component/UiBaseConfig.h"
#include "runtime/display/Quad.h"

namespace game {

void PUiBase::setUsrId(const std::string& uid, int hAlign)
{
    hAlign_ = hAlign >= 0 && hAlign <= 2 ? hAlign : 0;
    show();
    // The same uid with its info still held keeps its subscription and is just redrawn.
    if (uid != uid_ || !info_) {
        release();
        uid_ = uid;
        info_ = UsrInfoList::instance().getUsrInfo(NAME, uid);
        const UsrInfoList::Callback onChange = rt::handler(this, &PUiBase::onInfo);
        if (isUidLegal()) {
            UsrInfoList::instance().registUsrInfoChanged(uid, onChange);
            // The uid is captured by value, so the removal names the uid that was registered even
            // after uid_ has changed.
            atEnd([uid, onChange] { UsrInfoList::instance().deleteUsrInfoChanged(uid, onChange); });
        } else {
            onInfo(uid); // a lord's general may come within this frame
        }
    }
    doUsrInfoChangeEvt();
}

bool PUiBase::isUidLegal() const { return UIdentity::isUsrUidLegal(uid_); }

double PUiBase::height() const { return UiBaseConfig::px(30); }

void PUiBase::onInfo(const std::string& uid)
{
    if (uid == uid_) refreshSoon(rt::handler(this, &PUiBase::doUsrInfoChangeEvt));
}

void PUiBase::doUsrInfoChangeEvt()
{
    removeAll();
    text_ = nullptr;
    // The invisible quad gives the display its full extent, even when no text is drawn.
    const auto extent = rt::make<rt::Quad>(width(), height());
    extent->setAlpha(0);
    addChild(extent);
    if (info_) refreshUi();
}

void PUiBase::showText(const rt::Key& style, int variant, const std::string& text)
{
    text_ = makeText(style, text, variant);
    // With 120 units to spare, alignment 0, 1 and 2 give x = 0, 60 and 120.
    text_->moveTo((width() - text_->width()) * hAlign_ / 2, (height() - text_->height()) / 2);
    addChild(text_);
}

void PUiBase::disposeUiFun() { release(); }

void PUiBase::release()
{
    endSubscriptions();
    // The exchange empties info_, so a second release has nothing to give back.
    if (info_) UsrInfoList::instance().disposeUsrInfo(NAME, std::exchange(info_, nullptr));
}

} // namespace game
