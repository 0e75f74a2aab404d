/*
 * Shows a round head from a login record or, for subclasses, from a url or uploaded data. Each
 * reset rebuilds the base icon and then lays the marks over it, so marks must be set after it,
 * while the name is a separate child that is replaced when shown again.
 */
#include "basic/component/player/UidIcon.h"

#include "basic/LocalResPath.h"
#include "basic/TextureID.h"
#include "basic/component/icon/IconSigns.h"
#include "component/Placing.h"
#include "utils/resource/Resources.h"

namespace game {

namespace {

constexpr std::size_t shortestUpload = 100; // a shorter icon is the id of a stock head

} // namespace

void UidIcon::resetUseIcon(const rt::Value& role, int sizeType)
{
    role_ = role;
    const std::string icon = rt::toText(role["icon"].orElse(""));
    const bool isUploaded = icon.size() >= shortestUpload;
    // An icon "12" is short, so the path is made from "u12"; an upload leaves the path empty and
    // goes in as data.
    showHead(isUploaded ? "" : LocalResPath::getUserHeadIconPath("u" + icon), isUploaded ? icon : "", sizeType);
    if (const int level = rt::toInt(role["vipLv"]); level > 0) setVIP(level);
    // A name already on show would belong to the former role, so it is written anew from this one.
    if (name_) refreshNickName();
}

void UidIcon::showHead(const std::string& url, const std::string& uploaded, int sizeType)
{
    resetCirIconBase(sizeType);
    // An empty url, one containing ".." or one without loaded data falls back to the anonymous
    // head. Uploaded data takes precedence over all of these.
    const bool isKnown = !url.empty() && url.find("..") == std::string::npos && Resources::hasData(url);
    if (uploaded.empty())
        setIconImg(isKnown ? url : LocalResPath::getAnonIconPath(1), 0, IconImage::STYLE_CIRCLE);
    else
        setIconImgData(uploaded, 0, IconImage::STYLE_CIRCLE);
    setHighLight();
}

std::string UidIcon::backStyle() const { return TextureID::UsrIconBack(); }

void UidIcon::disposeUiFun()
{
    name_.reset();
    CirIconBase::disposeUiFun();
}

// --- Marks

void UidIcon::refreshNickName() { showName(rt::toText(role_["nick"].orFalsy(role_["uid"]).orElse(""))); }

void UidIcon::showName(const std::string& name)
{
    name_ = QmTextfield::borrow(QmTFStyle::Name_TF);
    name_->setText(rt::cutToUnits(name, longestName));
    // Centred on the head and directly beneath it; a name wider than the head gets a negative x
    // and sticks out on both sides.
    name_->moveTo(std::trunc((width() - name_->width()) / 2), height());
    addChild(name_.ref());
}

void UidIcon::setVIP(int level)
{
    const double side = normalIconWidth();
    // For a side of 100 the plate starts at (13, 76) and is 74 by 27, so it reaches 3 below the
    // head's square.
    const rt::Rect plate{0.13 * side, 0.76 * side, 0.74 * side, 0.27 * side};
    const auto words = makeText(QmTFStyle::VipNum_TF, rt::textOf("a", level));
    words->setFontSize(0.9 * plate.height);
    // Shrinking comes before centring, because the position depends on the final size.
    shrinkTo(*words, 0.86 * plate.width);
    centreIn(*words, plate);
    const auto badge = put("vip", TOP, rt::make<rt::Sprite>());
    badge->addChild(makeImage("djt_onMissionTextBack", NAME, plate));
    badge->addChild(words);
}

void UidIcon::setHighLight() { put("ring", MIDDLE, makeImage(TextureID::UsrIconHighLight(), NAME, normalBox())); }

void UidIcon::setCityNum(int count)
{
    const auto sign = put("cities", TOP, IconLvSign::borrow());
    sign->resetIconLvSign(count);
    // The marks scale with the head: a side of 100 puts this one at (85, 20).
    sign->moveTo(0.85 * normalIconWidth(), 0.2 * normalIconWidth());
}

} // namespace game
