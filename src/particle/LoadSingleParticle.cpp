/*
 * Builds one effect from the files in its folder. The description is read first, because it lists
 * the others; these go into ParticleResource under their paths, and then the parse runs. Pictures
 * have to be decoded before that, so a folder with a png goes on in onPictures, while one without
 * is parsed at once or some frames later. Success and failure both end in finish, which takes the
 * cached files out again before it answers.
 */
#include "particle/LoadSingleParticle.h"

#include "particle/ParticlePlayer.h"
#include "particle/ParticleResource.h"
#include "particle/parsers/ParticleGroupParser.h"
#include "runtime/value/Amf3.h"
#include "runtime/value/Convert.h"
#include "runtime/value/Json.h"
#include "utils/DelayCall.h"
#include "utils/Log.h"
#include "utils/resource/Resources.h"

namespace game::particle {

namespace {

constexpr auto loaderModule = "particle.ResourceManager";
constexpr const char* sourceLists[] = {"xml", "atf", "png", "model"};
constexpr int deferredFrames = 2;

rt::Ref<rt::ByteBuffer> bytesAt(const std::string& path)
{
    return Resources::readData(loaderModule, path, DataType::binary).as<rt::ByteBuffer>();
}

} // namespace

// Without a slash rfind gives npos, which plus 1 is 0, so the folder is empty.
std::string ResourceInfo::specialUrl() const { return url.substr(0, url.rfind('/') + 1); }

std::string ResourceInfo::name() const
{
    auto folder = specialUrl();
    // "a/heal/particle.awp" has the folder "a/heal/"; without its last slash the text after the
    // slash before it is "heal". An empty folder has nothing to pop.
    if (!folder.empty()) folder.pop_back();
    return folder.substr(folder.rfind('/') + 1);
}

void LoadSingleParticle::start()
{
    const auto bytes = bytesAt(info_.url);
    if (!bytes) {
        Log::print(loaderModule, "获取文件失败" + info_.url);
        return finish({});
    }
    // Both readers throw on bad input, so that one catch gives the one answer.
    try {
        readDescription(*bytes);
        for (const char* list : sourceLists)
            for (const auto& file : description_["customParameters"]["sourceData"][list].items())
                readSource(info_.specialUrl() + rt::toText(file));
    } catch (const rt::Error& error) {
        return fail(error.text());
    }

    // The group exists only if readSource met a png. It starts after its listeners are added, and
    // then syn no longer matters.
    if (pictures_) {
        const auto undecodable = [this](rt::Event& event) { fail("加载纹理错误 " + rt::toText(event.data)); };
        pictures_->addEventListener(LoadGroup::ALL_COMPLETE, rt::handler(this, &LoadSingleParticle::onPictures));
        pictures_->addEventListener(LoadGroup::ERROR, rt::handler(this, undecodable));
        pictures_->Start();
    } else if (info_.syn) {
        parse();
    } else {
        deferredParse_ =
            DelayCall::add("LoadSingleParticle", rt::function(this, &LoadSingleParticle::parse), 1, deferredFrames);
    }
}

void LoadSingleParticle::readDescription(const rt::ByteBuffer& bytes)
{
    const auto text = rt::textIn(bytes.view());
    // Two bytes "GD" mark a description in AMF3, which begins behind them; any other text is taken
    // as JSON.
    description_ = text.starts_with("GD") ? rt::amf3::decode(bytes.view().subspan(2)) : rt::json::parse(text);
    if (!description_.isRecord()) throw rt::Error(ParticleGroupParser::ERROR.text());
    const auto parameters = description_.ensure("customParameters");
    parameters.set("url", info_.specialUrl());
    parameters.set("isShowAll", int(info_.isShowAll));
    // Has to come before start() walks through the source lists.
    if (ParticlePlayer::particleNoXmlMode) ParticleGroupParser::listSources(description_);
    cache(info_.name() + ".awp", description_);
}

// The kind of a file is told by its name, not by the list that names it.
void LoadSingleParticle::readSource(const std::string& path)
{
    const auto is = [&](auto... endings) { return (path.ends_with(endings) || ...); };
    // One file of another kind fails the whole effect.
    if (!is("atf", "png", "kv8", "kv9", "xml")) throw rt::Error("走到这里就不对了，格式不对了 " + path);
    const auto bytes = bytesAt(path);
    if (!bytes) throw rt::Error(path + "素材不存在~！");
    if (!is("png")) return cache(path, is("xml") ? rt::amf3::decode(bytes->view()) : rt::Value(bytes));
    // The path is the picture's name in the group, so onPictures gets each one back under the key
    // that it is cached by.
    if (!pictures_) pictures_ = rt::make<LoadGroup>();
    pictures_->LoadPhoto(path, path, bytes);
}

void LoadSingleParticle::cache(const std::string& key, const rt::Value& data)
{
    ParticleResource::addParticleResourceData(key, data);
    cacheURLs_.push_back(key);
}

void LoadSingleParticle::onPictures(rt::Event& event)
{
    for (const auto& [path, photo] : event.data.entries()) {
        cache(path.text(), photo);
        bitmaps_[path.text()] = photo.as<LoadedPhoto>()->bitmap;
    }
    parse();
}

void LoadSingleParticle::parse()
{
    // The call has been made, so release() has none left to take back.
    deferredParse_ = 0;
    rt::Ref<ParticleGroup> group;
    std::string cause;
    const auto parser = rt::make<ParticleGroupParser>();
    parser->addEventListener(parser->assetComplete,
                             rt::handler(this, [&](rt::Event& event) { group = event.data.as<ParticleGroup>(); }));
    parser->addEventListener(parser->parseError,
                             rt::handler(this, [&](rt::Event& event) { cause = rt::toText(event.data); }));
    // The listeners write into locals of this method, and the outcome is read straight after this
    // call.
    parser->parseAsync(description_, 0);
    if (group) return finish(rt::make<ResourceParticleData>(*group, bitmaps_));

    for (const auto& dependency : parser->dependencies())
        cause += " " + dependency->url;
    fail(cause);
}

void LoadSingleParticle::fail(std::string_view cause)
{
    Log::save(loaderModule, rt::textOf(info_.url, ": ", cause));
    finish({});
}

void LoadSingleParticle::finish(const rt::Ref<ResourceParticleData>& effect)
{
    // Comes first because the answer may drop the last holder of this loader; nothing here touches
    // a member after the call.
    release();
    std::exchange(answer_, nullptr)(effect);
}

// Runs on finish and again on destruction; each exchange empties its member, so the second run
// finds nothing to do.
void LoadSingleParticle::release()
{
    if (deferredParse_) DelayCall::dlt(std::exchange(deferredParse_, 0));
    if (pictures_) std::exchange(pictures_, nullptr)->Release();
    for (const auto& key : std::exchange(cacheURLs_, {}))
        ParticleResource::deleteParticleResourceData(key);
}

} // namespace game::particle
