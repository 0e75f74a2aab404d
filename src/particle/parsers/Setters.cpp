/*
 * Computes the values that particles start with: drawn by chance, read off a curve, or put
 * together from other setters. A composite passes index and total on to its members, so a curve
 * deep inside still sees the particle's place. Constructors do the work that is the same for all
 * particles, such as sorting anchors or turning an axis, and generateOneValue only reads the
 * result. The vector and colour composites derive isConstant from their members; the matrix ones
 * leave it false.
 */
#include "particle/parsers/Setters.h"

#include "runtime/value/Random.h"

#include <numbers>

namespace game::particle {

namespace {

// Effects were tuned with these two, which are not quite a third and 180 / pi.
constexpr double nearlyAThird = 0.33333333, nearlyDegrees = 57.29578049;

// An absent member counts as constant, since its place is filled by the same default each time.
bool allConstant(const auto& members)
{
    return std::ranges::all_of(members, [](const Setter<double>& member) { return !member || member->isConstant; });
}

} // namespace

// --- Numbers

double OneDRandomSetter::generateOneValue(int, int) const { return rt::random() * span_ + min_; }

// upper_bound needs the anchors in order of x. The stable sort keeps two anchors with the same x
// as they were given, which makes a jump: the later one holds from that x on.
OneDCurveSetter::OneDCurveSetter(std::vector<rt::Point> anchors) : anchors_(std::move(anchors))
{
    std::ranges::stable_sort(anchors_, {}, &rt::Point::x);
}

double OneDCurveSetter::generateOneValue(int index, int total) const
{
    // With a total of 4 the places are 0, 0.25, 0.5 and 0.75, so 1 isn't reached. Between anchors
    // (0, 0) and (1, 10), index 1 gives 2.5. A total of 0 is taken as 1 to avoid dividing by zero.
    const double place = double(index) / std::max(total, 1);
    const auto next = std::ranges::upper_bound(anchors_, place, {}, &rt::Point::x);
    if (next == anchors_.begin()) return next->y;
    const auto last = next - 1;
    // The divisor is above zero even with doubled anchors, because last->x <= place < next->x.
    return next == anchors_.end() ? last->y : std::lerp(last->y, next->y, (place - last->x) / (next->x - last->x));
}

// --- Vectors

ThreeDCompositeSetter::ThreeDCompositeSetter(Setter<double> x, Setter<double> y, Setter<double> z, bool isometric)
    : x_(std::move(x)),
      y_(std::move(y)),
      z_(std::move(z)),
      isometric_(isometric)
{
    // An isometric setter doesn't ask y and z, so they may vary without making it vary.
    isConstant = x_->isConstant && (isometric || (y_->isConstant && z_->isConstant));
}

Vec3 ThreeDCompositeSetter::generateOneValue(int index, int total) const
{
    const double x = x_->generateOneValue(index, total);
    // One draw serves all three axes; asking x three times would give a random member three
    // different numbers.
    if (isometric_) return {x, x, x};
    return {x, y_->generateOneValue(index, total), z_->generateOneValue(index, total)};
}

ThreeDSphereSetter::ThreeDSphereSetter(double innerRadius, double outerRadius, const Vec3& center)
    : innerCube_(std::pow(innerRadius, 3)),
      outerCube_(std::pow(outerRadius, 3)),
      center_(center)
{}

// The direction is that of a point in a cube, so it leans toward the corners.
Vec3 ThreeDSphereSetter::generateOneValue(int, int) const
{
    // Drawing between the cubes spreads the points evenly over the volume. For radii 0 and 10, a
    // draw of 0.125 gives 125 and a radius of about 5: an eighth of the points lie in the inner
    // half.
    const double radius = std::pow(rt::random() * (outerCube_ - innerCube_) + innerCube_, nearlyAThird);
    Vec3 direction{rt::random() - 0.5, rt::random() - 0.5, rt::random() - 0.5}; // braces fix the order
    // A zero vector has no direction to normalize, so it becomes the x axis.
    if (direction.length() == 0) direction.x = 1;
    direction.normalize();
    return direction * radius + center_;
}

ThreeDCylinderSetter::ThreeDCylinderSetter(double innerRadius, double outerRadius, double height, const Vec3& center,
                                           Vec3 direction)
    : hollow_(outerRadius != 0 ? innerRadius / outerRadius : 0),
      radius_(outerRadius),
      height_(height),
      center_(center)
{
    // Without a direction the cylinder stays upright along y.
    if (direction.length() == 0) return;
    direction.normalize();
    const double degrees = (direction.y > 0 ? 1 : -1) * std::acos(std::clamp(direction.y, -1.0, 1.0)) * nearlyDegrees;
    const Vec3 axis = Vec3(0, 1, 0).cross(direction);
    // A direction straight up needs no turn. Straight down has a zero cross product with y, so its
    // half turn goes about x instead.
    if (degrees != 0) orientation_.appendRotation(degrees, axis.length() > 0 ? axis : Vec3(1, 0, 0));
}

Vec3 ThreeDCylinderSetter::generateOneValue(int, int) const
{
    const double height = rt::random() * height_;
    const double radius = radius_ * std::sqrt(rt::random() * (1 - hollow_) + hollow_);
    const double angle = rt::random() * 2 * std::numbers::pi;
    return orientation_.transformDirection({radius * std::cos(angle), height, radius * std::sin(angle)}) + center_;
}

FourDCompositeWithOneDSetter::FourDCompositeWithOneDSetter(std::array<Setter<double>, 4> members)
    : members_(std::move(members))
{
    isConstant = allConstant(members_);
}

Vec3 FourDCompositeWithOneDSetter::generateOneValue(int index, int total) const
{
    const auto part = [&](std::size_t i) { return members_[i] ? members_[i]->generateOneValue(index, total) : 0; };
    return {part(0), part(1), part(2), part(3)};
}

FourDCompositeWithThreeDSetter::FourDCompositeWithThreeDSetter(Setter<Vec3> vector, Setter<double> w)
    : vector_(std::move(vector)),
      w_(std::move(w))
{
    isConstant = vector_->isConstant && w_->isConstant;
}

Vec3 FourDCompositeWithThreeDSetter::generateOneValue(int index, int total) const
{
    // The vector's own w, if it has one, is overwritten here.
    Vec3 value = vector_->generateOneValue(index, total);
    value.w = w_->generateOneValue(index, total);
    return value;
}

// --- Colours

CompositeColorSetter::CompositeColorSetter(std::array<Setter<double>, 8> members) : members_(std::move(members))
{
    isConstant = allConstant(members_);
}

ColorTransform CompositeColorSetter::generateOneValue(int index, int total) const
{
    ColorTransform color;
    // Member 6, for example, goes to offsets[2]. An absent one leaves what a new ColorTransform
    // holds.
    for (std::size_t i = 0; i < members_.size(); ++i)
        if (members_[i]) (i < 4 ? color.factors : color.offsets)[i % 4] = members_[i]->generateOneValue(index, total);
    return color;
}

ColorTransform SegmentedColorSetter::generateOneValue(int, int) const
{
    // Runs the course's node on a made-up moment with a random life and takes the colour it leaves
    // there; the particle's index plays no part.
    rt::scene::ParticleMoment moment;
    moment.life = rt::random();
    course_->apply(moment, {});
    return moment.color;
}

// --- Matrices

Matrix3D Matrix3DCompositeSetter::generateOneValue(int index, int total) const
{
    Matrix3D matrix;
    // Order matters: scaling by 2 and then moving by 3 takes 1 to 5, the other way round to 8.
    for (const auto& [kind, setter] : transforms_) {
        const Vec3 value = setter->generateOneValue(index, total);
        if (kind == ROTATION)
            matrix.append(Matrix3D::compose({{}, value}));
        else if (kind == SCALE)
            matrix.appendScale(value.x, value.y, value.z);
        else
            matrix.appendTranslation(value.x, value.y, value.z);
    }
    return matrix;
}

Matrix2DUVCompositeSetter::Matrix2DUVCompositeSetter(int numColumns, int numRows, Setter<double> selected)
    : columns_(std::max(numColumns, 1)),
      rows_(std::max(numRows, 1)),
      selected_(std::move(selected))
{}

Matrix2D Matrix2DUVCompositeSetter::generateOneValue(int index, int total) const
{
    // A selection outside the grid gets the nearest cell. In 4 columns and 2 rows, cell 5 lies in
    // column 1 of row 1, which gives scales 0.25 and 0.5 and offsets 0.25 and 0.5.
    const double cell = std::clamp(std::floor(selected_->generateOneValue(index, total)), 0.0, columns_ * rows_ - 1);
    return {1 / columns_, 0, 0, 1 / rows_, std::fmod(cell, columns_) / columns_, std::floor(cell / columns_) / rows_};
}

} // namespace game::particle
