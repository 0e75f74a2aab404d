// The icon of a general: his face on the colour of his quality, and as far as its size allows his level, stars and
// signs. It does not follow his changes; reset it.
//
//     const auto icon = keep(GenIcon::borrow());
//     icon->resetGenIcon(general, IconBase::SIZE_TYPE1);        none leaves the bare back
//     icon->setName();                                          after each reset
#pragma once

#include "basic/component/icon/IconBase.h"
#include "basic/component/otherclass/AniMovie.h"
#include "basic/usrdtsystem/general/General.h"

namespace game {

class GenIcon final : public PooledDisplay<GenIcon, IconBase>
{
public:
    static constexpr auto NAME = "GenIcon";
    static constexpr int MAX_STAR_NUM = 20;
    enum UiType
    {
        UI_TYPE0,
        UI_TYPE1, // higher than wide, for cards
        UI_TYPE2  // without a mask
    };

    void resetGenIcon(const rt::Ref<General>& general = {}, int sizeType = 0, int uiType = UI_TYPE0, int scaleType = 0);
    const rt::Ref<General>& general() const { return general_; }
    void setGeneral(const rt::Ref<General>& general) { resetGenIcon(general, sizeType(), uiType_, scaleType_); }

    // --- Marks that need a general
    void setRType(); // the level of a secretary has a colour of its own
    void unsetRType() { setLvBkColorType(0); }
    void setGrade(int grade = -1); // -1: his own
    void unsetGrade() { drop("grade"); }
    void setName(const std::string& name = {}); // none: his own
    void unsetName() { drop("name"); }
    void setTongSign();
    void unsetTongSign() { drop("tong"); }
    void setPld(int fatigue = 0); // 0: his own, if he has any
    void unsetPld() { drop("pld"); }

    // --- And those that do not
    void setExtText(const std::string& text = {});
    void unsetExtText() { drop("extText"); }
    void setTxtImgKey(const std::string& picture = {});
    void unsetTxtImgKey() { drop("txtImg"); }
    void showUpGradePvtAni(bool isShown, bool enable = true) { isShown ? setUpAni(enable) : unsetUpAni(); }
    void setUpAni(bool enable = true); // he can rise; faint while the player cannot pay for it
    void unsetUpAni() { drop("upAni"); }

    // --- Two that outlast a reset: a light behind him, and a veil with a bar that tells why he is busy
    void setQltBkAni();
    void unsetQltBkAni() { qltBkAni_.reset(); }
    void setWhiteMask(int type = 0); // 1: he is done. It centres what it holds now, so set it again after adding
    void unsetWhiteMask();
    void addDisToWMaskExtSp(const rt::Ref<rt::Node2D>& display);

    // --- Look
    void setIconGray(bool isGray); // the mask stays off until the next reset
    void setAnonymousIcon();
    void setColor(std::uint32_t rgb) override;

protected:
    void refreshUi() override;
    std::string getBackSytle() const override;
    std::string getQltBkTextKey(const char* ofQuality) const override;
    int imageStyle() const override { return uiType_; }
    double backHeight() const override;
    void disposeUiFun() override;

private:
    rt::Key groundOfQuality() const;
    rt::Ref<rt::Sprite> putBar(const rt::Key& mark, const rt::Ref<rt::Node2D>& back, const rt::Ref<QmTextfield>& words);

    rt::Ref<General> general_;
    int uiType_ = UI_TYPE0, scaleType_ = 0;
    rt::Weak<QmImage> iconBk_;
    rt::Borrowed<AniMovie> qltBkAni_;
    rt::Ref<rt::Sprite> veil_, veilContent_;
};

} // namespace game
