#include "qmSlg/QmSLGViewPlayer.h"

#include "basic/language/Say.h"
#include "component/Placing.h"
#include "component/UiBaseConfig.h"
#include "qmSlg/QmSLGFtCtrl.h"
#include "qmSlg/QmSLGFtDt.h"
#include "qmSlg/QmSLGFtStage.h"
#include "runtime/value/Random.h"
#include "sections/worldmap/slg/SlgCamera.h"
#include "utils/FrameRate.h"
#include "utils/sound/SoundManager.h"
#include "utils/textures/Textures.h"

namespace game {

using Ui = UiBaseConfig;
using Board = SLGFtObj;
using Event = rules::GridFight::Event;
using rt::scene::Vec3;
using rules::GridFight;

namespace {

constexpr int roundMs = 1000, blowMs = 520, fireMs = 700, guardMs = 450, endMs = 900;
constexpr int swingMs = 380;                      // from the beginning of a blow until it falls
constexpr double numberMs = 900, numberRise = 60; // pixels of the design
constexpr double longestFrameMs = 200;
constexpr double bodyWide = 0.24, bodyHigh = 1.3; // of a figure, in cells: half of the one, all of the other
constexpr double markShare = 0.94, ringShare = 1.06, flameScale = 0.75;

const GridFight& fight() { return QmSLGFtDt::instance().fight(); }
QmSLGFtStage& stage() { return QmSLGFtStage::instance(); }
Vec3 placeOf(int cell) { return QmSLGFtStage::placeOf(cell); }

void playOneOf(const char* name) // its three pitches
{
    SoundManager::instance().PlaySound(rt::textOf(name, rt::randomIndex(3)));
}

} // namespace

// --- The situation

void QmSLGViewPlayer::showSituation()
{
    if (!QmSLGFtStage::screen) return;
    steps_.clear();
    figures_.clear();
    for (int t = 0; t < rt::toInt(fight().record()["nowTeamNum"]); ++t) {
        auto& team = figures_.emplace_back();
        for (int m = 0; m < rt::toInt(fight().record()["nowTeams"][Board::getTKey(t)]["memNum"]); ++m) {
            const auto& figure = team.emplace_back(rt::make<GridFigure>(stage().land(), *stage().layer(),
                                                                        QmSLGFtDt::instance().beginningOf({t, m}),
                                                                        QmSLGFtDt::instance().isOwn(t)));
            figure->standAt(placeOf(fight().cellOf({t, m})));
            if (!fight().health({t, m})) figure->leave();
        }
    }
    shownRound_ = -1;
    lastFrameMs_ = rt::App::instance().now();
    endSubscriptions();
    eachFrame(rt::handler(this, &QmSLGViewPlayer::onFrame));
    settle();
}

void QmSLGViewPlayer::dispose()
{
    endSubscriptions();
    FrameRate::instance().setFrameRate(NAME, false);
    steps_.clear();
    marks_.clear();
    flames_.clear();
    numbers_.clear();
    figures_.clear();
    roundMovie_.reset();
    bars_.clear();
    ISLGExtViewPlayer::dispose();
}

// After what happened: all is shown as it is now.
void QmSLGViewPlayer::settle()
{
    then([this] { settleNow(); });
    if (fight().winner() >= 0) return pause(endMs);
    if (std::exchange(shownRound_, fight().round()) == fight().round()) return;
    then([this] {
        roundMovie_ = RndAniMovie::borrow(fight().round() + 1);
        roundMovie_->moveTo(0, Ui::roundNumY());
        QmSLGFtStage::screen->topSprite()->addChild(roundMovie_.ref());
        SoundManager::instance().PlaySound("map_drum");
    });
    pause(roundMs);
    then([this] { roundMovie_.reset(); });
}

void QmSLGViewPlayer::settleNow()
{
    for (int t = 0; t < int(figures_.size()); ++t)
        for (const Who who : fight().standing(t)) {
            GridFigure& figure = of(who);
            if (!figure.isBusy()) figure.standAt(placeOf(fight().cellOf(who)));
            figure.setHealth(fight().health(who), fight().fullHealth(who));
            figure.setGuarded(fight().isGuarded(who));
            figure.setTired(fight().turnOf() == t && !fight().mayAct(who));
        }
    showFires();
    bars_.showTurn(fight().round(), QmSLGFtDt::instance().isOwn(fight().turnOf()));
}

void QmSLGViewPlayer::showFires()
{
    auto before = std::exchange(flames_, {});
    for (const rt::Value fire : fight().record()["fires"].items())
        for (const rt::Value burns : fire["cells"].items()) {
            const int cell = rt::toInt(burns);
            if (auto same = before.extract(cell)) {
                flames_.insert(std::move(same));
                continue;
            }
            if (flames_.contains(cell)) continue;
            const auto stand = rt::make<rt::scene::Container>();
            stand->setPosition(placeOf(cell));
            stand->setRotationX(GridFigure::lean);
            stage().land()->addChild(stand);
            flames_[cell] = {
                stand,
                {rt::record({{"name", "qmlz156"}, {"scale", flameScale}, {"time", OwnParticle::forEver}}), stand}};
        }
    for (auto& [cell, flame] : before) {
        flame.particle = {};
        flame.stand->removeFromParent();
    }
}

// --- What the chosen one could do

void QmSLGViewPlayer::mark(int cell, const char* picture)
{
    const double side = Board::cellSide * (picture[0] == 'g' ? markShare : ringShare); // "grid..." or a ring
    MapCards card;
    card.addLying({Board::eastOf(cell) - side / 2, -Board::southOf(cell) - side / 2, side, side}, 0);
    const auto texture = Textures::getTextureByUrl(NAME, rt::textOf("fight/map/land/", picture, ".atf"), false, false);
    stage().land()->addChild(marks_.emplace_back(card.mesh(texture, MapCards::LINES)));
}

void QmSLGViewPlayer::foretell(Who who, int harm, bool isAimedAt) const
{
    if (!harm) return;
    of(who).setHint({.text = fight().surelyFells(who, harm) ? say("grid_fells") : rt::textOf("-", harm),
                     .isBad = who.team == fight().turnOf(),
                     .harm = isAimedAt ? harm : 0});
}

void QmSLGViewPlayer::showPlan(bool isLed)
{
    for (const auto& old : std::exchange(marks_, {}))
        old->removeFromParent();
    for (const auto& team : figures_)
        for (const auto& figure : team)
            figure->setHint({});
    const auto& plan = QmSLGFtCtrl::instance().plan();
    if (!plan) return bars_.hideOrders();

    const Who who{fight().turnOf(), plan->order.member};
    for (const Who one : fight().standing(who.team)) // one who was led about before goes back
        if (one != who) of(one).standAt(placeOf(fight().cellOf(one)));
    GridFigure& figure = of(who);
    if (const Vec3 goal = placeOf(plan->order.cell); (figure.goal() - goal).length() > 1) {
        std::deque<Vec3> way;
        if ((figure.place() - placeOf(fight().cellOf(who))).length() < 1)
            for (const int cell : fight().wayTo(who, plan->order.cell))
                way.push_back(placeOf(cell));
        else
            way.push_back(goal);
        isLed ? figure.standAt(goal) : figure.goTo(std::move(way));
    }
    plan->laysFire ? showFlames(fight(), plan->order, who) : showBlows(fight(), who);
    mark(plan->order.cell, "acting");
    foretell(who, fight().costOf(plan->order), true);
    bars_.showOrders(figure.name());
}

void QmSLGViewPlayer::showBlows(const GridFight& fight, Who who)
{
    const auto& order = QmSLGFtCtrl::instance().plan()->order;
    const auto reach = fight.reach(who);
    for (const int cell : reach)
        mark(cell, "gridWalk");
    for (int t = 0; t < int(figures_.size()); ++t)
        for (const Who foe : fight.standing(t)) {
            const int target = fight.cellOf(foe);
            if (t == who.team ||
                std::ranges::none_of(reach, [&](int cell) { return GridFight::distance(cell, target) == 1; }))
                continue;
            const int harm = fight.blow(who, foe, target);
            mark(target, "attack");
            const bool isAimedAt = order.deed == GridFight::STRIKE && order.target == target;
            foretell(foe, harm, isAimedAt);
            if (!isAimedAt) continue;
            mark(target, "gridAim");
            of(foe).face(of(who).place());
        }
}

void QmSLGViewPlayer::showFlames(const GridFight& fight, const GridFight::Order& order, Who who)
{
    for (int cell = 0; cell < GridFight::cells; ++cell)
        if (fight.allows({order.member, order.cell, GridFight::FIRE, cell})) mark(cell, "gridFire");
    if (order.deed != GridFight::FIRE) return;
    for (const int cell : fight.flames(order.target)) {
        mark(cell, "gridAim");
        if (const Who there = fight.at(cell); there && there != who) foretell(there, fight.burn(who, there), true);
    }
}

// A figure hides the middle of the cell behind him. There he is meant, and beside him the cell.
int QmSLGViewPlayer::cellUnder(double x, double y) const
{
    const SlgCamera& camera = SlgCamera::getInstance();
    const double side = camera.project({Board::cellSide, 0, 0}).x - camera.project({}).x;
    int found = QmSLGFtStage::cellAt(camera.groundAt(x, y));
    double nearest = 0;
    for (int t = 0; t < int(figures_.size()); ++t)
        for (const Who who : fight().standing(t)) {
            const rt::Point feet = camera.project(of(who).place());
            const bool isOnHim = std::abs(x - feet.x) < bodyWide * side && y < feet.y && y > feet.y - bodyHigh * side;
            if (!isOnHim || feet.y < nearest) continue;
            nearest = feet.y;
            found = QmSLGFtStage::cellAt(of(who).place());
        }
    return found;
}

// --- Playing

void QmSLGViewPlayer::then(std::function<void()> work)
{
    steps_.push_back([work = std::move(work)] { return work(), true; });
}

void QmSLGViewPlayer::pause(int ms)
{
    steps_.push_back([ms, end = std::optional<std::int64_t>()]() mutable {
        if (!end) end = rt::App::instance().now() + ms;
        return rt::App::instance().now() >= *end;
    });
}

void QmSLGViewPlayer::play(const std::vector<Event>& events)
{
    if (figures_.empty()) return;
    for (const Event& event : events)
        switch (event.kind) {
        case Event::WALK: playWalk(event); break;
        case Event::BLOW: playBlow(event, "sou_heavy"); break;
        case Event::ANSWER: playBlow(event, "sou_hit"); break;
        case Event::FIRE: playFire(event); break;
        case Event::BURN:
            then([this, event] { wound(event, "fireStrike", "sou_fire"); });
            pause(swingMs);
            break;
        case Event::GUARD: playGuard(event); break;
        }
    settle();
}

void QmSLGViewPlayer::playWalk(const Event& event)
{
    then([this, event] {
        GridFigure& walker = of(event.by);
        if ((walker.goal() - placeOf(event.cells.back())).length() < 1) return; // he has set out already
        std::deque<Vec3> way;
        for (const int cell : event.cells)
            way.push_back(placeOf(cell));
        walker.goTo(std::move(way));
    });
    steps_.push_back([this, who = event.by] { return !of(who).isBusy(); });
}

void QmSLGViewPlayer::playFire(const Event& event)
{
    then([this, event] {
        of(event.by).face(placeOf(event.cells.front()));
        of(event.by).act("ats");
        playOneOf("sou_fire");
    });
    pause(swingMs);
    then([this] { showFires(); });
    pause(fireMs);
}

void QmSLGViewPlayer::playGuard(const Event& event)
{
    then([this, event] {
        if (event.to == event.by) of(event.by).act("rally");
        world::BaseParticle::createParticle(rt::record({{"name", "heal"}, {"scale", GridFigure::scale}}),
                                            of(event.to).body());
        SoundManager::instance().PlaySound("sou_heal");
        of(event.to).setGuarded(true);
    });
    pause(guardMs);
}

void QmSLGViewPlayer::playBlow(const Event& event, const char* sound)
{
    then([this, event] {
        GridFigure &actor = of(event.by), &target = of(event.to);
        actor.face(target.place());
        target.face(actor.place());
        actor.act("atk");
    });
    pause(swingMs);
    then([this, event, sound] { wound(event, "hit", sound); });
    pause(blowMs);
}

void QmSLGViewPlayer::wound(const Event& event, const char* effect, const char* sound)
{
    GridFigure& target = of(event.to);
    world::BaseParticle::createParticle(rt::record({{"name", effect}, {"scale", GridFigure::scale}}), target.body());
    playOneOf(sound);

    const bool isOwn = QmSLGFtDt::instance().isOwn(event.to.team);
    const auto words =
        makeText(isOwn ? QmTFStyle::battleData_TF7 : QmTFStyle::battleData_TF0, rt::textOf("-", event.harm));
    const rt::Point head = target.overHead();
    words->moveTo(head.x - words->width() / 2, head.y);
    stage().layer()->addChild(words);
    numbers_.push_back({words});

    if (event.left > 0) {
        target.act("beaten");
    } else {
        target.fall();
        playOneOf("sou_die");
    }
    target.setHealth(event.left, fight().fullHealth(event.to));
}

void QmSLGViewPlayer::onFrame()
{
    const auto now = rt::App::instance().now();
    const double ms = std::min(double(now - std::exchange(lastFrameMs_, now)), longestFrameMs);
    stage().update(ms);
    while (!steps_.empty()) {
        Step step = std::move(steps_.front()); // it may end all the others
        steps_.pop_front();
        if (!step()) {
            steps_.push_front(std::move(step));
            break;
        }
    }
    bool isBusy = isPlaying() || stage().isTouched();
    for (const auto& team : figures_)
        for (const auto& figure : team) {
            figure->update(ms);
            isBusy |= figure->isBusy();
        }
    std::erase_if(numbers_, [&](Number& number) {
        number.ms += ms;
        number.node->setY(number.node->y() - Ui::px(numberRise) * ms / numberMs);
        number.node->setAlpha(std::clamp(2 * (1 - number.ms / numberMs), 0.0, 1.0));
        if (number.ms < numberMs) return false;
        number.node->removeFromParent();
        return true;
    });
    FrameRate::instance().setFrameRate(NAME, isBusy,
                                       stage().isTouched() ? FrameRate::PLAY_SCROLL_AREA_FRAME_RATE
                                                           : FrameRate::PLAY_FADE_MOVIE_FRAME_RATE);
}

} // namespace game
