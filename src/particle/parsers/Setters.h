// A setter gives one value of an effect: the same each time, or one for each particle. Random ones draw anew at every
// call, and those made of others ask their members in the order in which these stand here.
#pragma once

#include "particle/animators/ParticleInstanceProperty.h"
#include "runtime/scene/Matrix2D.h"
#include "runtime/scene/ParticleNodes.h"
#include "runtime/scene/ParticleSetter.h"

namespace game::particle {

using rt::scene::ColorTransform;
using rt::scene::Matrix2D;
using rt::scene::Matrix3D;

template <class T>
class SetterBase : public rt::scene::ParticleSetter
{
public:
    rt::Key propName;
    bool isConstant = false; // one value serves all particles

    virtual T generateOneValue(int index = 0, int total = 1) const = 0;

    void setProps(rt::scene::ParticleProperties& properties) override
    {
        if constexpr (std::is_assignable_v<rt::scene::ParticleProperties::Property&, T>)
            properties.values[propName] = generateOneValue(properties.index, properties.total);
    }
};
template <class T>
using Setter = rt::Ref<SetterBase<T>>;

template <class T>
class ConstSetter final : public SetterBase<T>
{
public:
    explicit ConstSetter(const T& value) : value_(value) { this->isConstant = true; }
    T generateOneValue(int, int) const override { return value_; }

private:
    T value_;
};
using OneDConstSetter = ConstSetter<double>;
using ThreeDConstSetter = ConstSetter<Vec3>;
using ConstColorSetter = ConstSetter<ColorTransform>;

// --- Numbers

class OneDRandomSetter final : public SetterBase<double>
{
public:
    OneDRandomSetter(double min, double max) : min_(min), span_(max - min) {}
    double generateOneValue(int, int) const override;

private:
    double min_, span_;
};

// Straight between its anchors and level beyond them. x is a particle's place among all, index / total.
class OneDCurveSetter final : public SetterBase<double>
{
public:
    explicit OneDCurveSetter(std::vector<rt::Point> anchors); // at least one
    double generateOneValue(int index, int total) const override;

private:
    std::vector<rt::Point> anchors_;
};

// --- Vectors

class ThreeDCompositeSetter final : public SetterBase<Vec3>
{
public:
    ThreeDCompositeSetter(Setter<double> x, Setter<double> y, Setter<double> z, bool isometric); // x for all three
    Vec3 generateOneValue(int index, int total) const override;

private:
    Setter<double> x_, y_, z_;
    bool isometric_;
};

class ThreeDSphereSetter final : public SetterBase<Vec3>
{
public:
    ThreeDSphereSetter(double innerRadius, double outerRadius, const Vec3& center);
    Vec3 generateOneValue(int, int) const override;

private:
    double innerCube_, outerCube_;
    Vec3 center_;
};

class ThreeDCylinderSetter final : public SetterBase<Vec3> // the centre is that of its foot
{
public:
    ThreeDCylinderSetter(double innerRadius, double outerRadius, double height, const Vec3& center, Vec3 direction);
    Vec3 generateOneValue(int, int) const override;

private:
    double hollow_, radius_, height_;
    Vec3 center_;
    Matrix3D orientation_;
};

class FourDCompositeWithOneDSetter final : public SetterBase<Vec3>
{
public:
    explicit FourDCompositeWithOneDSetter(std::array<Setter<double>, 4> members); // an absent one gives 0
    Vec3 generateOneValue(int index, int total) const override;

private:
    std::array<Setter<double>, 4> members_;
};

class FourDCompositeWithThreeDSetter final : public SetterBase<Vec3>
{
public:
    FourDCompositeWithThreeDSetter(Setter<Vec3> vector, Setter<double> w);
    Vec3 generateOneValue(int index, int total) const override;

private:
    Setter<Vec3> vector_;
    Setter<double> w_;
};

// --- Colours

class CompositeColorSetter final : public SetterBase<ColorTransform>
{
public:
    explicit CompositeColorSetter(std::array<Setter<double>, 8> members); // factors, then offsets; absent: no change
    ColorTransform generateOneValue(int index, int total) const override;

private:
    std::array<Setter<double>, 8> members_;
};

class SegmentedColorSetter final : public SetterBase<ColorTransform> // any colour of a course, by chance
{
public:
    explicit SegmentedColorSetter(rt::Ref<rt::scene::ParticleNode> course) : course_(std::move(course)) {}
    ColorTransform generateOneValue(int, int) const override;

private:
    rt::Ref<rt::scene::ParticleNode> course_;
};

// --- What a copy of the shape, or a whole mesh, has of its own

class Matrix3DCompositeSetter final : public SetterBase<Matrix3D>
{
public:
    enum Kind
    {
        TANSLATION, // and any other number
        ROTATION,
        SCALE
    };
    struct Transform
    {
        int kind;
        Setter<Vec3> setter;
    };
    explicit Matrix3DCompositeSetter(std::vector<Transform> transforms) : transforms_(std::move(transforms)) {}
    Matrix3D generateOneValue(int index, int total) const override;

private:
    std::vector<Transform> transforms_; // in the order in which a point goes through them
};

// One cell of a grid over the texture, counted row by row from the upper left corner.
class Matrix2DUVCompositeSetter final : public SetterBase<Matrix2D>
{
public:
    Matrix2DUVCompositeSetter(int numColumns, int numRows, Setter<double> selected);
    Matrix2D generateOneValue(int index, int total) const override;

private:
    double columns_, rows_;
    Setter<double> selected_;
};

using InstancePropertySubSetter = ConstSetter<ParticleInstanceProperty>; // all its parts are constants

} // namespace game::particle
