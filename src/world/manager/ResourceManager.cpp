/*
 * Loads models one request at a time and keeps the parsed records in a counted cache. A request
 * goes from the queue through its descriptor, its dependencies and a parser to answer(), which
 * calls back and gives back what is still held; a cached key skips the steps between. Any step may
 * end at once or later, so isStarting, served_ and answering_ decide who moves the queue on.
 * Records without users stay until their release time has passed and the timer drops them.
 */
#include "world/manager/ResourceManager.h"

#include "utils/Log.h"
#include "world/constant/EquipPerforJudge.h"
#include "world/manager/SceneManager.h"
#include "world/manager/parser/AWPParser.h"
#include "world/manager/parser/MeshParser.h"
#include "world/object/DisplayObject.h"

namespace game::world {

namespace {

constexpr double sweepMs = 5000;
constexpr auto descriptorVersion = "2.00";

// By the ending of the descriptor's "mesh".
struct ModelKind
{
    std::string_view ending;
    bool canBeDelayed = false, isSheet = false, isEffect = false;
};
constexpr ModelKind modelKinds[] = {
    {.ending = "cmf"},
    {.ending = "kv8", .canBeDelayed = true},
    {.ending = "kv8anim", .canBeDelayed = true},
    {.ending = "kv9", .canBeDelayed = true},
    {.ending = "kv9anim", .canBeDelayed = true},
    {.ending = "res", .isSheet = true},
    {.ending = "awp", .isEffect = true},
};

} // namespace

// One LoadItem on its way through the queue. The queue, served_ and local references keep it
// alive, while a dependency knows its dependent only weakly, so that one may be withdrawn in the
// meantime.
struct ResourceManager::Request final : rt::Counted, LoadItem
{
    explicit Request(const LoadItem& item)
        : LoadItem(item),
          key(resource ? resource->GetUUID(url) : Config::pathOf(url, baseURL))
    {}

    // The name in the cache. It is worked out once, from the resource if there is one, else from
    // the path under the base URL.
    const std::string key;
    rt::Ref<Config> config;
    rt::Ref<Parser> parser;

    bool loadDepend = false; // its dependencies were asked for
    std::vector<CacheUse> dependencies;
    rt::Weak<Request> dependent;   // the one whose dependency it is
    std::vector<std::string> path; // the keys of that one, and of those above it

    // How it ended. While it is being started the answer waits.
    bool isStarting = false, isFinished = false;
    // The hold on the cached record while the request lasts; answer() passes it on or gives it
    // back.
    CacheUse use;
    rt::Ref<ModelCopy> copy;
    std::string error;
};

ResourceManager::ResourceManager() : sweep_(sweepMs, 0, rt::handler(this, &ResourceManager::OnTimer))
{
    sweep_.start();
}

ResourceManager::~ResourceManager() = default;

// --- The queue

void ResourceManager::Load(const LoadItem& item)
{
    // An id has one request at most: the earlier one is withdrawn without an answer. Forcing keeps
    // the queue still until the new one is in it.
    DelLoad(item.id, true);
    const auto request = rt::make<Request>(item);
    if (item.head == LoadItem::atOnce && !item.resource && Has(item.url)) {
        // Without an okFun nobody would use the record, so no hold is taken.
        if (item.okFun) request->use = Use(item.url);
        answer(*request);
    } else {
        queue_.insert(item.head == LoadItem::last ? queue_.end() : queue_.begin(), request);
        // Inside another's answer only what need not wait is served; the others follow when that answer is over.
        if (answering_ && queue_.front() == request)
            while (!served_ && std::ranges::count(queue_, request))
                serveNext();
    }
    run();
}

void ResourceManager::addObjectListHead(const std::string& id)
{
    const auto place = findRequest(id);
    if (place == queue_.end() || *place == served_ || SceneManager::instance().GetObject(id)) return;
    (*place)->syn = 1;
    // Moves this one to the front and keeps the order of the others: a, b, c becomes c, a, b for
    // c.
    std::rotate(queue_.begin(), place, place + 1);
    run();
}

void ResourceManager::DelLoad(const std::string& id, bool force)
{
    const auto place = findRequest(id);
    if (place == queue_.end()) return;
    withdraw(*place);
    if (!force) run();
}

void ResourceManager::DelOwnLoad(const std::string& id, const LoadItem::OkFun& okFun)
{
    const auto place = findRequest(id);
    // An id may have been loaded anew by somebody else, whose request must survive this call.
    if (place != queue_.end() && ((*place)->okFun == okFun || !(*place)->okFun)) DelLoad(id); // or its owner has gone
}

void ResourceManager::Clear()
{
    while (!queue_.empty())
        withdraw(queue_.back());
}

ResourceManager::Requests::iterator ResourceManager::findRequest(const std::string& id)
{
    return std::ranges::find_if(queue_, [&](const auto& request) { return request->id == id; });
}

// Its reader and its parser fall silent, so nothing comes late.
void ResourceManager::withdraw(rt::Ref<Request> request)
{
    // The parameter is a reference of its own, since callers pass an element of the very queue
    // that is changed here.
    std::erase(queue_, request);
    if (served_ == request) served_ = nullptr;
    // The field is emptied before Release(), so whatever comes back from that call finds nothing
    // to release twice.
    if (request->parser) std::exchange(request->parser, nullptr)->Release();
    if (request->config) std::exchange(request->config, nullptr)->Release();
}

void ResourceManager::run()
{
    // Goes on as long as requests end or step back at once. One that has to wait leaves served_
    // set, and its finish() calls run() again.
    while (!answering_ && !served_ && !queue_.empty())
        serveNext();
}

void ResourceManager::serveNext()
{
    const auto request = served_ = queue_.front();
    // A result that arrives inside start() is only noted, and answered after start() has returned,
    // so callbacks do not run in the middle of it.
    request->isStarting = true;
    start(*request);
    request->isStarting = false;
    // The request may have been withdrawn while it started; then nobody is told.
    if (request->isFinished && served_ == request) answer(*request);
}

// --- One request

void ResourceManager::start(Request& request)
{
    // Asked at every start, because another request may have brought the same key while this one
    // waited.
    if (Has(request.key)) {
        request.use = Use(request.key);
        const auto clips = request.use.record<AnimationData>();
        if (request.resource && clips) request.resource->addClips(*clips);
        return finish(request);
    }
    if (request.config) return onDescriptor(request); // back from waiting for its dependencies

    rt::Value descriptor = request.param["data"];
    // A resource without a descriptor gets one made up here, so that parse() finds a version and
    // an ending as usual.
    if (descriptor.isNothing() && request.resource)
        descriptor =
            rt::record({{"ver", descriptorVersion}, {"mesh", request.key}, {"resourceData", request.resource}});
    request.config = rt::make<Config>();
    // The callback may come inside Init() or later; finish() and onDescriptor() tell the two apart
    // by isStarting.
    request.config->Init(request.url, {.baseURL = request.baseURL,
                                       .data = descriptor,
                                       .callback = rt::handler(&request, [this, &request] { onDescriptor(request); }),
                                       .syn = request.syn});
}

void ResourceManager::onDescriptor(Request& request)
{
    const rt::Value descriptor = request.config->data();
    if (descriptor.isNothing()) return fail(request, request.config->error());
    if (queueDependencies(request)) {
        // The request stays in the queue behind its dependencies and is started again when they
        // are gone. While it is starting, the loop that called serveNext() takes the next one;
        // later on nobody else would, hence run().
        served_ = nullptr;
        if (!request.isStarting) run();
    } else if (request.isOnlyLoad) {
        // Nothing is parsed or cached here: the copy is made from the descriptor alone.
        request.copy = rt::make<ModelCopy>(ANIMATION_PARTICLE, descriptor);
        finish(request);
    } else {
        parse(request);
    }
}

// Whether any of them must be loaded first.
bool ResourceManager::queueDependencies(Request& request)
{
    // True only on the first visit. On the second the request goes on, even if a dependency has
    // failed.
    if (std::exchange(request.loadDepend, true)) return false;
    auto path = request.path;
    // If A needs B and B names A, the path of B holds A's key, and the name is passed over instead
    // of waiting in a circle.
    path.push_back(request.key);

    bool isWaiting = false;
    for (const auto& name : request.config->data()["dependList"].items()) {
        const auto url = rt::toText(name);
        if (url.empty() || std::ranges::count(path, url)) continue; // it would wait for itself
        if (Has(url)) {
            // Held from now on, so the record cannot be dropped while the others load.
            request.dependencies.push_back(Use(url));
            continue;
        }
        const auto dependency =
            rt::make<Request>(LoadItem{.id = rt::textOf("______depend_", dependencyCount_++), .url = url});
        dependency->dependent = &request;
        dependency->path = path;
        // In front of the dependent, which must come after them. For the names x, y the queue
        // becomes y, x, request.
        queue_.insert(queue_.begin(), dependency);
        isWaiting = true;
    }
    return isWaiting;
}

void ResourceManager::parse(Request& request)
{
    const rt::Value descriptor = request.config->data();
    if (descriptor["ver"] != descriptorVersion) return fail(request, rt::textOf("unknown ver:", descriptor["ver"]));
    const auto mesh = descriptor["mesh"].text();
    // "a/b.KV9" gives "kv9". Without a dot npos + 1 is 0, and the whole name counts as the ending.
    const auto ending = rt::lowerCase(mesh.substr(mesh.rfind('.') + 1));
    const auto* kind = std::ranges::find(modelKinds, ending, &ModelKind::ending);
    if (kind == std::end(modelKinds)) return fail(request, ending + "是不支持的模型格式awd. kv ");

    // A request with syn set is never parsed with delay, whatever its kind allows.
    const MeshParsing how{request.meshType, kind->isSheet, kind->canBeDelayed && !request.syn};
    if (kind->isEffect)
        request.parser = rt::make<AWPParser>(request.config);
    else
        request.parser = rt::make<MeshParser>(request.config, how);

    const auto parser = request.parser; // which may be released inside its own call
    const auto parsed = [this, &request](rt::Event& event) {
        onParsed(request, event.data["data"].as<CacheDataBase>());
    };
    const auto failed = [this, &request](rt::Event& event) { fail(request, rt::toText(event.data)); };
    // The listeners must stand before Parse(), which may report inside the call.
    parser->addEventListener(WorldEvent::COMPLETE, rt::handler(&request, parsed));
    parser->addEventListener(Parser::ERROR, rt::handler(&request, failed));
    parser->Parse();
}

void ResourceManager::onParsed(Request& request, const rt::Ref<CacheDataBase>& record)
{
    if (!request.resource) {
        // The record takes over the holds on its dependencies, so they stay cached as long as it
        // does. What is parsed for a resource does not enter the cache.
        record->dependencies = std::move(request.dependencies);
        request.use = Keep(request.key, record);
    }
    finish(request);
}

void ResourceManager::fail(Request& request, const std::string& error)
{
    request.error = error;
    Log::save(NAME, error.find(request.key) == error.npos ? error + " " + request.key : error);
    finish(request);
}

void ResourceManager::finish(Request& request)
{
    request.isFinished = true;
    if (request.parser) std::exchange(request.parser, nullptr)->Release();
    // serveNext() gives the answer in this case, and its caller moves the queue on.
    if (request.isStarting) return;
    answer(request);
    run();
}

// The request has left the queue before anybody hears of it, so callbacks may do whatever they like.
void ResourceManager::answer(Request& request)
{
    // Withdrawing may drop the last other reference to the request.
    const rt::Ref<Request> alive(&request);
    withdraw(alive);
    // The dependent takes the hold over. If it has gone, the hold is given back below.
    if (const auto dependent = request.dependent.lock(); dependent && request.use)
        dependent->dependencies.push_back(std::move(request.use));

    // A counter, not a flag, since a callback may call Load() and be answered within this answer.
    // run() rests until it is back at 0.
    ++answering_;
    rt::guarded(NAME, [&] {
        if (!request.error.empty()) return request.errorFun(request.id, request.error);
        if (request.resource) request.use.giveBack(usualKeepTime);
        if (const auto record = request.use.record(); record && request.okFun) {
            if (record->totalData["onlyAnimations"].truthy()) return;
            if (const auto role = rt::refCast<ResourceData>(record)) role->param = request.param;
            request.copy = record->Clone(request.meshType & LoadItem::simpleCopy);
        }
        request.okFun(request.id, request.copy, request.use);
    });
    --answering_;
    request.use.giveBack(usualKeepTime);
    // Holds are left here if the request failed, was only to be loaded, or found its key in the
    // cache after waiting.
    for (CacheUse& dependency : request.dependencies) // what no record has taken over
        dependency.giveBack(request.isOnlyLoad ? usualKeepTime : 0);
}

// --- The cache

ResourceManager::CacheNode* ResourceManager::find(const std::string& key)
{
    if (key.empty()) throw rt::Error("key must not be null.");
    const auto found = cache_.find(key);
    return found == cache_.end() ? nullptr : &found->second;
}

CacheUse ResourceManager::Use(const std::string& key) { return {key, Get(key)}; }

CacheUse ResourceManager::Keep(const std::string& key, const rt::Ref<CacheDataBase>& record)
{
    // If the key was filled in the meantime, the record already there wins and the new one is not
    // kept.
    return Set(key, record) ? CacheUse(key, record) : Use(key);
}

bool ResourceManager::Set(const std::string& key, const rt::Ref<CacheDataBase>& record)
{
    if (find(key)) return false;
    cache_.emplace(key, CacheNode{record});
    return true;
}

rt::Ref<CacheDataBase> ResourceManager::Get(const std::string& key)
{
    CacheNode* node = find(key);
    if (!node) return {};
    // Each Get() that finds something must be matched by one Put().
    ++node->refCount;
    // TryPut() may have released the textures of a record that stays in memory, so they are asked
    // for before each use.
    node->data->CreateTextureGPU();
    return node->data;
}

rt::Ref<ModelCopy> ResourceManager::GetResourceFromCache(const std::string& url)
{
    const auto record = Get(url);
    return record ? record->Clone() : nullptr;
}

bool ResourceManager::Put(std::string key, double keepTime)
{
    CacheNode* node = find(key);
    if (!node) return false;
    // Only the last user's keep time counts. With 10 the release time is the played time plus
    // 10000; with 0 or less the record is tried at once.
    node->refCount = std::max(node->refCount - 1, 0);
    if (node->refCount > 0) return true;
    if (keepTime > 0)
        node->releaseTime = SceneManager::instance().playedTime() + keepTime * 1000;
    else
        TryPut(key);
    return true;
}

void ResourceManager::TryPut(const std::string& key)
{
    CacheNode* node = find(key);
    // Get() leaves an old release time standing, so the count alone tells whether the record is in
    // use again.
    if (!node || node->refCount > 0) return;
    const auto record = node->data;
    if (EquipPerforJudge::ResourceAlwaysInMemory(key)) {
        // Without a release time the sweep passes over this record until it has been used and put
        // back again.
        node->releaseTime.reset();
        if (!cacheGPUMemory) record->ReleaseTextureGPU();
        return;
    }
    // The entry leaves the cache before its dependencies are let go, for that may lead back into
    // Put() and change the cache. The local reference keeps the record alive until Release().
    cache_.erase(key);
    record->dependencies.clear();
    record->Release();
}

// Dropping one entry may drop others, so their keys are collected first.
template <class Test>
void ResourceManager::tryPutIf(Test test)
{
    std::vector<std::string> keys;
    for (const auto& [key, node] : cache_)
        if (node.refCount == 0 && test(node)) keys.push_back(key);
    for (const auto& key : keys)
        TryPut(key);
}

void ResourceManager::ReleaseAll()
{
    // An error while clearing must not keep the cache from being emptied. Records still in use
    // stay; for the others the release time does not matter.
    rt::guarded(NAME, [&] { Clear(); });
    tryPutIf([](const CacheNode&) { return true; });
}

void ResourceManager::OnTimer()
{
    // The same clock as in Put(), so keep times are measured in played time.
    const double now = SceneManager::instance().playedTime();
    tryPutIf([now](const CacheNode& node) { return node.releaseTime && *node.releaseTime <= now; });
}

} // namespace game::world
