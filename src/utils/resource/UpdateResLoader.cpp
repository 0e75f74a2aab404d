#include "utils/resource/UpdateResLoader.h"

#include "runtime/app/App.h"
#include "runtime/value/Convert.h"
#include "runtime/value/Random.h"

namespace game {

namespace {

std::vector<std::string>& servers()
{
    static auto& all = *new std::vector<std::string>;
    return all;
}

} // namespace

void UpdateResLoader::setHeadList(std::vector<std::string> headList)
{
    if (!headList.empty()) servers() = std::move(headList);
}

int UpdateResLoader::load(Item item)
{
    if (item.path.empty() || item.id.empty() || !item.comHandler) return CODE_VER_ERR;
    if (servers().empty()) return CODE_MISS_HEAD;
    if (!isIdle()) return CODE_STATE_ERR;
    item_ = std::make_shared<const Item>(std::move(item));
    server_ = 0;
    rounds_ = 0;
    tryNextServer();
    return CODE_SUCCESS;
}

void UpdateResLoader::close()
{
    stop();
    item_ = nullptr;
}

void UpdateResLoader::tryNextServer()
{
    stop();
    if (server_ >= servers().size()) {
        if (rounds_ >= item_->retryTimes) return finish(CODE_LOAD_ERR);
        ++rounds_;
        server_ = 0;
    }
    const auto address = rt::textOf(servers()[server_++], "/", item_->id, "?", rt::random());
    startTimer();
    call_ = rt::http({.address = address}, rt::handler(this, &UpdateResLoader::onReply),
                     rt::handler(this, &UpdateResLoader::onProgress));
}

void UpdateResLoader::startTimer()
{
    rt::App::instance().cancel(timer_);
    timer_ = rt::App::instance().after(item_->timeOut, rt::handler(this, &UpdateResLoader::tryNextServer));
}

void UpdateResLoader::stop()
{
    rt::App::instance().cancel(std::exchange(timer_, 0));
    if (call_) call_->close();
    call_ = nullptr;
    bytesLoaded_ = 0;
}

void UpdateResLoader::onProgress(double loaded, double total)
{
    if (item_->most && std::max(loaded, total) > double(item_->most)) return tryNextServer();
    if (loaded <= 0) return;
    startTimer();
    bytesLoaded_ = std::int64_t(loaded);
    const auto item = item_; // the handler may close this loader
    item->proHandler();
}

void UpdateResLoader::onReply(const rt::HttpReply& reply)
{
    const auto size = std::int64_t(reply.bytes.size());
    const bool isWhole = size && size >= item_->size, isTooMuch = item_->most && size > item_->most;
    if (!reply.ok || !isWhole || isTooMuch) return tryNextServer();
    if (!item_->compress) return finish(CODE_SUCCESS, reply.bytes);
    const auto data = rt::attempt([&] { return std::optional(rt::inflate(reply.bytes)); }, {});
    data ? finish(CODE_SUCCESS, *data) : tryNextServer();
}

void UpdateResLoader::finish(Code code, const rt::Bytes& data)
{
    stop();
    const auto item = item_;
    rt::guarded("UpdateResLoader", [&] { item->comHandler(item->path, code, data, item->size); });
    if (item_ == item) item_ = nullptr; // closed by the handler, it may work on the next one already
}

} // namespace game
