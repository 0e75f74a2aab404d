/*
 * Gets the resource pack into the storage folder and reports through one callback whether it is
 * there. The request goes out in requestPack(), its answer comes to onStatus(), which starts
 * GoogleLoadFile; onLoad() then leads to unpacking, and onUnZip() writes the marker and answers. A
 * pack that is missing or fails to unpack goes back to the request through tryAgain().
 */
#include "google/GoogleStore.h"

#include "ane/kivpubfun.h"
#include "basic/ApplicationConfigure.h"
#include "basic/language/Languages.h"
#include "component/CompanyLogo.h"
#include "google/GoogleLoadFile.h"
#include "runtime/app/App.h"
#include "utils/Channel.h"
#include "utils/Log.h"

namespace game {

namespace {

constexpr double nextRequestMs = 3000;
constexpr int mostFailures = 3;

rt::File marker() { return rt::File::storage().inside("ggVer.xxx"); }
void showText(const rt::Key& text) { CompanyLogo::showLoadingText(Languages::getLanguage(text)); }

} // namespace

void GoogleStore::init(const rt::Handler<void(bool)>& callbackFun)
{
    callback_ = callbackFun;
    failures_ = 0;
    if (Channel::sourceObj()["big"].truthy()) return answer(true);
    if (!kivpubfun::isSupported()) return answer(false);
    // The marker holds the version last unpacked; without a marker the bytes are empty.
    const rt::Bytes unpacked = marker().read().value_or(rt::Bytes());
    if (rt::textIn(unpacked) == ApplicationConfigure::CLIENT_VER_show) return answer(true);
    kivpubfun::getInstance().addEventListener(rt::Extension::status, rt::handler(this, &GoogleStore::onStatus));
    requestPack();
}

void GoogleStore::requestPack()
{
    // A delayed request from onStatus() may come when the answer is already given and callback_ is
    // empty.
    if (!callback_) return;
    showText("loading_unprogress");
    const auto ask = [&] {
        kivpubfun::getInstance().call("googleCall", {"getObbUrl", Channel::sourceObj()["pubKey"].orElse("")});
        return true;
    };
    if (!rt::attempt(ask, false)) answer(false);
}

void GoogleStore::onStatus(rt::Event& event)
{
    const rt::Value code = event.data["code"];
    if (code == "allow_extapk") {
        GoogleLoadFile::instance().init();
        GoogleLoadFile::instance().load(std::string(event.data["level"].text()),
                                        rt::handler(this, &GoogleStore::onLoad));
    } else if (code == "dontAllow_extapk" || code == "applicationError_extapk") {
        showText("login_getServerInfoError");
        // A refusal by the store is asked again every 3 seconds and does not count in failures_.
        rt::App::instance().after(nextRequestMs, rt::handler(this, &GoogleStore::requestPack));
    }
}

void GoogleStore::onLoad(RangeDownload::State state)
{
    auto& loader = GoogleLoadFile::instance();
    // Refusal is looked at first because it too arrives as an ERROR, and other errors are passed
    // over while the loader tries again.
    if (loader.isRefused()) return answer(false);
    if (state != RangeDownload::COMPLETE) return;
    loader.dispose();
    processGooglePack();
}

void GoogleStore::processGooglePack()
{
    const rt::File pack = GoogleLoadFile::saveFile();
    if (!pack.exists()) {
        Log::pushLogToNet("processGooglePack:资源包文件不存在，解压发生错误：" + pack.address());
        return tryAgain();
    }
    showText("loading_unprogress");
    FUnZip::unZip(pack, rt::File::storage(), rt::handler(this, &GoogleStore::onUnZip));
}

void GoogleStore::onUnZip(FUnZip::State state)
{
    // The old resources go only when unpacking has begun, so a missing pack leaves them in place.
    if (state == FUnZip::INITED) rt::File::storage().inside("res").removeTree();
    if (state == FUnZip::INITED || state == FUnZip::CHANGE) return;
    FUnZip::clear();
    if (state == FUnZip::ERROR) return tryAgain();
    // The marker is written only after the whole pack is out, so an unpacking that was cut short
    // is done again at the next start. The pack is removed after it.
    marker().write(rt::bytesOf(ApplicationConfigure::CLIENT_VER_show));
    GoogleLoadFile::saveFile().remove();
    answer(true);
}

void GoogleStore::tryAgain()
{
    // The first and second failure ask anew; the third gives up.
    if (++failures_ < mostFailures) return requestPack();
    GoogleLoadFile::saveFile().remove(); // so that the next start fetches it anew
    answer(false);
}

void GoogleStore::answer(bool isInPlace)
{
    kivpubfun::getInstance().removeEventListener(rt::Extension::status, rt::handler(this, &GoogleStore::onStatus));
    std::exchange(callback_, {})(isInPlace);
}

} // namespace game
