// A change of texture coordinates: u' = a u + c v + tx, v' = b u + d v + ty.
#pragma once

#include "runtime/prelude.h"

namespace rt::scene {

struct Matrix2D
{
    double a = 1, b = 0, c = 0, d = 1, tx = 0, ty = 0;

    void append(const Matrix2D& next) { *this = next * *this; }
    Matrix2D operator*(const Matrix2D& inner) const // inner first
    {
        return {a * inner.a + c * inner.b, b * inner.a + d * inner.b,        a * inner.c + c * inner.d,
                b * inner.c + d * inner.d, a * inner.tx + c * inner.ty + tx, b * inner.tx + d * inner.ty + ty};
    }
    void transform(double& u, double& v) const
    {
        const double oldU = u;
        u = a * oldU + c * v + tx;
        v = b * oldU + d * v + ty;
    }
    bool operator==(const Matrix2D&) const = default;
};

} // namespace rt::scene
