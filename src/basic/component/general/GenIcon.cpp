/*
 * Draws a general as layers on the icon base: ground, face, level and signs. A reset stores him
 * with the shape and hands over to the base; the refresh reads those fields to build the layers.
 * Marks are put under a name and dropped by that name. The light and the veil are held in fields
 * instead, so they stay through a reset and end when they are unset or the icon is disposed of.
 */
#include "basic/component/general/GenIcon.h"

#include "basic/LocalResPath.h"
#include "basic/TextureID.h"
#include "basic/language/Say.h"
#include "component/Placing.h"
#include "component/UiBaseConfig.h"
#include "runtime/display/Quad.h"
#include "utils/textures/Textures.h"

namespace game {

namespace {

using Ui = UiBaseConfig;

constexpr auto qltBkAniKey = "gen_head_back", qltBkAniGround = "17574_1745447126";
constexpr std::uint32_t extTextGround = 0x1F0F09, extTextColor = 0xFFE6C2;

rt::Ref<rt::Quad> makeQuad(const rt::Rect& box, std::uint32_t color, double alpha)
{
    const auto quad = rt::make<rt::Quad>(box.width, box.height, color);
    quad->moveTo(box.x, box.y);
    quad->setAlpha(alpha);
    return quad;
}

rt::Ref<QmImage> makeStrip(const rt::Key& picture, double width)
{
    return makeImage(picture, GenIcon::NAME,
                     {0, 0, width, width * QmImage::getPlanH(picture) / QmImage::getPlanW(picture)});
}

double barHeight() { return QmImage::getPlanH(TextureID::HeadNameBk()); }

} // namespace

// --- Life

void GenIcon::resetGenIcon(const rt::Ref<General>& general, int sizeType, int uiType, int scaleType)
{
    // The fields are set before the base is reset, because the refresh and the overrides for the
    // shape read them.
    general_ = general;
    uiType_ = uiType;
    scaleType_ = scaleType;
    resetIconBase(sizeType);
}

void GenIcon::refreshUi()
{
    unsetIconImg();
    IconBase::refreshUi();
    // Without a general the light is hidden, not released, so it is there again for the next one.
    if (qltBkAni_) qltBkAni_->setVisible(bool(general_));
    if (!general_) return;
    setIconImg(general_->iconUrl());
    setIconImgSizeType(scaleType_);
    iconBk_ = put("iconBk", BOTTOM, makeImage(groundOfQuality(), NAME, imgBox()));
    // The ground is new here and has missed earlier calls of setColor, so it takes the present
    // tint now.
    iconBk_.lock()->setColor(color());
    // Runs again because the light carries the ground of the quality, which may differ for this
    // general.
    if (qltBkAni_) setQltBkAni();
    // The level shown is one above the stored one: 0 shows as 1.
    setLv(general_->lv() + 1);
    setMhTimes(general_->mhTimes());
    if (sizeType() <= SIZE_TYPE1) {
        setRType();
        setGrade();
    }
    if (sizeType() == SIZE_TYPE3) return;
    if (general_->kingSign() != 0) setKingSign(0, general_);
    if (general_->isGenPvpTongXing()) setTongSign();
}

void GenIcon::disposeUiFun()
{
    unsetQltBkAni();
    unsetWhiteMask();
    // A pooled icon must not hold on to its last general while it waits for reuse.
    general_ = nullptr;
    IconBase::disposeUiFun();
}

// --- Shape

std::string GenIcon::getBackSytle() const
{
    return uiType_ == UI_TYPE1 ? TextureID::HeadBk0_Rec() : TextureID::HeadBk0_Square();
}

std::string GenIcon::getQltBkTextKey(const char* ofQuality) const
{
    return uiType_ == UI_TYPE1 ? TextureID::HeadBd0_Rec() : ofQuality;
}

double GenIcon::backHeight() const
{
    return backWidth() * (uiType_ == UI_TYPE1 ? Ui::genIcon_type1HeightToWidth() : 1);
}

rt::Key GenIcon::groundOfQuality() const
{
    const rt::Value grounds = Ui::genBkClsArr();
    // The absolute value and the remainder keep the index inside the list: with 6 grounds a
    // quality of 7 takes index 1, and -2 takes index 2.
    return rt::Key(grounds[std::abs(general_->quality()) % grounds.size()].text());
}

// --- Marks

void GenIcon::setRType()
{
    if (general_) setLvBkColorType(general_->roleType() != 0);
}

void GenIcon::setGrade(int grade)
{
    if (!general_) return;
    const auto stars = put("grade", MIDDLE, StarList::borrow());
    // One star more than the grade, up to the maximum: grade 0 shows 1 star, and 19 or more shows
    // 20.
    stars->resetStartList(std::min((grade == -1 ? general_->grade() : grade) + 1, MAX_STAR_NUM));
    stars->moveTo(Ui::iconStarXScale() * backWidth(), Ui::iconStarYScale() * backHeight());
}

void GenIcon::setName(const std::string& name)
{
    if (!general_) return;
    const auto back = makeImage(TextureID::HeadNameBk(), NAME, {0, 0, backWidth(), barHeight()});
    back->setColor(rt::toUint(Ui::genBkColorArr()[general_->quality()]));
    const auto bar = putBar("name", back, makeText(QmTFStyle::iconNameTF, name.empty() ? general_->name() : name));
    // The bar ends a fortieth of the width above the bottom: on a square back of 100 with a bar of
    // 20 it starts at 77.5.
    bar->setY(backHeight() - 0.025 * backWidth() - barHeight());
}

void GenIcon::setExtText(const std::string& text)
{
    if (text.empty()) return unsetExtText();
    const auto words = makeText(QmTFStyle::iconNameTF, text, 4);
    words->setColor(extTextColor);
    const auto bar = putBar("extText", makeQuad({0, 0, backWidth(), barHeight()}, extTextGround, 0.8), words);
    // Ends one bar height above the bottom, about where the bar of the name begins.
    bar->setY(backHeight() - 2 * barHeight());
}

void GenIcon::setPld(int fatigue)
{
    // A fatigue of 0 asks for his own, and if that is 0 as well the mark is removed.
    if (general_ && fatigue == 0) fatigue = general_->getPLD();
    if (!general_ || fatigue == 0) return unsetPld();
    const auto back = makeStrip("djt_onMissionTextBack", backWidth());
    const auto sign = QmImage::getQmImage("pilaodu", NAME);
    const auto words = makeText(QmTFStyle::Proper_TF1, rt::textOf(say("genDetail_pilao"), fatigue), 1);
    const auto bar = putBar("pld", back, words);
    bar->addChild(sign);
    sign->moveTo(Ui::verSpace0(), (back->height() - sign->height()) / 2);
    // putBar has already centred the words over the whole bar, so they are fitted and moved after
    // it. They get what the sign leaves: on a width of 100, with the sign at 4, 20 wide, and gaps
    // of 3, that is 70.
    shrinkTo(*words, backWidth() - sign->x() - sign->width() - 2 * Ui::verSpace1());
    putRightOf(*words, *sign, Ui::verSpace1());
    // Measured from the width, so on a card that is higher than wide the bar stays at the foot of
    // the upper square.
    bar->setY(backWidth() - back->height() - Ui::verSpace0());
}

rt::Ref<rt::Sprite> GenIcon::putBar(const rt::Key& mark, const rt::Ref<rt::Node2D>& back,
                                    const rt::Ref<QmTextfield>& words)
{
    // Shrinking comes before centring, which depends on the final size. The words are added after
    // the ground and so lie over it.
    shrinkTo(*words, imgBox().width);
    centreIn(*words, boxOf(*back));
    const auto bar = put(mark, MIDDLE, rt::make<rt::Sprite>());
    bar->addChild(back);
    bar->addChild(words);
    return bar;
}

void GenIcon::setTongSign()
{
    if (!general_) return;
    const double side = Ui::iconTxWHScale() * backWidth();
    const auto sign = put("tong", MIDDLE, makeImage("icon_word_tong", NAME, {0, 0, side, side}));
    centreIn(*sign, {Ui::iconTxXY().x * backWidth(), Ui::iconTxXY().y * backWidth()});
}

void GenIcon::setTxtImgKey(const std::string& picture)
{
    if (picture.empty()) return unsetTxtImgKey();
    const auto image = put("txtImg", MIDDLE, QmImage::borrow(picture, NAME));
    image->setAlpha(0.5);
    image->moveTo((backWidth() - image->width()) / 2, backWidth() - image->height() - Ui::verSpace1());
}

void GenIcon::setUpAni(bool enable)
{
    const auto crown = put("upAni", TOP, AniMovie::borrow());
    crown->resetAniMovie("genhead_fengguan");
    // The crown takes a fifth of the width: 50 wide on a back of 100 it is scaled by 0.4, or by
    // about 0.25 when faint.
    setScale(*crown, 0.2 * backWidth() / crown->realWidth() * (enable ? 1 : 0.618));
    crown->setAlpha(enable ? 1 : 0.3);
    crown->setX(backWidth() / 12);
}

// --- What outlasts a reset

void GenIcon::setQltBkAni()
{
    if (!general_ || !AniResource::hasAniKey(qltBkAniKey)) return unsetQltBkAni();
    if (!qltBkAni_) qltBkAni_ = AniMovie::borrow();
    qltBkAni_->resetAniMovie(qltBkAniKey);
    // Puts the ground of his quality in place of one texture inside the film, so one animation
    // serves the different qualities.
    qltBkAni_->ani()->resetTexture(qltBkAniGround, Textures::getTexture(NAME, groundOfQuality()));
    qltBkAni_->setScaleX(imgBox().width / qltBkAni_->realWidth());
    qltBkAni_->setScaleY(imgBox().height / qltBkAni_->realHeight());
    qltBkAni_->moveTo(imgBox().x, imgBox().y);
    addToBotMainSpr(qltBkAni_.ref());
}

void GenIcon::setWhiteMask(int type)
{
    if (!veil_) {
        veil_ = rt::make<rt::Sprite>();
        veilContent_ = rt::make<rt::Sprite>();
    }
    const auto bar = makeStrip(type == 1 ? "djt_missionComTextBack" : "djt_onMissionTextBack", backWidth());
    centreIn(*bar, imgBox());
    // Back to full scale first, or the width measured next would still carry the shrinking of an
    // earlier call.
    setScale(*veilContent_, 1);
    if (veilContent_->width() > imgBox().width) setScale(*veilContent_, imgBox().width / veilContent_->width());
    centreIn(*veilContent_, boxOf(*bar));
    // What the content holds may start above or below its origin. Taking off the scaled offset
    // corrects this: a top of -10 at scale 0.5 moves it down by 5.
    veilContent_->setY(veilContent_->y() - veilContent_->contentBounds().y * veilContent_->scaleY());
    // The layers are rebuilt because the type may have changed, while the content sprite is kept
    // with what was added to it.
    veil_->removeAll();
    veil_->addChild(makeQuad(imgBox(), Ui::WHITE(), 0.5));
    veil_->addChild(bar);
    veil_->addChild(veilContent_);
    addToMidMainSpr(veil_, 1);
}

void GenIcon::unsetWhiteMask()
{
    if (!veil_) return;
    std::exchange(veil_, nullptr)->removeFromParent();
    // Emptying the content frees the displays that callers added, and the next veil starts without
    // them.
    std::exchange(veilContent_, nullptr)->removeAll();
}

void GenIcon::addDisToWMaskExtSp(const rt::Ref<rt::Node2D>& display)
{
    // Until setWhiteMask has made the content, a display given here is ignored.
    if (veilContent_) veilContent_->addChild(display);
}

// --- Look

void GenIcon::setIconGray(bool isGray)
{
    if (isGray) disableMask();
    if (const auto& picture = insideIconImg()) picture->setIconGray(isGray); // a tint alone would burn his skin
    if (const auto ground = iconBk_.lock()) ground->setTextureName(isGray ? "genback" : groundOfQuality());
    setColor(isGray ? Ui::GRAY1() : Ui::WHITE());
}

void GenIcon::setAnonymousIcon() { setIconImg(LocalResPath::getAnonIconPath()); }

void GenIcon::setColor(std::uint32_t rgb)
{
    IconBase::setColor(rgb);
    if (const auto ground = iconBk_.lock()) ground->setColor(rgb);
}

} // namespace game
