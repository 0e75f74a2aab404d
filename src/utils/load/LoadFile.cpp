#include "utils/load/LoadFile.h"

#include "basic/ApplicationConfigure.h"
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
    for (const auto& other : folder.children())
        if (other != file) other.removeTree();
    start(remembered()["apkUrl"] == package.url);
}

bool LoadFile::isGenuine() const
{
    const auto digest = rt::digest::sha256OfFile(job().file);
    return digest && rt::digest::isSigned(rt::bytesOf(*digest), sign_, ApplicationConfigure::publicKey);
}

} // namespace game
