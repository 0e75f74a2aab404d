#include "basic/component/back/BackGround.h"

#include "basic/verifying/Verifying.h"
#include "component/UiBaseConfig.h"
#include "utils/Channel.h"

namespace game {

namespace {

struct Ground
{
    const char* picture;
    const char* onReview = picture; // patterns find theirs by themselves
};
constexpr std::array<Ground, 7> grounds{{
    {"res/textures/patterns/patterns0.atf"},
    {"res/textures/patterns/patterns1.atf"},
    {"res/textures/patterns/patterns2.atf"},
    {"res/textures/other/back.png", "res/textures/other/replace_back.png"},
    {"@color@0xffDECFAE", "@color@0xff929aa5"},
    {"@color@0x33000000"},
    {"@color@0xff161111"},
}};
constexpr std::size_t paper = 4; // the one whose colour a channel may choose for reviews

rt::Key pictureOf(int type)
{
    const std::size_t index = type >= 0 && std::size_t(type) < grounds.size() ? std::size_t(type) : 0;
    if (!Verifying::isVerChangeTexture()) return grounds[index].picture;
    const rt::Value chosen = index == paper ? Channel::sourceObj()["BackGroundColor"] : rt::Value();
    return rt::toText(chosen.orFalsy(grounds[index].onReview));
}

} // namespace

void BackGround::resetBackGround(int type, double width, double height)
{
    type_ = type;
    width_ = width == -1 ? UiBaseConfig::stageW() : width;
    height_ = height == -1 ? UiBaseConfig::stageH() : height;
    if (showing())
        refresh();
    else
        show();
}

void BackGround::setType(int type)
{
    type_ = type;
    refresh();
}

void BackGround::setWidth(double width)
{
    write(width_, width);
    refresh();
}

void BackGround::setHeight(double height)
{
    write(height_, height);
    refresh();
}

void BackGround::initUiFun()
{
    image_ = ImgDisplayBase::borrow();
    addChild(image_.ref());
}

void BackGround::showFun()
{
    PooledDisplay::showFun();
    refresh();
}

void BackGround::refresh()
{
    if (!showing()) return;
    image_->resetImgDisplay(pictureOf(type_));
    image_->setWidth(width_);
    image_->setHeight(height_);
}

} // namespace game
