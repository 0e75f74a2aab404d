// A land as a scroll that one can walk over: washed paper with fields, woods and marsh, rivers, roads and the names of
// places, and around it cloud. Lengths are those of the scene; y runs to the south.
#pragma once

#include "content/art/Brush.h"

namespace content::art {

// A stretch of country. Its look fades into that of its neighbours.
struct Region
{
    Spot middle;
    Color ground, leaves;
    double woods, fields, marsh, dunes, peaks; // how much of each, 0 to 1
    int rock;                                  // which row of the sheet of peaks
};

struct Lake
{
    Spot middle;
    double wide, deep;
};

struct River
{
    Line through;
    double source, mouth; // its width there
};

struct Scroll
{
    struct Town
    {
        Spot spot;
        std::string name;
        bool isWalled = true;
    };

    std::string name;
    Box box;
    std::vector<Region> regions;
    std::vector<River> rivers;
    std::vector<Lake> lakes;
    double coast = 1e9; // east of it lies the sea
    std::vector<Town> towns = {};
    std::vector<Line> roads = {};
    std::optional<Spot> nameOffset = {}; // from a town to its name; none: wherever it is free around the town
};

// It stands upright on its foot, and hides neither a town nor a road nor water.
struct Peak
{
    Spot foot;
    double width;
    int cell; // of the sheet
};

class ScrollPainter
{
public:
    explicit ScrollPainter(Scroll scroll);

    const Scroll& scroll() const { return scroll_; }
    const std::vector<Peak>& peaks() const { return peaks_; } // the farthest first

    void paint(Canvas& canvas, const Box& part) const; // parts that are painted apart fit together

private:
    struct Pool // a river is a row of them
    {
        Spot middle;
        double radius;
    };

    Region regionAt(Spot spot) const;
    double toShore(Spot spot) const; // below 0 in the water
    double toRoad(Spot spot) const;
    double toFlag(Spot spot) const;
    Spot spotOfName(const Scroll::Town& town) const;
    double toTown(Spot spot) const;
    double coastAt(double y) const;
    double toEdge(Spot spot) const;
    void raisePeaks();

    void wash(Canvas& canvas, const Box& part) const;
    void water(Canvas& canvas, const Box& part) const;
    void roads(Canvas& canvas) const;
    void country(Canvas& canvas, const Box& part) const;
    void names(Canvas& canvas) const;

    Scroll scroll_;
    std::vector<Pool> pools_;
    std::vector<Spot> nameSpots_; // the middle of each town's name
    std::vector<Peak> peaks_;
};

// The pictures of all peaks: a row for each kind of rock.
constexpr int peakColumns = 5, peakRows = 3, peakWidth = 400, peakHeight = 300;
void peakSheet(Canvas& canvas);

constexpr Color cloudColor = rgb(0xEFE6D2); // in which every land ends

} // namespace content::art
