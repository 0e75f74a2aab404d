/*
 * Moves what stands on the board: the boxes, the general, the turntable and the bubble that counts
 * his steps. onFrame() turns the time passed into fixed steps of actUpdate(), so speeds here are
 * per step and not per second. A turntable that comes to rest either sends the chosen number or
 * starts the walk along the path in the server's record. The general hops from cell to cell,
 * arrive() collects the box on the last one, and endWalk() hands control back through walkEnd_.
 * init() has to come first, since it makes the scene and its pieces.
 */
#include "sections/choujiang/Choujiang3D.h"

#include "basic/net/command/EventCommands.h"
#include "basic/usrdtsystem/UChoujiang.h"
#include "component/Placing.h"
#include "sections/choujiang/BoxReward.h"
#include "utils/FrameRate.h"
#include "utils/events/TouchObjects.h"
#include "utils/math/MathEx.h"
#include "utils/sound/SoundManager.h"

namespace game {

namespace {

using Ui = UiBaseConfig;
using Vec3 = rt::scene::Vec3;

// One hop lasts 21 steps, but he changes place only in steps 6 to 19; in the rest the jump plays
// on the spot.
constexpr int firstHopFrame = 6, lastHopFrame = 19, hopFrames = 21, collectFrames = 30;
constexpr int rejoicing = 2500; // ms

const rules::BoardCell& cellAt(int cell) { return rules::boardCells[std::size_t(cell)]; }
const UChoujiang& record() { return UChoujiang::instance(); }

// The box on his stone makes room for the general.
constexpr double besideBox = 20, roomForHim = 28; // to the player's left, and to his right
Vec3 footing(int cell) { return {cellAt(cell).x - 22, rules::boardHeight - 60, cellAt(cell).z + besideBox}; }
Vec3 boxPlace(int cell)
{
    return {cellAt(cell).x - 46, rules::boardHeight, cellAt(cell).z - (cell == record().nowPos() ? roomForHim : 0)};
}

bool isTaken(int cell) { return record().choujiangRwdRecordList()[cell].truthy(); }
rt::Key displayId(int cell)
{
    return ConChoujiangBase::instance().getRwdIdZhanshi(keyOf(record().choujiangRwdList()[cell]));
}

bool isWithinReach(int cell)
{
    for (int steps = 1; steps <= rules::highestRoll; ++steps)
        if (rules::cellAhead(record().nowPos(), steps) == cell) return true;
    return false;
}

void askForFrames(bool isOn) { FrameRate::instance().setFrameRate(Choujiang3D::NAME, isOn, 30); }
void play(const char* sound) { SoundManager::instance().PlaySound(sound); }

double nearer(double place, double target, double speed)
{
    if (place == target) return place;
    place += place < target ? speed : -speed;
    // Snaps to the target once less than one step is left, so nothing swings about it: from 0 to
    // 10 at speed 4 the places are 4 and then 10.
    return std::abs(target - place) < speed ? target : place;
}

} // namespace

// --- Life

void Choujiang3D::init(const rt::Ref<rt::scene::View>& view, const rt::Ref<rt::Sprite>& container)
{
    if (!view) throw rt::Error("没有view3d");
    if (scene_) return;
    scene_.emplace("fight/section/zhuanpan/secne1/data", view, Vec3{-1500, 1500, 0}, Vec3{-100, 0, 0});
    scene_->scene->contain3d->setY(-5);
    turntable_.emplace(scene_->pieces);
    general_.emplace("guanyu", scene_->pieces, "fight/role/guanyu");
    (*general_)->setY(footing(0).y);

    ground_ = rt::make<rt::Sprite>();
    overlay_ = rt::make<rt::Sprite>();
    // The ground goes beneath the container's controls and the overlay above them.
    container->insertChild(ground_, 0);
    container->addChild(overlay_);
    TouchObjects::add(ground_.get(), NAME, "choujiang3d", {0, 0, Ui::stageW(), Ui::stageH()},
                      rt::handler(this, &Choujiang3D::onTouch));
    // Without this the first frame would measure from a stale time and might take the full eight
    // steps.
    lastFrameMs_ = rt::App::instance().now();
    frameKey_ = DelayCall::addFrameEvtFun(NAME, rt::handler(this, &Choujiang3D::onFrame));
}

void Choujiang3D::dispose()
{
    // scene_ marks a live board, so a second call does nothing.
    if (!scene_) return;
    DelayCall::dlt(frameKey_);
    BoxReward::instance().dispose();
    ground_->removeFromParent();
    overlay_->removeFromParent();
    for (Box& box : boxes_)
        if (box.body) std::exchange(box, {}).body->Release();
    // The pieces go before the scene to which they were added.
    general_.reset();
    turntable_.reset();
    scene_.reset();
    walkEnd_ = {};
    isWalking_ = false;
    askForFrames(false);
}

// A machine that draws fewer frames takes no longer for a move.
void Choujiang3D::onFrame()
{
    constexpr int mostSteps = 8;
    const rt::App& app = rt::App::instance();
    const auto passed = double(app.now() - std::exchange(lastFrameMs_, app.now()));
    // At a rate of 30, a frame of 100 ms takes 3 steps; a stall of one second would take 30 and is
    // cut to 8. scene_ is tested each round so that no step runs on a board that has been disposed
    // of.
    for (int left = std::clamp(int(std::lround(passed * app.frameRate() / 1000)), 1, mostSteps); left > 0 && scene_;
         --left)
        actUpdate();
}

void Choujiang3D::actUpdate()
{
    general_->step();
    refreshBoxList();
    if (turntable_->step()) {
        // A chosen number still has to go to the server, whose push starts the walk. A rolled one
        // came from the server, so the path is at hand.
        if (turntable_->isChosen())
            DoChoujiangAction::dispatchCommand(
                DoChoujiangAction::STEPCMD,
                rt::record({{"costType", rules::MOVE_CHOSEN}, {"directStep", turntable_->number()}}));
        else
            startWalk(walkEnd_);
    }
    if (isWalking_) stepWalk();
    placeBubble();
    // At least 1, since a rate below 1 would otherwise make the remainder below divide by zero.
    const int threeSeconds = std::max(int(rt::App::instance().frameRate()) * 3, 1);
    if (++frame_ % threeSeconds == 0 && turntable_->glows()) play("sou_rxql_2");
}

// --- The general and the boxes

void Choujiang3D::setNowPos(int cell)
{
    // A refresh in the middle of a walk must not make him jump to the cell in the record.
    if (!rules::isBoardCell(cell) || isWalking_) return;
    facing_ = cellAt(cell).angle;
    (*general_)->moveTo(footing(cell));
    (*general_)->PlayAction("ready", {.angle = facing_});
}

void Choujiang3D::refreshBoxList(bool laysAnew)
{
    // While the turntable spins the boxes stay as they are, though the record may already hold the
    // outcome.
    if (!scene_ || turntable_->isSpinning()) return;
    const int count = std::min(record().choujiangRwdList().size(), int(boxes_.size()));
    for (int cell = 0; cell < count; ++cell)
        refreshBox(cell, laysAnew);
    if (laysAnew && count == int(boxes_.size())) playAt("qmlz166", count - 1, 3);
}

void Choujiang3D::refreshBox(int cell, bool laysAnew)
{
    auto& [box, collecting] = boxes_[std::size_t(cell)];
    if (!box) {
        box = rt::make<Body3D>();
        box->id = "baoxiang";
        scene_->pieces->addChild(box);
        // A new body has no model or place yet, so it is laid out whatever the caller asked for.
        laysAnew = true;
    }
    if (!record().choujiangRwdList()[cell].truthy()) return box->setVisible(false);

    const Vec3 home = boxPlace(cell);
    if (laysAnew) {
        box->reset(displayId(cell));
        box->scaleTo(1);
        box->setPosition(home);
    }
    // Over 30 steps a won box whirls, rises by 900 in all and shrinks from 29 / 50 = 0.58 to
    // nothing.
    if (collecting > 0) {
        box->setRotationY(box->rotationY() + 45);
        box->setY(box->y() + 30);
        box->scaleTo(--collecting / 50.0);
    }
    // The box on the general's cell slides aside instead of jumping: 28 at 4 a step takes seven
    // steps.
    box->setZ(nearer(box->z(), home.z, 4));
    box->setVisible(!isTaken(cell));

    if (!collecting && box->y() > home.y) {
        box->setY(box->y() - 45);
    } else if (!collecting) {
        box->setY(home.y);
        // Boxes that one roll can reach turn slowly. The others face front, except the selected
        // one, which keeps its angle.
        if (isWithinReach(cell))
            box->setRotationY(box->rotationY() + 2);
        else if (cell != selected_)
            box->setRotationY(0);
    }
    // A box scaled above 1.5 that is no longer selected goes back to 1. Smaller scales are left
    // alone, or the shrinking above would be undone.
    if (cell == selected_ || box->scaleX() > 1.5) box->scaleTo(cell == selected_ ? 2 : 1);
}

void Choujiang3D::onTouch(const rt::Key&, const rt::Key& type, int x, int y)
{
    if (type != TouchType::CLICK || isShow() || isRunning()) return;
    const auto hit = std::ranges::find_if(boxes_, [&](const Box& box) {
        return box.body && box.body->visible() &&
               MathEx::ClickOneSce(*box.body, *scene_->camera->camera3D(), x, y, Ui::stageW(), Ui::stageH());
    });
    if (hit == boxes_.end()) return;

    BoxReward& card = BoxReward::instance();
    // With a card open, a tap on a box only closes it; it takes another tap to open the next.
    if (card.isShow()) {
        card.dispose();
        return boxRewardCallback();
    }
    selected_ = int(hit - boxes_.begin());
    playAt("qmlz2", selected_, 0.5);
    card.init(*overlay_, NAME, rt::handler(this, &Choujiang3D::boxRewardCallback));
    card.reset(displayId(selected_));
    overlay_->parent()->addChild(overlay_);
}

void Choujiang3D::playAt(const char* effect, int cell, double scale) const
{
    BoardScene::playEffect(effect, scene_->pieces, boxPlace(cell), scale);
}

// --- The turntable

void Choujiang3D::showZhuanPan(const WalkEnd& walkEnd)
{
    walkEnd_ = walkEnd;
    turntable_->showAtRest();
}

void Choujiang3D::showZhuanPanX(const WalkEnd& walkEnd)
{
    walkEnd_ = walkEnd;
    // Ends a walk that is still under way, so that stepWalk() does not move him during the spin.
    isWalking_ = false;
    turntable_->spin(record().step());
    askForFrames(true);
}

void Choujiang3D::setSlowRotation()
{
    turntable_->cycle();
    askForFrames(true);
}

void Choujiang3D::hidePanzi()
{
    setZhuanPan(false);
    (*general_)->setVisible(true);
    askForFrames(false);
}

// --- The walk

void Choujiang3D::startWalk(const WalkEnd& walkEnd)
{
    walkEnd_ = walkEnd;
    steps_ = record().step();
    path_.clear();
    // Entries that are not cells of the board are dropped, since the path is used as an index into
    // the table of cells.
    for (const rt::Value cell : record().stepList().items())
        if (rules::isBoardCell(rt::toInt(cell))) path_.push_back(rt::toInt(cell));
    pathIndex_ = 0;
    hopFrame_ = 0;
    isWalking_ = true;
    turntable_->halt();
    askForFrames(true);
    // A hop needs a cell to leave and one to reach, and stepWalk() reads the next cell unchecked,
    // so a shorter path goes straight to its end.
    if (path_.size() < 2) return arrive();

    (*general_)->setVisible(true);
    (*general_)->PlayAction("jump", {.angle = facing_});
    play("sou_rxql_5");
}

void Choujiang3D::stepWalk()
{
    const Vec3 from = (*general_)->position(), to = footing(path_[pathIndex_ + 1]);
    // Measured once per hop, as the distance shrinks on the way. A gap of 103 gives a speed of 20,
    // and the fifth move covers what is left. z decides if it differs, otherwise x.
    if (hopFrame_ == 0) hopSpeed_ = std::trunc(std::abs(from.z != to.z ? to.z - from.z : to.x - from.x) / 5);
    if (hopFrame_ >= firstHopFrame && hopFrame_ <= lastHopFrame)
        (*general_)->moveTo({nearer(from.x, to.x, hopSpeed_), to.y, nearer(from.z, to.z, hopSpeed_)});
    if (++hopFrame_ >= hopFrames) land();
}

void Choujiang3D::land()
{
    const int cell = path_[++pathIndex_];
    const bool isLast = pathIndex_ + 1 == path_.size();
    // If the next cell is the other side of a junction, he turns towards the crossing instead of
    // taking the cell's own angle.
    const bool crosses = !isLast && rules::junctionPartner(cell) == path_[pathIndex_ + 1];
    hopFrame_ = 0;
    facing_ = !crosses ? cellAt(cell).angle : cell == 20 || cell == 13 ? 315 : 135;
    (*general_)->moveTo(footing(cell));
    (*general_)->PlayAction("jump", {.angle = facing_, .forcePlay = true});
    play("sou_rxql_5");
    if (isLast) arrive();
}

void Choujiang3D::arrive()
{
    setZhuanPan(false);
    isWalking_ = false;
    // With an empty path there is no cell to look up, and -1 keeps the record from being asked.
    const int cell = path_.empty() ? -1 : path_.back();
    const bool hasWon = cell >= 0 && record().choujiangRwdList()[cell].truthy() && !isTaken(cell);
    (*general_)->PlayAction(hasWon ? "happy" : "ready", {.angle = facing_});
    if (!hasWon) return endWalk();

    playAt("qmlz167", cell, 1.5);
    // Sets off the collecting animation, which refreshBox() plays and counts down.
    boxes_[std::size_t(cell)].collecting = collectFrames;
    play("sou_rxql_6");
    rt::App::instance().after(rejoicing, rt::handler(this, &Choujiang3D::endWalk));
}

void Choujiang3D::endWalk()
{
    // The timer set in arrive() may fire after dispose().
    if (!scene_) return;
    askForFrames(false);
    walkEnd_();
}

void Choujiang3D::placeBubble()
{
    if (bubble_) bubble_->setVisible(isWalking_);
    if (!isWalking_) return;
    if (!bubble_) {
        bubble_ = rt::make<rt::Sprite>();
        bubble_->addChild(QmImage::getQmImage("bubble", NAME));
        stepsLeft_ = makeText(QmTFStyle::VIP_TF, "");
        stepsLeft_->setFontName(Ui::font("bitmaoFontNum2"));
        stepsLeft_->setFontSize(Ui::px(40));
        stepsLeft_->setColor(0xFFFFFF);
        bubble_->addChild(stepsLeft_);
        overlay_->addChild(bubble_);
    }
    // With 4 steps rolled and 1 counted so far, the bubble shows 3.
    stepsLeft_->setText(rt::textOf(steps_ - rules::countedSteps(path_, pathIndex_)));
    stepsLeft_->moveTo((bubble_->children()[0]->width() - stepsLeft_->width()) / 2, Ui::px(10));

    const Vec3 feet = (*general_)->position();
    // A point 180 above his feet is projected onto the stage, so the bubble follows his head.
    const Vec3 head = (*general_)->CameraProject({feet.x, feet.y + 180, feet.z}, scene_->camera->camera3D());
    const bool isInner = path_[pathIndex_] >= rules::outerCells;
    bubble_->moveTo(head.x - (isInner ? 0 : 20), head.y - (isInner ? 30 : 60));
}

} // namespace game
