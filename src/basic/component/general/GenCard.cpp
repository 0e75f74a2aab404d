/*
 * Shows a general as a card with his icon, his properties below and, over the icon, what keeps him
 * busy. resetCard binds him and draws everything; afterwards the end of a countdown redraws the
 * mask, and a change event the property bar. The hint that he can rise and the style of the card
 * are drawn apart from that, and every change of style refreshes the hint first.
 */
#include "basic/component/general/GenCard.h"

#include "basic/TextureID.h"
#include "basic/component/otherclass/Pennant.h"
#include "basic/language/Say.h"
#include "basic/language/TalkText.h"
#include "basic/usrdtsystem/GRwdCost.h"
#include "basic/usrdtsystem/UGenList.h"
#include "basic/usrdtsystem/gcondt/ConGenGovPstBase.h"
#include "basic/usrdtsystem/gcondt/ConGenGradeBase.h"
#include "basic/usrdtsystem/general/Troops.h"
#include "component/Placing.h"
#include "component/UiBaseConfig.h"
#include "utils/events/TouchObjects.h"

namespace game {

namespace {

using Ui = UiBaseConfig;

constexpr auto doneLines = "GenTaskCom";

struct Post // of two that he holds, the first is shown
{
    bool (General::*isHeld)() const;
    const char* text;
};
constexpr Post posts[]{
    {&General::isAgricSec, "Agriculture_Appoint"}, {&General::isBizSec, "Business_Appoint"},
    {&General::isMedicSec, "Medic_Appoint"},       {&General::isStarSec, "Star_Appoint"},
    {&General::isAdviserSec, "Adviser_Appoint"},
};

bool canPayGrade(const General& general)
{
    return GRwdCost::isUsrWealthEnough(
        ConGenGradeBase::instance().getGenToNextGradeCost(general.id(), general.grade(), general.genCfg()));
}

bool canPayPost(const General& general) // he would rise at once as high as his service reaches
{
    const auto& table = ConGenGovPstBase::instance();
    return GRwdCost::isUsrWealthEnough(table.getSetGovPstLvCost(table.getGovPstLvFromSrvPt(general.srvPt())));
}

} // namespace

// --- Life

void GenCard::resetCard(const rt::Ref<General>& general, const std::string& cardKey)
{
    general_ = general;
    cardKey_ = cardKey;
    // The general and the key are stored before this, since initEvtFun builds the touch key from
    // cardKey_.
    show();
    icon_->resetGenIcon(general, IconBase::SIZE_TYPE0, GenIcon::UI_TYPE1);
    icon_->setName();
    refreshUpAni();
    resetState();
    icon_->setPld();
}

void GenCard::initUiFun()
{
    addChild(makeImage(TextureID::HeadBk0_Rec(), NAME, {0, 0, width(), height()}));
    addChild(icon_.ref());
    addChild(properBar_.ref());
    const double scale = Ui::getIconScale(0), foot = width() * Ui::genIcon_type1HeightToWidth();
    setScale(*properBar_, scale);
    // Centres the bar between the foot of the icon and the foot of the card: with 120, 150 and a
    // scaled bar of 20, y is 125.
    properBar_->setY((height() + foot - properBar_->height() * scale) / 2);
}

void GenCard::initEvtFun()
{
    const std::string key = extKey + cardKey_;
    const rt::Rect area{0, 0, width(), width() * Ui::genIcon_type1HeightToWidth()};
    // A card without any key takes no taps. The area covers the icon, not the bar below it.
    if (!key.empty()) TouchObjects::add(icon_.ref().get(), NAME, key, area, rt::handler(this, &GenCard::onTouch));
    listen(UGenList::GENERAL_CHANGE, rt::handler(this, &GenCard::generalChangeEvt));
}

void GenCard::disposeEvtFun()
{
    endSubscriptions();
    // This needs icon_, which disposeUiFun gives back.
    TouchObjects::remove(icon_.ref().get());
    DisplayBase::disposeEvtFun();
}

void GenCard::disposeUiFun()
{
    cdText_.reset();
    icon_.reset();
    properBar_.reset();
    general_ = nullptr;
}

double GenCard::width() const { return Ui::getIconWidth(0); }

double GenCard::height() const { return width() * Ui::genIcon_type1CardHeightToWidth(); }

// --- What keeps him busy

void GenCard::resetState()
{
    // The old mask goes first, so a general who is free again ends with none. A finished task
    // comes before a running one, and both before a post.
    unsetWhiteMask();
    properBar_->resetGenProBar(general_);
    if (!isLive()) return;
    const auto write = [](const std::string& text) { return makeText(QmTFStyle::Proper_TF1, text, 1); };
    const GenTask& task = general_->genTask();
    if (task.isFinished()) {
        const std::string line = TalkText::getLanguage(doneLines, rt::toText(task.taskIndex()), general_);
        return veil(TextureID::DJT_ComMission(), write(line), 1);
    }
    if (task.isExecuting()) {
        // The countdown is kept in a field so that it lasts while it is shown; unsetWhiteMask
        // gives it back.
        cdText_ = KivCDText::borrow();
        cdText_->init(QmTFStyle::CD_TF1, task.remainTime(), false, rt::handler(this, &GenCard::onTaskEnd));
        return veil(TextureID::GenProperBar_CDIcon(), cdText_.ref(), 0);
    }
    for (const auto& [isHeld, text] : posts)
        if (((*general_).*isHeld)()) return veil(TextureID::DJT_Appoint(), write(say(text)), 1);
}

void GenCard::veil(const std::string& picture, const rt::Ref<rt::Node2D>& words, int type)
{
    const auto sign = QmImage::getQmImage(picture, NAME);
    putRightOf(*words, *sign);
    icon_->setWhiteMask(type);
    icon_->addDisToWMaskExtSp(sign);
    icon_->addDisToWMaskExtSp(words);
    icon_->setWhiteMask(type);
}

void GenCard::unsetWhiteMask()
{
    cdText_.reset();
    icon_->unsetWhiteMask();
}

void GenCard::onTaskEnd()
{
    // The task is read again, so the mask changes to whatever holds now.
    if (isLive()) resetState();
}

// --- Whether he can rise

void GenCard::setNeedShowAni(bool isShown)
{
    needShowAni_ = isShown;
    refreshUpAni();
}

void GenCard::refreshUpAni()
{
    unsetUpAni();
    unsetTxtImgKey();
    if (!needShowAni_ || !isLive()) return;
    if (isBeaten(*general_)) return icon_->setTxtImgKey("dj_fudan"); // before he fights again
    const bool mayGrade = general_->genGrade().canGradeUp(), mayPost = general_->govPst().canGovPstLvUp();
    if (!mayGrade && !mayPost) return;
    // The grade comes before the post, but only if it can be paid: when both are open and just the
    // post is affordable, the post is hinted at. If neither can be paid, the hint is empty.
    const char* hint = mayGrade && canPayGrade(*general_) ? "dj_tupo"
                       : mayPost && canPayPost(*general_) ? "dj_shengguan"
                                                          : "";
    // *hint is zero for the empty text, so the second argument tells whether one of the rises can
    // be paid.
    icon_->showUpGradePvtAni(true, *hint);
    icon_->setTxtImgKey(hint);
}

// --- Styles

void GenCard::setGenCardStyle(int type, const rt::Value& param)
{
    // lastType_ keeps the last style that was set; -1 stands for none and is not remembered.
    if (curType_ != -1) lastType_ = curType_;
    curType_ = type;
    unsetTick();
    unsetEditSign();
    if (number_) std::exchange(number_, nullptr)->removeFromParent();
    icon_->unsetQltBkAni();
    refreshUpAni();
    if (type == STYLE_TICKED) setTick();
    if (type == STYLE_NUMBERED) addChild(number_ = makePennant(rt::toText(param), NAME));
    // Styles from 0 up to STYLE_TICKED get the quality background in place of the rising
    // animation. refreshUpAni has just started that, so it is taken off last; the hint picture
    // stays.
    if (type < 0 || type >= STYLE_TICKED) return;
    icon_->setQltBkAni();
    unsetUpAni();
}

// --- Events

void GenCard::onTouch(const rt::Key&, const rt::Key& type)
{
    if (type == TouchType::CLICK) click_(rt::Ref(general_), *this); // a copy, since the callback may bind another
}

void GenCard::generalChangeEvt(const rt::Key&, const rt::Value& changed)
{
    // The changes are nested by area and then by key, and an undefined entry means that he is not
    // among them.
    if (general_ && !changed[general_->area()][general_->genKey()].isUndefined()) properBar_->resetGenProBar(general_);
}

} // namespace game
