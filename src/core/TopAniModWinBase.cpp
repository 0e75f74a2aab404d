#include "core/TopAniModWinBase.h"

#include "ani2d/AniManager.h"
#include "basic/language/Say.h"
#include "core/Sections.h"
#include "utils/events/TouchObjects.h"

namespace game {

namespace {

constexpr auto panelPlan = "tck_01";
constexpr std::uint32_t bandColor = 0x0F0B0B;
constexpr double bandAlpha = 0.5, bandLines = 1.5; // its height in lines of text
constexpr double ziHeight = 0.4;                   // of the free height of the scene

constexpr int ownButton = 4; // the bType of a button with a name of its own

double widthOfWindow() { return UiBaseConfig::rightSideModStageW(); }

void mask(const rt::Ref<rt::Node2D>& node, const rt::Key& module, const rt::Key& key)
{
    TouchObjects::add(node.get(), module, key, {node->x(), node->y(), node->width(), node->height()});
}

// An animation by its key. One that is missing is reported, and the window goes on without it.
rt::Ref<Ani> play(const rt::Key& key, const rt::Key& module)
{
    rt::Ref<Ani> ani;
    rt::guarded(module.text(), [&] { ani = AniManager::playAni(key); });
    return ani;
}

void setScale(const rt::Ref<rt::Node2D>& node, double scale)
{
    node->setScaleX(scale);
    node->setScaleY(scale);
}

} // namespace

// --- Life

void TopAniModWinBase::hideFun()
{
    current_.reset();
    stopPass();
    ModWinBase::hideFun();
}

void TopAniModWinBase::runCurModFun()
{
    clearDownTxt();
    ModWinBase::runCurModFun();
}

void TopAniModWinBase::disposeUiFun()
{
    closeBtn_.reset();
    halfBody_.reset();
    AniManager::disposeAni(std::exchange(zi_, nullptr));
    AniManager::disposeAni(std::exchange(topAni_, nullptr));
    panel_.reset();
    downBtnList_.reset();
    unsetTipHelpBtn();
    clearDownTxt();
    bandText_.reset();
    bandShade_ = nullptr;
    for (auto* part : {&genLayer_, &scene_, &band_}) {
        if (*part) (*part)->removeFromParent();
        *part = nullptr;
    }
    ModWinBase::disposeUiFun();
}

// --- Scene

void TopAniModWinBase::initAniUi()
{
    if (!scene_) scene_ = rt::make<rt::Sprite>();
    if (!panel_) panel_ = QmImage::borrow(panelPlan, name());
    if (!closeBtn_) {
        closeBtn_ = QmButton::borrow(QmButtonStyle::Btn_tck_close, name().text());
        closeBtn_->setMouseEvtFun(rt::handler(this, [](ButtonBase&) { Sections::backSection(); }));
    }
    initDownText();
    refreshTopAni();
    uiRect.height = panel_->height() - UiBaseConfig::verSpace1();
    for (const rt::Ref<rt::Node2D>& part :
         std::initializer_list<rt::Ref<rt::Node2D>>{scene_, panel_.ref(), band_, closeBtn_.ref()})
        bottomSprite()->addChild(part);
}

void TopAniModWinBase::refreshTopAni()
{
    if (!scene_) return;
    AniManager::disposeAni(std::exchange(topAni_, nullptr));
    topAni_ = play(aniName, name());
    if (topAni_ && topAni_->realWidth() > 0 && topAni_->realHeight() > 0) {
        useScale = std::max(modStageW() / topAni_->realWidth(), canvasHeight / topAni_->realHeight());
        setScale(topAni_, useScale);
        usePlusNum = (modStageW() - topAni_->realWidth()) * 0.5;
        topAni_->moveTo(usePlusNum, canvasHeight - topAni_->realHeight());
        scene_->insertChild(topAni_, 0);
        TouchObjects::add(topAni_.get(), name(), "_topAniEvent",
                          {topAni_->x(), topAni_->y(), topAni_->realWidth(), topAni_->realHeight()});
    }
    bottomSprite()->setClipRect(rt::Rect{0, 0, widthOfWindow(), UiBaseConfig::stageH()});
    placePanel();
    refreshTipHelpBtn();
    uiRect = {UiBaseConfig::verSpace1(), canvasHeight + UiBaseConfig::verSpace1(), modStageW(), uiRect.height};
}

// The panel covers the lower edge of the scene and reaches under the bottom bar.
void TopAniModWinBase::placePanel()
{
    panel_->setWidth(widthOfWindow() + UiBaseConfig::verSpace1());
    panel_->setHeight(UiBaseConfig::stageH() - canvasHeight - UiBaseConfig::bottomWH_WithoutShade() +
                      UiBaseConfig::verSpace4() + UiBaseConfig::verSpace2());
    panel_->moveTo((widthOfWindow() - panel_->width()) * 0.5, canvasHeight - UiBaseConfig::verSpace2());
    mask(panel_.ref(), name(), "TopAniModWinBase_backImage");
    closeBtn_->moveTo(panel_->width() - closeBtn_->width() - UiBaseConfig::verSpace0(), panel_->y());
}

void TopAniModWinBase::refreshGenAni(const rt::Key& genId, bool isLeft, bool isFanZhuan)
{
    if (!scene_) return;
    if (!genLayer_) genLayer_ = rt::make<rt::Sprite>();
    halfBody_ = HalfBody::borrow();
    halfBody_->resetHalfBody(genId);
    halfBody_->start();
    const double width = halfBody_->width(), height = halfBody_->height();
    const double room = canvasHeight - UiBaseConfig::topH1();
    if (height > room) halfBodyScale_ = room / height;
    halfBody_->setScaleX(isFanZhuan ? -halfBodyScale_ : halfBodyScale_);
    halfBody_->setScaleY(halfBodyScale_);
    const double margin = UiBaseConfig::leftGap1(), fromRight = isFanZhuan ? 0 : width;
    halfBody_->moveTo(isLeft ? margin + (isFanZhuan ? width : 0) : modStageW() - margin - fromRight,
                      canvasHeight - height * halfBodyScale_);
    genLayer_->setClipRect(rt::Rect{0, 0, widthOfWindow(), canvasHeight});
    genLayer_->addChild(halfBody_.ref());
    scene_->addChild(genLayer_);
}

void TopAniModWinBase::refreshZi(const rt::Key& zi, bool isLeft)
{
    AniManager::disposeAni(std::exchange(zi_, nullptr));
    if (!AniResource::hasAniKey(zi)) return;
    zi_ = play(zi, name());
    if (!zi_ || zi_->realHeight() <= 0) return;
    setScale(zi_, (canvasHeight - UiBaseConfig::topH1()) * ziHeight / zi_->realHeight());
    const double margin = UiBaseConfig::leftGap1(), top = UiBaseConfig::topGap2();
    zi_->moveTo(isLeft ? margin : modStageW() - zi_->realWidth() - margin,
                top + (canvasHeight - top - zi_->realHeight()) * 0.5);
    bottomSprite()->addChild(zi_);
}

// --- Help

void TopAniModWinBase::setTipHelpBtn(const rt::Key& helpId, int style)
{
    tipHelpId_ = helpId;
    tipHelpStyle_ = style;
    refreshTipHelpBtn();
}

void TopAniModWinBase::unsetTipHelpBtn()
{
    tipHelpId_ = {};
    tipHelpBtn_.reset();
}

void TopAniModWinBase::refreshTipHelpBtn()
{
    if (!showing() || !tipHelpId_ || !closeBtn_) return;
    if (!tipHelpBtn_) tipHelpBtn_ = TipHelpBtn::borrow();
    tipHelpBtn_->resetHelpTipBtn(tipHelpId_, tipHelpStyle_);
    tipHelpBtn_->moveTo(modStageW() - tipHelpBtn_->width() - UiBaseConfig::leftGap2(),
                        closeBtn_->y() + closeBtn_->height() + tipHelpBtn_->height() / 2);
    topSprite()->addChild(tipHelpBtn_.ref());
}

// --- Buttons at the bottom

void TopAniModWinBase::setTopAniDownBtnList(const rt::Value& entries, const Handler& click, const Handler& down,
                                            const Handler& up, const Handler& upOut)
{
    const std::string prefix = (extKey.empty() ? "" : extKey + "_") + name().text();
    const rt::Value named = rt::array();
    for (const rt::Value& entry : entries.items()) {
        const rt::Value row = rt::deepCopy(entry);
        const rt::Value kind = entry["bType"];
        const bool isOwn = kind == ownButton;
        const std::string usual = rt::toText(UiBaseConfig::btnNameArr()[rt::toInt(kind)].orElse(""));
        row.set("extKey", prefix + (isOwn ? rt::toText(entry["nameKey"].orElse("")) : say(usual)));
        row.set("mouseDownAutoRunning", entry["frequency"].truthy());
        named.push(row);
    }
    const rt::Value list = QmBtnPm::getAtsBtnsFromObjs(named);
    if (downBtnList_) downBtnList_->removeFromParent();
    if (!list.isNothing()) setTopAniDownBtnVec(list, click, down, up, upOut);
}

void TopAniModWinBase::setTopAniDownBtnVec(const rt::Value& list, const Handler& click, const Handler& down,
                                           const Handler& up, const Handler& upOut)
{
    if (!downBtnList_) downBtnList_ = QmBtnList::borrow();
    downBtnList_->resetQmBtnList(list, click, down, up, upOut);
    const double gap = UiBaseConfig::verSpace2(), height = downBtnList_->height();
    const double below = bandHeight_ + UiBaseConfig::bottomWH_WithoutShade() + 2 * gap + height;
    const int count = downBtnList_->buttonNum();
    downBtnList_->moveTo(count == 1   ? (modStageW() - UiBaseConfig::ButtonB_W()) / 2
                         : count == 2 ? UiBaseConfig::ButtonC_SideGap()
                                      : UiBaseConfig::ButtonD_SideGap(),
                         UiBaseConfig::stageH() - below + gap);
    bottomSprite()->addChild(downBtnList_.ref());
    useDownY = UiBaseConfig::stageH() - below;
    uiRect = {UiBaseConfig::verSpace1(), canvasHeight + UiBaseConfig::verSpace1(), modStageW(),
              canvasHeight - below - UiBaseConfig::verSpace1()};
}

// --- Band of texts

void TopAniModWinBase::initDownText()
{
    texts_.clear();
    if (!band_) {
        band_ = rt::make<rt::Sprite>();
        bandShade_ = rt::make<rt::Quad>(widthOfWindow(), 1, bandColor);
        bandShade_->setAlpha(bandAlpha);
        bandText_ = QmTextfield::borrow(QmTFStyle::Intro_TF_1);
        band_->addChild(bandShade_);
        band_->addChild(bandText_.ref());
    }
    bandText_->setText("..");
    bandHeight_ = bandText_->height() * bandLines;
    bandShade_->resize(widthOfWindow(), bandHeight_);
    bandText_->moveTo(UiBaseConfig::leftGap1(), (bandHeight_ - bandText_->height()) / 2);
    band_->setY(UiBaseConfig::stageH() - UiBaseConfig::bottomWH_WithoutShade() - bandHeight_);
}

void TopAniModWinBase::setDownTxt(const std::string& txt, int time, bool isForce)
{
    if (txt.empty()) return;
    if (isForce) {
        current_.reset();
        stopPass();
    }
    if (current_ && current_->txt == txt) return;
    if (std::ranges::find(texts_, txt, &Passing::txt) == texts_.end()) {
        texts_.push_back({txt, time});
    } else if (current_) {
        return; // this text waits in the list already
    }
    if (!current_) takeNext();
    startPass();
}

// Where it stands, also while it passes. Without new words it goes.
void TopAniModWinBase::renewDownTxt(std::string& txt, const std::string& now, int time)
{
    const std::string old = std::exchange(txt, now);
    const bool isPassing = current_ && current_->txt == old;
    const auto waiting = std::ranges::find(texts_, old, &Passing::txt);
    if (now.empty()) {
        if (waiting != texts_.end()) texts_.erase(waiting);
        if (!isPassing) return;
        takeNext();
        startPass();
    } else if (isPassing) {
        current_->txt = now;
        bandText_->setText(now);
    } else if (waiting != texts_.end()) {
        waiting->txt = now;
    } else {
        setDownTxt(now, time);
    }
}

void TopAniModWinBase::clearDownTxt()
{
    stopPass();
    current_.reset();
    texts_.clear();
}

// Of those with the same count the one that has waited longest.
void TopAniModWinBase::takeNext()
{
    current_.reset();
    if (texts_.empty()) return;
    const auto next = std::ranges::max_element(texts_, {}, &Passing::time);
    current_ = std::move(*next);
    texts_.erase(next);
}

void TopAniModWinBase::startPass()
{
    stopPass();
    if (!bandText_) return;
    bandText_->setText(current_ ? current_->txt : "");
    if (!current_) return;
    bandText_->setX(panel_->width());
    frameKey_ = DelayCall::addFrameEvtFun(name(), rt::handler(this, &TopAniModWinBase::onUpdateTxtFun));
}

void TopAniModWinBase::stopPass() { DelayCall::dlt(std::exchange(frameKey_, 0)); }

void TopAniModWinBase::onUpdateTxtFun()
{
    bandText_->setX(bandText_->x() - UiBaseConfig::verSpace0());
    if (bandText_->x() < -bandText_->width()) endPass();
}

// A text that has passed as often as wanted is not dropped: it goes to the end of the list and will pass twice more.
// Only a text whose count is below -1 passes once and is gone.
void TopAniModWinBase::endPass()
{
    Passing passed = *current_;
    const bool isThrough = passed.time == 0;
    if (isThrough && !texts_.empty()) {
        passed.time = 2;
        takeNext();
        texts_.push_back(std::move(passed));
    } else if (!isThrough) {
        if (passed.time > 0) --passed.time;
        if (passed.time >= -1) texts_.push_back(std::move(passed));
        takeNext();
    }
    startPass();
}

} // namespace game
