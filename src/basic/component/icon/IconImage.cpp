#include "basic/component/icon/IconImage.h"

#include "basic/LocalResPath.h"
#include "basic/component/icon/Base64TextureLoad.h"
#include "basic/component/img/PubMask.h"
#include "component/UiBaseConfig.h"
#include "runtime/display/Renderer2D.h"

namespace game {

namespace {

constexpr std::array<std::optional<PubMask::Shape>, 6> masks{PubMask::square, PubMask::square,     std::nullopt,
                                                             PubMask::circle, PubMask::downCircle, PubMask::diamond};

} // namespace

rt::Ref<IconImage> IconImage::getIconImage(int type, int style, const std::string& source)
{
    const auto image = getObject();
    image->resetTypeIconImage(type, style, source);
    return image;
}

void IconImage::resetTypeIconImage(int type, int style, const std::string& source)
{
    show();
    style_ = style;
    pictures_ = {};
    const bool isUploaded = type == TYPE_BASE64_STR_IMAGE;
    if (!isUploaded || source != base64Str_) release();
    if (source.empty() || (!isUploaded && type != TYPE_TEXTKEY_IMAGE)) return;
    if (isUploaded && base64Str_.empty()) {
        base64Str_ = source;
        Base64TextureLoad::rgstCustBtImgTexture(source, rt::handler(this, &IconImage::onTexture));
    }
    drawPicture(!isUploaded ? source : base64Texture_ ? "" : LocalResPath::getAnonIconPath(style == STYLE_CIRCLE));
}

void IconImage::drawPicture(const std::string& key)
{
    const double side = normalImgWidth();
    const bool isTall = style_ == STYLE_RECTANGLE_SQUAREMASK;
    for (auto& picture : std::span(pictures_).first(isTall ? 2 : 1)) {
        picture = QmImage::borrow(key, NAME);
        picture->resetForceTexture(base64Texture_);
        picture->setWidth(side);
        picture->setHeight(side);
        picture->setColor(color());
        mainSpr_->addChild(picture.ref());
    }
    if (isTall) {
        pictures_[1]->setScaleY(-1);
        pictures_[1]->setY(2 * side);
    }
    mainSpr_->setClipRect(isTall ? std::optional(rt::Rect{0, 0, side, normalImgHeight()}) : std::nullopt);
    disableMask();
    setIconGray(false);
    if (std::size_t(style_) < masks.size() && masks[std::size_t(style_)])
        PubMask::put(*mainSpr_, *masks[std::size_t(style_)], side, normalImgHeight());
    addChild(mainSpr_);
}

void IconImage::setColor(std::uint32_t rgb)
{
    DisplayBase::setColor(rgb);
    for (const auto& picture : pictures_)
        if (picture) picture->setColor(rgb);
}

void IconImage::setColorType(int type) { setColor(type == 1 ? UiBaseConfig::GRAY() : UiBaseConfig::WHITE()); }

void IconImage::setIconGray(bool isGray) { mainSpr_->isGray = isGray; }

void IconImage::Holder::draw(rt::Renderer2D& renderer)
{
    if (isGray) renderer.inGrey();
    Sprite::draw(renderer);
}

void IconImage::disableMask() { mainSpr_->setMask(nullptr); }

double IconImage::normalImgWidth() { return UiBaseConfig::iconNormalWidth(); }

double IconImage::normalImgHeight() const
{
    return normalImgWidth() * (style_ == STYLE_RECTANGLE_SQUAREMASK ? UiBaseConfig::genIcon_type1HeightToWidth() : 1);
}

void IconImage::disposeUiFun()
{
    pictures_ = {};
    release();
}

void IconImage::release()
{
    base64Texture_ = nullptr;
    if (!base64Str_.empty()) Base64TextureLoad::dltCustBtImgTexture(std::exchange(base64Str_, {}));
}

} // namespace game
