/*
 * Builds a button from a picture and an optional label strip, sized by UiBaseConfig, and adds a
 * countdown and a gleam on request. The constructor does the whole setup, while setCd() and
 * showAni() can come and go later; sclear() ends both before the base class clears.
 */
#include "basic/component/button/QmModBtn.h"

#include "ani2d/AniManager.h"
#include "component/Placing.h"
#include "component/UiBaseConfig.h"

namespace game {

using Ui = UiBaseConfig;

QmModBtn::QmModBtn(const rt::Key& botImgKey, const rt::Key& tfImgKey, std::string_view extKey)
{
    constexpr double labelShare = 1.0 / 3; // of the button's height, at its foot
    const double width = Ui::modBtnW(), height = Ui::modBtnH();
    setExtKey(extKey);
    init();
    setBkWidth(width);
    setBkHeight(height);
    setClsName(botImgKey);
    resetRedPointPosition(-0.14 * width, 0.14 * height); // on the round rim
    // Without a label word_ stays null, which setColor() allows for.
    if (tfImgKey.text().empty()) return;
    // On a button 90 high the strip starts at 60 and is 30 high.
    word_ = makeImage(tfImgKey, NAME, {0, height * (1 - labelShare), width, height * labelShare});
    addChildToBtn(word_);
}

void QmModBtn::setColor(std::uint32_t rgb)
{
    ButtonBase::setColor(rgb);
    if (word_) word_->setColor(rgb);
}

void QmModBtn::sclear()
{
    unsetCd();
    hideAni();
    word_ = nullptr;
    ButtonBase::sclear();
}

// --- The countdown

void QmModBtn::setCd(double seconds, const KivCDText::End& onComplete)
{
    unsetCd();
    cd_ = KivCDText::borrow();
    // unsetCd() lets go of the countdown that holds this very handler, so the callback is copied
    // out first and called last.
    cd_->init(QmTFStyle::CD_TF0, seconds, false, rt::handler(this, [this, onComplete] {
                  const KivCDText::End end = onComplete;
                  unsetCd();
                  end();
              }));
    cd_->setType(1);
    shrinkTo(*cd_, 0.9 * bkWidth());
    // Measured after shrinkTo(), as the band is as high as the text. With a button 100 high and a
    // text of 20 it runs from 46 to 66.
    const rt::Rect band{0, 0.66 * bkHeight() - cd_->height(), bkWidth(), cd_->height()};
    cdBack_ = makeImage("mainbtn_cd", NAME, band);
    centreIn(*cd_, band);
    addChildToBtn(cdBack_);
    addChildToBtn(cd_.ref());
}

void QmModBtn::unsetCd()
{
    cd_.reset();
    if (cdBack_) std::exchange(cdBack_, nullptr)->removeFromParent();
}

// --- The gleam

void QmModBtn::showAni()
{
    // A gleam that is already playing goes on undisturbed.
    if (ani_) return;
    ani_ = AniManager::playAni("mainbtn_gleam");
    setScale(*ani_, bkWidth() / ani_->realWidth());
    btnSp_->insertChild(ani_, 1); // on the medallion, beneath the label
}

void QmModBtn::hideAni() { AniManager::disposeAni(std::exchange(ani_, nullptr)); }

} // namespace game
