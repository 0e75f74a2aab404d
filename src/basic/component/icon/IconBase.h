// The base of all square icons: a back, a frame in the colour of a quality, a picture, and marks. An icon takes no
// touches, and has the size of its type (UiBaseConfig::getIconWidth) whatever is set on it.
//
// Every reset takes off the marks that callers have set, so set them after it.
#pragma once

#include "basic/component/base/LayeredDisplay.h"
#include "basic/component/icon/IconImage.h"
#include "basic/component/icon/IconSigns.h"
#include "basic/usrdtsystem/general/General.h"

namespace game {

class IconBase : public LayeredDisplay
{
public:
    static constexpr auto NAME = "IconBase", DEF_QLT_KEY = "shangdian_gray";
    // clang-format off
    enum SizeType
    {
        SIZE_TYPE0, SIZE_TYPE1, SIZE_TYPE2, SIZE_TYPE3, SIZE_TYPE4, SIZE_TYPE5, SIZE_TYPE6,
        SIZE_TYPE7, SIZE_TYPE8, SIZE_TYPE9, SIZE_TYPE10, SIZE_TYPE11, SIZE_TYPE12, SIZE_TYPE13
    };
    // clang-format on

    // --- The picture. It keeps the shape in which it was first drawn.
    void setIconImg(const std::string& key = {});
    void unsetIconImg();
    void setIconImgSizeType(int sizeType = 0); // 1: a little larger
    void setIconColorType(int type);           // 1: dimmed
    void setColor(std::uint32_t rgb) override;
    void disableMask();
    const rt::Ref<IconImage>& insideIconImg() const { return picture_.ref(); } // none before the first

    // --- Grounds. A quality that there is not gives grey.
    void setGenQlt(int quality = -1);
    void setPropQlt(int quality = -1);
    void unsetQlt() { drop("qlt"); }
    void unsetBack() { drop("back"); }

    // --- Marks
    void setNum(const rt::Value& value); // a whole number in short, anything else as it is
    void unsetNum()
    {
        drop("num");
        fitNameLabel();
    }
    void setLv(int value, int lvColorStyle = 0); // only the size types 0, 1, 7, 11 and 12 show it
    void unsetLv() { drop("lv"); }
    void setMhTimes(int times);
    void setPieceSign(int qltIndex = 0);
    void unsetPieceSign() { drop("piece"); }
    void setKingSign(int pstType = 0, const rt::Ref<General>& general = {}); // 1: at the right
    void unsetKingSign() { drop("king"); }
    void setTick() { putSign("tick"); }
    void unsetTick() { drop("tick"); }
    void setPlusSign() { putSign("plus"); }
    void unsetPlusSign() { drop("plus"); }
    void setEditSign() { putSign("edit"); }
    void unsetEditSign() { drop("edit"); }
    void setLockSign() { putSign("lock"); }
    void unsetLockSign() { drop("lock"); }
    void setGYSign() { putSign("gu"); }
    void unsetGYSign() { drop("gu"); }
    void setSLDSign() { putSign("shu"); }
    void unsetSLDSign() { drop("shu"); }

    // --- Size
    double width() const final { return backWidth() * iconSizeScale(); }
    double height() const final { return backHeight() * iconSizeScale(); }
    void setWidth(double) final {}
    void setHeight(double) final {}
    void setScaleX(double) final {}
    void setScaleY(double) final {}

protected:
    void resetIconBase(int sizeType); // one that there is not counts as 0
    virtual void refreshUi();         // leaves the back and the picture; a subclass then puts its marks

    // --- What a subclass may choose. Places are in the normal size.
    virtual std::string getBackSytle() const { return DEF_QLT_KEY; }
    virtual std::string getQltBkTextKey(const char* ofQuality) const { return ofQuality; }
    virtual int imageStyle() const { return IconImage::STYLE_SQUARE_SQUAREMASK; }
    virtual double backHeight() const { return backWidth(); }
    static double backWidth();
    rt::Rect backBox() const { return {0, 0, backWidth(), backHeight()}; }
    rt::Rect imgBox() const;
    int sizeType() const { return sizeType_; }
    double iconSizeScale() const;

    void putSign(std::string_view mark);        // a row of the table of plain pictures
    void putNameLabel(const std::string& name); // the mark "name": a slip at the foot of the picture
    void dropNameLabel();
    void setLvBkColorType(int type);
    void setBackCardColor(std::uint32_t rgb) const; // both until the next reset
    void setBackWH(double width, double height) const;

    void disposeUiFun() override;

private:
    void putQlt(std::span<const char* const> frames, int quality);
    void placePicture();
    void fitNameLabel() const;

    int sizeType_ = SIZE_TYPE0, imgSizeType_ = 0;
    rt::Borrowed<IconImage> picture_;
    rt::Weak<QmImage> back_;
    rt::Weak<IconLvSign> lvSign_;
    rt::Weak<rt::Sprite> count_, nameLabel_;
};

} // namespace game
