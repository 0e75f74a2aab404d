#include "sections/general/slt/GeneralSltWindow.h"

#include "basic/component/back/BackCard.h"
#include "basic/component/back/BackGround.h"
#include "basic/component/back/Scenery.h"
#include "basic/component/button/QmButton.h"
#include "basic/component/button/QmButtonStyle.h"
#include "basic/usrdtsystem/city/City.h"
#include "core/Sections.h"
#include "sections/general/slt/GenSltSetting.h"
#include "sections/general/slt/SltFtTeams.h"
#include "sections/general/slt/SltToMiniBattle.h"

namespace game {

namespace {

using Ui = UiBaseConfig;
using enum GenSltRequest::Type;

double contentWidth() { return Ui::rightSideModStageW(); }

std::pair<int, int> settings()
{
    return {GenSltSetting::instance().sortType(), GenSltSetting::instance().showSortType()};
}

} // namespace

// --- Parameters

rt::Value GeneralSltWindow::createParam(GenSltRequest request) { return rt::make<Param>(std::move(request)); }

rt::Value GeneralSltWindow::createToMiniBattleParam(const rt::Key& battleId, GenSltRequest request)
{
    request.type = TYPE_TO_MINI_BATTLE;
    request.batId = battleId;
    request.autoChgMod = GenSltStyle::AUTO_MOD_TO_BIO_BATTLE_MOD;
    return createParam(std::move(request));
}

rt::Value GeneralSltWindow::createReadyToFightParam(GenSltRequest request)
{
    request.type = TYPE_READY_TO_FIGHT;
    if (request.gx == 0 || request.gy == 0) {
        request.gx = Ui::centerX();
        request.gy = Ui::centerY();
    }
    return createParam(std::move(request));
}

// Data say {maxSltNum, upTxt, downTxt}, and {teamNum} or {batId}.
rt::Ref<GeneralSltWindow::Param> GeneralSltWindow::paramOf(const rt::Value& actPar)
{
    if (const auto param = actPar.as<Param>()) return param;
    const GenSltRequest request{.genVec = ownGeneralsHere(),
                                .maxSltNum = rt::toInt(actPar["maxSltNum"].orElse(1)),
                                .upTxt = textOrEmpty(actPar["upTxt"]),
                                .downTxt = textOrEmpty(actPar["downTxt"]),
                                .cancelClickFun = rt::handler(&close),
                                .teamNum = rt::toInt(actPar["teamNum"])};
    if (actPar["batId"].isText()) return createToMiniBattleParam(actPar["batId"].text(), request).as<Param>();
    return (request.teamNum > 0 ? createReadyToFightParam(request) : createParam(request)).as<Param>();
}

void GeneralSltWindow::close() { Sections::clearSection(NAME); }

// --- Life

bool GeneralSltWindow::reset(const rt::Value& actPar)
{
    if (!showing() || actPar.isObject()) param_ = paramOf(actPar);
    return ModWinBase::reset(actPar);
}

bool GeneralSltWindow::dormant(const rt::Key& nextSecName)
{
    if (nextSecName == name()) return false;
    return mark_.put(param_);
}

void GeneralSltWindow::doSecAutoStart()
{
    if (!mark_.isOn(param_)) resetCurModule();
}

ScreenType GeneralSltWindow::screenType() const { return hasTeams() ? ScreenType::NONE : ScreenType::FULL; }

void GeneralSltWindow::initFun() { GenSltSetting::instance().resetSetting(); }

void GeneralSltWindow::disposeFun()
{
    ModWinBase::disposeFun();
    GenSltSetting::instance().resetSetting();
    param_ = nullptr;
}

void GeneralSltWindow::initEvtFun()
{
    ModWinBase::initEvtFun();
    listen(GenSltSetting::EVENT_MOD_HIDING, rt::handler(this, &GeneralSltWindow::onSettingsClosed));
    eachFrame(rt::handler(this, &GeneralSltWindow::fadeIn));
}

void GeneralSltWindow::runCurModFun()
{
    hasCitySign_ = !isNormalSltWindow();
    setBottom(hasTeams() ? 5 : 3);
    bottomSprite()->addChild(content_ = keep(rt::make<rt::Sprite>()));
    if (hasTeams()) addFormationFrame();

    const double top = addUpperPart();
    const double foot = Ui::confirmBoxH() - (hasTeams() ? Ui::confirmBoxGap() : 0);
    grid_ = keep(ScrollItemList::borrow());
    grid_->setLayout(GenCardCell::layout(contentWidth(), Ui::stageH() - foot - top));
    grid_->setY(top);
    content_->addChild(grid_);
    fillGrid();
    addConfirmBar();
    if (hasTeams())
        content_->addChild(grid_); // its second row ends where the bar has no text
    else
        grid_->resetScrollExtSize(0, Ui::flyBoxH()); // the bar's text lies over its foot

    resetUpText(param_->upTxt);
    resetDownText(param_->downTxt);
    if (hasTeams()) beginFadeIn();
}

void GeneralSltWindow::stopCurModFun()
{
    selectVec_.clear();
    showGenVec_.clear();
    fade_ = {};
    SltToMiniBattle::instance().clear();
    SltFtTeams::instance().clear();
    giveBackAll("def");
    content_ = nullptr;
    titleLine_ = nullptr;
    allBox_ = nullptr;
    grid_ = nullptr;
    confirmBar_ = nullptr;
}

// --- Its parts

void GeneralSltWindow::addFormationFrame()
{
    const double height = Ui::stageH() - Ui::topH1(), rim = Ui::leftGap4();
    const auto ground = keep(BackGround::borrow());
    ground->resetBackGround(3, contentWidth(), height);
    ground->setY(Ui::topH1());
    ground->addChild(Scenery::gilt(Scenery::camp, {0, 0, contentWidth(), height - Ui::confirmBoxH()}, 0.45));
    const auto frame = keep(BackCard::borrow());
    frame->resetBackCard(BackCard::FRAMED, contentWidth() + 2 * rim, height + 2 * rim);
    frame->setCard13CentreEmpty();
    frame->moveTo(-rim, Ui::topH1() - rim);
    content_->addChild(ground);
    content_->addChild(frame);
}

// Gives its lower edge.
double GeneralSltWindow::addUpperPart()
{
    rt::Ref<rt::Node2D> part;
    if (hasTeams()) {
        SltFtTeams::instance().resetSltFtTeams(param_->teamNum);
        SltFtTeams::instance().showRealMaxHp(true); // or one who was beaten would look unhurt
        part = rt::Ref(&SltFtTeams::instance());
    } else if (isMode(TYPE_TO_MINI_BATTLE)) {
        SltToMiniBattle::instance().resetSltToMiniBattle(param_->batId);
        part = rt::Ref(&SltToMiniBattle::instance());
    } else {
        part = titleLine_ = keep(KivTopTextBar::borrow());
        titleLine_->init("", contentWidth());
    }
    part->moveTo((contentWidth() - part->width()) / 2, Ui::topH1());
    content_->addChild(part);
    const double bottom = Ui::topH1() + (titleLine_ ? KivTopTextBar::getHeight() : part->height());

    const auto settings = keep(QmButton::borrow(QmButtonStyle::iconBtnSet, "GenReadyFightWindow_set"));
    settings->setMouseEvtFun(rt::handler(this, &GeneralSltWindow::clickSettingBtnEvt));
    settings->moveTo(part->x() + Ui::leftGap3(), bottom - (TxtBar::getHeight() + settings->height()) / 2);
    content_->addChild(settings);

    if (titleLine_ && param_->canSltAll) {
        allBox_ = keep(makeSelectAllBox("slgGenWinSltAll", "GenReadyFightWindowOpt", contentWidth(),
                                        rt::handler(this, [this] { selectAll(allBox_->selected()); })));
        content_->addChild(allBox_);
    }
    return bottom;
}

void GeneralSltWindow::addConfirmBar()
{
    confirmBar_ = keep(DownConfirmBox::borrow());
    confirmBar_->extKey = "GenReadyFightWindowdown_confirmBox";
    confirmBar_->resetBatchToFightBox("", rt::handler(this, &GeneralSltWindow::onButton), contentWidth(),
                                      hasTeams() && param_->oneKeyToFight != 0);
    confirmBar_->setY(Ui::stageH() - confirmBar_->height());
    content_->addChild(confirmBar_);
}

// --- Cards

void GeneralSltWindow::fillGrid()
{
    const auto [sortType, quality] = settings();
    showGenVec_.clear();
    for (const auto& general : param_->genVec)
        if (quality == GenSltSetting::SHOW_SORT_TYPE_TOTAL || general->quality() == quality)
            showGenVec_.push_back(general);
    GenSltTerm::setSortSuperCitys(param_->startCity);
    GenSltTerm::getSortedGenVec(showGenVec_, sortType);
    GenSltTerm::clearSortPms();

    grid_->resetItemDtAndDyExtCallFun(GenCardCell::itemsOf(showGenVec_), rt::handler(this, &GeneralSltWindow::fillCell),
                                      {}, rt::handler(this, &GeneralSltWindow::onCard));
    unsetNullSign();
    if (showGenVec_.empty()) setNullSign(0, {0, grid_->y(), modStageW(), grid_->height()});
}

void GeneralSltWindow::fillCell(KivChildItem& cell) const
{
    GenCard& card = GenCardCell::fill(cell);
    if (isSelected(card.general())) card.setTick();
    const auto city = hasCitySign_ ? card.general()->city() : nullptr;
    if (!city) return;
    card.setExtText(city->name());
    card.unsetTxtImgKey(); // it stands in the same place
}

void GeneralSltWindow::refreshCard(const rt::Ref<General>& general) const
{
    if (grid_) grid_->doDtIndexItemRefresh(int(std::ranges::find(showGenVec_, general) - showGenVec_.begin()));
}

void GeneralSltWindow::refreshCards() const
{
    for (int index = 0; index < std::ssize(showGenVec_); ++index)
        grid_->doDtIndexItemRefresh(index);
}

void GeneralSltWindow::setGenCitySign(bool isOn)
{
    hasCitySign_ = isOn;
    refreshCards();
}

// --- Texts and figures

void GeneralSltWindow::resetUpText(const std::string& text)
{
    if (!curModRunning()) return;
    param_->upTxt = text;
    if (titleLine_) return titleLine_->setText(text);
    hasTeams() ? SltFtTeams::instance().setTopTip(text) : SltToMiniBattle::instance().setDownText(text);
}

void GeneralSltWindow::resetDownText(const std::string& text)
{
    if (!curModRunning()) return;
    param_->downTxt = text;
    hasTeams() ? SltFtTeams::instance().setDownText(text) : confirmBar_->setUpText(text);
}

void GeneralSltWindow::setFtTeamTjPow(int power)
{
    if (hasTeams()) SltFtTeams::instance().setTjFtPow(power);
    if (isMode(TYPE_TO_MINI_BATTLE)) SltToMiniBattle::instance().setTjFtPow(power);
}

// --- Buttons

void GeneralSltWindow::onButton(const std::string& tag)
{
    if (tag == DownConfirmBox::BTN_KEY_BATCH_TO_FIGHT) return oneKeyToFight();
    const bool confirms = tag == DownConfirmBox::BTN_KEY_CONFIRM;
    if (confirms && hasTeams() && !SltFtTeams::instance().isSltFtTeamMembersLegal(true)) return;
    rt::guarded(NAME, rt::Handler{confirms ? param_->confirmClickFun : param_->cancelClickFun});
}

void GeneralSltWindow::clickSettingBtnEvt(ButtonBase& button)
{
    notedSettings_ = settings();
    Sections::actSection(GenSltSetting::NAME, GenSltSetting::createPm(button), asideName());
}

void GeneralSltWindow::onSettingsClosed()
{
    if (settings().second != notedSettings_.second) {
        if (allBox_) allBox_->setSelected(false);
        selectAll(false);
    }
    if (curModRunning() && settings() != notedSettings_) fillGrid();
}

// --- A formation grows out of its city, as the layer "move" of a clip does

void GeneralSltWindow::beginFadeIn()
{
    fade_ = {AniMovie::borrow()};
    fade_.clip->resetAniMovie("ani_fadeIn");
    content_->setX((Ui::stageW() - contentWidth()) / 2);
    const auto ani = fade_.clip->ani();
    if (!ani) return;
    ani->gotoAndStop(std::max(ani->totleTime() - 1, 0));
    const auto move = ani->getDisplayObject("move");
    fade_.endScale = {move->scaleX(), move->scaleY()};
    fadeIn();
}

void GeneralSltWindow::fadeIn()
{
    const auto ani = fade_.clip ? fade_.clip->ani() : nullptr;
    if (!ani) return;
    ani->gotoAndStop(fade_.frame);
    const auto move = ani->getDisplayObject("move");
    const rt::Point scale{move->scaleX(), move->scaleY()};
    content_->setScaleX(scale.x);
    content_->setScaleY(scale.y);
    content_->setAlpha(move->alpha());
    content_->moveTo(std::lerp(param_->gx, Ui::centerX(), scale.x / fade_.endScale.x) - contentWidth() * scale.x / 2,
                     std::lerp(param_->gy, Ui::centerY(), scale.y / fade_.endScale.y) - Ui::stageH() * scale.y / 2);
    if (++fade_.frame >= ani->totleTime()) fade_ = {};
}

} // namespace game
