#include "content/model/Stance.h"

#include "content/model/Human.h"

#include <bit>

namespace content::model {

namespace {

using Numbers = std::array<double, sizeof(Stance) / sizeof(double)>;

// What hangs on a figure stays behind its back and legs, and above the ground. Not even a storm lifts it over his head.
void behindTheBack(Point& point, const Posture& pose)
{
    constexpr std::pair<std::string_view, double> parts[]{
        {"chest", 18}, {"Bip001", 19}, {"thigh_R", 17}, {"thigh_L", 17}};
    for (const auto& [name, thick] : parts) {
        const auto& bone = humanRig().bones()[std::size_t(humanRig()[name])];
        const Point from = pose.place(name), way = pose.at(name, bone.end) - from;
        const double along = glm::dot(point - from, way) / glm::dot(way, way);
        if (along < -0.2 || along > 1.2) continue;
        const Point back = pose.turnOf(name) * Point(-1, 0, 0);
        const double away = glm::dot(point - from - way * along, back);
        if (away < thick) point += back * (thick - away);
    }
    point.y = std::max(std::min(point.y, pose.at("chest", {-14, 172, 0}).y), pose.place("ground").y + 2);
}

const std::vector<Strand>& strands()
{
    static const std::vector<Strand> all{
        {.bones = {"cape1", "cape2", "cape3"}, .stiff = 20, .air = 0.13, .keepOut = &behindTheBack},
        {.bones = {"plume1", "plume2"}, .stiff = 160, .weight = 0.5, .air = 0.1},
        {.bones = {"beard"}, .stiff = 150, .air = 0.12},
    };
    return all;
}

} // namespace

Stance between(const Keys& keys, double frame)
{
    if (frame <= keys.front().frame) return keys.front().stance;
    if (frame >= keys.back().frame) return keys.back().stance;
    std::size_t i = 0;
    while (keys[i + 1].frame <= frame)
        ++i;
    const auto numbers = [&](std::size_t k) { return std::bit_cast<Numbers>(keys[k].stance); };
    const auto from = numbers(i), to = numbers(i + 1), before = numbers(i ? i - 1 : 0),
               after = numbers(std::min(i + 2, keys.size() - 1));
    const double length = keys[i + 1].frame - keys[i].frame, t = (frame - keys[i].frame) / length;
    const double lengthBefore = i ? keys[i].frame - keys[i - 1].frame : 1;
    const double lengthAfter = i + 2 < keys.size() ? keys[i + 2].frame - keys[i + 1].frame : 1;
    const auto slope = [](double left, double right) {
        return left * right <= 0 ? 0 : 2 * left * right / (left + right);
    };
    Numbers now;
    for (std::size_t k = 0; k < now.size(); ++k) {
        const double way = (to[k] - from[k]) / length;
        const double start = slope((from[k] - before[k]) / lengthBefore, way),
                     end = slope(way, (after[k] - to[k]) / lengthAfter);
        const double t2 = t * t, t3 = t2 * t;
        now[k] = (2 * t3 - 3 * t2 + 1) * from[k] + (t3 - 2 * t2 + t) * length * start + (3 * t2 - 2 * t3) * to[k] +
                 (t3 - t2) * length * end;
    }
    return std::bit_cast<Stance>(now);
}

void take(Posture& pose, const Stance& stance)
{
    const auto& rig = humanRig();
    const auto bind = [&](std::string_view name) { return rig.bones()[std::size_t(rig[name])].at; };
    pose.move("Bip001", stance.hip);
    pose.turn("Bip001", stance.hips.turn());
    pose.turn("chest", stance.chest.turn());
    pose.turn("head", stance.head.turn());

    const Turn hips = pose.turnOf("Bip001");
    const auto step = [&](const Foot& foot, std::string_view thigh, std::string_view shin, std::string_view end) {
        const Point knee = glm::normalize(hips * Point(1, 0, 0) + foot.turn.turn() * Point(1, 0, 0) + Point(0, 0.2, 0));
        Point ankle = bind(end) + foot.by;
        double sole = 0; // its lowest point under the ankle; who rolls on the toes or the heel rises with them
        for (const Point& edge : {Point(-8, -10, 0), Point(19, -10, 0)})
            sole = std::min(sole, (foot.turn.turn() * edge).y);
        const bool inStirrup = ankle.y < -20;
        if (!inStirrup) ankle.y = std::max(ankle.y, -sole);
        pose.reach(thigh, shin, ankle, knee, {1, 0, 0});
        pose.turnTo(end, foot.turn.turn());
    };
    step(stance.right, "thigh_R", "shin_R", "foot_R");
    step(stance.left, "thigh_L", "shin_L", "foot_L");

    const Turn chest = pose.turnOf("chest");
    const auto hand = [&](const Point& to, double side) {
        const bool isLeft = side > 0;
        pose.reach(isLeft ? "arm_L" : "arm_R", isLeft ? "fore_L" : "fore_R", to, chest * Point(-0.5, -0.55, side * 0.7),
                   {-1, 0, 0});
    };
    hand(pose.at("chest", bind("chest") + stance.handR), -1);
    pose.turnTo("Bone_weapon_R", stance.weapon.turn());

    const Point free = pose.at("chest", bind("chest") + stance.handL);
    hand(free, 1);
    if (stance.grip > 0) { // the palm comes to the shaft, so the wrist stays as far from it as the palm is long
        const Point shaft = pose.at("Bone_weapon_R", bind("Bone_weapon_R") + Point(0, stance.gripAt, 0));
        for (int i = 0; i < 2; ++i) {
            const Point palm = pose.place("Bone_weapon_L") - pose.place("hand_L");
            hand(free + (shaft - palm - free) * stance.grip, 1);
        }
    }
    pose.turnTo("Bone_weapon_L", stance.bow.turn());
    pose.turn("ground", Angles{.left = stance.spin}.turn());
}

rt::scene::SkeletonClip::Data humanClip(const Motion& motion) { return clip(humanRig(), motion, strands()); }

} // namespace content::model
