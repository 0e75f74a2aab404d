// Loads roles, one request at a time, and keeps what they are made of for as long as somebody uses it and a while
// longer.
#pragma once

#include "runtime/app/Timer.h"
#include "world/manager/data/ResourceData.h"

namespace game::world {

struct LoadItem
{
    // Who wants to keep the copy moves the use away, and in the end gives both back. A request with a resource is
    // answered without either, one for a pack of clips not at all.
    using OkFun = rt::Handler<void(const std::string& id, const rt::Ref<ModelCopy>& copy, CacheUse& use)>;
    using ErrorFun = rt::Handler<void(const std::string& id, const std::string& error)>;
    enum MeshType
    {
        full = 1,        // textures
        simple = 2,      // textures and model, where the descriptor has them
        simpleCopy = 16, // and the copy is made of those
    };
    enum Head
    {
        last,
        first,
        atOnce // from the cache, else first
    };

    std::string id; // a second request of this id takes the place of the first
    std::string url;
    std::string baseURL{}; // what a url without "/" lies in
    OkFun okFun{};
    ErrorFun errorFun{};
    rt::Ref<ResourceData> resource{}; // the url is a file of clips for this role
    int syn = 1;                      // 0: the work is spread over frames
    int head = last;
    bool isOnlyLoad = false; // the descriptor alone
    rt::Value param{};       // data: a descriptor in place of the file; and what ResourceData reads
    int meshType = full;
};

class ResourceManager final : public rt::Counted
{
public:
    static ResourceManager& instance() { return rt::singleton<ResourceManager>(); }
    static constexpr auto NAME = "ResourceManager";

    // --- The queue. The answer may come inside the call. A failure is logged, and the next request goes on.
    void Load(const LoadItem& item);
    void addObjectListHead(const std::string& id);           // that one next, unless the scene has its object already
    void DelLoad(const std::string& id, bool force = false); // with force the next one does not start
    void DelOwnLoad(const std::string& id, const LoadItem::OkFun& okFun); // unless another has taken its place
    void Clear();

    // --- The cache. Set and Get count a use, Put gives one back; an empty key throws. Keep times are seconds of the
    // scene's clock.
    static constexpr double usualKeepTime = 300;
    CacheUse Use(const std::string& key);                                        // empty when there is no such entry
    CacheUse Keep(const std::string& key, const rt::Ref<CacheDataBase>& record); // or the one that is there already
    bool Has(const std::string& key) const { return cache_.contains(key); }
    bool Set(const std::string& key, const rt::Ref<CacheDataBase>& record); // false, and no use, when the key is taken
    rt::Ref<CacheDataBase> Get(const std::string& key);
    rt::Ref<ModelCopy> GetResourceFromCache(const std::string& url);
    bool Put(std::string key, double keepTime = usualKeepTime);
    void TryPut(const std::string& key); // drops the entry unless it is used or always stays
    void ReleaseAll();                   // the queue, and every entry that can be dropped
    int size() const { return int(cache_.size()); }

    bool cacheGPUMemory = false; // what always stays keeps its textures on the GPU too

private:
    friend ResourceManager& rt::singleton<ResourceManager>();
    ResourceManager();
    ~ResourceManager() override;

    struct CacheNode
    {
        rt::Ref<CacheDataBase> data;
        int refCount = 1;
        std::optional<double> releaseTime{};
    };
    CacheNode* find(const std::string& key);
    template <class Test>
    void tryPutIf(Test test);
    void OnTimer();

    struct Request;
    using Requests = std::vector<rt::Ref<Request>>;
    Requests::iterator findRequest(const std::string& id);
    void withdraw(rt::Ref<Request> request);
    void run();
    void serveNext();
    void start(Request& request);
    void onDescriptor(Request& request);
    bool queueDependencies(Request& request);
    void parse(Request& request);
    void onParsed(Request& request, const rt::Ref<CacheDataBase>& record);
    void fail(Request& request, const std::string& error);
    void finish(Request& request);
    void answer(Request& request);

    std::unordered_map<std::string, CacheNode> cache_;
    rt::Timer sweep_;
    Requests queue_;
    rt::Ref<Request> served_; // it stays in the queue until it ends
    int answering_ = 0, dependencyCount_ = 0;
};

} // namespace game::world
