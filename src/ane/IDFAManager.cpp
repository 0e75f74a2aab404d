#include "ane/IDFAManager.h"

#include "runtime/io/Digest.h"
#include "runtime/value/Convert.h"
#include "runtime/value/Random.h"
#include "utils/Cookie.h"

namespace game {

std::string IDFAManager::getIDFA()
{
    static const rt::Key idfa{"idfa"};
    const rt::Value settings = Cookie::basic();
    if (!settings[idfa].truthy()) {
        settings.set(idfa, "a" + rt::digest::hex(rt::secureBytes(16)));
        Cookie::flush();
    }
    return rt::toText(settings[idfa]);
}

} // namespace game
