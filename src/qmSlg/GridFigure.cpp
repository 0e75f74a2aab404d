/*
 * Shows one general as three things that move together: the base flat on the ground, the leaning
 * figure above it, and a flat badge with his health bar and words on the stage. The setters and
 * orders mostly just store a state; update() has to run each frame to walk him along way_, fade
 * him out once he has fallen, and bring the badge to where the camera now sees him. place_ is his
 * point on the ground, from which all three get their positions. fallenMs_ below zero means that
 * he has not fallen.
 */
#include "qmSlg/GridFigure.h"

#include "basic/language/Say.h"
#include "component/Placing.h"
#include "component/UiBaseConfig.h"
#include "sections/worldmap/slg/MapLand.h"
#include "sections/worldmap/slg/SlgCamera.h"
#include "slg/SLGFtObj.h"
#include "utils/math/MathEx.h"
#include "utils/textures/Textures.h"

namespace game {

using Ui = UiBaseConfig;

namespace {

constexpr double pace = 1.15, framesPerSecond = 30;               // units for each ms, and of his actions
constexpr double fallMs = 1400, fadeMs = 500;                     // and then he is gone
constexpr double barWidth = 62, barTaller = 1.5, barBelow = 0.34; // in pixels of the design, and in cells
constexpr double headAbove = 1.5;                                 // in cells, as he leans
constexpr double blinkMs = 500;
constexpr double baseSide = SLGFtObj::cellSide * 0.82;

constexpr std::uint32_t goodColor = 0xFFE27A, badColor = 0xFF8468, guardColor = 0xA8E0FF;

} // namespace

GridFigure::GridFigure(const rt::Ref<rt::scene::Container>& land, rt::Sprite& layer, const rt::Value& record,
                       bool isOwn)
    : bar_(rt::make<Blood>(Blood::BACK, isOwn ? Blood::FRIEND : Blood::FOE)),
      angle_(isOwn ? 0 : 180)
{
    MapCards card;
    card.addLying({-baseSide / 2, -baseSide / 2, baseSide, baseSide}, 0);
    base_ = card.mesh(Textures::getTextureByUrl(
                          NAME, isOwn ? "fight/map/land/gridOwn.atf" : "fight/map/land/gridFoe.atf", false, false),
                      MapCards::LINES);
    land->addChild(base_);

    stand_->setRotationX(lean);
    land->addChild(stand_);
    figure_->SetParentContain(stand_);
    figure_->setUseShadow(world::DisplayObject::SHADOW_NONE);
    // The figure gets a copy, so nothing it does to its data reaches the caller's record.
    figure_->setData(rt::deepCopy(record), {});
    figure_->setExtScale(scale);
    figure_->hideBaseParticles();
    stand();

    setScale(*bar_, Ui::px(barWidth) / bar_->width());
    // The scale just set fits the bar to its width; only the height is then stretched further,
    // which is why this comes second.
    bar_->setScaleY(barTaller * bar_->scaleY());
    bar_->setX(-Ui::px(barWidth) / 2);
    badge_->addChild(bar_);
    layer.addChild(badge_);
}

GridFigure::~GridFigure()
{
    // The land and the layer hold the nodes too, so without the removals below they would go on
    // showing him after he is gone.
    marks_.giveBackAll();
    figure_->Release(60); // he may be back soon
    badge_->removeFromParent();
    stand_->removeFromParent();
    base_->removeFromParent();
}

std::string GridFigure::name() const { return figure_->curGeneral()->name(); }

// --- Where he is

void GridFigure::standAt(const Vec3& to)
{
    way_.clear();
    place(to);
    // A running action ends in stand() by its callback, and a fallen one must not get up again, so
    // both keep their pose.
    if (!isActing_ && !hasFallen()) stand();
}

void GridFigure::goTo(std::deque<Vec3> way)
{
    way_ = std::move(way);
    // A new way ends any action as far as isBusy() goes; from here on it is the way that keeps him
    // busy.
    isActing_ = false;
    if (!way_.empty()) play(GenBase::ACTION_RUN, -1);
}

void GridFigure::place(const Vec3& to)
{
    place_ = to;
    stand_->setPosition(to + Vec3(0, 10, 0));
    base_->setPosition(to);
}

rt::Point GridFigure::overHead() const
{
    return SlgCamera::getInstance().project(place_ + Vec3(0, 0, headAbove * SLGFtObj::cellSide));
}

void GridFigure::face(const Vec3& point)
{
    const Vec3 way = point - place_;
    // Angle 0 looks along +x and 180 along -x, as the two sides begin; a way of (0, 0, 100) gives
    // -90. At a distance of 1 or less there is no useful direction, and he keeps the old one.
    if (way.length() > 1) angle_ = -std::atan2(way.z, way.x) * MathEx::RADIAN_TO_ANGLE;
}

// --- What he does

void GridFigure::play(const std::string& action, int times, const world::ActionPlay::Callback& callback)
{
    // Run and ready pass -1 and are not forced, since update() asks for the run again at every
    // step. Single actions pass 0, and are forced and shown with their effects.
    figure_->PlayAction(
        action, {.angle = angle_, .forcePlay = times >= 0, .times = times, .callback = callback, .effect = times >= 0});
}

void GridFigure::stand()
{
    isActing_ = false;
    play(GenBase::ACTION_READY, -1);
}

void GridFigure::act(const std::string& action)
{
    if (!figure_->HasAction(action)) return; // he has not come yet
    // Set before play(): if the callback came at once, setting it afterwards would leave him busy
    // for good.
    isActing_ = true;
    play(action, 0, rt::handler(this, &GridFigure::stand));
}

void GridFigure::fall()
{
    fallenMs_ = 0;
    badge_->setVisible(false);
    play(GenBase::ACTION_DIE, 0);
}

void GridFigure::leave()
{
    // With the whole time already past, the next update() finds alpha 0 and hides him without
    // showing the fall.
    fallenMs_ = fallMs;
    badge_->setVisible(false);
}

// --- What one reads of him

void GridFigure::setHealth(int health, int full)
{
    health_ = health;
    full_ = full;
}

void GridFigure::setTired(bool isTired)
{
    // For a fallen general this does not last: update() writes the same alpha in each frame.
    base_->material()->alpha = isTired ? 0.45 : 1;
    badge_->setAlpha(isTired ? 0.8 : 1);
}

void GridFigure::setGuarded(bool isGuarded)
{
    if (std::exchange(isGuarded_, isGuarded) == isGuarded) return;
    marks_.giveBackAll("guard");
    if (!isGuarded) return;
    const auto words = addWords("guard", say("grid_guarded"), Ui::fontSize0(), guardColor);
    words->moveTo(-words->width() / 2, bar_->height());
}

void GridFigure::setHint(const Hint& hint)
{
    marks_.giveBackAll("hint");
    hint_ =
        hint.text.empty() ? nullptr : addWords("hint", hint.text, Ui::fontSize2(), hint.isBad ? badColor : goodColor);
    threat_ = hint.harm;
    // Placed at once, so that new words do not wait for the next update() to get their position.
    placeHint();
}

void GridFigure::placeHint()
{
    if (!hint_) return;
    const double top = std::max(overHead().y - hint_->height(), Ui::topY1()); // the top bar hides what is higher
    // The hint is a child of the badge, so the badge's own y is taken off: a top of 270 on the
    // stage with the badge at 420 gives -150.
    hint_->moveTo(-hint_->width() / 2, top - badge_->y());
}

rt::Ref<QmTextfield> GridFigure::addWords(const char* group, const std::string& text, double size, std::uint32_t color)
{
    const auto words = marks_.keep(makeText(QmTFStyle::battleData_TF5, text), group);
    words->rt::TextField::setIsStroke(true);
    words->setFontSize(size);
    words->setColor(color);
    badge_->addChild(words);
    return words;
}

// --- Each frame

void GridFigure::update(double ms)
{
    double left = pace * ms;
    // One frame may pass several points: 100 ms give 115 units, so with the next point 50 away he
    // reaches it and has 65 left for the one after. If the point is farther than what is left, he
    // goes part of the way, left falls below zero and the loop ends.
    while (left > 0 && !way_.empty()) {
        const Vec3 ahead = way_.front() - place_;
        const double away = ahead.length();
        if (away > 1) {
            // The turn comes first, since play() hands on angle_.
            face(way_.front());
            play(GenBase::ACTION_RUN, -1);
        }
        place(away <= left ? way_.front() : place_ + ahead * (left / away));
        left -= away;
        if (left >= 0) way_.pop_front();
        if (way_.empty()) stand();
    }
    if (hasFallen()) {
        fallenMs_ += ms;
        // He stays fully visible for 900 ms, is at 0.5 after 1150 and at 0 after 1400, when the
        // figure is hidden altogether.
        const double alpha = std::clamp((fallMs - fallenMs_) / fadeMs, 0.0, 1.0);
        figure_->setAlpha(alpha);
        base_->material()->alpha = alpha;
        if (alpha == 0) stand_->setVisible(false);
    }
    figure_->setFrameRate(ms * framesPerSecond / 1000);
    figure_->Update();
    figure_->isUpdate = false;

    const rt::Point seen = SlgCamera::getInstance().project(place_ - Vec3(0, 0, barBelow * SLGFtObj::cellSide));
    // Whole pixels, and before placeHint(), which reckons from the badge's y.
    badge_->moveTo(std::round(seen.x), std::round(seen.y));
    placeHint();

    // The cycle lasts 1000 ms. With health 70 and a threat of 20 the bar shows 50 in its first
    // half and 70 in its second; without a threat it stands still.
    threatMs_ = std::fmod(threatMs_ + ms, 2 * blinkMs);
    bar_->setPercent(health_ - (threatMs_ < blinkMs ? threat_ : 0), full_);
}

} // namespace game
