#include "ani2d/AniConfig.h"

#include "runtime/value/Convert.h"

namespace game {

using rt::Value;

namespace {

using Sizes = std::unordered_map<rt::Key, rt::Point>;

double numberIn(const Value& value, double fallback = 0) { return rt::finiteOr(value, fallback); }

Sizes sizesIn(const Value& file)
{
    Sizes sizes;
    if (!file["userPicW"].isArray() || !file["userPicH"].isArray()) return sizes;
    for (int i = 0; i < file["userPic"].size(); ++i)
        sizes[rt::toText(file["userPic"][i])] = {numberIn(file["userPicW"][i]), numberIn(file["userPicH"][i])};
    return sizes;
}

rt::Key keyIn(const Value& text) { return text.truthy() ? rt::Key(rt::toText(text)) : rt::Key(); }

std::vector<AniLayerConfig> layersIn(const Value& records, const Sizes& sizes)
{
    std::vector<AniLayerConfig> layers;
    for (const auto& record : records.items()) {
        AniLayerConfig layer{.name = keyIn(record["name"]),
                             .pic = keyIn(record["pic"]),
                             .width = numberIn(record["width"]),
                             .height = numberIn(record["height"]),
                             .keys = {},
                             .layers = layersIn(record["layers"], sizes)};
        if (const auto size = sizes.find(layer.pic); size != sizes.end()) {
            layer.width = size->second.x;
            layer.height = size->second.y;
        }
        for (const auto& row : record["keys"].items())
            layer.keys.emplace_back(numberIn(row[0]),
                                    AniPose{numberIn(row[1]), numberIn(row[2]), numberIn(row[3], 1),
                                            numberIn(row[4], 1), numberIn(row[5]), numberIn(row[6], 1)});
        layers.push_back(std::move(layer));
    }
    return layers;
}

std::optional<rt::Rect> clipIn(const Value& info, double width, double height)
{
    constexpr double far = AniConfig::far;
    const auto isCut = [&](const char* edge) { return info[edge].truthy(); };
    if (!isCut("upClip") && !isCut("downClip") && !isCut("leftClip") && !isCut("rightClip")) return {};
    const double left = isCut("leftClip") ? 0 : -far, top = isCut("upClip") ? 0 : -far;
    const double right = isCut("rightClip") ? width : width + far, bottom = isCut("downClip") ? height : height + far;
    return rt::Rect{left, top, right - left, bottom - top};
}

} // namespace

AniPose AniLayerConfig::at(double frame) const
{
    const auto next = std::ranges::upper_bound(keys, frame, {}, &std::pair<double, AniPose>::first);
    if (next == keys.begin()) return keys.empty() ? AniPose() : next->second;
    const auto& [from, a] = *std::prev(next);
    if (next == keys.end()) return a;
    const auto& [to, b] = *next;
    const double share = (frame - from) / (to - from);
    const auto between = [share](double one, double other) { return one + (other - one) * share; };
    return {between(a.x, b.x),
            between(a.y, b.y),
            between(a.scaleX, b.scaleX),
            between(a.scaleY, b.scaleY),
            between(a.rotation, b.rotation),
            between(a.alpha, b.alpha)};
}

AniConfig::AniConfig(const Value& file)
{
    const Value info = file["bascInfo"];
    width = numberIn(info["width"]);
    height = numberIn(info["height"]);
    fps = numberIn(info["fps"]);
    loop = numberIn(info["loop"]);
    fpsNum = rt::toInt(info["fpsNum"].orElse(0));
    clip = clipIn(info, width, height);
    pictureSizes = sizesIn(file);
    layers = layersIn(file["layerInfo"], pictureSizes);
}

bool AniConfig::advance(double& frame, double stageRate) const
{
    frame += fps / stageRate;
    if (!fpsNum && loop > 0 && frame >= loop) frame = std::fmod(frame, loop);
    return !fpsNum || frame <= fpsNum;
}

} // namespace game
