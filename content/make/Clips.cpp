#include "content/make/Clips.h"

#include "ani2d/AniConfig.h"
#include "runtime/value/Amf3.h"

namespace content {

namespace {

rt::Value layersOf(const std::vector<Layer>& layers)
{
    const auto records = rt::array();
    for (const auto& layer : layers) {
        const auto keys = rt::array();
        for (const auto& pose : layer.poses)
            keys.push(rt::array({pose.frame, pose.x, pose.y, pose.scaleX, pose.scaleY, pose.rotation,
                                 std::clamp(pose.alpha, 0.0, 1.0)}));
        const auto record = rt::record({{"keys", keys}});
        if (!layer.name.empty()) record.set("name", layer.name);
        if (!layer.picture.empty()) record.set("pic", layer.picture);
        if (layer.width) record.set("width", layer.width);
        if (layer.height) record.set("height", layer.height);
        if (!layer.layers.empty()) record.set("layers", layersOf(layer.layers));
        records.push(record);
    }
    return records;
}

void namePictures(const std::vector<Layer>& layers, std::vector<std::string>& names)
{
    for (const auto& layer : layers) {
        if (!layer.picture.empty() && std::ranges::find(names, layer.picture) == names.end())
            names.push_back(layer.picture);
        namePictures(layer.layers, names);
    }
}

rt::Value recordOf(const Clip& clip, const std::vector<Picture>& pictures)
{
    const auto info = rt::record({{"width", clip.width}, {"height", clip.height}, {"fps", clip.fps}});
    info.set(clip.frames ? "fpsNum" : "loop", clip.frames ? clip.frames : clip.loop);
    if (clip.cut)
        for (const auto* edge : {"upClip", "downClip", "leftClip", "rightClip"})
            info.set(edge, true);

    std::vector<std::string> names;
    namePictures(clip.layers, names);
    const auto userPic = rt::array(), widths = rt::array(), heights = rt::array();
    for (const auto& name : names) {
        const auto picture = std::ranges::find(pictures, name, &Picture::name);
        if (picture == pictures.end()) throw rt::Error("the clip " + clip.name + " shows no picture for " + name);
        userPic.push(name);
        widths.push(picture->width);
        heights.push(picture->height);
    }
    return rt::record({{"bascInfo", info},
                       {"layerInfo", layersOf(clip.layers)},
                       {"userPic", userPic},
                       {"userPicW", widths},
                       {"userPicH", heights}});
}

using Drawn = std::map<std::string, std::shared_ptr<art::Canvas>>;

// As the client's player shows them.
void paint(art::Canvas& canvas, const std::vector<game::AniLayerConfig>& layers, double frame, double alpha,
           const Drawn& drawn)
{
    for (const auto& layer : layers) {
        const auto pose = layer.at(frame);
        if (pose.scaleX == 0 || pose.scaleY == 0) continue; // Cairo takes no such scale
        const art::Saved saved(canvas);
        cairo_translate(canvas, pose.x, pose.y);
        cairo_rotate(canvas, pose.rotation);
        cairo_scale(canvas, pose.scaleX, pose.scaleY);
        if (layer.pic) canvas.put(*drawn.at(layer.pic.text()), -layer.width / 2, -layer.height / 2, alpha * pose.alpha);
        paint(canvas, layer.layers, frame, alpha * pose.alpha, drawn);
    }
}

} // namespace

std::vector<Pose> along(int frames, int step, const std::function<Pose(double share)>& at)
{
    std::vector<Pose> poses;
    for (int frame = 0; frame <= frames; frame += step) {
        poses.push_back(at(double(frame) / frames));
        poses.back().frame = frame;
    }
    return poses;
}

Files clipFiles(const Feature& feature)
{
    Files files;
    if (!feature.clips) return files;
    const auto pictures = feature.pictures ? feature.pictures() : std::vector<Picture>();
    for (const auto& clip : feature.clips()) {
        const auto bytes = rt::amf3::encode(recordOf(clip, pictures));
        if (!files.emplace("ani/data/" + clip.name + ".aniObj", File{bytes, true}).second)
            throw rt::Error("two clips are called " + clip.name);
    }
    return files;
}

Picture filmStrip(const Clip& clip, const std::vector<Picture>& pictures)
{
    constexpr int moments = 6;
    const int around = std::min(clip.width, 120) / 2, width = clip.width + 2 * around; // marks stand around a corner
    Drawn drawn;
    std::vector<std::string> names;
    namePictures(clip.layers, names);
    for (const auto& picture : pictures) {
        if (std::ranges::find(names, picture.name) == names.end()) continue;
        drawn[picture.name] = std::make_shared<art::Canvas>(picture.width, picture.height, picture.name);
        picture.draw(*drawn[picture.name]);
    }
    const game::AniConfig config(recordOf(clip, pictures));
    const int length = clip.frames ? clip.frames : clip.loop;
    const auto strip = std::make_shared<art::Canvas>(width * moments, clip.height + 2 * around, clip.name);
    for (int i = 0; i < moments; ++i) {
        const art::Saved saved(*strip);
        cairo_rectangle(*strip, width * i, 0, width, strip->height());
        cairo_clip(*strip);
        cairo_translate(*strip, width * i + around, around);
        paint(*strip, config.layers, double(length) * i / moments, 1, drawn);
    }
    return {clip.name, strip->width(), strip->height(), [strip](art::Canvas& canvas) { canvas.put(*strip); }};
}

} // namespace content
