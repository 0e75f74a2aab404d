#include "basic/component/Widgets.h"

#include "basic/component/back/BackGround.h"
#include "basic/component/img/QmImage.h"
#include "basic/component/otherclass/NullSign.h"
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

rt::Ref<rt::Node2D> nullSign(int type, double width, double height)
{
    const auto sign = NullSign::getObject();
    sign->resetNullSign(type, width, height);
    return sign;
}

} // namespace

void enterWidgets()
{
    SectionHelp::image = rt::handler(&image);
    SectionHelp::background = rt::handler(&background);
    SectionHelp::nullSign = rt::handler(&nullSign);
}

} // namespace game
