#include "basic/component/Widgets.h"

#include "basic/component/back/BackGround.h"
#include "basic/component/img/QmImage.h"
#include "core/SectionHelp.h"

namespace game {

namespace {

rt::Ref<rt::Node2D> image(const rt::Key& plan) { return QmImage::getQmImage(plan, "Section"); }

rt::Ref<rt::Node2D> background(int type, double width, double height)
{
    const auto ground = BackGround::getObject();
    ground->resetBackGround(type, width, height);
    return ground;
}

} // namespace

void enterWidgets()
{
    SectionHelp::image = rt::handler(&image);
    SectionHelp::background = rt::handler(&background);
}

} // namespace game
