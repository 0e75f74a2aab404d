// The card of a general: his icon with his name, his stamina and power, what keeps him busy, and whether he can rise.
//
//     const auto card = keep(GenCard::borrow());
//     card->resetCard(general, general->id().text());                   without a key it takes no taps
//     card->setCallBackFun(rt::handler(this, &Roster::onCard));
//     card->setTick();                                                  after each reset
#pragma once

#include "basic/component/general/GenIcon.h"
#include "basic/component/general/GenProperBar.h"
#include "component/text/KivCDText.h"
#include "utils/Subscriptions.h"

namespace game {

class GenCard final : public PooledDisplay<GenCard>, private Subscriptions
{
public:
    static constexpr auto NAME = "GenCard";
    static constexpr int STYLE_TICKED = 5, STYLE_NUMBERED = 6; // 0 to 4 have a light behind him

    std::string extKey; // before the card's key. Both count at the first reset only
    void resetCard(const rt::Ref<General>& general = {}, const std::string& cardKey = "");
    const rt::Ref<General>& general() const { return general_; }
    const GenIcon& genIcon() const { return *icon_; }

    // --- What outlasts a reset
    using Click = rt::Handler<void(const rt::Ref<General>& general, GenCard& card)>;
    void setCallBackFun(const Click& click = {}) { click_ = click; }
    void setNeedShowAni(bool isShown); // the hint that he can rise
    void setGenCardStyle(int type, const rt::Value& param = {});
    int curType() const { return curType_; }
    int lastType() const { return lastType_; }

    // --- Marks of its icon
    void setGrade(int grade = -1) { icon_->setGrade(grade); }
    void setTick() { icon_->setTick(); }
    void unsetTick() { icon_->unsetTick(); }
    void setEditSign() { icon_->setEditSign(); }
    void unsetEditSign() { icon_->unsetEditSign(); }
    void setIsLockSign() { icon_->setLockSign(); }
    void unsetIsLockSign() { icon_->unsetLockSign(); }
    void setExtText(const std::string& text) { icon_->setExtText(text); }
    void unsetExtText() { icon_->unsetExtText(); }
    void unsetWhiteMask();
    void unsetTxtImgKey() { icon_->unsetTxtImgKey(); }
    void unsetUpAni() { icon_->unsetUpAni(); }

    // --- Without its scale
    double width() const override;
    double height() const override;

protected:
    void initUiFun() override;
    void initEvtFun() override;
    void disposeEvtFun() override;
    void disposeUiFun() override;

private:
    bool isLive() const { return general_ && general_->running(); }
    void resetState();
    void veil(const std::string& picture, const rt::Ref<rt::Node2D>& words, int type);
    void refreshUpAni();
    void onTaskEnd();
    void onTouch(const rt::Key& key, const rt::Key& type);
    void generalChangeEvt(const rt::Key& notice, const rt::Value& changed);

    rt::Ref<General> general_;
    std::string cardKey_;
    int curType_ = -1, lastType_ = -1;
    bool needShowAni_ = true;
    Click click_;
    rt::Borrowed<GenIcon> icon_ = GenIcon::borrow();
    rt::Borrowed<GenProperBar> properBar_ = GenProperBar::borrow();
    rt::Borrowed<KivCDText> cdText_;
    rt::Ref<rt::Sprite> number_;
};

} // namespace game
