// The image that all screens use. Its name is that of a picture, or of a plan: a picture with size and colour, from one
// table of the game's data.
//
//     {"Line_H2": {"textureName": "Line_H2", "width": "standardWidth0", "height": 4}}
//
//     const auto line = keep(QmImage::borrow("Line_H2", NAME));        in a window, which gives it back by itself
#pragma once

#include "component/image/QmImageBase.h"
#include "runtime/value/Pool.h"

namespace game {

class QmImage : public QmImageBase
{
public:
    static constexpr auto NAME = "QmImage";

    // Sizes follow the screen's density. The module is the one for which the textures are taken.
    static rt::Ref<QmImage> getQmImage(const rt::Key& name, const rt::Key& module);
    static void disQmImage(const rt::Ref<QmImage>& image);
    static rt::Borrowed<QmImage> borrow(const rt::Key& name, const rt::Key& module);

    explicit QmImage(const rt::Key& module) : QmImageBase(module) {} // shows nothing yet

    void resetImgPlan(const rt::Key& name); // shows it as if it were taken anew
    double WH_Scale() const;                // width for one of height: the plan's, or else the picture's

    // --- What is known of a name without taking an image
    static std::string getPlanTexName(const rt::Key& name); // "" when it is no plan
    static double getPlanW(const rt::Key& name);
    static double getPlanH(const rt::Key& name);

    void sclear() override;

private:
    rt::Key imgPlanStr_; // the last plan
};

} // namespace game
