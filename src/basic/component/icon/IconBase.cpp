/*
 * Draws what the icons have in common: a back, a picture, a quality frame, and marks such as a
 * count, a name or a level. resetIconBase() settles the size and calls the virtual refreshUi(),
 * where subclasses add their own content after the base has laid the back. Parts are measured in
 * shares of the normal back width, and one scale on the main sprite brings the whole to the size
 * type. Back, count, name label and level sign are held through handles that are locked before
 * use, so calls that come when the part is gone do nothing.
 */
#include "basic/component/icon/IconBase.h"

#include "basic/TextureID.h"
#include "basic/component/otherclass/KingSign.h"
#include "basic/usrdtsystem/gcondt/ConResortUsrValue.h"
#include "component/Placing.h"
#include "component/UiBaseConfig.h"

namespace game {

namespace {

using Ui = UiBaseConfig;

// The marks that are one picture. The box is in shares of the back; without a size it is the picture's middle.
struct Sign
{
    std::string_view mark;
    const char* picture;
    rt::Rect box;
    // Puts the mark into the bottom layer instead of the middle one.
    bool isBehindPicture = false;
};
constexpr Sign signs[]{
    {"tick", "Gen_Tick", {0.5, 0.5}},
    {"plus", "icon_plusSign", {0.3, 0.3, 0.4, 0.4}},
    {"edit", "icon_editSign", {0.3, 0.3, 0.4, 0.4}},
    {"lock", "atv_lock", {0.3, 0.3, 0.4, 0.4}},
    {"gu", "icon_word_gu", {0.05, 0.65, 0.3, 0.3}},
    {"shu", "icon_word_shu", {0.33, 0.65, 0.3, 0.3}},
    {"yl", "icon_equ_yl_sign", {0.125, 0.125, 0.75, 0.75}, true},
    {"limited", "goodXianLiang", {0.6, 0, 0.4, 0.6}},
};

constexpr std::array GEN_QLT_ICONBKS{"shangdian_green", "shangdian_blue", "shangdian_purple", "shangdian_golden",
                                     "shangdian_red"};
constexpr std::array EQU_QLT_ICONBKS{"shangdian_blue",   "shangdian_blue",   "shangdian_purple",
                                     "shangdian_golden", "shangdian_golden", "shangdian_red"};
constexpr std::array IMG_SIZES{1.0, 1.05};
// Size types outside this list show no level; setLv() leaves them as they are.
constexpr std::array sizesWithLevel{0, 1, 7, 11, 12};
constexpr double countShare = 0.22; // of the side: the least height of a count's figures, and more on small icons
// On a back 90 wide the margin is 4 and the picture 82 wide.
constexpr double margin = 2.0 / 45; // around the picture

} // namespace

// --- Life

void IconBase::resetIconBase(int sizeType)
{
    // An unknown size type falls back to SIZE_TYPE0, so the scale is looked up only for types in
    // range.
    sizeType_ = sizeType >= 0 && sizeType < Ui::iconSizeNum() ? sizeType : SIZE_TYPE0;
    show();
    refreshUi();
}

void IconBase::refreshUi()
{
    dropMarks();
    const auto back = put("back", BOTTOM, QmImage::borrow(getBackSytle(), NAME), 0);
    // Assigned before setBackWH(), which reaches the back through this handle.
    back_ = back;
    setBackWH(backWidth(), backWidth() / back->WH_Scale());
    // A back picture that is taller than the icon is cut to the icon's box; an excess of up to one
    // unit is let pass.
    if (back->height() > backHeight() + 1) back->setClipRect(backBox());
    placePicture();
    setScale(*mainSpr_, iconSizeScale());
}

void IconBase::setBackCardColor(std::uint32_t rgb) const
{
    if (const auto back = back_.lock()) back->setColor(rgb);
}

void IconBase::setBackWH(double width, double height) const
{
    const auto back = back_.lock();
    if (!back) return;
    back->setHeight(height);
    back->setWidth(width);
}

void IconBase::disposeUiFun()
{
    picture_.reset();
    LayeredDisplay::disposeUiFun();
}

// --- Measures

double IconBase::backWidth() { return Ui::iconNormalWidth(); }

double IconBase::iconSizeScale() const { return Ui::getIconScale(sizeType_); }

rt::Rect IconBase::imgBox() const
{
    return {margin * backWidth(), margin * backWidth(), (1 - 2 * margin) * backWidth(),
            (1 - 2 * margin) * backHeight()};
}

// --- The picture

void IconBase::setIconImg(const std::string& key)
{
    // An empty key means no picture. Otherwise the first key borrows one, and later keys only
    // change its texture, so colour and style are handed over once, when it is borrowed.
    if (key.empty()) return unsetIconImg();
    if (picture_) {
        picture_->setTextureName(key);
    } else {
        picture_ = IconImage::borrow();
        picture_->setColor(color());
        picture_->resetTextKeyIconImage(key, imageStyle());
    }
    addToMidMainSpr(picture_.ref(), 0);
    placePicture();
}

void IconBase::unsetIconImg()
{
    // Only the texture is emptied; the picture stays borrowed for the next key. The size type set
    // here takes effect when setIconImg() places the picture again.
    imgSizeType_ = 0;
    if (picture_) picture_->setTextureName("");
}

void IconBase::setIconImgSizeType(int sizeType)
{
    // Becomes 0 or 1, the two valid indices of IMG_SIZES; a type other than 1 means the plain
    // size.
    imgSizeType_ = sizeType == 1;
    placePicture();
}

void IconBase::placePicture()
{
    if (!picture_) return;
    const rt::Rect box = imgBox();
    // At 1.05 the picture grows by a twentieth and moves left and up by 0.025 of the back width,
    // which keeps it about centred.
    const double scale = IMG_SIZES[std::size_t(imgSizeType_)], shift = (scale - 1) / 2 * backWidth();
    picture_->setWidth(box.width * scale);
    picture_->setHeight(box.height * scale);
    picture_->moveTo(box.x - shift, box.y - shift);
}

void IconBase::setIconColorType(int type)
{
    if (picture_) picture_->setColorType(type);
}

void IconBase::setColor(std::uint32_t rgb)
{
    DisplayBase::setColor(rgb);
    // Reaches a picture that is already there; one borrowed later takes color() in setIconImg().
    if (picture_) picture_->setColor(rgb);
}

void IconBase::disableMask()
{
    if (picture_) picture_->disableMask();
}

// --- Grounds

void IconBase::setGenQlt(int quality) { putQlt(GEN_QLT_ICONBKS, quality); }

void IconBase::setPropQlt(int quality) { putQlt(EQU_QLT_ICONBKS, quality); }

void IconBase::putQlt(std::span<const char* const> frames, int quality)
{
    // A negative quality turns into a huge unsigned number and so gets the default frame, like one
    // past the end. Quality 5 is red for equipment, but the default for generals, whose table ends
    // at 4.
    const char* frame = std::size_t(quality) < frames.size() ? frames[std::size_t(quality)] : DEF_QLT_KEY;
    put("qlt", BOTTOM, makeImage(getQltBkTextKey(frame), NAME, backBox()));
}

// --- Marks

void IconBase::putSign(std::string_view mark)
{
    // The mark must be one of the table's, as the result of the search is used directly. A new
    // mark therefore needs its entry there first.
    const Sign& sign = *std::ranges::find(signs, mark, &Sign::mark);
    // A picture with an entry for the language is taken from there; otherwise its own name is the
    // key.
    const std::string shared = TextureID::getLanguage(sign.picture);
    const auto image = put(rt::Key(mark), sign.isBehindPicture ? BOTTOM : MIDDLE,
                           QmImage::borrow(shared.empty() ? sign.picture : shared, NAME));
    const rt::Rect box{sign.box.x * backWidth(), sign.box.y * backHeight(), sign.box.width * backWidth(),
                       sign.box.height * backHeight()};
    // A mark without a size keeps that of its picture and is centred on the point: "tick" sits in
    // the middle of the back, while "lock" is stretched from 0.3 to 0.7 of it.
    if (box.width > 0) {
        image->setWidth(box.width);
        image->setHeight(box.height);
    }
    centreIn(*image, box);
}

void IconBase::setNum(const rt::Value& value)
{
    // Whole numbers are written by getSortedNumTxt(); fractions and texts appear as they are
    // given.
    const bool isWhole = value.isNumber() && value.number() == std::trunc(value.number());
    const std::string text = isWhole ? ConResortUsrValue::getSortedNumTxt(rt::toInt64(value)) : rt::toText(value);
    const auto number = makeText(QmTFStyle::iconRDNumTF, text, 1);
    // The whole icon is scaled afterwards, so small ones get larger figures here. At a scale of
    // 0.25 the least size is 0.22 / 0.5 = 0.44 of the back width, which ends up as 0.11 of it
    // instead of 0.055.
    number->setFontSize(
        std::max(number->fontSize(), countShare * backWidth() / std::sqrt(std::min(iconSizeScale(), 1.0))));
    const double inset = Ui::verSpace1();
    // Shrunk before it is placed, because its place in the lower right corner depends on its
    // width.
    shrinkTo(*number, backWidth() - 2 * inset);
    number->moveTo(backWidth() - inset - number->width(), backHeight() - inset - number->height());
    const rt::Rect box = boxOf(*number);
    const auto count = put("num", MIDDLE, rt::make<rt::Sprite>());
    count->addChild(makeImage("icon_num_shade", NAME, {box.x - inset / 2, box.y, box.width + inset, box.height}));
    count->addChild(number);
    count_ = count;
    // A new count may need more or less room than the last, so a name already there is fitted
    // again.
    fitNameLabel();
}

// The count keeps its corner, and the name is written as small as that asks.
void IconBase::fitNameLabel() const
{
    const auto count = count_.lock(), label = nameLabel_.lock();
    if (!label) return;
    const rt::Rect box = label->contentBounds();
    // A count that has been taken off has no parent and no longer limits the name, which may then
    // reach the picture's right edge.
    const double end = count && count->parent() ? count->contentBounds().x : imgBox().right();
    // A label that starts at 4 and is 60 wide, with the count at 40, gets (40 - 4) / 60 = 0.6. It
    // is not enlarged, nor made smaller than half.
    const double scale = std::clamp((end - box.x) / box.width, 0.5, 1.0);
    setScale(*label, scale);
    // Makes up for scaling about the origin, so that the label's left and lower edges stay where
    // they were.
    label->moveTo(box.x * (1 - scale), box.bottom() * (1 - scale));
}

void IconBase::setLv(int value, int lvColorStyle)
{
    if (std::ranges::count(sizesWithLevel, sizeType_) == 0) return;
    const auto sign = put("lv", MIDDLE, IconLvSign::borrow());
    sign->resetIconLvSign(value, lvColorStyle);
    // Both offsets are shares of the back's width, the vertical one too.
    sign->moveTo(Ui::iconLvXScale() * backWidth(), Ui::iconLvYScale() * backWidth());
    lvSign_ = sign;
}

void IconBase::setMhTimes(int times)
{
    // Works only after setLv() has made a sign; on sizes without a level the call does nothing.
    if (const auto sign = lvSign_.lock()) sign->setMhTimes(times);
}

void IconBase::setLvBkColorType(int type)
{
    if (const auto sign = lvSign_.lock()) sign->setLvBkColorType(type);
}

void IconBase::setPieceSign(int qltIndex)
{
    const auto sign = put("piece", MIDDLE, IconPieceSign::borrow());
    sign->resetPieceSign(qltIndex);
    sign->moveTo(Ui::iconPieceSignXScale() * backWidth(), Ui::iconPieceSignYScale() * backWidth());
}

void IconBase::setKingSign(int pstType, const rt::Ref<General>& general)
{
    const auto sign = put("king", TOP, KingSign::borrow());
    sign->resetKingSign(general);
    // Type 1 puts the sign at the right edge, others at the left. The width is read after the
    // reset, which may change it.
    sign->setX(pstType == 1 ? backWidth() - sign->width() : 0);
}

void IconBase::putNameLabel(const std::string& name)
{
    const auto words = makeText(QmTFStyle::iconNameTF, name);
    const double height = QmImage::getPlanH(TextureID::HeadNameBk());
    // The label stands on the lower edge of the picture and is as wide as the words and a gap on
    // each side; fitNameLabel() then narrows it if need be.
    const rt::Rect box{imgBox().x, imgBox().bottom() - height, words->width() + 2 * Ui::textGap(), height};
    centreIn(*words, box);
    const auto label = put("name", MIDDLE, rt::make<rt::Sprite>());
    label->addChild(makeImage("fk_card16_name", NAME, box));
    label->addChild(words);
    nameLabel_ = label;
    fitNameLabel();
}

void IconBase::dropNameLabel()
{
    drop("name");
    fitNameLabel();
}

} // namespace game
