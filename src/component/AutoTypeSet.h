// Places things one after the other in an area, with lines and gaps, and puts them there:
//
//     AutoTypeSet rows(bottomSprite(), {leftGap, 0, width, 0});
//     rows.verSpace = UiBaseConfig::verSpace1();
//     rows.add(title);                                     each on a line of its own
//     rows.lineFeedType = AutoTypeSet::WHEN_FULL;
//     for (const auto& icon : icons) rows.add(icon);
//     panel->setHeight(rows.botY);
//
// Everything may be changed between two things, also the place where the last one ended. What stands is not moved any
// more.
#pragma once

#include "runtime/display/Sprite.h"

namespace game {

class AutoTypeSet
{
public:
    enum Align // across and down
    {
        START,  // from the left; from the top
        MIDDLE, // each in the middle
        END     // from the right; from the bottom
    };
    enum LineFeed
    {
        ALWAYS,
        WHEN_FULL,
        NEVER
    };

    AutoTypeSet() = default;
    AutoTypeSet(const rt::Ref<rt::Sprite>& canvas, const rt::Rect& area, int hAlign = START, int vAlign = START)
    {
        resetAutoSet(canvas, area, hAlign, vAlign);
    }
    void resetAutoSet(const rt::Ref<rt::Sprite>& canvas, const rt::Rect& area, int hAlign = START, int vAlign = START);

    // A size takes the place of the thing's own; an offset moves the thing.
    void add(const rt::Ref<rt::Node2D>& item, double width = 0, double height = 0, double tx = 0, double ty = 0);
    void forceLineFeed() { switchLine_ = true; } // before the next

    // --- Each also goes back to where its lines, or its things, begin.
    int hAlignType() const { return hAlign_; }
    void setHAlignType(int align);
    int vAlignType() const { return vAlign_; }
    void setVAlignType(int align);

    int lineFeedType = ALWAYS;
    double gap = 0, topGap = 0;        // before the first thing of a line, and before the first line
    double horSpace = 0, verSpace = 0; // between things, and between lines
    double leftX = 0, rightX = 0;      // of the last thing
    double topY = 0;                   // of its line
    double botY = 0;                   // of the last thing, even if others in its line are taller

private:
    double placeAcross(double width, double tx);
    double placeDown(double height, double ty) const;

    rt::Ref<rt::Sprite> canvas_;
    rt::Rect area_;
    int hAlign_ = START, vAlign_ = START;
    bool switchLine_ = false;
};

} // namespace game
