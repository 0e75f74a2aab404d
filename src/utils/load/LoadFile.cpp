#include "utils/load/LoadFile.h"

#include "basic/ApplicationConfigure.h"
#include "runtime/app/Device.h"
#include "runtime/io/Digest.h"

namespace game {

void LoadFile::load(const Package& package, const CallBack& callBack)
{
    if (!isInit()) return;
    const rt::File folder = rt::File::documents().inside("quelmar/loadFile/apk");
    const rt::File file = package.name.find('/') == package.name.npos ? folder.inside(package.name) : rt::File();
    sign_ = package.sign;
    if (!take({package.url, file, package.isForce, package.checkWifi}, callBack)) return;
    if (!file || file == folder || sign_.empty()) return end(ERROR);
    rt::Device::instance().askToStore(rt::handler(this, [this, file](bool isGranted) {
        if (job().file == file) isGranted ? begin() : end(ERROR); // unless another has taken its place
    }));
}

void LoadFile::begin()
{
    for (const auto& other : job().file.parent().children())
        if (other != job().file) other.removeTree();
    start(remembered()["apkUrl"] == job().url);
}

bool LoadFile::isGenuine() const
{
    const auto digest = rt::digest::sha256OfFile(job().file);
    return digest && rt::digest::isSigned(rt::bytesOf(*digest), sign_, ApplicationConfigure::publicKey);
}

} // namespace game
