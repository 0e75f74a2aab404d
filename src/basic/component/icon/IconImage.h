// The picture within an icon, cut to a shape: one of the game's own, or a head that a player has uploaded.
//
//     picture_ = IconImage::borrow();
//     picture_->resetTextKeyIconImage(general->iconUrl(), IconImage::STYLE_CIRCLE);
//     picture_->setWidth(side);
#pragma once

#include "basic/component/img/QmImage.h"
#include "component/base/PooledDisplay.h"

namespace game {

class IconImage final : public PooledDisplay<IconImage>
{
public:
    static constexpr auto NAME = "IconImage";

    enum Type
    {
        TYPE_TEXTKEY_IMAGE = 0,
        TYPE_BASE64_STR_IMAGE = 2 // what cannot be read shows the anonymous head
    };
    enum Style // any other is not cut
    {
        STYLE_SQUARE_SQUAREMASK,
        STYLE_RECTANGLE_SQUAREMASK, // higher than wide: the picture's mirror image fills the rest
        STYLE_SQUARE,
        STYLE_CIRCLE,
        STYLE_DOWN_CIRCLE,
        STYLE_DIAMOND
    };
    static rt::Ref<IconImage> getIconImage(int type, int style, const std::string& source);
    static void disIconImage(const rt::Ref<IconImage>& image) { disObject(image); }
    ~IconImage() override { release(); }

    void resetTypeIconImage(int type, int style, const std::string& source); // an empty source shows nothing
    void resetTextKeyIconImage(const std::string& key, int style)
    {
        resetTypeIconImage(TYPE_TEXTKEY_IMAGE, style, key);
    }
    void resetBase64StrIconImage(const std::string& text, int style = 0)
    {
        resetTypeIconImage(TYPE_BASE64_STR_IMAGE, style, text);
    }
    void setTextureName(const std::string& key) { resetTextKeyIconImage(key, style_); }
    const rt::Ref<QmImage>& icon0() const { return pictures_[0].ref(); } // none while it shows nothing

    // --- Look
    void setColor(std::uint32_t rgb) override;
    void setColorType(int type);   // 1: dimmed; any other: as it is
    void setIconGray(bool isGray); // without colour, until the next picture
    void disableMask();            // not cut to its shape, until the next picture

    // --- Size
    static double normalImgWidth();
    double normalImgHeight() const;
    double width() const override { return scaleX() * normalImgWidth(); }
    void setWidth(double width) override { setScaleX(width / normalImgWidth()); }
    double height() const override { return scaleY() * normalImgHeight(); }
    void setHeight(double height) override { setScaleY(height / normalImgHeight()); }

protected:
    void disposeUiFun() override;

private:
    void onTexture(const rt::Ref<rt::Texture>& texture) { base64Texture_ = texture; }
    void drawPicture(const std::string& key);
    void release();

    int style_ = STYLE_SQUARE_SQUAREMASK;
    std::string base64Str_; // that is registered
    rt::Ref<rt::Texture> base64Texture_;
    struct Holder final : rt::Sprite
    {
        bool isGray = false;

    protected:
        void draw(rt::Renderer2D& renderer) override;
    };
    const rt::Ref<Holder> mainSpr_ = rt::make<Holder>();
    std::array<rt::Borrowed<QmImage>, 2> pictures_;
};

} // namespace game
