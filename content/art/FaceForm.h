// A face in the round, worked out from somebody's looks, so that it can be turned and lit like a sculpture.
//
// As in portraits the origin lies between the eyes and y runs down; z comes towards the viewer.
#pragma once

#include "content/art/Ink.h"
#include "content/art/Looks.h"

namespace content::art {

// How a head is held, in degrees: turned to the right, and its chin lowered. Where the whole picture is mirrored, so
// that he looks to the left, the light comes from the other side of his face.
struct Bearing
{
    double turned = 0, lowered = 0;
    bool isMirrored = false;
};
// They carry hair, hats and beards, drawn from the front, to where they are seen on a head held like that.
Ink::Warp worn(const Bearing& bearing);
Ink::Warp wornBehind(const Bearing& bearing); // for what hangs behind the head

class FaceForm
{
public:
    explicit FaceForm(const Sitter& sitter);

    double noseAt(double y) const; // how far its ridge stands out
    double noseEnds() const;       // the height of the lip's root

    Path outline(const Bearing& bearing) const;
    Spot ear(const Bearing& bearing) const;           // the near one
    Ink::Warp features(const Bearing& bearing) const; // what is drawn from the front comes to lie on the skin
    void paint(Ink& ink, const Color& skin, const Bearing& bearing) const; // light and shade

private:
    struct Point
    {
        double x, y, z;
    };
    double carved() const;        // by years and wind, 0 to 1
    double depthAt(Spot s) const; // without the nose
    double noseAt(Spot s) const;
    Point held(Spot s, double z, const Bearing& bearing) const;
    std::vector<Point> net(const Bearing& bearing) const;
    static double lightOn(const Point& left, const Point& right, const Point& above, const Point& below,
                          const Point& sun);

    const Sitter& sitter_;
    Line side_; // the right half of its outline, from the crown to the chin
    double chin_;
};

} // namespace content::art
