// A picture by its name. The name also decides how it is shown: the atlases know of some pictures that their middle
// stretches, or that they are one half or quarter of what is shown; patterns are tiled.
//
//     image->setTextureName("red_point");                              in an atlas
//     image->setTextureName("textures/patterns/patterns0.atf");        a file
//     image->setTextureName("@color@0x33000000");                      a colour, with its alpha
#pragma once

#include "basic/component/base/BaseSprite.h"
#include "runtime/display/Image.h"
#include "runtime/value/ByteBuffer.h"

namespace game {

class QmImageBase : public BaseSprite
{
public:
    static constexpr auto NAME = "QmImageBase";
    static const rt::ClassInfo& classInfo();
    const rt::ClassInfo& info() const override { return classInfo(); }

    explicit QmImageBase(const rt::Key& module) : module_(module) {} // for whom it takes its textures

    // Another picture comes in the size that is shown now, the first one in its own. "" shows nothing.
    const rt::Key& textureName() const { return textureName_; }
    void setTextureName(const rt::Key& name);

    // --- Pictures without a name. What cannot be read changes nothing.
    void resetTextureByByteArray(const std::string& name, const rt::Ref<rt::ByteBuffer>& file); // in the present size
    void resetTextureByBitmapData(const std::string& name, const rt::Ref<rt::Bitmap>& bitmap);
    void resetForceTexture(const rt::Ref<rt::Texture>& texture); // stays the caller's

    // --- The size of the picture, whatever else stands on the image. Without a picture there is none.
    double width() const override { return part_ ? part_->width() : 0; }
    void setWidth(double width) override;
    double height() const override { return part_ ? part_->height() : 0; }
    void setHeight(double height) override;

    void setColor(std::uint32_t rgb) override;
    double rotation() const override { return part_ ? part_->rotation() : 0; }
    void setRotation(double radians) override; // by quarters the upper left corner stays where it is

    void moveCornerTo(double x, double y); // the upper left one, also of an image that a negative scale mirrors
    void resetCenter(double x, double y);  // this point of the picture comes to the image's place
    double centerx() const { return center_.x; }
    double centery() const { return center_.y; }

    // Shows a part: of a shrunken picture in its natural size, else of the image as it stands.
    void clip(const rt::Rect& area);
    using Sprite::setMask;
    void setMask(const std::string& path, double width, double height, double x = 0, double y = 0);

    void sclear() override;

protected:
    bool hasPicture() const { return part_ && part_->texture(); }
    const rt::Texture& picture() const { return *part_->texture(); }

private:
    void showName(const rt::Key& name);
    void showFile(const std::string& path);
    void show(const rt::Ref<rt::Image>& part, bool isPattern = false);
    void showScaled(const rt::Ref<rt::Texture>& texture);
    void takeSize(const rt::Point& size);
    void fit();

    rt::Key module_, textureName_;
    rt::Ref<rt::Image> part_; // what shows the picture
    bool isPattern_ = false;
    rt::Point center_;
    rt::Ref<rt::ByteBuffer> file_; // of a picture without a name
};

} // namespace game
