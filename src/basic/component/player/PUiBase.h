// The base of texts about a player who is known only by his uid. It asks for him, and redraws in the frame after each
// answer.
#pragma once

#include "basic/component/text/QmTextfield.h"
#include "basic/usrdtsystem/otherclass/UsrInfo.h"
#include "component/base/PooledDisplay.h"
#include "utils/Subscriptions.h"

namespace game {

class PUiBase : public DisplayBase, private Subscriptions
{
public:
    static constexpr auto NAME = "PlayerUiBase";

    const std::string& uid() const { return uid_; }
    const rt::Ref<UsrInfo>& usrInfo() const { return info_; }
    std::string text() const { return text_ ? text_->text() : ""; }
    int textWidth() const { return int(text_ ? text_->x() + text_->width() : width()); } // where it ends

    double height() const override;

protected:
    void setUsrId(const std::string& uid, int hAlign); // 0 left, 1 in the middle, 2 right; any other left
    bool isUidLegal() const;
    virtual void refreshUi() = 0;                                              // only with a view of him
    void showText(const rt::Key& style, int variant, const std::string& text); // one that is too long is not cut

    void disposeUiFun() override;

private:
    void onInfo(const std::string& uid);
    void doUsrInfoChangeEvt();
    void release();

    std::string uid_;
    rt::Ref<UsrInfo> info_;
    int hAlign_ = 0;
    rt::Ref<QmTextfield> text_;
};

} // namespace game
