/*
 * Turns a name, a file's bytes, a bitmap or a ready texture into one child, part_, that draws the
 * picture. These ways meet in show, which swaps the part, carries colour and rotation over and has
 * fit place it. Size and rotation live in the part alone, so where a new picture is to keep the
 * present size, that is read before show and given back through takeSize.
 */
#include "component/image/QmImageBase.h"

#include "basic/verifying/Verifying.h"
#include "component/UiBaseConfig.h"
#include "component/image/RollingImg.h"
#include "runtime/display/NineSlice.h"
#include "runtime/value/Text.h"
#include "utils/Statistician.h"
#include "utils/textures/TextureRestore.h"
#include "utils/textures/Textures.h"

#include <numbers>

namespace game {

namespace {

// Its corners are in pixels of the design, like all that stands in them.
rt::Ref<rt::Image> slicesOf(const rt::Ref<rt::Texture>& texture, const rt::Rect& grid)
{
    const auto slices = rt::make<rt::NineSlice>(texture, grid);
    // Read before scaling and set again after it, so that the corners take the scale but the whole
    // keeps its size.
    const rt::Point size{slices->width(), slices->height()};
    slices->setScaleX(UiBaseConfig::standardScale());
    slices->setScaleY(UiBaseConfig::standardScale());
    slices->setWidth(size.x);
    slices->setHeight(size.y);
    return slices;
}

} // namespace

const rt::ClassInfo& QmImageBase::classInfo()
{
    static const auto info =
        rt::describe<QmImageBase>("QmImageBase", Sprite::classInfo())
            .property("textureName", &QmImageBase::textureName,
                      [](QmImageBase& image, const std::string& name) { image.setTextureName(name); });
    return info;
}

// --- By name

void QmImageBase::setTextureName(const rt::Key& name)
{
    if (name == textureName_) return;
    // Both are 0 without a picture; takeSize passes over zeros, so the first picture keeps its own
    // size.
    const rt::Point size{width(), height()};
    showName(name);
    takeSize(size);
}

void QmImageBase::showName(const rt::Key& name)
{
    constexpr std::string_view colorMark = "@color@";
    textureName_ = name;
    file_ = nullptr;
    if (!name || name.text().empty()) return show({});
    // The atlases are asked first, then the colour mark is looked for, and what is left counts as
    // a file path.
    if (Textures::hasTexture(name)) {
        const auto texture = Textures::getTexture(module_, name);
        if (const auto grid = Textures::getScaleGrid(name)) return show(slicesOf(texture, *grid));
        const int reversal = Textures::getReversal(name);
        if (!reversal) return show(rt::make<rt::Image>(texture));
        const bool isQuarter = reversal == 2;
        Statistician::addStatistic(module_.text(), Statistician::COMPONENT,
                                   isQuarter ? "RollingFourImg" : "RollingTwoImg");
        return show(rt::make<RollingImg>(texture, isQuarter));
    }
    if (name.text().find(colorMark) == std::string::npos) return showFile(name.text());
    const auto color = rt::toUint(rt::Value(rt::replaceFirst(name.text(), colorMark, "")));
    show(rt::make<rt::Image>(Textures::getTextureByColor(module_, color)));
}

void QmImageBase::showFile(const std::string& path)
{
    const bool isPattern = path.find("/patterns/") != std::string::npos;
    if (isPattern && Verifying::isVerChangeTexture())
        textureName_ = rt::replaceFirst(path, "/patterns/patterns", "/patterns/replace_patterns");
    const auto texture = Textures::getTextureByUrl(NAME, textureName_.text());
    if (isPattern) texture->setRepeat(true);
    show(rt::make<rt::Image>(texture), isPattern);
}

// It stands beneath whatever else was put on the image, and looks as the one before it.
void QmImageBase::show(const rt::Ref<rt::Image>& part, bool isPattern)
{
    // Read now, because rotation() asks the part that is about to go.
    const double turned = rotation();
    if (part_) part_->removeFromParent();
    part_ = part;
    isPattern_ = isPattern;
    if (!part_) return;
    part_->setColor(color());
    part_->setRotation(turned);
    insertChild(part_, 0);
    fit();
}

// --- From elsewhere

void QmImageBase::resetTextureByByteArray(const std::string& name, const rt::Ref<rt::ByteBuffer>& file)
{
    const auto texture = file ? rt::GpuTexture::fromFile(file->view(), name) : nullptr;
    if (!texture) return;
    file_ = file;
    TextureRestore::addTextureByAtfFun(NAME, texture, rt::handler(this, [this] { return file_; }));
    const rt::Point size{width(), height()};
    show(rt::make<rt::Image>(texture));
    takeSize(size);
}

void QmImageBase::resetTextureByBitmapData(const std::string& name, const rt::Ref<rt::Bitmap>& bitmap)
{
    constexpr bool keepsBitmap = true; // and so comes back when the GPU has forgotten it
    showScaled(rt::GpuTexture::fromBitmap(bitmap, name, "bgra", keepsBitmap));
}

void QmImageBase::resetForceTexture(const rt::Ref<rt::Texture>& texture) { showScaled(texture); }

void QmImageBase::showScaled(const rt::Ref<rt::Texture>& texture)
{
    if (!texture) return;
    show(rt::make<rt::Image>(texture));
    const double scale = UiBaseConfig::standardScale();
    // At a standard scale of 1.5 a texture 100 wide is shown 150 wide.
    takeSize({texture->width() * scale, texture->height() * scale});
}

// --- Place and look

void QmImageBase::setWidth(double width)
{
    // A width set while there is no picture is lost, not kept for the next one.
    if (!part_) return;
    part_->setWidth(width);
    fit();
}

void QmImageBase::setHeight(double height)
{
    if (!part_) return;
    part_->setHeight(height);
    fit();
}

void QmImageBase::takeSize(const rt::Point& size)
{
    if (size.x != 0) setWidth(size.x);
    if (size.y != 0) setHeight(size.y);
}

void QmImageBase::setColor(std::uint32_t rgb)
{
    BaseSprite::setColor(rgb & 0xFFFFFF);
    if (part_) part_->setColor(color());
}

void QmImageBase::setRotation(double radians)
{
    if (!part_) return;
    part_->setRotation(radians);
    fit();
}

void QmImageBase::moveCornerTo(double x, double y)
{
    // With scaleX -0.5, a width of 80 and x = 10 the image moves to 50 and reaches back to 10.
    // Positive scales add nothing.
    moveTo(x - std::min(scaleX(), 0.0) * width(), y - std::min(scaleY(), 0.0) * height());
}

void QmImageBase::resetCenter(double x, double y)
{
    center_ = {-x, -y};
    if (part_) fit();
}

void QmImageBase::fit()
{
    // The part turns about its own corner, so after one quarter it would lie left of its place and
    // is moved right by its width. Two quarters need both shifts, three only the one down; a turn
    // of -1 becomes 3 through the mask. Angles between quarters are not shifted.
    const double turns = part_->rotation() / (std::numbers::pi / 2);
    const bool isQuarter = std::abs(turns - std::round(turns)) < 1e-9;
    const int quarters = isQuarter ? int(std::lround(turns)) & 3 : 0;
    part_->moveTo(center_.x + (quarters == 1 || quarters == 2 ? part_->width() : 0),
                  center_.y + (quarters >= 2 ? part_->height() : 0));
    if (!isPattern_) return;
    const auto size = part_->contentBounds();
    // The number of tiles across: content 128 wide at scale 2.5 over a picture 128 wide gives 2.5.
    // It changes with the size, which is why the setters end in fit.
    const double across = size.width * part_->scaleX() / picture().width();
    const double down = size.height * part_->scaleY() / picture().height();
    part_->setCorner(1, across, 0);
    part_->setCorner(2, 0, down);
    part_->setCorner(3, across, down);
}

void QmImageBase::clip(const rt::Rect& area)
{
    const auto* part = part_.get();
    // Slices and rolling images build their look from pieces of the texture and a pattern repeats
    // it, so only an exact rt::Image can have it cut. hasPicture comes first, since part may be
    // null.
    const bool isPlain = hasPicture() && !isPattern_ && typeid(*part) == typeid(rt::Image);
    const bool isShrunken = isPlain && width() < picture().width();
    // A picture 200 wide that is shown at 100 is cut to the area; at its full 200, or when the
    // area reaches the picture's right or lower edge, the image is clipped instead.
    if (!isShrunken || area.right() >= picture().width() || area.bottom() >= picture().height())
        return setClipRect(area);
    part_->reImage(part_->texture()->cut(area));
    fit();
}

void QmImageBase::setMask(const std::string& path, double width, double height, double x, double y)
{
    const auto mask = rt::make<rt::Image>(Textures::getTextureByUrl(module_, path));
    mask->setWidth(width);
    mask->setHeight(height);
    mask->moveTo(x, y);
    Sprite::setMask(mask.get());
}

void QmImageBase::sclear()
{
    textureName_ = {};
    file_ = nullptr;
    center_ = {};
    // Leaves width() and height() at 0, so the next picture comes in its own size.
    show({});
    BaseSprite::sclear();
}

} // namespace game
