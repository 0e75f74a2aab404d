// HTML and CSS, laid out at one width: what is to be drawn where, and what can be tapped. Places are in pixels of the
// stage from the page's top left corner. The page's own "px" are scaled before anything is measured, so letters stand
// on whole pixels and are sharp at every scale.
#pragma once

#include "runtime/app/Stage.h"
#include "runtime/display/TextMarkup.h"

namespace rt {

class PageLayout
{
public:
    using PictureSize = std::function<Point(const std::string& source)>; // in the page's px; none while it is unknown

    // Throws for a page that is nested too deeply.
    PageLayout(std::string_view html, const Point& view, double scale, PictureSize pictureSize);
    ~PageLayout();

    void layOut(); // again, when pictures have come
    double height() const { return height_; }

    // --- What is drawn, from back to front
    struct Mark
    {
        enum Kind
        {
            fill,
            words,
            picture
        };
        Kind kind;
        Rect box, visible; // the second is what its containers leave of the page
        TextLook look = {};
        double alpha = 1;
        std::string text = {}; // the words, or the picture's source
        bool repeats = false;  // the picture fills all that is visible
        bool isUnderlined = false;
    };
    const std::vector<Mark>& marks() const { return marks_; }
    std::uint32_t ground() const { return ground_; }
    double groundAlpha() const { return groundAlpha_; } // below 1, what lies behind the page shows through

    // The top of the element with this id or name; without one, of the first that has "autofocus". Else 0.
    double anchorY(std::string_view name) const;

    // --- Forms
    struct Field
    {
        int form;
        std::string name, value;
        Rect box; // empty when it is hidden
        TextLook look;
        int maxChars;
        bool isPassword;
    };
    const std::vector<Field>& fields() const { return fields_; }
    std::string actionOf(int form) const;

    struct Target
    {
        std::optional<std::string> link = {};
        int submits = -1; // a form
    };
    Target targetAt(double x, double y) const;

private:
    class Engine;

    std::unique_ptr<Engine> engine_;
    std::vector<Mark> marks_;
    std::vector<Field> fields_;
    std::uint32_t ground_ = 0xFFFFFF;
    double groundAlpha_ = 1, height_ = 0;
};

} // namespace rt
