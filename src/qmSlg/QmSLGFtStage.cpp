/*
 * Sets up the field of a grid fight in the screen's 3D view, borrows the world map's camera and
 * mouse for it, and gives them back at the end. scaleBefore_ holds the camera's old scale and also
 * tells whether the stage has been entered: enterStage(), update() and dispose() all go by it.
 * onTouch() turns the finger into cells and decides at each press whether it leads a general,
 * through QmSLGFtCtrl, or moves the camera.
 */
#include "qmSlg/QmSLGFtStage.h"

#include "component/UiBaseConfig.h"
#include "qmSlg/QmSLGFtCtrl.h"
#include "qmSlg/QmSLGViewPlayer.h"
#include "sections/worldmap/WorldMap.h"
#include "sections/worldmap/slg/SlgCamera.h"
#include "sections/worldmap/slg/ui/SLG3DMouse.h"
#include "utils/sound/SoundManager.h"
#include "utils/textures/Textures.h"

namespace game {

using Ui = UiBaseConfig;
using Board = SLGFtObj;

namespace {

constexpr double wideView = 1.52, tallView = 1.5; // the camera's scale at which the board fills the stage
constexpr double barBelow = 95, slack = 500;      // how far the bottom bar pushes a wide one up; he may drag it so far

SlgCamera& camera() { return SlgCamera::getInstance(); }

} // namespace

void QmSLGFtStage::enterStage(const rt::Key& stageId)
{
    if (!screen || scaleBefore_) return;
    WorldMap::instance().stop(true); // its camera is needed
    field_ = rt::make<MapLand>(MapLand::ofBoard(stageId));
    container_->addChild(field_);
    MapCards board;
    const double side = Board::cellSide;
    // The card starts half a cell outside the centre of cell 0, so it covers the outer cells to
    // their edges.
    board.addLying(
        {Board::eastOf(0) - side / 2, Board::southOf(0) - side / 2, Board::maxCol * side, Board::maxRow * side}, 0);
    container_->addChild(
        board.mesh(Textures::getTextureByUrl(NAME, "fight/map/land/grid.atf", false, false), MapCards::REALMS));
    screen->bottomView3D()->scene()->addChild(container_);
    screen->bottomSprite()->insertChild(layer_, 0);

    // Saved before setScale() below changes it, as dispose() puts it back.
    scaleBefore_ = camera().realScale();
    const bool isWide = Ui::isHorVersionClient();
    const double south = isWide ? barBelow : 0;
    camera().nowCityPianPos = SlgCamera::usualOffset;
    camera().nowCityVec = {0, 0, -south};
    // The range moves along with the view: -595 to 405 in the wide layout, where south is 95, and
    // -500 to 500 in the tall one.
    camera().init(screen->bottomView3D(), {-slack, -slack - south, 2 * slack, 2 * slack});
    camera().setScale(isWide ? wideView : tallView);
    SLG3DMouse& mouse = SLG3DMouse::getInstance();
    mouse.init(screen->bottomView3D(), *screen->bottomSprite());
    mouse.start();
    mouse.addCallBack(rt::handler(this, &QmSLGFtStage::onTouch));
    SoundManager::instance().PlayBgm("map_music");
}

void QmSLGFtStage::dispose()
{
    // Mouse and camera are given back only if they were taken; the rest is cleared either way.
    if (scaleBefore_) {
        SLG3DMouse::getInstance().dispose();
        camera().setScale(*std::exchange(scaleBefore_, std::nullopt));
        camera().dispose();
    }
    isLeading_ = false;
    field_ = nullptr;
    container_->removeAll();
    container_->removeFromParent();
    layer_->removeAll();
    layer_->removeFromParent();
    ISLGExtFtStage::dispose();
}

void QmSLGFtStage::update(double ms)
{
    if (!scaleBefore_) return;
    camera().update(ms);
    field_->update(ms, *camera().camera3D());
}

bool QmSLGFtStage::isTouched() const { return isLeading_ || camera().isMoving(); }

int QmSLGFtStage::cellAt(const Vec3& ground)
{
    // The middle of the board is the zero point: with 7 columns x = 0 would give floor(3.5) = 3.
    // Without floor the cast would turn -0.4 into 0, and ground just beside the board would count
    // as its first column. z is negated because it falls as the rows go up.
    const int column = int(std::floor(ground.x / Board::cellSide + Board::maxCol / 2.0)),
              row = int(std::floor(-ground.z / Board::cellSide + Board::maxRow / 2.0));
    const bool isOnBoard = column >= 0 && column < Board::maxCol && row >= 0 && row < Board::maxRow;
    return isOnBoard ? row * Board::maxCol + column : -1;
}

// Who presses one of his own leads him over the board; who presses anything else drags the land.
void QmSLGFtStage::onTouch(const rt::Key& type, const OneTouch& touch)
{
    QmSLGFtCtrl& ctrl = QmSLGFtCtrl::instance();
    const int cell = QmSLGViewPlayer::instance().cellUnder(touch.nowx, touch.nowy);
    // Decided at the press and kept until the finger is lifted, so one gesture cannot both lead
    // him and drag the land.
    if (type == SLG3DMouse::DOWN) isLeading_ = ctrl.take(cell);
    if (!isLeading_) SLG3DMouse::steer(camera(), type, touch);
    // While the touch still counts as a click nothing is led or let go; tap() deals with it
    // instead, so one touch is not answered twice.
    if (isLeading_ && type == SLG3DMouse::MOVE && !touch.click) ctrl.lead(cell);
    if (isLeading_ && type == SLG3DMouse::UP && !touch.click) ctrl.letGo();
    // Cleared only after letGo() above has had its turn.
    if (type == SLG3DMouse::UP) isLeading_ = false;
    if (type == SLG3DMouse::CLICK) ctrl.tap(cell);
}

} // namespace game
