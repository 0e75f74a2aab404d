/*
 * Shows the king as a figure in a painted hall, with buttons for sex and calling and a row of
 * faces. Every tap changes the shared data and calls refresh, which draws figure, sheet, buttons
 * and faces anew from it. The hall and the camera are set up once per showing, and hideView must
 * run when the step is left, because both hall and figure lie outside this view.
 */
#include "sections/createcustgeneral/ui/ChooseBase.h"

#include "basic/component/general/GenIcon.h"
#include "basic/component/icon/IconBase.h"
#include "basic/language/Say.h"
#include "basic/usrdtsystem/gcondt/ConCreateGen.h"
#include "basic/usrdtsystem/gcondt/ConGenBase.h"
#include "component/Placing.h"
#include "component/UiBaseConfig.h"
#include "runtime/scene/Camera.h"
#include "runtime/scene/View.h"
#include "sections/message/Sheet.h"
#include "sections/show3d/FigureCamera.h"

namespace game {

namespace {

using Ui = UiBaseConfig;

// One button: isSex tells which of the two fields value belongs to.
struct Choice
{
    const char *key, *chosen, *other; // the styles of its button
    bool isSex;
    int value;
};
constexpr Choice choices[] = {{"nan", "Btn_Jz_xumei", "Btn_Jz_xumei_x", true, ConGenBase::SEX_MALE},
                              {"nv", "Btn_Jz_jinguo", "Btn_Jz_jinguo_x", true, ConGenBase::SEX_FEMALE},
                              {"wu", "Btn_Jz_wuguan", "Btn_Jz_wunguan_x", false, ConGenBase::ROLETYPE_GENERAL},
                              {"wen", "Btn_Jz_weguan", "Btn_Jz_wenguan_x", false, ConGenBase::ROLETYPE_SECRETARY}};

} // namespace

ChooseBase::ChooseBase(const Section& screen, CreateGenData& data)
    : StepView(screen.modStageW()),
      screen_(screen),
      data_(data)
{}

void ChooseBase::refresh()
{
    // hideView clears hall_, so coming back to the step makes the hall and aims the camera again.
    if (!hall_) {
        hall_ = rt::make<Backdrop>("jz_hall", rt::Rect{0, 0, screen_.modStageW(), Ui::stageH()});
        screen_.bottomSprite()->addChild(hall_);
        aimCamera();
    }
    showFigure();
    newSheet();
    drawChoices();
    drawFaces();
}

void ChooseBase::hideView()
{
    figure_->hide();
    if (hall_) std::exchange(hall_, nullptr)->removeFromParent();
}

// His feet are on the painted dais.
void ChooseBase::aimCamera() const
{
    const auto& view = screen_.topView3D();
    view->x = screen_.modStageStartX();
    view->y = 0;
    view->setWidth(screen_.modStageW());
    view->setHeight(Ui::stageH());
    view->setCamera(makeFigureCamera({0, 190, -1120}, {0, 62, 0}));
}

void ChooseBase::showFigure()
{
    // Taken down before it is set up again, since refresh also runs while it is on show.
    figure_->hide();
    figure_->init(screen_.topView3D(), screen_.topSprite());
    figure_->setGen(data_.general());
    figure_->setRect({0.25 * screen_.modStageW(), 0.18 * Ui::stageH(), 0.5 * screen_.modStageW(), 0.48 * Ui::stageH()});
    figure_->show(GenShow::FACING, true);
}

// The sexes on the left of him, the callings on the right.
void ChooseBase::drawChoices()
{
    const double side = Ui::px(150);
    for (const Choice& choice : choices) {
        const bool isChosen = (choice.isSex ? data_.sex : data_.roleType) == choice.value;
        const auto token = addButton(isChosen ? choice.chosen : choice.other, choice.key, [this, &choice] {
            // The other field is passed as it is. Tapping what is already chosen changes nothing,
            // so the chosen face stays.
            data_.become(choice.isSex ? choice.value : data_.sex, choice.isSex ? data_.roleType : choice.value);
            refresh();
        });
        // The value sets the row: 1 stands at 0.38 of the stage height, 2 one side lower.
        centreIn(*token, {choice.isSex ? Ui::leftGap3() : sheet().width() - Ui::leftGap3() - side,
                          0.38 * Ui::stageH() + (choice.value - 1) * side, side, side});
    }
}

void ChooseBase::drawFaces()
{
    const double hintAndFaces = Ui::px(30) + 2 * Ui::standardGap2() + Ui::getIconHeight(IconBase::SIZE_TYPE1);
    const double buttons = Ui::ButtonB_H() + Ui::verSpace2() + Ui::verSpace0();
    // On a low stage the row moves up to stay clear of the buttons: with a height of 1000, 120 for
    // the buttons and 230 for hint and faces, it is min(690, 650) = 650.
    sheet().end = std::min(0.69 * Ui::stageH(), Ui::stageH() - buttons - hintAndFaces);
    addHint(say(data_.roleType == ConGenBase::ROLETYPE_GENERAL ? "createGen_wuTip" : "createGen_wenTip"));
    const rt::Value heads = ConCreateGen::instance().getHeadArr(data_.sex, data_.roleType);
    for (int i = 0; i < heads.size(); ++i) {
        // A passing king who lends the icon his face; his other fields keep their defaults.
        CreateGenData wearer;
        wearer.iconId = heads[i].text();
        const auto face = sheet().add(GenIcon::borrow());
        face->resetGenIcon(wearer.general(), IconBase::SIZE_TYPE1);
        face->unsetLv();
        face->unsetGrade();
        if (wearer.iconId != data_.iconId) face->setAlpha(unchosen);
        const double step = face->width() + Ui::leftGap2();
        // Centres the row: 3 faces of 100 with gaps of 20 start at -170, -50 and 70 from the
        // middle, so the last ends at 170.
        face->moveTo(sheet().middle() + (i - heads.size() / 2.0) * step + Ui::leftGap2() / 2,
                     sheet().end + Ui::standardGap2());
        // The id is copied, as wearer is gone by the time of the tap. Only the icon changes;
        // weapons and skills stay.
        onTap(*face, WIZARD, rt::textOf("head", i), [this, id = wearer.iconId] {
            data_.iconId = id;
            refresh();
        });
    }
}

} // namespace game
