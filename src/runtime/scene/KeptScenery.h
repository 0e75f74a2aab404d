// The solid things of a view that stand still, such as the land around a fight. They are kept in a picture where they
// are as large as the view.
#pragma once

#include "runtime/scene/KeptPicture.h"

namespace rt::scene {

class KeptScenery
{
public:
    // Before the view is drawn. Takes out of its list what the picture shows, or is to show once that is drawn.
    void find(const View& view, DrawList& list);
    void lose();

    std::vector<DrawList::Item> items;
    KeptPicture picture{KeptPicture::deep};

private:
    struct Stand
    {
        Matrix3D place;
        Rect uvRect;
        bool operator==(const Stand&) const = default;
    };
    using Stands = std::unordered_map<const Mesh*, Stand>;

    bool standsAsBefore(const Mesh& mesh, Stands& now) const; // writes down where it stands now

    Stands last_; // of the last frame's things
};

} // namespace rt::scene
