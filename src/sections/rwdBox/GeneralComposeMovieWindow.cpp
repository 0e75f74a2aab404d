#include "sections/rwdBox/GeneralComposeMovieWindow.h"

#include "basic/component/splitComponent/SplitComponent.h"
#include "basic/language/Say.h"
#include "basic/usrdtsystem/gcondt/ConBasicPubBase.h"
#include "basic/usrdtsystem/gcondt/ConGenStatusBase.h"
#include "component/Placing.h"
#include "component/UiBaseConfig.h"
#include "core/Sections.h"
#include "sections/general/GeneralQiQieSkillBox.h"
#include "sections/message/MsgBox.h"
#include "sections/show3d/FigureCamera.h"

namespace game {

namespace {

using Ui = UiBaseConfig;

constexpr auto introTag = "GeneralComposeMovieWindow_reward_get_introl",
               skillTag = "GeneralComposeMovieWindow_reward_get_skill",
               closeTag = "GeneralComposeMovieWindow_reward_get_guanbi";
constexpr std::array attributes{"cmd", "frc", "agi", "iq"}; // two in each line
constexpr int modelFrame = 3;                               // the rest is seen before the model is loaded
constexpr double modelScale = 1.25, nameBackScale = 1.3;

double lineHeight() { return makeText(QmTFStyle::Proper_TF2, "：")->height(); }

} // namespace

// --- Life

GeneralComposeMovieWindow::GeneralComposeMovieWindow(const rt::Ref<rt::scene::View>& view, rt::Sprite& bottomLayer,
                                                     const rt::Ref<General>& general, const Confirmed& onFlyComplete)
    : RwdWindow(NAME),
      general_(general),
      onFlyComplete_(onFlyComplete)
{
    view->x = view->y = 0;
    view->setWidth(Ui::stageW());
    view->setHeight(Ui::stageH());
    view->setCamera(makeFigureCamera({0, 50, -1200}, {0, 30, 0}));
    genShow_->init(view, {});

    const auto ground = add(bottomLayer, rt::make<rt::Sprite>());
    playOverStage(*ground, "wjhd");
    addButtons();
    addAttributes(addBands(*ground));
    addName();
    if (const int quality = general->quality(); quality >= 0 && quality <= ConGenBase::QUALITY_ORANGE)
        playSound(quality < ConGenBase::QUALITY_GOLD ? "sou_Generals_1" : "sou_Generals_2");
    showGenFrameKey_ =
        DelayCall::addFrameEvtFun(NAME, rt::handler(this, &GeneralComposeMovieWindow::showModel), 1, modelFrame);
}

void GeneralComposeMovieWindow::showModel()
{
    genShow_->setGen(general_);
    genShow_->setGenVec(0, -55, 0);
    genShow_->setGenScale(modelScale);
    genShow_->canMoveAngle = genShow_->canClick = false;
    genShow_->show(GenShow::FACING, true);
    buttons_->setVisible(true);
}

void GeneralComposeMovieWindow::dispose()
{
    DelayCall::dlt(std::exchange(showGenFrameKey_, 0));
    genShow_->hide();
    RwdWindow::dispose();
}

// --- Buttons

void GeneralComposeMovieWindow::addButtons()
{
    const auto button = [](const rt::Key& text, int color, const char* tag) {
        return QmBtnPm::getSglBtn(color, say(text), tag, tag);
    };
    const rt::Value row =
        QmBtnPm::getBtns(QmBtnPm::NOR_BTN_STYLE_G, 1, button("reward_get_introBtn", QmBtnPm::COLOR_GREEN, introTag),
                         button("reward_get_skillBtn", QmBtnPm::COLOR_GREEN, skillTag),
                         button("reward_get_guanbi", QmBtnPm::COLOR_RED, closeTag));
    buttons_ = add(*this, QmBtnList::borrow());
    buttons_->resetQmBtnList(row, rt::handler(this, &GeneralComposeMovieWindow::onButton));
    buttons_->moveTo((Ui::stageW() - buttons_->width()) / 2, Ui::stageH() - buttons_->height() - Ui::verSpace2());
    buttons_->setVisible(false);
}

void GeneralComposeMovieWindow::onButton(ButtonBase& button)
{
    const rt::Value tag = button.label();
    if (tag == closeTag) onFlyComplete_();
    if (tag == introTag)
        MsgBox::showMsg(NAME, general_->intro(), MsgPm::getGen(general_->id(), general_, MsgPm::GEN_FORCE_ICON));
    if (tag != skillTag) return;
    Sections::actSection(
        GeneralQiQieSkillBox::NAME,
        GeneralQiQieSkillBox::createParam(
            {.asstGeneral = general_, .headType = 0, .isDefSkillList = true, .isSkillCanClick = false}),
        NAME);
}

// --- The foot of the stage

double GeneralComposeMovieWindow::addBands(rt::Sprite& ground)
{
    const double lower = buttons_->height() + 2 * Ui::verSpace2();
    const double upper = 2 * lineHeight() + 3 * Ui::verSpace0() + Ui::verSpace2();
    const rt::Rect band{0, Ui::stageH() - lower, Ui::stageW(), lower};
    add(ground, makeImage("b_back", NAME, {0, band.y - upper, band.width, upper}));
    add(ground, makeImage("@color@0xFF201919", NAME, band));
    add(ground, makeImage("renwu_tuan0", NAME, band));
    const auto line = add(ground, SplitComponent::borrow(SplitStyle::LINE_H3));
    line->moveTo((band.width - line->width()) / 2, band.y);
    return band.y - upper;
}

void GeneralComposeMovieWindow::addAttributes(double top)
{
    const double margin = (Ui::stageW() - Ui::standardWidth1()) / 2 + Ui::verSpace4();
    double right = 0;
    for (int i = 0; const char* key : attributes) {
        const std::string words =
            rt::textOf(ConGenStatusBase::instance().getStatusName(key), "：", general_->genStatus().getStatus(key), "/",
                       general_->genStatus().getStRealLmt(key));
        const auto text = add(*this, makeText(QmTFStyle::Proper_TF2, words, 3));
        if (i == 1) right = Ui::stageW() - margin - text->width();
        text->moveTo(i % 2 ? right : margin,
                     top + Ui::verSpace0() + Ui::verSpace2() + i / 2 * (text->height() + Ui::verSpace0()));
        ++i;
    }
}

// --- His name

void GeneralComposeMovieWindow::addName()
{
    const bool showsName = ConBasicPubBase::instance().getBasicPubKeyVal("auditingOpen")["genGetShowName"] != 0;
    const auto place = [](rt::Node2D& name, double width, double height) {
        const double right =
            std::min(Ui::stageW() - Ui::verSpace4(), (Ui::stageW() + Ui::standardWidth1()) / 2 + Ui::verSpace1());
        name.moveTo(right - width, (Ui::stageH() - height) * 0.35);
    };
    if (!AniResource::hasAniKey(general_->nameAniKey())) {
        const auto column = add(*this, makeNameColumn(showsName));
        return place(*column, column->width(), column->height());
    }
    const auto name = play(*this, general_->nameAniKey());
    setScale(*name, Ui::standardScale());
    name->setVisible(showsName);
    place(*name, name->realWidth(), name->realHeight());
}

rt::Ref<rt::Sprite> GeneralComposeMovieWindow::makeNameColumn(bool showsName) const
{
    const auto column = rt::make<rt::Sprite>();
    const auto back = QmImage::getQmImage("huodewujiang_di", NAME);
    setScale(*back, nameBackScale);
    const auto mark = QmImage::getQmImage(general_->roleType() == 0 ? "wj_wuguan" : "wj_wenguan", NAME);
    mark->moveTo(nameBackScale * back->width() - Ui::verSpace2() - mark->width(), Ui::verSpace2());
    column->addChild(back);
    column->addChild(mark);
    if (!showsName) return column;

    const auto name = makeColumn(QmTFStyle::BlowOrder_TF, general_->name(), general_->quality(), mark->width());
    const auto courtesyName = makeColumn(QmTFStyle::Proper_TF2, general_->zi(), 3);
    name->moveTo(mark->x(), mark->y() + mark->height() + Ui::verSpace0());
    courtesyName->moveTo(name->x() - Ui::verSpace3(), name->y() + Ui::verSpace4());
    column->addChild(name);
    column->addChild(courtesyName);
    return column;
}

} // namespace game
