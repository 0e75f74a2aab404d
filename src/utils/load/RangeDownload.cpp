#include "utils/load/RangeDownload.h"

#include "ane/kivpubfun.h"
#include "runtime/app/App.h"
#include "runtime/io/FileStream.h"
#include "runtime/value/Convert.h"
#include "utils/Cookie.h"
#include "utils/Log.h"

#include <filesystem>

namespace game {

namespace {

constexpr double retryDelay = 10'000;
constexpr std::int64_t largest = std::numeric_limits<std::int32_t>::max(); // that any client or pack has

// On the disk, for a file that is partly there.
bool isRoomFor(const rt::File& file, std::int64_t size)
{
    if (!file.parent().makeFolders()) return false;
    std::error_code unknown;
    const auto room = std::filesystem::space(file.parent().path(), unknown);
    return unknown || std::uint64_t(size) <= room.available + file.size();
}

// Devices that cannot tell have no other network.
bool isInWifi() { return !kivpubfun::isSupported() || kivpubfun::tryCall("getNetWorkInf") == kivpubfun::NET_WIFI; }

} // namespace

void RangeDownload::init()
{
    isInit_ = true;
    if (!remembered().isRecord()) store("", "", unknown, false);
}

void RangeDownload::dispose()
{
    stop();
    job_ = {};
    callBack_ = {};
}

bool RangeDownload::take(const Job& job, const CallBack& callBack)
{
    callBack_ = callBack;
    if (call_ && job.url == job_.url) {
        job_.isForce = job.isForce;
        job_.checkWifi = job.checkWifi;
        return false;
    }
    stop();
    job_ = job;
    apkSize_ = unknown;
    nowPackPos_ = 0;
    return true;
}

rt::Value RangeDownload::remembered() const { return Cookie::basic()[stateKey_]; }

void RangeDownload::store(const std::string& url, const std::string& name, std::int64_t size, bool isForce) const
{
    Cookie::setBasePathVal(
        rt::record({{"apkUrl", url}, {"apkName", name}, {"apkSize", size}, {"forceWindowShow", isForce}}), stateKey_);
}

void RangeDownload::start(bool isResumed)
{
    if (isResumed) apkSize_ = rt::toInt64(remembered()["apkSize"]);
    askSize();
}

void RangeDownload::stop()
{
    ++stops_;
    rt::App::instance().cancel(std::exchange(cheakTime_, 0));
    if (call_) call_->close();
    call_ = nullptr;
}

void RangeDownload::tell(State state, const std::string& path) const
{
    const auto callBack = callBack_;
    rt::guarded(stateKey_.text(), [&] { callBack(state, nowPackPos_, apkSize_, path); });
}

void RangeDownload::end(State state, const std::string& path)
{
    stop();
    const auto callBack = std::exchange(callBack_, {});
    rt::guarded(stateKey_.text(), [&] { callBack(state, nowPackPos_, apkSize_, path); });
}

void RangeDownload::waitAndRetry()
{
    stop();
    onLife();
    cheakTime_ = rt::App::instance().after(retryDelay, rt::handler(this, &RangeDownload::askSize));
}

// --- The size of the whole: the server announces it at the head of the file, and more of that reply is not taken.

void RangeDownload::askSize()
{
    stop();
    onLife();
    call_ = rt::http({.address = job_.url}, rt::handler(this, &RangeDownload::onWholeReply),
                     rt::handler(this, &RangeDownload::onAnnounced));
}

void RangeDownload::onAnnounced(double, double total) { takeSize(rt::toInt64(total)); }

void RangeDownload::onWholeReply(const rt::HttpReply& reply)
{
    reply.ok ? takeSize(std::int64_t(reply.bytes.size())) : waitAndRetry();
}

void RangeDownload::takeSize(std::int64_t size)
{
    stop();
    if (size <= 0) return onBadAnswer();
    if (size > largest || !isRoomFor(job_.file, size)) {
        Log::save(stateKey_.text(), rt::textOf("磁盘空间不足:", size));
        return onBadAnswer();
    }
    // What lies there is either a part of this very file, or all of it from before the settings forgot it.
    const auto present = std::int64_t(job_.file.size());
    const bool isPart = apkSize_ == size && present <= size;
    if (!isPart && !(present == size && isGenuine())) job_.file.removeTree();
    apkSize_ = size;
    store(job_.url, job_.file.name(), size, job_.isForce);
    Cookie::forceFlush(); // before a part of this file lies there
    loadNextPack();
}

// --- The packs

void RangeDownload::loadNextPack()
{
    nowPackPos_ = std::int64_t(job_.file.size());
    if (nowPackPos_ == apkSize_) return finish();
    if (job_.checkWifi && !isInWifi()) return waitAndRetry();
    nowPackSize_ = std::min(packSize_, apkSize_ - nowPackPos_);
    onLife();
    onRange(nowPackPos_, apkSize_);
    const auto range = rt::textOf("bytes=", nowPackPos_, "-", nowPackPos_ + nowPackSize_ - 1);
    call_ = rt::http({.address = job_.url, .headers = {{"Range", range}}}, rt::handler(this, &RangeDownload::onPack),
                     rt::handler(this, &RangeDownload::onPackAnnounced));
}

// A server that knows no ranges would send everything, again and again.
void RangeDownload::onPackAnnounced(double, double total)
{
    onLife();
    if (total > 0 && std::int64_t(total) != nowPackSize_) onBadAnswer();
}

void RangeDownload::onPack(const rt::HttpReply& reply)
{
    if (!reply.ok) return waitAndRetry();
    stop();
    const bool isExpected =
        std::int64_t(reply.bytes.size()) == nowPackSize_ && std::int64_t(job_.file.size()) == nowPackPos_;
    if (!isExpected || !append(reply.bytes)) return onBadAnswer();

    nowPackPos_ += nowPackSize_;
    const auto stops = stops_;
    tell(PROGRESS);
    if (stops == stops_) loadNextPack(); // else the callback has ended this download or begun another
}

bool RangeDownload::append(const rt::Bytes& bytes) const
{
    return rt::guarded(stateKey_.text(), [&] {
        rt::FileStream(job_.file, rt::FileStream::Mode::append).writeBytes(bytes);
        return true;
    });
}

void RangeDownload::finish()
{
    store("", "", unknown, false);
    if (isGenuine()) return end(COMPLETE, std::string(job_.file.path()));
    Log::save("LoadFile", "安装包校验失败:" + job_.file.name());
    job_.file.remove();
    end(ERROR);
}

} // namespace game
