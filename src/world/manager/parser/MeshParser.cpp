#include "world/manager/parser/MeshParser.h"

#include "runtime/app/App.h"
#include "runtime/scene/Pools.h"
#include "utils/resource/Resources.h"
#include "world/manager/ResourceManager.h"
#include "world/manager/data/TextureData.h"

namespace game::world {

namespace {

rt::Ref<AnimationData> takeClips(rt::scene::Model& model)
{
    const auto clips = rt::make<AnimationData>();
    for (auto& clip : model.clips)
        clips->animations.push_back(rt::make<rt::scene::SkeletonClip>(std::move(clip)));
    return clips;
}

} // namespace

MeshParser::MeshParser(const rt::Ref<Config>& config, const MeshParsing& how)
    : Parser(config),
      how_(how),
      resource_(descriptor_["resourceData"].as<ResourceData>()),
      isAddition_(resource_)
{
    if (isAddition_) return;
    resource_ = rt::make<ResourceData>();
    resource_->url = config->url();
    resource_->totalData = descriptor_;
}

void MeshParser::Parse()
{
    for (const auto& [key, entry] : descriptor_["texture"].entries())
        wantTextures(key.text(), entry);
    loadTextures();
}

void MeshParser::Release()
{
    if (textures_) std::exchange(textures_, nullptr)->Release();
    resource_ = nullptr; // one that nobody has taken gives its textures back
    Parser::Release();
}

// --- Textures

void MeshParser::wantTextures(const std::string& key, const rt::Value& entry)
{
    const bool isCube = entry["cube"].truthy();
    const auto simpleId = key + ResourceData::simpleEnding;
    bool needsFull = how_.meshType & LoadItem::full;
    if (how_.meshType & LoadItem::simple) {
        wantTexture(simpleId, entry["simple_url"], isCube);
        needsFull |= !wanted_.contains(simpleId); // there is no simple texture, or the cache has it
    }
    if (needsFull) wantTexture(key, entry["url"], isCube);
}

void MeshParser::wantTexture(const std::string& id, const rt::Value& url, bool isCube)
{
    if (!url.truthy()) return;
    const auto name = rt::toText(url);
    if (auto cached = ResourceManager::instance().Use(resource_->GetUUID(name)))
        resource_->allTexture[id] = std::move(cached);
    else
        wanted_[id] = {name, isCube};
}

void MeshParser::loadTextures()
{
    const auto loader = textures_ = rt::make<LoadTextures>(config_);
    for (const auto& [id, texture] : wanted_) {
        if (!Resources::hasData(config_->GetResourceURL(texture.url))) return failTexture(id);
        loader->LoadTexture(id, texture.url);
    }
    loader->addEventListener(LoadGroup::COMPLETE, rt::handler(this, &MeshParser::onTexture));
    loader->addEventListener(LoadGroup::ERROR, rt::handler(this, &MeshParser::onTextureError));
    loader->addEventListener(LoadGroup::ALL_COMPLETE, rt::handler(this, &MeshParser::loadModels));
    loader->Start();
}

void MeshParser::onTexture(const rt::Event& event)
{
    const auto id = rt::toText(event.data);
    const auto& [url, isCube] = wanted_.at(id);
    const auto key = resource_->GetUUID(url);
    const auto data =
        rt::make<TextureData>(key, textures_->GetData(id).as<rt::ByteBuffer>(), textures_->GetPhoto(id), isCube);
    if (!data->texture()) return failTexture(id);
    resource_->allTexture[id] = ResourceManager::instance().Keep(key, data);
}

void MeshParser::onTextureError(const rt::Event& event) { failTexture(rt::toText(event.data)); }

void MeshParser::failTexture(const std::string& id)
{
    fail(rt::textOf("[MeshParser] 加载纹理失败", config_->url(), " \"", id, "\" ", wanted_.at(id).url));
}

// --- Models

void MeshParser::loadModels()
{
    rt::Value name = descriptor_["mesh"];
    try {
        fileModel(read(name));
        name = descriptor_["meshSimple"];
        if (name.truthy() && how_.meshType & LoadItem::simple) {
            auto model = read(name);
            fileGeometries(model, &MeshData::geometrySimple);
        }
    } catch (const rt::Error& error) {
        return fail(rt::textOf("[MeshParser] 加载模型错误 ", config_->url(), " ", name, ": ", error.text()));
    }
    if (!how_.isDelayed) return finish();
    rt::App::instance().addEventListener(rt::App::frame, rt::handler(this, &MeshParser::finish));
}

void MeshParser::finish()
{
    rt::App::instance().removeEventListener(rt::App::frame, rt::handler(this, &MeshParser::finish));
    complete(resource_);
}

rt::scene::Model MeshParser::read(const rt::Value& name) const
{
    const auto bytes = config_->LoadBinary(rt::toText(name));
    if (!bytes) throw rt::Error("there is no such file");
    return rt::scene::readModel(rt::scene::plainModel(bytes->view()));
}

void MeshParser::fileModel(rt::scene::Model model)
{
    if (how_.isSheet) return fileSheet(std::move(model.sheet));
    const auto clips = takeClips(model);
    if (isAddition_) return fileAnimations(clips);

    fileGeometries(model, &MeshData::geometry);
    if (resource_->mesh.empty()) throw rt::Error("it holds no mesh");
    MeshData& first = resource_->mesh[0]; // the only one that moves
    if (!model.joints.empty()) {
        first.animationType = ANIMATION_SKELETON;
        first.skeleton = rt::scene::Pools::skeletons().take(std::move(model.joints));
        first.animationSet = rt::scene::Pools::skeletonSets().take(rt::toInt(descriptor_["skeletonJoints"].orElse(4)));
    }
    if (descriptor_["mesh"].text().find(".kv3anim") != std::string::npos) return fileAnimations(clips);
    first.animations = clips;
    resource_->addClips(*clips);
}

void MeshParser::fileGeometries(rt::scene::Model& model, rt::Ref<rt::scene::Geometry> MeshData::* field)
{
    auto& meshes = resource_->mesh;
    meshes.resize(std::max(meshes.size(), model.parts.size()));
    for (std::size_t i = 0; i < model.parts.size(); ++i) {
        auto& [name, shape] = model.parts[i];
        const auto geometry = meshes[i].*field = rt::make<rt::scene::Geometry>(std::move(shape));
        geometry->id = geometry->name = name;
        if (meshes[i].textureID.empty()) meshes[i].textureID = name;
    }
}

void MeshParser::fileSheet(rt::scene::SpriteSheet::Data sheet)
{
    if (sheet.clips.empty()) throw rt::Error("it holds no sprite sheet");
    resource_->textureInfo = rt::record();
    for (const auto& [key, width, height, frameX, frameY] : sheet.layouts)
        resource_->textureInfo.set(
            key, rt::record({{"width", width}, {"height", height}, {"frameX", frameX}, {"frameY", frameY}}));
    MeshData& plane = resource_->mesh.emplace_back();
    plane.textureID = "body";
    plane.animationType = ANIMATION_SPRITE_SHEET;
    plane.sheet = rt::make<rt::scene::SpriteSheet>(std::move(sheet));
}

// Cached apart from the role, since others on the same skeleton may ask for the same file.
void MeshParser::fileAnimations(const rt::Ref<AnimationData>& clips)
{
    const auto key = resource_->GetUUID(descriptor_["mesh"].text());
    resource_->extendAnimations.push_back(ResourceManager::instance().Keep(key, clips));
    resource_->addClips(*clips);
}

} // namespace game::world
