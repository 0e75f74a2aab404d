/*
 * Builds the actions of a fighting role as tables of steps. A few beats tie steps to frames of a
 * clip, and the frames between them are interpolated. Loops, single moves and strikes all go
 * through add, which gives each step its frame and a body that can be hit; the callers then lay
 * triggers, movement and jumps over these steps. The reach grows with each strike, so role comes
 * last, when the moves are complete.
 */
#include "content/make/Moves.h"

#include "content/model/Motions.h"

namespace content {

namespace {

constexpr double poisedBefore = 3.6; // frames of a clip before its blow
constexpr int stepsOfLunge = 2;

rt::Value goTo(const char* action) { return rt::record({{"action", action}}); }

// Beats are pairs of step and frame in rising order, and the step must not lie beyond the last
// one. With {0, 1.5}, {2, 3.5}, {7, 13}, step 4 lies two fifths of the way from 3.5 to 13, which
// gives 7.3. The beat before is always earlier than the step, so the division is never by zero.
double frameAt(const Moves::Beats& beats, int step)
{
    const auto next = std::ranges::find_if(beats, [&](const auto& beat) { return beat.first >= step; });
    if (next == beats.begin()) return next->second;
    return std::lerp(next[-1].second, next->second, double(step - next[-1].first) / (next->first - next[-1].first));
}

// Distance from the origin to the farthest upper corner: from -20, to 30, half width 40 and top
// 120 give 130.
double reachOf(const Box& box) { return std::hypot(std::max(-box.from, box.to), box.halfWidth, box.top); }

} // namespace

Footage footageOf(std::string_view timing, std::string_view clip)
{
    // The timing must be one of the model's, as the result of the search is used unchecked.
    // Without a clip name, the timing's name serves for both.
    const auto& row = *std::ranges::find(model::timings(), timing, &model::Timing::name);
    return {std::string(clip.empty() ? timing : clip), row.frames, row.blow};
}

rt::Value Box::record(double weight) const
{
    // The engine gets a corner and sizes, while a box is kept by its sides: a half width of 40
    // becomes z -40 and depth 80.
    return rt::record({{"x", from},
                       {"y", bottom},
                       {"z", -halfWidth},
                       {"width", to - from},
                       {"height", top - bottom},
                       {"depth", 2 * halfWidth},
                       {"weight", weight}});
}

// --- Triggers

rt::Value trigger(const char* id, const Fields& fields)
{
    const auto entry = rt::record({{"id", id}});
    for (const auto& [key, value] : fields)
        entry.set(key, value);
    return entry;
}

rt::Value particleAt(const char* effect, const Fields& more)
{
    Fields fields{{"className", effect}, {"angle", "same"}};
    // The caller's fields come last, so that an angle among them takes the place of "same".
    fields.insert(fields.end(), more.begin(), more.end());
    return trigger("particle", fields);
}

rt::Value soundOf(const char* name) { return trigger("sound", {{"className", name}}); }
rt::Value oneOf(const char* sound)
{
    // Three variants with equal weight: "level_hit" gives level_hit0, level_hit1 and level_hit2.
    const auto weights = rt::record();
    for (int i = 0; i < 3; ++i)
        weights.set(rt::textOf(sound, i), 1);
    return trigger("sound", {{"className", weights}});
}

rt::Value blowTrigger(Force force, bool stopsBoth)
{
    // Indexed by the force, so both lists must follow the order of its values.
    constexpr double pushes[] = {9, 26, 18}, frictions[] = {4, 5, 1.5};
    const auto list = rt::array(
        {force == Force::finisher ? trigger("throwUp", {{"speed", 34}}) : trigger("playAction", {{"action", "hit"}}),
         trigger("pushBack", {{"speed", pushes[int(force)]}, {"friction", frictions[int(force)]}}),
         particleAt("levelSplash"), force == Force::light ? oneOf("level_hit") : oneOf("level_heavy")});
    if (stopsBoth) list.push(trigger("hitStop", {{"duration", force == Force::finisher ? 2 : 1}}));
    if (stopsBoth && force == Force::finisher) list.push(trigger("time", {{"duration", 1}, {"isMaster", true}}));
    return list;
}

// --- Actions

Moves::Moves(const Box& body, bool yieldsToSkills) : body_(body), yieldsToSkills_(yieldsToSkills), reach_(reachOf(body))
{}

Action& Moves::add(const std::string& name, const Footage& footage, const Beats& beats)
{
    // The last beat is the last step, so beats up to step 7 make 8 frames. This also keeps frameAt
    // within the beats.
    auto& action = actions_.emplace_back(
        Action{.name = name, .frames = beats.back().first + 1, .more = {{"extendAction", 1}, {"url", footage.clip}}});
    const auto areas = rt::array({body_.record()});
    for (int step = 0; step < action.frames; ++step)
        at(action, step, {{"displayFrame", frameAt(beats, step)}, {"defence_area", areas}});
    return action;
}

Action& Moves::loop(const std::string& name, const Footage& footage, int steps)
{
    // Stops one step short of the clip's end, because step 0 shows that same pose again. With 24
    // frames in 8 steps, each step takes 3 and the last shows 21.
    auto& action = add(name, footage, {{0, 0}, {steps - 1, footage.frames * (steps - 1.0) / steps}});
    action.more.insert(action.more.end(), {{"playerMove", 1}, {"playerControlMove", 1}});
    return action;
}

Action& Moves::once(const std::string& name, const Footage& footage, const Beats& beats, const char* then)
{
    auto& action = add(name, footage, beats);
    action.more.insert(action.more.end(), {{"playerMove", 1}, {"breakoff_action_self", 0}});
    if (!yieldsToSkills_) action.more.emplace_back("breakoff_action_self_skill", 0);
    // The jump sits on the last step. Without a following action the move just ends there.
    if (then) at(action, action.frames - 1, {{"frame_goto", goTo(then)}});
    return action;
}

// He rises to the blow in the first half of his wind-up and then stands poised, for all to see.
Action& Moves::strike(const std::string& name, const Strike& row)
{
    const double blow = row.footage.blow, poised = blow - poisedBefore;
    const int end = row.windUp + row.after;
    // With blow 12, wind-up 6, after 10 and 30 frames, the beats are {0, 0}, {3, 7.6}, {5, 9.4},
    // {6, 12.5}, {16, 29}: a quick rise, a slow poise, then a leap over the blow. A wind-up below
    // 4 has no time for the rise and starts close to the poise, here at 7.4.
    Beats beats{{0, row.windUp < 4 ? poised - 1 : 0}};
    if (row.windUp >= 4) beats.emplace_back(row.windUp / 2, poised - 0.8);
    beats.insert(beats.end(), {{row.windUp - 1, poised + 1}, {row.windUp, blow + 0.5}, {end, row.footage.frames - 1}});

    auto& action = once(name, row.footage, beats);
    // The farthest forward edge of the areas once the lunge has carried them. It stays 0 for a
    // strike without areas, which aims within the wider radius instead.
    double reach = 0;
    for (const auto& box : row.areas)
        reach = std::max(reach, box.to + row.lunge);
    const auto opening =
        rt::array({trigger("aim", {{"radius", row.areas.empty() ? 1200 : 400}, {"angle", 100}, {"reach", reach}})});
    if (row.range) opening.push(trigger("attackRange", {{"type", row.range}}));
    at(action, 0, {{"frame_trigger", opening}});
    // Spreads the lunge over the last steps up to the blow: a wind-up of 6 and a lunge of 60 move
    // 30 in step 5 and 30 in step 6.
    for (int step = row.windUp - stepsOfLunge + 1; row.lunge != 0 && step <= row.windUp; ++step)
        at(action, step, {{"distance", row.lunge / stepsOfLunge}});

    const auto areas = rt::array();
    for (const auto& box : row.areas) {
        areas.push(box.record(row.weight));
        // Kept for the bound in role, which has to enclose the widest strike as well as the body.
        reach_ = std::max(reach_, reachOf(box));
    }
    at(action, row.windUp, {{"frame_trigger", rt::array(row.shows)}});
    if (areas.size() > 0) at(action, row.windUp, {{"attack_area", areas}, {"attack_trigger", blowTrigger(row.force)}});
    // The next strike can be called from some steps after the blow until just before the end. With
    // wind-up 6, opens 4 and after 10, these are steps 10 to 15.
    for (int step = row.windUp + row.opens; row.next && step < end; ++step)
        at(action, step, {{"input_goto", onPress(row.next)}});
    if (row.force == Force::finisher) action.more.emplace_back("brokenDefense", 1);
    return action;
}

void Moves::addSuffering()
{
    const auto fall = footageOf("die");
    const double last = fall.frames - 1;
    once("hit", footageOf("beaten"), {{0, 1.5}, {2, 3.5}, {7, 13}});
    once("stun0", footageOf("vertigo"), {{0, 0}, {40, 47}});
    once("pickUp", fall, {{0, 2}, {2, 4}, {4, 11.5}, {9, 13.5}}, nullptr);
    // Getting up uses the clip of the fall: it runs on to frame 18, rests there, and then plays
    // backwards to 0. He can be hit again from the last step on.
    auto& rising = once("pickUp_1", fall, {{0, 14.5}, {2, 18}, {8, 18}, {9, 14}, {13, 9}, {17, 0}});
    rising.more.emplace_back("breakoff_action_self_skill", 0);
    untouchable(rising, 0, rising.frames - 2);
    // Both pointers are held while the second action is added, so the container of actions must
    // not move its elements when it grows.
    for (auto* action : {&once("die", fall, {{0, 1}, {11, last}}, nullptr), &once("lie", fall, {{0, last}}, nullptr)})
        untouchable(*action, 0, action->frames - 1);
}

void Moves::untouchable(Action& action, int from, int to)
{
    // Replaces the area step by step. The array from add is shared by the steps of an action, so
    // emptying it would change them all.
    for (int step = from; step <= to; ++step)
        at(action, step, {{"defence_area", rt::Value()}});
}

rt::Value Moves::onPress(const char* action)
{
    const auto jump = goTo(action);
    jump.set("condition", rt::array({rt::record({{"attri", "attack"}, {"op", "=="}, {"value", 1}})}));
    return rt::array({jump});
}

Role Moves::role(std::string mesh, Fields more) const
{
    // Rounded up, so that the bound never falls short of the reach. Strikes added after this call
    // would not be counted.
    more.emplace_back("bound", rt::record({{"radius", std::ceil(reach_)}}));
    return {.mesh = std::move(mesh), .actions = {actions_.begin(), actions_.end()}, .more = more, .form = Form::amf};
}

} // namespace content
