// A small round button that leads to a part of the game: a medallion with a brushed label, a countdown, and a gleam
// that calls for attention.
//
//     const auto mail = keep(QmModBtn::borrow("icon_mainbtn_mail", "txt_mainbtn_mail", "Map_mail"));
//     mail->setMouseEvtFun(rt::handler(this, &Map::openMail));
//     mail->setCd(seconds, rt::handler(this, &Map::refresh));
#pragma once

#include "ani2d/Ani.h"
#include "basic/component/button/ButtonBase.h"
#include "component/text/KivCDText.h"

namespace game {

class QmModBtn : public PooledSprite<QmModBtn, ButtonBase>
{
public:
    static constexpr auto NAME = "QmModBtn";
    static rt::Ref<QmModBtn> getQmModBtn(const rt::Key& botImgKey, const rt::Key& tfImgKey, std::string_view extKey)
    {
        return take(botImgKey, tfImgKey, extKey);
    }
    static void disQmModBtn(const rt::Ref<QmModBtn>& button) { giveBack(button); }

    QmModBtn(const rt::Key& botImgKey, const rt::Key& tfImgKey, std::string_view extKey); // the label may be none

    const rt::Key& btnClsName() const { return clsName(); }
    void setBtnClsName(const rt::Key& botImgKey) { setClsName(botImgKey); }
    void setColor(std::uint32_t rgb) override;

    void setCd(double seconds, const KivCDText::End& onComplete = {}); // it goes when it has run out
    void unsetCd();
    void showAni();
    void hideAni();

    void sclear() override;

protected:
    rt::Key touchKey() const override { return extKey() + "_buttonBk"; }

private:
    rt::Ref<QmImage> word_, cdBack_;
    rt::Borrowed<KivCDText> cd_;
    rt::Ref<Ani> ani_;
};

// The one that leads to the list of events. It always gleams.
class QmAtvBtn final : public QmModBtn
{
public:
    explicit QmAtvBtn(std::string_view extKey) : QmModBtn("icon_mainbtn_newActList", "txt_mainbtn_newActList", extKey)
    {
        showAni();
    }
    static rt::Ref<QmAtvBtn> getQmAtvBtn(std::string_view extKey) { return rt::make<QmAtvBtn>(extKey); }
    static void disQmAtvBtn(const rt::Ref<QmAtvBtn>& button) { giveBack(button); }
};

} // namespace game
