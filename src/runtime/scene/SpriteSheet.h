// Flat pictures in rows: which part of the texture each frame of a movement shows, and how large the pictures are.
#pragma once

#include "runtime/app/Stage.h"
#include "runtime/value/ClassInfo.h"

namespace rt::scene {

class SpriteSheet final : public Object
{
public:
    struct Layout // of one texture
    {
        std::string key;
        double width = 0, height = 0, frameX = 0, frameY = 0;
        bool operator==(const Layout&) const = default;
    };
    struct Clip // such as "ready45"
    {
        std::string name;
        std::vector<Rect> frames; // parts of the texture, in 0..1
        bool operator==(const Clip&) const = default;
    };
    struct Data
    {
        std::vector<Layout> layouts;
        std::vector<Clip> clips;
        bool operator==(const Data&) const = default;
    };

    static const ClassInfo& classInfo();
    const ClassInfo& info() const override { return classInfo(); }
    explicit SpriteSheet(Data data) : data_(std::move(data)) {}

    const Clip* clip(std::string_view name) const;

private:
    Data data_;
};

} // namespace rt::scene
