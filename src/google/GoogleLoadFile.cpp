/*
 * Finds the place for the pack, asks leave to store, and lets the base class download it while the
 * splash shows the progress. load() takes the job, onPermission() starts it, and each onLife()
 * winds up a timer whose end asks the size again.
 */
#include "google/GoogleLoadFile.h"

#include "ane/kivpubfun.h"
#include "basic/ApplicationConfigure.h"
#include "basic/language/Languages.h"
#include "component/CompanyLogo.h"
#include "runtime/app/App.h"
#include "runtime/app/Device.h"
#include "runtime/value/Convert.h"
#include "runtime/value/Text.h"

namespace game {

namespace {
constexpr double longestSilenceMs = 15'000, KiB = 1024, MiB = KiB * KiB;
}

// An answer that begins with "/" is resolved as a full path, another is looked up inside the
// documents folder. If that gives no file, or a folder, the name is built from the client's
// version.
rt::File GoogleLoadFile::saveFile()
{
    const std::string wanted(kivpubfun::tryCall("googleCall", {"getObbFilePath"}).text());
    const rt::File documents = rt::File::documents();
    const rt::File file = wanted.starts_with('/') ? documents.resolve(wanted) : documents.inside(wanted);
    return file && !file.isFolder()
               ? file
               : documents.inside(rt::textOf("res/ggpack", ApplicationConfigure::CLIENT_VER, ".obb"));
}

// With 1572864 of 104857600 bytes the texts are "1.50M" and "100.00M(1%)", as the percentage is
// cut to a whole number. The total must not be zero, since it divides.
std::string GoogleLoadFile::progressText(std::int64_t position, std::int64_t total)
{
    const auto saved = double(position);
    const auto amount = saved > MiB ? rt::fixed(saved / MiB, 2) + "M" : rt::fixed(saved / KiB, 2) + "K";
    const auto whole = rt::textOf(rt::fixed(double(total) / MiB, 2), "M(", position * 100 / total, "%)");
    return rt::replaceFirst(rt::replaceFirst(Languages::getLanguage("loading_progressInfo"), "[param0]", amount),
                            "[param1]", whole);
}

void GoogleLoadFile::load(const std::string& url, const CallBack& callBack, bool checkWifi)
{
    // The device is asked only once the job is taken, so onPermission() finds job() filled.
    if (!isInit() || !take({url, saveFile(), false, checkWifi}, callBack)) return;
    rt::Device::instance().askToStore(rt::handler(this, &GoogleLoadFile::onPermission));
}

// The folder may be the player's own, so nothing goes but what an earlier download has left there. The address of one
// pack may be another at each start.
void GoogleLoadFile::onPermission(bool isGranted)
{
    isRefused_ = !isGranted;
    if (isRefused_) return end(ERROR);
    const std::string earlier(remembered()["apkName"].text());
    const bool isSame = earlier == job().file.name();
    if (!isSame && earlier.find('/') == earlier.npos) job().file.parent().inside(earlier).remove();
    start(isSame);
}

void GoogleLoadFile::onSilence()
{
    if (job().file && !isRefused_) askSize(); // else it is disposed
}

void GoogleLoadFile::onLife()
{
    // The old timer goes first, so that one runs at a time and silence is counted from the last
    // sign of life.
    rt::App::instance().cancel(watchdog_);
    watchdog_ = rt::App::instance().after(longestSilenceMs, rt::handler(this, &GoogleLoadFile::onSilence));
}

void GoogleLoadFile::onRange(std::int64_t position, std::int64_t total)
{
    CompanyLogo::showLoadingText(progressText(position, total));
}

void GoogleLoadFile::onBadAnswer()
{
    // isRefused_ stays false here, so GoogleStore::onLoad() goes on waiting after this ERROR.
    stop();
    tell(ERROR);
}

} // namespace game
