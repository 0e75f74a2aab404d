/*
 * Builds the shared skeleton once and hangs garments on it, in coordinates where x is forward, y
 * is up and +z is the figure's left. The add methods describe boots, arms and cape as rings or a
 * sheet in the pose of the bones. All of them end in wear, which ties the points to the named
 * bones and adds the piece to sculpture_. Limbs pass through wearPair first, so only the right
 * side is ever written out.
 */
#include "content/model/Human.h"

#include "content/art/Brush.h"
#include "content/model/Coats.h"

namespace content::model {

const Rig& humanRig()
{
    // Built on the first call and kept until the program ends, so the reference stays valid and
    // everybody shares one rig.
    static const Rig rig = [] {
        std::vector<Bone> bones{
            {"ground", "", {0, 0, 0}, {0, 0, 0}},
            {"Bip001", "ground", {0, 96, 0}, {0, 112, 0}},
            {"chest", "Bip001", {0, 112, 0}, {0, 146, 0}},
            {"head", "chest", {0, 150, 0}, {1, 182, 0}},
        };
        for (const double side : {-1.0, 1.0}) {
            const bool isLeft = side > 0;
            // The arm hangs outwards along a direction of length 1, so distances add up: elbow at
            // 30, wrist at 58, palm at 64. alongArm repeats this shoulder and direction for the
            // right side, and the two must change together.
            const Point down(0, -0.819, side * 0.574), shoulder(0, 143, side * 23);
            const Point elbow = shoulder + down * 30.0, wrist = elbow + down * 28.0, palm = wrist + down * 6.0;
            bones.push_back({isLeft ? "arm_L" : "arm_R", "chest", shoulder, elbow});
            bones.push_back({isLeft ? "fore_L" : "fore_R", isLeft ? "arm_L" : "arm_R", elbow, wrist});
            bones.push_back({isLeft ? "hand_L" : "hand_R", isLeft ? "fore_L" : "fore_R", wrist, palm});
            // Starts and ends in the palm: it marks a place and has no length of its own.
            bones.push_back({isLeft ? "Bone_weapon_L" : "Bone_weapon_R", isLeft ? "hand_L" : "hand_R", palm, palm});
            const Point hip(0, 94, side * 10), knee(1, 52, side * 11), ankle(0, 10, side * 12);
            bones.push_back({isLeft ? "thigh_L" : "thigh_R", "Bip001", hip, knee});
            bones.push_back({isLeft ? "shin_L" : "shin_R", isLeft ? "thigh_L" : "thigh_R", knee, ankle});
            bones.push_back(
                {isLeft ? "foot_L" : "foot_R", isLeft ? "shin_L" : "shin_R", ankle, ankle + Point(18, -6, 0)});
        }
        // The cape and the plume are chains, each bone starting where the one before it ends, so
        // that they can bend along their length.
        const Bone hanging[]{
            {"cape1", "chest", {-14, 146, 0}, {-19, 108, 0}},   {"cape2", "cape1", {-19, 108, 0}, {-22, 68, 0}},
            {"cape3", "cape2", {-22, 68, 0}, {-24, 26, 0}},     {"plume1", "head", {-1, 196, 0}, {-13, 192, 0}},
            {"plume2", "plume1", {-13, 192, 0}, {-22, 176, 0}}, {"beard", "head", {11, 154, 0}, {15, 132, 0}},
        };
        bones.insert(bones.end(), std::begin(hanging), std::end(hanging));
        return Rig(bones);
    }();
    return rig;
}

// Heads are larger than life, as in the portraits: at the size of a fight a true one has no face.
void Person::wear(Body garment, const Bones& bones)
{
    constexpr double larger = 1.22;
    constexpr Point chin(0, 160, 0);
    const auto follow = humanRig().follow(bones, 3);
    const auto first = bones.front();
    // Only the first bone decides whether the garment is enlarged, so a list for something on the
    // head must begin with one of these three. The list may not be empty.
    if (first != "head" && first != "beard" && first != "plume1") return sculpture_.add(garment, follow);
    for (Piece& piece : garment)
        for (Point& point : piece.sheet.points)
            point = chin + (point - chin) * larger;
    // The bones keep their true size, so each enlarged point is taken back before its bones are
    // sought. A point at height 182 is drawn at 160 + 22 * 1.22 = 186.84, but follows the bones as
    // if still at 182.
    sculpture_.add(garment, [=](const Point& point) { return follow(chin + (point - chin) / larger); });
}

void Person::wearPair(const std::vector<Ring>& rings, const Coat& coat, Bones bones, const Loft& kind)
{
    const auto right = loft(rings, kind);
    wear({{right, coat}}, bones);
    static constexpr std::pair<std::string_view, std::string_view> sides[]{{"arm_R", "arm_L"},   {"fore_R", "fore_L"},
                                                                           {"hand_R", "hand_L"}, {"thigh_R", "thigh_L"},
                                                                           {"shin_R", "shin_L"}, {"foot_R", "foot_L"}};
    // The right side is already worn, so this copy of the list can be renamed for the left. Names
    // not in the table stay as they are, which suits bones in the middle such as the chest.
    for (auto& bone : bones)
        for (const auto& [ofRight, ofLeft] : sides)
            if (bone == ofRight) bone = ofLeft;
    wear({{mirrored(right), coat}}, bones);
}

void Person::addBoots(double thick, const Coat& leg, const art::Color& shoe)
{
    // Thick widens the rings but doesn't move them, so knee and ankle stay at their joints for
    // every build.
    const auto ring = [=](const Point& at, double deep, double across) {
        return Ring{at, deep * thick, across * thick};
    };
    wearPair({ring({0.8, 54, -11}, 7.6, 7.4), ring({-0.7, 18, -11.7}, 6.4, 6.4), ring({-1, 3, -12}, 6.5, 6)}, leg,
             {"shin_R"}, {.sides = 7});
    // The foot is lofted from heel to toe along x, so its front has to be given as another
    // direction, here upwards.
    wearPair({ring({-7, 5.5, -12}, 4.7, 5), ring({2, 6, -12}, 6, 6), ring({11, 4.5, -12.5}, 4.4, 6),
              ring({20, 4, -13}, 2.8, 3.6)},
             plain("shoe", shoe), {"foot_R"},
             {.sides = 6, .front = {0, 1, 0}, .closedTop = true, .closedBottom = true});
}

void Person::addArms(double thick, const Coat& sleeve, const Coat& cuff, const art::Color& skin)
{
    const auto ring = [=](double way, double size) { return Ring{alongArm(way), size * thick, size * thick * 0.95}; };
    // The sleeve narrows to 5 at 43, inside the cuff that begins at 38 with 7.9, and the hand
    // begins at 54, inside the cuff's end at 56. These overlaps leave no gap between the pieces;
    // keep them when moving a ring.
    wearPair({ring(-6, 5), ring(3, 8.8), ring(19, 9), ring(33, 8.6), ring(43, 5)}, sleeve, {"arm_R", "fore_R"},
             {.sides = 7});
    wearPair({ring(38, 7.9), ring(56, 5.7)}, cuff, {"fore_R"}, {.sides = 7});
    const auto knuckles = [=](double way, double deep, double across) {
        return Ring{alongArm(way), deep * thick, across * thick, 2.6};
    };
    Coat hand = plain("hand", skin);
    // Keeps its own copy of the skin colour, so the drawing doesn't depend on how long the
    // caller's lasts.
    hand.draw = [skin](art::Canvas& canvas, const art::Box& box) {
        canvas.use(skin);
        cairo_paint(canvas);
        for (int finger = 0; finger < 10; ++finger) { // between two of them it is dark
            // The half step keeps the lines off both edges of the box: they fall at 5%, 15% and so
            // on up to 95% of its width.
            const double x = box.width * (finger + 0.5) / 10;
            art::flick(canvas, {x, box.height * 0.42}, {x, box.height * 0.98}, 1.1, art::rgb(0x8A4A36, 0.75), 0);
        }
    };
    wearPair({knuckles(54, 3.6, 3.4), knuckles(61, 6.6, 4.6), knuckles(70, 4.8, 3.8)}, hand, {"hand_R"},
             {.sides = 5, .closedBottom = true});
    Coat thumb = plain("thumb", skin);
    thumb.ink = 0;
    wearPair({{alongArm(58) + Point(5, 0, 0), 2.2, 2.2}, {alongArm(66) + Point(7.4, 0, 3), 2.2, 2}}, thumb, {"hand_R"},
             {.sides = 4});
}

void Person::addCape(const art::Color& color, double thick)
{
    // u runs from his left edge to his right, v from the shoulders down. At the top the middle
    // lies at x = -15 and the edges at 0, for thick 1, which wraps the shoulders; at the hem the
    // middle is at -29 and height 26, where cape3 ends. The folds grow with v, so there are none
    // at the neck.
    const auto cape = sheet(8, 5, [=](double u, double v) { // seen from behind; it lies around the shoulders
        const double side = 1 - 2 * u, wide = 20 + 20 * std::pow(v, 0.7), fold = std::sin(side * 9.5) * 3 * v;
        const double back = (15 + 14 * std::sqrt(v)) * thick; // behind the widest of his armour
        return Point(-back + 15 * side * side * (1 - v * 0.6) + fold, 151 - 125 * v - 4 * side * side * (1 - v),
                     wide * side);
    });
    wear(lined(cape, cloth("cape", {.color = color, .folds = 8, .hem = art::palette::gold, .hemWidth = 5}),
               cloth("cape inside", {.color = art::mix(color, art::palette::ink, 0.45), .folds = 5})),
         {"cape1", "cape2", "cape3"});
}

// For the right arm only; wearPair mirrors what is built on it. Values below 0 or above 64 go on
// along the same line, as the sleeve at -6 and the fingertips at 70 do. The palm, at 64, comes to
// about (0, 90.6, -59.7).
Point Person::alongArm(double way) { return Point(0, 143, -23) + Point(0, -0.819, -0.574) * way; }

} // namespace content::model
