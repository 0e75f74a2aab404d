// The panels of the two folding screens, by which their pictures are both painted and tapped. A panel is its corners,
// in shares of the picture; they wind either way. Its place in the list is its main type.
#pragma once

#include "world/lib/SimpleGeometry.h"

#include <vector>

namespace game::foldingScreens {

using Panel = std::vector<rt::Point>;
using Panels = std::vector<Panel>;

// The point on the way from one to the other, where a share of 0 gives the first and a share of 1
// the second.
inline rt::Point between(const rt::Point& from, const rt::Point& to, double share)
{
    return {std::lerp(from.x, to.x, share), std::lerp(from.y, to.y, share)};
}

// Five panels on both sides of the slanted line from p[4] to p[5]. They name their corners by
// number, so neighbours meet exactly. The list is built at the first call and stays; moving a row
// would give its panel another main type.
inline const Panels& ofBiographies()
{
    static const Panels panels = [] {
        std::array<rt::Point, 11> p{{{0, 0},
                                     {1, 0},
                                     {1, 1},
                                     {0, 1},
                                     {0.5471698113207547, 0},
                                     {0.3886792452830189, 1},
                                     {0, 0.4444444444444444},
                                     {1, 0.7523809523809524},
                                     {},
                                     {},
                                     {1, 0.31746031746031744}}};
        // p[8] and p[9] are mere placeholders until here. The crossing comes to about (0.45,
        // 0.58); the next point lies higher on the same slanted line, at about (0.49, 0.37).
        p[8] = world::SimpleGeometry::GetLineInterSection(p[4], p[5], p[6], p[7]).value();
        p[9] = between(p[4], p[5], 0.36507936507936506);
        return Panels{{p[0], p[4], p[8], p[6]},
                      {p[1], p[10], p[9], p[4]},
                      {p[10], p[7], p[8], p[9]},
                      {p[5], p[3], p[6], p[8]},
                      {p[2], p[5], p[8], p[7]}};
    }();
    return panels;
}

inline const Panels& ofHandbook()
{
    static const Panels panels = [] {
        std::array<rt::Point, 15> p{{{0, 0},
                                     {1, 0},
                                     {1, 1},
                                     {0, 1},
                                     {0, 0.6719745222929936},
                                     {1, 0.3821656050955414},
                                     {1, 0.5700636942675159},
                                     {0.15562913907284767, 1},
                                     {0, 0.20382165605095542},
                                     {},
                                     {},
                                     {0.16887417218543047, 0},
                                     {},
                                     {},
                                     {1, 0.1910828025477707}}};
        // The order of these four steps matters: p[9] needs p[10], p[13] needs p[9], and p[12]
        // needs p[13].
        p[10] = between(p[4], p[5], 0.4602649006622517);
        // The crossing, at about (0.71, 0.72), lies past p[10], at about (0.46, 0.54), so each
        // pair of points must count as an endless line and not as a segment.
        p[9] = world::SimpleGeometry::GetLineInterSection(p[7], p[6], p[8], p[10]).value();
        p[13] = between(p[8], p[9], 0.23333333333333334);
        p[12] = between(p[13], p[14], 0.42578125);
        return Panels{{p[11], p[1], p[14], p[12]},       {p[14], p[5], p[10], p[13]},
                      {p[0], p[11], p[12], p[13], p[8]}, {p[8], p[10], p[4]},
                      {p[5], p[6], p[9], p[10]},         {p[6], p[2], p[7]},
                      {p[10], p[9], p[7], p[3], p[4]}};
    }();
    return panels;
}

// The first that holds the point; -1 for none.
inline int panelAt(const Panels& panels, const rt::Point& point)
{
    for (int index = 0; const Panel& corners : panels) {
        // Triangles fan out from the first corner, so five corners give (0, 1, 2), (0, 2, 3) and
        // (0, 3, 4). This covers a panel exactly only while it is convex, as the ones above are.
        // The point must be in shares of the picture too.
        for (std::size_t i = 2; i < corners.size(); ++i)
            if (world::SimpleGeometry::CasePointInTriangle(point, corners[0], corners[i - 1], corners[i])) return index;
        ++index;
    }
    return -1;
}

} // namespace game::foldingScreens
