/*
 * Turns one step of an act into a timeline of calls placed at frame numbers, which move the cells,
 * the horse and the turntable. ybcjStepList picks a builder by the step's actType, and the builder
 * combines small shared movements. What a builder reads directly, such as cell positions or the
 * ordered cards, is taken while the timeline is built; what stands in a lambda happens when its
 * frame comes. A taken cell is left faded, enlarged and without its bag until a refill step brings
 * it back to normal.
 */
#include "sections/yuanbaoChouJiang/ani/YbcjSteps.h"

#include "sections/rwdBox/RwdGetAnis.h"
#include "sections/yuanbaoChouJiang/YBCJ3DContainSp.h"
#include "sections/yuanbaoChouJiang/YBCJZhuanPanView.h"
#include "sections/yuanbaoChouJiang/YuanBaoChouJiangMainView.h"
#include "utils/sound/SoundManager.h"

namespace game {

namespace {

using rt::Value;
using Vec3 = rt::scene::Vec3;
using Cell = YBCJ3DView*; // the board holds it, and no entry outlives the board

YuanBaoChouJiangMainView& screen() { return YuanBaoChouJiangMainView::instance(); }
YBCJ3DContainSp& board() { return *screen().ybcj3DContainSp; }
YBCJZhuanPanView& turntable() { return *screen().ybcjZhuanPanView; }
Cell cellAt(int index) { return board().getYbcj3DView(index).get(); }

// --- What the steps are made of

void sound(StepList& steps, int frame, const char* name)
{
    steps.at(frame, [name] { SoundManager::instance().PlaySound(name); });
}

void pose(StepList& steps, int frame, Cell cell, double alpha, double scale)
{
    steps.at(frame, [=] {
        cell->setAlphaReward3D(alpha);
        cell->setScale(scale);
    });
}

// Alpha and scale fall together from 2 to 1.2 over five frames, and frame first + 6 sets both to
// exactly 1. That also undoes the 0.1 and 2.8 at which lift leaves a cell.
void land(StepList& steps, int first, Cell cell)
{
    for (int k = 0; k < 5; ++k)
        pose(steps, first + k, cell, 2 - 0.2 * k, 2 - 0.2 * k);
    pose(steps, first + 6, cell, 1, 1);
}

void lift(StepList& steps, int first, Cell cell)
{
    sound(steps, first, "sou_yantujiangli");
    for (int m = 0; m < 10; ++m)
        pose(steps, first + m, cell, 1 - 0.1 * m, 1 + 0.2 * m);
    steps.at(first + 9, [cell] { cell->refreshBagVisible(false); });
}

// Each cell's new bag stands in the step under its number.
void refill(StepList& steps, const std::vector<int>& path, const Value& step)
{
    for (int frame = 0; const int index : path) {
        // The two frames are used up even if the board lacks the cell. The second cell of a path
        // starts at frame 2: its bag is hidden at 2, gets its new id at 3, and shows and lands
        // from 4.
        const int first = std::exchange(frame, frame + 2);
        const Cell cell = cellAt(index);
        if (!cell) continue;
        steps.at(first, [cell] { cell->refreshBagVisible(false); });
        steps.at(first + 1, [cell, id = rules::textOrEmpty(step[rt::textOf(index)])] { cell->refreshBagId(id); });
        steps.at(first + 2, [cell] { cell->refreshBagVisible(true); });
        land(steps, first + 2, cell);
    }
    // lastFrame is asked only now that the cells have their entries, so the record's bags are
    // taken over once the last cell has landed.
    steps.at(steps.lastFrame(), [] { screen().refreshViewList(); });
}

// From both ends of the ring towards its middle.
void flyIn(StepList& steps)
{
    const int count = int(board().ybcj3DViewVec.size());
    sound(steps, 0, "sou_vipup");
    for (int i = 0; i < count; ++i) {
        pose(steps, 0, cellAt(i), 0, 2);
        // With 20 cells, 0 and 19 start at frame 1 and the middle pair, 9 and 10, at frame 10.
        // Until then the alpha of 0 from frame 0 keeps them unseen.
        land(steps, 1 + (i < count / 2 ? i : count - 1 - i), cellAt(i));
    }
}

// One for every 15 units, the last on the last cell.
std::vector<Vec3> pointsAlong(const std::vector<int>& path)
{
    const Vec3 from = cellAt(path.front())->position(), to = cellAt(path.back())->position();
    // Cut down to a whole number, so 100 units give 6 points. Less than 15 units, as for a path of
    // a single cell, gives none, and then no horse runs. Only the two end cells shape the line,
    // and path must not be empty.
    const int count = int(std::hypot(to.x - from.x, to.y - from.y, to.z - from.z) / 15);
    std::vector<Vec3> points;
    for (int k = 1; k <= count; ++k)
        points.push_back({from.x + (to.x - from.x) * k / count, from.y + (to.y - from.y) * k / count,
                          from.z + (to.z - from.z) * k / count});
    return points;
}

std::size_t getLocalIndex(const std::vector<Vec3>& points, const Vec3& place)
{
    const auto away = [&](const Vec3& point) {
        return std::abs(place.x - point.x + place.y - point.y + place.z - point.z);
    };
    return std::size_t(std::ranges::min_element(points, {}, away) - points.begin());
}

// The horse reaches point j at frame 15 + j, and a cell tied to that point is lifted two frames
// later. With 6 points it runs from frame 15 to 20 and is hidden at 23, and the last cell has its
// boom at 27.
void gallop(StepList& steps, const std::vector<int>& path, const std::vector<Vec3>& points)
{
    std::vector<Cell> passed(points.size());
    for (const int index : path)
        passed[getLocalIndex(points, cellAt(index)->position())] = cellAt(index);

    for (std::size_t j = 0; j < points.size(); ++j) {
        const int frame = 15 + int(j);
        if (j % 5 == 0) sound(steps, frame, "horse_run");
        steps.at(frame, [place = points[j]] { board().setHorseXYZ(place); });
        if (!passed[j]) continue;
        lift(steps, frame + 2, passed[j]);
        if (j > 0) continue;
        steps.at(frame, [cell = passed[j]] { cell->showBoom2(); });
        sound(steps, frame, "sou_lijingqilang");
    }
    const int count = int(points.size());
    steps.at(count + 17, [] { board().hideHorse(); });
    steps.at(count + 21, [cell = cellAt(path.back())] { cell->showBoom3(); });
    sound(steps, count + 21, "sou_lijingqilang");
}

// --- The steps

void Ybcj3DViewInitAni(StepList& steps, const Value&)
{
    flyIn(steps);
    steps.at(0, [] {
        screen().setControlsEnable(false); // the answer to a refresh would be missed while this act plays
        screen().refreshSelectCardView();
    });
}

void Ybcj3DViewRefreshAni(StepList& steps, const Value&)
{
    // Runs at once and not at a frame, so the cells already hold the new bags when flyIn makes
    // them appear.
    screen().refreshViewList();
    flyIn(steps);
}

// {cards, held}: as they were drawn. One after the other turns over, then they slide into the order of their cell.
void Ybcj3DCardCellShowAni(StepList& steps, const Value& step)
{
    constexpr double turning[]{0.66, 0.33, 0, 0.33, 0.66, 1};
    // A card starts every 4 frames and needs 6, so the third is done at frame 13. The slide covers
    // frames 19 to 23, and the cell lights up at 24.
    constexpr int slideAt = 18, slideFrames = 5, lightAt = slideAt + slideFrames + 1;
    const rules::Cards ordered = screen().selectedCards();
    rules::Cards free = ordered;
    for (int card = 0; card < int(ordered.size()); ++card) {
        const int color = rt::toInt(step["cards"][card]);
        for (int frame = 4 * card; const double width : turning)
            if (!(step["held"] == card)) steps.at(frame++, [=] { turntable().poseCard(card, card, width); });
        // The third width is 0, so the colour changes while the card is edge-on. A held card gets
        // its colour here too, only without turning.
        steps.at(4 * card + 2, [=] { turntable().setCardColor(card, color); });
        sound(steps, 4 * card + 2, "sou_ybcj_card");

        // Say 3, 1, 3 were drawn and the order is 1, 3, 3: the first card slides to place 1, the
        // second to place 0, and the third stays at 2. The -1 closes a place once it is taken, so
        // two cards of one colour don't end on the same one.
        const auto found = std::ranges::find(free, color);
        if (found == free.end()) continue;
        *found = -1;
        const double way = double(found - free.begin()) - card;
        for (int k = 1; k <= slideFrames; ++k)
            steps.at(slideAt + k, [=] { turntable().poseCard(card, card + way * k / slideFrames); });
    }
    steps.at(lightAt, [ordered] {
        screen().refreshSelectCardView();
        screen().startAnimation(ordered);
    });
    sound(steps, lightAt, "sou_rxql_4");
    steps.lastUntil(lightAt + 16);
}

void Ybcj3DViewSingleRewardAni(StepList& steps, const Value& step)
{
    const Cell cell = cellAt(rt::toInt(step["cellUseIndex"]));
    if (!cell) return;
    steps.at(0, [cell] { cell->showBoom2(); });
    lift(steps, 0, cell);
}

void Ybcj3DViewSingleReward2Ani(StepList& steps, const Value& step)
{
    refill(steps, {rt::toInt(step["cellUseIndex"])}, step);
}

// {selectArrowType, selectArrowIndex, cellIndexArr}
void Ybcj3DViewMoreRewardAni(StepList& steps, const Value& step)
{
    const int start = rt::toInt(step["selectArrowIndex"]);
    std::vector<int> path = runOrder(start, step["cellIndexArr"]);
    std::erase_if(path, [](int index) { return !cellAt(index); });
    const std::vector<Vec3> points = path.empty() ? std::vector<Vec3>() : pointsAlong(path);
    // Leaves time for gallop: with 6 points the last bag is gone at frame 31 and the turn back
    // starts at 36. Without points it starts at 30.
    const int back = int(points.size()) + 30;

    steps.at(0, [] { screen().setYbcjZhuanPanVisible(false); });
    for (int i = 0; i < 10; ++i) {
        steps.at(i, [i] { screen().setRotation((i + 1) * 3); });
        steps.at(back + i, [i] { screen().setRotation(30 - (i + 1) * 3); });
    }
    steps.at(back + 21, [] { screen().setYbcjZhuanPanVisible(true); });
    if (points.empty()) return;

    const Cell first = cellAt(start) ? cellAt(start) : cellAt(path.front());
    steps.at(11, [first, angle = angleOfArrow(rt::toInt(step["selectArrowType"]))] {
        screen().refreshSelectCardView();
        board().showHorse();
        board().setHorseXYZ(first->position());
        board().playHorseAction(angle);
    });
    sound(steps, 11, "Neigh");
    gallop(steps, path, points);
}

void Ybcj3DViewMoreReward2Ani(StepList& steps, const Value& step)
{
    refill(steps, runOrder(rt::toInt(step["selectArrowIndex"]), step["cellIndexArr"]), step);
}

Timeline Ybcj3DViewMouseBtnTrueAni(bool isActive, const StepList::Done& done)
{
    StepList steps(&screen(), done);
    steps.at(0, [isActive] { screen().setControlsEnable(isActive); });
    return steps.take();
}

constexpr std::pair<rules::IngotStep, void (*)(StepList&, const Value&)> onTheBoard[]{
    {rules::STEP_TAKE_ONE, &Ybcj3DViewSingleRewardAni}, {rules::STEP_REFILL_ONE, &Ybcj3DViewSingleReward2Ani},
    {rules::STEP_RUN, &Ybcj3DViewMoreRewardAni},        {rules::STEP_REFILL_RUN, &Ybcj3DViewMoreReward2Ani},
    {rules::STEP_CARDS, &Ybcj3DCardCellShowAni},        {rules::STEP_BUILD, &Ybcj3DViewInitAni},
    {rules::STEP_REFRESH, &Ybcj3DViewRefreshAni}};

} // namespace

std::optional<Timeline> ybcjStepList(const Value& step, const StepList::Done& done)
{
    const Value type = step["actType"];
    if (type == rules::STEP_REWARDS) return RwdGetAnis::getRwdGetAnis(step["rwdArr"], step["title"], done);
    if (type == rules::STEP_CONTROLS) return Ybcj3DViewMouseBtnTrueAni(step["active"].truthy(), done);
    // Has to come before the table is searched, since a step from there is built only if the board
    // already has cells.
    if (type == rules::STEP_BUILD) screen().init3DViewForAni();

    for (const auto& [kind, build] : onTheBoard) {
        if (!(type == kind)) continue;
        const auto& cells = screen().ybcj3DContainSp;
        StepList steps(cells ? static_cast<rt::Counted*>(cells.get()) : &screen(), done);
        if (cells && !cells->ybcj3DViewVec.empty()) build(steps, step);
        return steps.take();
    }
    return {};
}

std::vector<int> runOrder(int start, const Value& furtherCells)
{
    constexpr int last = rules::ingotCells - 1;
    std::vector<int> path;
    for (const Value cell : furtherCells.items())
        path.push_back(rt::toInt(cell));
    const auto has = [&](int cell) { return std::ranges::count(path, cell) > 0; };
    // A run from 0 that includes 19 goes down across the seam. Counting the start as 20 puts 19
    // and 18 below it, so the path is reversed to 19, 18, 0 before the 0 is moved.
    const int from = start == 0 && has(last) ? rules::ingotCells : start;
    const bool isForward = std::ranges::any_of(path, [&](int cell) { return cell > from; });

    path.push_back(start);
    std::ranges::sort(path);
    if (!isForward) std::ranges::reverse(path);
    if (!has(0) || !(has(last) || has(1))) return path;

    std::erase(path, 0);
    // Sorting can leave 0 at the wrong end. For 18, 19, 0 the rest is 18, 19 and the 0 goes last;
    // for 0, 19, 18 the rest is 19, 18 and it goes first. If the rest is 1, 2, it goes first as
    // well.
    const bool leads = has(last) ? path.front() == last : path.front() == 1 && path.size() > 1;
    path.insert(leads ? path.begin() : path.end(), 0);
    return path;
}

} // namespace game
