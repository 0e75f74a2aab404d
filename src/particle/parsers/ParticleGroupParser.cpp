/*
 * Builds one group of particle meshes out of a description with a list of entries. The files that
 * it names are taken from ParticleResource first: textures and models go into the assets of the
 * root, and the regions of an atlas are kept beside the size of its texture. The entries are
 * handed to sub-parsers after that, because their materials and shapes look these assets up. When
 * the sub-parsers have finished, their meshes, the facts of the group and its length become a
 * ParticleGroup. The list of files can be filled in from the entries beforehand, which has to
 * happen before the parse to have an effect.
 */
#include "particle/parsers/ParticleGroupParser.h"

#include "particle/ParticleResource.h"
#include "runtime/scene/ModelReader.h"
#include "runtime/value/Json.h"
#include "runtime/value/Text.h"
#include "utils/resource/LoadGroup.h"

namespace game::particle {

const rt::Key ParticleGroupParser::ERROR{"particleInitError"};

namespace {

std::string baseNameOf(const std::string& file) { return file.substr(0, file.find('.')); }

std::string extensionOf(const std::string& file) { return file.substr(file.rfind('.') + 1); }

} // namespace

bool ParticleGroupParser::supportsType(std::string_view extension) { return rt::lowerCase(extension) == "awp"; }

bool ParticleGroupParser::supportsData(std::string_view text)
{
    // Text that does not parse as JSON counts as not supported and raises no error.
    return rt::attempt([&] { return rt::json::parse(text).has("animationDatas"); }, false);
}

void ParticleGroupParser::listSources(const rt::Value& description)
{
    const rt::Value parameters = description["customParameters"];
    // A list that the description brings along is left as it is. Otherwise the list is written
    // into the description itself, so the caller's tree changes.
    if (!parameters.isRecord() || parameters["sourceData"].truthy()) return;
    const auto sources = parameters.ensure("sourceData");
    const auto list = [&](const char* kind, const rt::Value& url) {
        if (!url.truthy()) return;
        if (!sources.has(kind)) sources.set(kind, rt::array());
        // A file that several entries use is listed once, at its first place.
        if (sources[kind].indexOf(url) < 0) sources[kind].push(url);
    };
    for (const auto& entry : description["animationDatas"].items()) {
        // A step missing on the way yields nothing, which the lambda skips, so colour materials
        // and built-in shapes need no check of their own.
        list("atf", entry["data"]["material"]["data"]["url"]);
        list("model", entry["data"]["geometry"]["data"]["assembler"]["data"]["shape"]["data"]["url"]);
    }
}

void ParticleGroupParser::read()
{
    if (data_.isNothing()) {
        dispatchEvent(ERROR);
        throw rt::Error(ERROR.text());
    }
    facts_.customParameters = data_["customParameters"].orElse(rt::record());
    // Files come before entries: useAtlas needs the regions and the texture sizes, and the
    // sections need the assets.
    LoadResource();
    for (const auto& event : data_["particleEvents"].items())
        facts_.eventList.push_back({rt::toNumber(event["occurTime"]), rt::toText(event["name"])});
    // entries_ grows by one with each call, so its size is the index of the next entry, 0 for the
    // first.
    for (const auto& entry : need("animationDatas").items())
        readEntry(int(entries_.size()), entry);
}

// --- Files

void ParticleGroupParser::LoadResource()
{
    constexpr auto inScenes = rt::GpuTexture::Use::scene;
    const auto folder = rt::toText(facts_.customParameters["url"].orElse(""));
    for (const auto& [key, files] : facts_.customParameters["sourceData"].entries()) {
        const std::string& kind = key.text();
        for (const auto& listed : files.items()) {
            const auto file = rt::toText(listed), path = folder + file;
            const rt::Value source = ParticleResource::getParticleResourceData(path);
            if (kind != "atf" && kind != "png" && kind != "xml" && kind != "model") throw rt::Error("不合法的资源类型");
            if (source.isNothing()) throw rt::Error(path + "素材不存在~！");

            // A png is filed under an atf name, fire.png as fire.atf, so a material that asks for
            // fire.atf finds it.
            const auto url = kind == "png" ? baseNameOf(file) + ".atf" : file;
            // fire.xml and fire.png share the key fire in atlases_, so regions and size meet there
            // whichever comes first.
            if (kind == "xml")
                atlases_[baseNameOf(file)].regions = source;
            else if (kind == "model")
                addModel(file, source);
            else if (const auto photo = source.as<LoadedPhoto>())
                addTexture(url, file, rt::GpuTexture::fromBitmap(photo->bitmap, path, "bgra", false, inScenes));
            else
                addTexture(url, file,
                           rt::GpuTexture::fromFile(source.as<rt::ByteBuffer>()->view(), path, false, inScenes));
        }
    }
    // Regions without a texture leave the width at 0, and useAtlas would divide by it.
    for (const auto& [name, atlas] : atlases_)
        if (atlas.width == 0) throw rt::Error("the atlas " + name + " has no texture");
}

void ParticleGroupParser::addTexture(const std::string& url, const std::string& file,
                                     const rt::Ref<rt::GpuTexture>& texture)
{
    if (!texture) throw rt::Error("加载纹理错误 " + file);
    addAssets(url, {texture});
    // A texture without an xml gets an entry too; having no regions, it is passed over by
    // useAtlas.
    auto& atlas = atlases_[baseNameOf(file)];
    atlas.width = texture->width();
    atlas.height = texture->height();
}

// Of several meshes in a model the last one counts.
void ParticleGroupParser::addModel(const std::string& file, const rt::Value& bytes)
{
    const auto extension = rt::lowerCase(extensionOf(file));
    if (extension != "kv8" && extension != "kv9") throw rt::Error(extension + "是不支持的粒子模型格式，现在只支持");
    const auto reader = rt::make<rt::scene::ModelReader>();
    std::string error;
    const auto keep = [&](rt::Event& event) {
        if (const auto mesh = event.data.as<rt::scene::Mesh>()) addAssets(file, {mesh->geometry()});
    };
    // The handlers are attached before the parse so that they hear its events. They refer to
    // locals of this method, so the reader has to finish inside parseAsync.
    reader->addEventListener(assetComplete, rt::handler(this, keep));
    reader->addEventListener(parseError, rt::handler(this, [&](rt::Event& event) { error = rt::toText(event.data); }));
    reader->parseAsync(bytes);
    if (reader->parsingFailure()) throw rt::Error(file + " " + error);
}

// --- Entries

void ParticleGroupParser::readEntry(int index, const rt::Value& entry)
{
    // An entry adds one property and one parser, embedded or not, so both lists keep the index of
    // the entry.
    auto& property = facts_.instanceProperties.emplace_back();
    if (entry["property"].truthy())
        property = section(InstancePropertySubParser, entry["property"])->generateOneValue();

    auto& parser = entries_.emplace_back();
    // The parser stays null here, which makes build() fail.
    if (!entry["embed"].truthy()) return addDependency(rt::toText(index), rt::toText(entry["url"]), true);
    const rt::Value data = need(entry, "data");
    data.set("urlName", facts_.customParameters["url"]);
    data.set("isShowAll", facts_.customParameters["isShowAll"]);
    // Marks and atlas change the data in place, and have to be there before the child reads its
    // nodes and material.
    markNodes(index, data);
    useAtlas(data);
    parser = rt::make<ParticleAnimationParser>();
    addSubParser(parser);
    parser->parseAsync(data);
}

void ParticleGroupParser::markNodes(int index, const rt::Value& data) const
{
    const rt::Value marks = facts_.customParameters["UVData"];
    for (const auto& mark : (marks.isText() ? rt::array({marks}) : marks).items()) {
        // The mark 2_5 sets needSpecial on the data of node 5 in entry 2. A single text counts as
        // a list of one, and a mark without an underscore is skipped.
        const auto parts = rt::split(rt::toText(mark), "_");
        if (parts.size() < 2 || rt::toInt(rt::toNumber(std::string_view(parts[0]))) != index) continue;
        const rt::Value node = data["nodes"][rt::toInt(rt::toNumber(std::string_view(parts[1])))]["data"];
        // A mark for a node that does not exist finds no record and changes nothing.
        if (node.isRecord()) node.set("needSpecial", 1);
    }
}

// A material that names a region gets the atlas, and its entry a node that shows the region.
void ParticleGroupParser::useAtlas(const rt::Value& data) const
{
    const rt::Value material = data["material"]["data"];
    if (!material.has("url")) return;
    // The url fire_01.png is looked up as fire_01 in the regions of one atlas after another, until
    // one has it.
    const auto url = rt::toText(material["url"]), name = rt::replaceFirst(url, "." + extensionOf(url), "");
    for (const auto& [baseName, atlas] : atlases_) {
        const rt::Value region = atlas.regions[name];
        if (region.isNothing()) continue;
        // Rates are fractions of the atlas: in one of 256 by 128, a region at x 128 and y 0 of 64
        // by 32 gives 0.5, 0, 0.25 and 0.25.
        const auto rates = rt::record({{"xRate", rt::toNumber(region["x"]) / atlas.width},
                                       {"yRate", rt::toNumber(region["y"]) / atlas.height},
                                       {"widthRate", rt::toNumber(region["width"]) / atlas.width},
                                       {"heightRate", rt::toNumber(region["height"]) / atlas.height}});
        // The node goes to the end of the list, so the time node stays first and the node numbers
        // used by the marks do not shift.
        need(data, "nodes").push(rt::record({{"id", "ParticleMaterialSheetNodeSubParser"}, {"data", rates}}));
        return material.set("url", baseName + ".atf"); // a second region would be cut out of the first
    }
}

// --- The group

// Nobody fetches what a description leaves to other files, and an effect with holes is none.
void ParticleGroupParser::build()
{
    ParticleGroup::Meshes meshes;
    for (const auto& entry : entries_) {
        if (!entry || !entry->particleMesh()) throw rt::Error("resolveDependencyFailure");
        // Meshes are in the order of the entries, as the instance properties are, so an index fits
        // both.
        meshes.push_back(entry->particleMesh());
    }
    // The length has to be in the facts before they are handed to the group.
    facts_.totalTime = GetTotalTime();
    finalizeAsset(rt::make<ParticleGroup>(std::move(meshes), facts_));
}

// The spread of the start times counts twice, and owners time their effects by this.
double ParticleGroupParser::GetTotalTime() const
{
    double total = 0;
    for (const auto& entry : entries_) {
        const auto& times = entry->getTimeNode();
        // One looping entry is enough to give the whole group -1, however long the others last.
        if (times.usesLooping) return -1;
        // Starts from 1 to 3 with a duration of 2 give |3 - 1| + 3 + 2 = 7, and the longest entry
        // decides. The delay is not counted, and an entry without a duration adds 0 for it.
        total = std::max(total,
                         std::abs(times.startMaxTime - times.startMinTime) + times.startMaxTime + times.durationTime);
    }
    return total;
}

} // namespace game::particle
