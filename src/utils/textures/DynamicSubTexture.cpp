#include "utils/textures/DynamicSubTexture.h"

#include "utils/textures/BasicTexture.h"
#include "utils/textures/ColorTexture.h"

namespace game {

DynamicSubTexture::DynamicSubTexture(const rt::Ref<BasicTexture>& basicTexture, const rt::Key& requester,
                                     const rt::Key& key)
    : SubTexture({}, {}),
      requester(requester),
      basicTexture_(basicTexture),
      key_(key)
{}

DynamicSubTexture::~DynamicSubTexture() { dispose(); }

void DynamicSubTexture::dispose()
{
    const auto basicTexture = std::exchange(basicTexture_, {});
    if (!basicTexture) return;
    SubTexture::dispose();
    basicTexture->dltTexture(*this);
}

bool DynamicSubTexture::ready() const
{
    const auto* shown = root();
    return shown && shown->isDataUploaded() && !(ColorTexture::defaultTexture() == shown);
}

rt::Ref<rt::Texture> DynamicSubTexture::cut(const rt::Rect& region, const std::optional<rt::Rect>& frame, bool rotated)
{
    return basicTexture_ ? basicTexture_->fromTexture(rt::Ref(this), region, frame, rotated) : nullptr;
}

void DynamicSubTexture::setSize(const rt::Rect& picture)
{
    width_ = rt::toInt(picture.width);
    height_ = rt::toInt(picture.height);
}

bool DynamicSubTexture::isDerived() const { return dynamic_cast<const DynamicSubTexture*>(parent().get()); }

} // namespace game
