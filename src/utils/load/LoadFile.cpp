#include "utils/load/LoadFile.h"

#include "basic/ApplicationConfigure.h"
#include "runtime/app/App.h"
#include "runtime/app/Device.h"
#include "runtime/io/Digest.h"
#include "runtime/io/FileStream.h"
#include "runtime/value/Convert.h"
#include "utils/Cookie.h"
#include "utils/Log.h"

namespace game {

using rt::Value;

namespace {

constexpr std::string_view dirFile = "quelmar/loadFile/apk";
constexpr double retryDelay = 10'000;
const rt::Key stateKey{"loadFile"}, urlKey{"apkUrl"}, nameKey{"apkName"}, sizeKey{"apkSize"},
    forceKey{"forceWindowShow"};

rt::File folder() { return rt::File::documents().inside(dirFile); }

void store(const std::string& url, const std::string& name, std::int64_t size, bool isForce)
{
    Cookie::setBasePathVal(rt::record({{urlKey, url}, {nameKey, name}, {sizeKey, size}, {forceKey, isForce}}),
                           stateKey);
}

// Devices that cannot tell have no other network.
bool isInWifi()
{
    const auto device = rt::Device::instance().findExtension("kivpubfun");
    return !device || rt::attempt([&] { return device->call("getNetWorkInf", {}) == "ReachableViaWiFi"; }, false);
}

} // namespace

void LoadFile::init()
{
    isInit_ = true;
    if (!Cookie::basic()[stateKey].isRecord()) store("", "", unknown, false);
}

void LoadFile::load(const Package& package, const CallBack& callBack)
{
    if (!isInit_) return;
    completeCall_ = callBack;
    const bool isUnderWay = call_ && package.url == package_.url;
    package_ = package;
    if (isUnderWay) return;

    stop();
    saveFile_ = package.name.find('/') == package.name.npos ? folder().inside(package.name) : rt::File();
    apkSize_ = unknown;
    nowPackPos_ = 0;
    if (!saveFile_ || package.sign.empty()) return end(ERROR);
    const Value last = Cookie::basic()[stateKey];
    if (last[urlKey] == package.url) apkSize_ = rt::toInt64(last[sizeKey]);
    for (const auto& file : folder().children())
        if (file != saveFile_) file.removeTree();
    askSize();
}

void LoadFile::dispose()
{
    stop();
    package_ = {};
    saveFile_ = {};
    completeCall_ = {};
}

void LoadFile::stop()
{
    ++stops_;
    rt::App::instance().cancel(std::exchange(cheakTime_, 0));
    if (call_) call_->close();
    call_ = nullptr;
}

void LoadFile::end(State state, const std::string& path)
{
    stop();
    const auto callBack = std::exchange(completeCall_, {});
    rt::guarded(NAME, [&] { callBack(state, nowPackPos_, apkSize_, path); });
}

void LoadFile::waitAndRetry()
{
    stop();
    cheakTime_ = rt::App::instance().after(retryDelay, rt::handler(this, &LoadFile::askSize));
}

// --- The size of the whole: the server announces it at the head of the file, and more of that reply is not taken.

void LoadFile::askSize()
{
    stop();
    call_ = rt::http({.address = package_.url}, rt::handler(this, &LoadFile::onWholeReply),
                     rt::handler(this, &LoadFile::onAnnounced));
}

void LoadFile::onAnnounced(double, double total) { takeSize(rt::toInt64(total)); }

void LoadFile::onWholeReply(const rt::HttpReply& reply)
{
    reply.ok ? takeSize(std::int64_t(reply.bytes.size())) : waitAndRetry();
}

void LoadFile::takeSize(std::int64_t size)
{
    stop();
    if (size <= 0) return end(ERROR);
    // What lies there is either a part of this very file, or all of it from before the settings forgot it.
    const auto present = std::int64_t(saveFile_.size());
    const bool isPart = apkSize_ == size && present <= size;
    if (!isPart && !(present == size && isGenuine())) saveFile_.removeTree();
    apkSize_ = size;
    store(package_.url, package_.name, size, package_.isForce);
    Cookie::forceFlush(); // before a part of this file lies there
    loadNextPack();
}

// --- The packs

void LoadFile::loadNextPack()
{
    nowPackPos_ = std::int64_t(saveFile_.size());
    if (nowPackPos_ == apkSize_) return finish();
    if (package_.checkWifi && !isInWifi()) return waitAndRetry();
    nowPackSize_ = std::min(singlePackSize, apkSize_ - nowPackPos_);
    const auto range = rt::textOf("bytes=", nowPackPos_, "-", nowPackPos_ + nowPackSize_ - 1);
    call_ = rt::http({.address = package_.url, .headers = {{"Range", range}}}, rt::handler(this, &LoadFile::onPack),
                     rt::handler(this, &LoadFile::onPackAnnounced));
}

// A server that knows no ranges would send everything, again and again.
void LoadFile::onPackAnnounced(double, double total)
{
    if (total > 0 && std::int64_t(total) != nowPackSize_) end(ERROR);
}

void LoadFile::onPack(const rt::HttpReply& reply)
{
    if (!reply.ok) return waitAndRetry();
    stop();
    const bool isExpected =
        std::int64_t(reply.bytes.size()) == nowPackSize_ && std::int64_t(saveFile_.size()) == nowPackPos_;
    if (!isExpected || !append(reply.bytes)) return end(ERROR);

    const auto callBack = completeCall_;
    const auto stops = stops_;
    rt::guarded(NAME, [&] { callBack(PROGRESS, nowPackPos_ + nowPackSize_, apkSize_, {}); });
    if (stops == stops_) loadNextPack(); // else it has ended this download or begun another
}

bool LoadFile::append(const rt::Bytes& bytes) const
{
    return rt::guarded(NAME, [&] {
        rt::FileStream(saveFile_, rt::FileStream::Mode::append).writeBytes(bytes);
        return true;
    });
}

bool LoadFile::isGenuine() const
{
    const auto digest = rt::digest::sha256OfFile(saveFile_);
    return digest && rt::digest::isSigned(rt::bytesOf(*digest), package_.sign, ApplicationConfigure::publicKey);
}

void LoadFile::finish()
{
    store("", "", unknown, false);
    if (isGenuine()) return end(COMPLETE, saveFile_.path());
    Log::save(NAME, "安装包校验失败:" + package_.name);
    saveFile_.remove();
    end(ERROR);
}

} // namespace game
