#include "basic/fight/manager/MHTextureManager.h"

#include "basic/fight/FightClassData.h"
#include "basic/usrdtsystem/gcondt/ConBasicPubBase.h"
#include "basic/usrdtsystem/general/General.h"
#include "utils/resource/Resources.h"
#include "utils/textures/TextureRestore.h"

namespace game {

std::string MHTextureManager::getMHTextureWithGid(const rt::Key& genId)
{
    return ConBasicPubBase::instance().getBasicPubKeyVal("atvList")["khmhge"]["roleTexture"][genId].text();
}

rt::Ref<rt::Texture> MHTextureManager::getMHTexture(const rt::Ref<General>& general)
{
    struct Made : std::unordered_map<rt::Key, rt::Ref<rt::GpuTexture>>
    {};
    if (!general) return {};
    auto& texture = rt::singleton<Made>()[general->id()];
    if (texture) return texture;

    const auto name = getMHTextureWithGid(general->id()), path = FightClassData::getTexturePath(name);
    if (name.empty() || !Resources::hasData(path)) return {};
    const auto bytes = Resources::readData(NAME, path, DataType::binary).as<rt::ByteBuffer>();
    if (!bytes) return {};
    texture = rt::GpuTexture::fromFile(bytes->view(), path, false, rt::GpuTexture::Use::scene);
    TextureRestore::addTextureByAtfUlr(NAME, texture, path);
    return texture;
}

} // namespace game
