/*
 * Gathers build settings, the channel and facts about the running device into one flat record.
 * CGVersion sends such a record as a single JSON text in its client field.
 */
#include "stream/message/ClientDescription.h"

#include "basic/ApplicationConfigure.h"
#include "runtime/app/Facts.h"
#include "utils/Channel.h"

namespace game {

rt::Value describeClient(bool canShare)
{
    using Build = ApplicationConfigure;
    const auto& facts = rt::Facts::instance();
    // This only decides where system comes from: the build on Android, the runtime's facts
    // elsewhere. Both plantform and clientSystem carry PLANT_FORM either way.
    const bool isAndroid = Build::PLANT_FORM == "android";
    return rt::record({{"ver", Build::CLIENT_VER},
                       {"language", Build::LANGUAGE},
                       {"plantform", Build::PLANT_FORM},
                       {"source", Channel::source()},
                       {"game", Build::GAME_TYPE},
                       {"system", isAndroid ? Build::getAndroidType() : facts.system},
                       {"flash", facts.version},
                       {"clientShareEnable", canShare ? 1 : 0},
                       {"clientSystem", Build::PLANT_FORM},
                       {"clientType", Build::PLANT_TYPE},
                       {"playerType", facts.playerKind},
                       {"cpu", facts.processor}});
}

} // namespace game
