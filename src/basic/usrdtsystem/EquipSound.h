// What it sounds like when a general puts something on: one sound for each kind of cell.
#pragma once

#include "basic/usrdtsystem/gcondt/ConPropBase.h"
#include "utils/sound/SoundManager.h"

namespace game {

struct EquipSound
{
    static void playEquInstallSound(const rt::Key& propId)
    {
        constexpr const char* sounds[] = {"sou_equ0", "sou_equ1", "sou_equ2", "sou_equ3", "sou_equ4"};
        const auto& items = ConPropBase::instance();
        const auto kind = std::size_t(rt::toInt(items.getPropCfgKeyVal(propId, "extType")));
        if (items.isEquProp(propId) && kind < std::size(sounds)) SoundManager::instance().PlaySound(sounds[kind]);
    }
};

} // namespace game
