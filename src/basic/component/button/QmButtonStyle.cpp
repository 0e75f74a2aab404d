/*
 * Looks up styles and state looks by name in two configurations; a missing entry becomes null,
 * which QmButton tests for.
 */
#include "basic/component/button/QmButtonStyle.h"

#include "utils/configure/Configures.h"

namespace game {

rt::Value QmButtonStyle::getBtnObjArr(const rt::Key& tag)
{
    return Configures::getConfigure("qmBtnStyleCfg", NAME)[tag].orElse(nullptr);
}

rt::Value QmButtonStyle::getBtnStateObj(const rt::Key& key)
{
    return Configures::getConfigure("qmBtnState", NAME)[key].orElse(nullptr);
}

} // namespace game
