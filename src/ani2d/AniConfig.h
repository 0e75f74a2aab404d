// What an animation file says, for players in 2D and 3D.
//
//     bascInfo    width and height of its box; fps; fpsNum, its length in frames, or 0 for one without an end, which
//                 starts over at the frame loop; upClip, downClip, leftClip, rightClip: nothing shows beyond that edge
//     layerInfo   its layers, the lowest first: {name, pic, keys, layers}
//     userPic, userPicW, userPicH    the names and sizes of its pictures
//
// The keys of a layer are rows [frame, x, y, scaleX, scaleY, rotation, alpha] with straight lines between them; the
// first and the last one hold. x and y are the middle of what is shown. The layers inside it move along. A layer
// without a picture is the place for an object that is given when the animation starts: its width and height, if any,
// are the box which that object fills.
#pragma once

#include "runtime/app/Stage.h"
#include "runtime/value/Value.h"

namespace game {

struct AniPose
{
    double x = 0, y = 0, scaleX = 1, scaleY = 1, rotation = 0, alpha = 1; // in radians, clockwise
};

struct AniLayerConfig
{
    rt::Key name, pic;
    double width = 0, height = 0;
    std::vector<std::pair<double, AniPose>> keys; // by frame
    std::vector<AniLayerConfig> layers;

    AniPose at(double frame) const;
};

struct AniConfig
{
    explicit AniConfig(const rt::Value& file);
    bool advance(double& frame, double stageRate) const; // by one frame of the stage; false once it is past its end

    static constexpr double far = 5000; // from the box to an edge that cuts nothing

    double width = 0, height = 0, fps = 0, loop = 0;
    int fpsNum = 0;
    std::optional<rt::Rect> clip;
    std::vector<AniLayerConfig> layers;
    std::unordered_map<rt::Key, rt::Point> pictureSizes;
};

} // namespace game
