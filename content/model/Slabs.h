// Flat things with a picture on top: grounds, plates and tiles.
#pragma once

#include "content/make/Atlas.h"
#include "content/make/Roles.h"
#include "content/model/Coats.h"

namespace content::model {

// Level, seen from above. The two ways lead from its middle to its right and to its upper edge.
inline Sheet level(const Point& middle, const Point& right, const Point& up)
{
    return sheet(1, 1, [=](double u, double v) { return middle + right * (2 * u - 1) + up * (1 - 2 * v); });
}

// A drawing of that many pixels, stretched over the sheet.
inline Coat pictured(const std::string& name, int width, int height, const Draw& draw)
{
    return {.name = name,
            .draw =
                [=](art::Canvas& canvas, const art::Box& box) {
                    art::Canvas picture(width, height, name);
                    draw(picture);
                    cairo_scale(canvas, box.width / width, box.height / height);
                    canvas.put(picture, 0, 0, 1, true);
                },
            .shade = Shade::none,
            .ink = 0};
}

// The folder of a model that does not move.
inline void addStill(Files& files, const std::string& folder, const Sculpture::Result& body)
{
    files[folder + "/model.kv9"] = {modelFile(body), true};
    files[folder + "/pic.atf"] = {encoded(*body.texture, true)};
}

// Makes them side by side, each with its descriptor.
using Stills = std::vector<std::pair<std::string, std::function<Sculpture::Result()>>>;
inline Files stillFiles(const std::string& parent, const Stills& stills)
{
    std::vector<std::function<void(Files&)>> jobs;
    for (const auto& still : stills)
        jobs.push_back([&](Files& made) { addStill(made, parent + still.first, still.second()); });
    Files files = inParallel(jobs);
    for (const auto& still : stills)
        files[parent + still.first + "/data"] = descriptor({.mesh = "model.kv9", .textures = {{"pic", "pic.atf"}}});
    return files;
}

} // namespace content::model
