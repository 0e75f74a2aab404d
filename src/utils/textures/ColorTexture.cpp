#include "utils/textures/ColorTexture.h"

namespace game {

namespace {

rt::Ref<BasicTexture>& defaultSource()
{
    static auto& source = *new rt::Ref<BasicTexture>;
    return source;
}

} // namespace

const rt::Ref<rt::GpuTexture>& ColorTexture::defaultTexture()
{
    static const rt::Ref<rt::GpuTexture> none;
    return defaultSource() ? defaultSource()->texture() : none;
}

void ColorTexture::onCreated()
{
    if (!initHandler_) return;
    defaultSource() = rt::Ref(this);
    rt::guarded("ColorTexture", std::exchange(initHandler_, {}));
}

} // namespace game
