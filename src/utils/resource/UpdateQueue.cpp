/*
 * Works off requests for the downloads of whole modules, one request at a time with several
 * loaders side by side. add() puts a request into the queue, and startNext() moves the first one
 * that is not paused to the front, where the running request stays until end() removes it. fill()
 * hands its entries to idle loaders; each finished download comes back through onLoaded(), is
 * stored by way of Resources::writeData(), is counted, and calls fill() again. When all are
 * counted, end() tells the caller and starts the next request. Handlers may call back into the
 * queue, so its state is settled before they run.
 */
#include "utils/resource/UpdateQueue.h"

#include "basic/usrdtsystem/BINOBJ/BINresList.h"
#include "basic/verifying/BanHaoVerifying.h"
#include "basic/verifying/Verifying.h"
#include "runtime/io/Zip.h"
#include "runtime/value/Convert.h"
#include "utils/Cookie.h"
#include "utils/configure/Configures.h"

#include <unordered_set>

namespace game {

using rt::Key;
using rt::Value;

namespace {

constexpr auto NAME = "UpdateQueue";
constexpr std::size_t MAX_INDEX = 65535, MAX_LOADER = 10;
const Key everythingElse{Resources::NAME}, bytesOfKey{"resouseUpdate"}, verKey{"ver"};

bool isArchive(std::string_view name) { return name.ends_with(".zip"); }

std::vector<std::string> textsIn(const Value& list)
{
    std::vector<std::string> texts;
    for (const Value text : list.items())
        if (text.isText()) texts.emplace_back(text.text());
    return texts;
}

std::vector<std::string> unclaimedPaths()
{
    std::unordered_set<std::string> claimed;
    // "ver" is the version of the configuration and no module. Lists that were set by
    // SetModuleCheckResource() do not count as claims here.
    for (const auto& [module, paths] : Configures::getConfigure("modrescheck", everythingElse).entries())
        if (module != verKey)
            for (auto& path : textsIn(paths))
                claimed.insert(std::move(path));
    auto all = textsIn(Configures::getConfigure("fullCheckList", everythingElse)["list"]);
    std::erase_if(all, [&](const std::string& path) { return claimed.contains(path); });
    return all;
}

struct Need
{
    std::vector<std::string> list;
    std::int64_t bytes = 0;
};

Need needOf(const std::vector<std::string>& paths, bool checkZip)
{
    Need need;
    // isUpdate() adds to the list by itself. Its isCurrent is -1 and must stay out of the sum.
    for (const auto& path : paths)
        if (const auto bytes = Resources::isUpdate(path, need.list, checkZip); bytes != Resources::isCurrent)
            need.bytes += bytes;
    return need;
}

std::int64_t remembered(const std::string& key)
{
    return key.empty() ? 0 : rt::toInt64(Cookie::getBasePathVal(bytesOfKey, key).orElse(0));
}

std::uint32_t mostOf(const MasterEntry& entry) { return std::max(entry.downloadSize, entry.size); } // bytes

// The members of an archive are named by their keys. One that is larger than the list says is not unpacked: a small
// archive may hold more than there is memory.
bool storeArchive(const rt::Bytes& data)
{
    const rt::Zip archive(data);
    bool isWhole = true;
    for (std::size_t i = 0; i < archive.entries().size(); ++i) {
        const auto& entry = archive.entries()[i];
        if (entry.isFolder()) continue;
        // A member that is unknown or too large makes the result false, but the others are still
        // stored.
        const auto master = BINresList::resources(entry.name);
        const bool isExpected = master && entry.size <= mostOf(*master);
        // The order of the three matters: the size is tested before read() unpacks anything, and
        // the earlier result stands last so that one failure does not keep later members from
        // being stored.
        isWhole = isExpected &&
                  Resources::writeData(entry.name, rt::make<rt::ByteBuffer>(archive.read(i)), DataType::binary) &&
                  isWhole;
    }
    return isWhole;
}

bool store(const std::string& path, const rt::Bytes& data)
{
    if (isArchive(path)) return rt::guarded(NAME, [&] { return storeArchive(data); });
    return Resources::writeData(Resources::getPathCRC32(path), rt::make<rt::ByteBuffer>(data), DataType::binary);
}

} // namespace

// --- Requests

std::uint32_t UpdateQueue::add(const Key& moduleName, const Resources::UpdateHandler& comHandler,
                               const Resources::UpdateProgress& proHandler, const std::string& key, bool autoStart)
{
    const auto refuse = [&](int code) {
        rt::guarded(NAME, [&] { comHandler(code, {}); });
        return 0;
    };
    // Updates that are switched off count as success, so the caller goes on as if everything were
    // there.
    if (!Verifying::isResUpdateEnable() || !BanHaoVerifying::isResUpdateEnable())
        return refuse(Resources::CODE_SUCCESS);
    const auto paths =
        moduleName == everythingElse ? unclaimedPaths() : textsIn(Resources::GetModuleCheckResource(moduleName));
    // Archives are left out for now. startNext() tests this list again, and isUpdate() can look up
    // paths but not names of archives.
    Need need = needOf(paths, false);
    if (need.list.empty()) return refuse(Resources::CODE_SUCCESS);
    if (requests_.size() >= MAX_INDEX) return refuse(Resources::CODE_MAX_ITEM);

    Request& request = requests_.emplace_back();
    // Kept in a variable because startNext() may finish and remove the request before the return.
    const auto id = request.id = ++lastId_;
    request.allNum = int(need.list.size());
    request.bytesAll = need.bytes;
    request.lastLoadbytes = remembered(key);
    request.pause = !autoStart;
    request.resList = std::move(need.list);
    request.comHandler = comHandler;
    request.proHandler = proHandler;
    request.key = key;
    startNext();
    return id;
}

const UpdateItem* UpdateQueue::find(std::uint32_t id) const
{
    const auto found = std::ranges::find(requests_, id, &Request::id);
    return found == requests_.end() ? nullptr : &*found;
}

void UpdateQueue::pause(std::uint32_t id, bool pause)
{
    const auto found = std::ranges::find(requests_, id, &Request::id);
    if (found == requests_.end()) return;
    found->pause = pause;
    startNext();
}

void UpdateQueue::cancel(std::uint32_t id)
{
    if (!isRunning_ || requests_.front().id != id) return;
    // The loaders are closed first, since end() may start the next request at once and that one
    // uses the same loaders.
    for (const auto& loader : loaders_)
        loader->close();
    end(Resources::CODE_CANCLE, requests_.front().bytesLoadedAll + requests_.front().lastLoadbytes);
}

// What an earlier request has brought is not fetched again, so the paths are tested once more.
void UpdateQueue::startNext()
{
    const auto next = std::ranges::find(requests_, false, &Request::pause);
    if (isRunning_ || next == requests_.end()) return;
    isRunning_ = true;
    // Moves the element without copying it, past paused ones that may stand before it. From here
    // on the front is the running request, which the functions below rely on.
    requests_.splice(requests_.begin(), requests_, next);
    Request& request = requests_.front();
    auto [list, bytes] = needOf(request.resList, true);
    request.allNum = int(list.size());
    request.bytesAll = bytes;
    request.lastLoadbytes = remembered(request.key);
    request.resList = std::move(list);
    // If nothing is left to fetch, allNum is 0 and fill() ends the request at once with
    // CODE_SUCCESS.
    fill();
}

void UpdateQueue::end(int code, std::int64_t bytesToRemember)
{
    // The request leaves the queue before its handler runs, because the handler may add another
    // one, which then starts right away. The startNext() below finds it running and does nothing.
    const Request request = std::move(requests_.front());
    requests_.pop_front();
    isRunning_ = false;
    if (!request.key.empty()) Cookie::setBasePathVal(bytesToRemember, bytesOfKey, request.key);
    rt::guarded(NAME, [&] { request.comHandler(code, request.failed); });
    startNext();
}

// --- The downloads of the running request

void UpdateQueue::fill()
{
    // The front is looked up anew in each turn and may be another request than before: a progress
    // handler can cancel the one whose download has just been counted.
    while (isRunning_ && requests_.front().index < requests_.front().allNum) {
        const auto loader = idleLoader();
        // All loaders are busy. Of 25 downloads 10 start at first, and each onLoaded() comes back
        // here for the rest.
        if (!loader) return;
        Request& request = requests_.front();
        start(*loader, request.resList[std::size_t(request.index++)]);
    }
    // All have been started, but index runs ahead of curNum; the request ends only when the last
    // one is counted.
    if (!isRunning_ || requests_.front().curNum < requests_.front().allNum) return;
    const Request& request = requests_.front();
    const bool isWhole = request.failed.empty();
    // A whole request leaves 0 behind, so the next one under the same key does not count bytes of
    // this one.
    end(isWhole ? Resources::CODE_SUCCESS : Resources::CODE_MIS_LIST,
        isWhole ? 0 : request.bytesLoadedAll + request.lastLoadbytes);
}

UpdateResLoader* UpdateQueue::idleLoader()
{
    const auto idle = std::ranges::find_if(loaders_, [](const auto& loader) { return loader->isIdle(); });
    if (idle != loaders_.end()) return idle->get();
    return loaders_.size() < MAX_LOADER ? loaders_.emplace_back(rt::make<UpdateResLoader>()).get() : nullptr;
}

void UpdateQueue::start(UpdateResLoader& loader, const std::string& entry)
{
    UpdateResLoader::Item item;
    item.path = item.id = entry;
    if (!isArchive(entry)) {
        // The loader works with the full path, directory included, and its checksum is the key in
        // the master list. An archive goes by its name alone.
        item.path = Resources::getRealPath(entry);
        item.id = Resources::getPathCRC32(item.path);
        if (const auto master = BINresList::resources(item.id)) {
            item.size = master->downloadSize;
            item.most = mostOf(*master);
        }
    }
    item.comHandler = rt::handler(this, &UpdateQueue::onLoaded);
    item.proHandler = rt::handler(this, [this, path = item.path] { report(path); });
    item.compress = false; // stored as it was sent
    // A download that cannot begin is counted as failed at once, or curNum would never reach
    // allNum. fill() is the caller and tests for the end after its loop.
    if (loader.load(item) != UpdateResLoader::CODE_SUCCESS) count(item.id, false, 0);
}

void UpdateQueue::onLoaded(const std::string& path, int code, const rt::Bytes& data, std::int64_t size)
{
    const bool isStored = code == UpdateResLoader::CODE_SUCCESS && store(path, data);
    count(path, isStored, isArchive(path) ? std::int64_t(data.size()) : size);
    fill();
}

void UpdateQueue::count(const std::string& path, bool isStored, std::int64_t size)
{
    Request& request = requests_.front();
    ++request.curNum;
    // A failed download moves curNum on but adds no bytes and calls no progress handler.
    if (!isStored) return request.failed.push_back(path);
    request.bytesLoaded += size;
    report(path);
}

void UpdateQueue::report(const std::string& path)
{
    Request& request = requests_.front();
    // Built anew from the finished downloads and what the loaders tell, so repeated reports do not
    // add up.
    request.bytesLoadedAll = request.bytesLoaded;
    for (const auto& loader : loaders_)
        request.bytesLoadedAll += loader->bytesLoaded();
    const auto proHandler = request.proHandler; // it may cancel the request
    // The handler gets a copy too, since a cancelled request is destroyed while the handler still
    // reads its numbers.
    const UpdateItem item = request;
    rt::guarded(NAME, [&] { proHandler(item, path); });
}

} // namespace game
