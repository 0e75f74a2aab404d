// What a device can afford. Scenes ask before they switch on anything costly; today every device affords everything.
#pragma once

#include "basic/ApplicationConfigure.h"

namespace game::world {

struct EquipPerforJudge
{
    static bool CouldPlay(std::string_view /*feature*/) { return true; }
    static bool ParticleCouldPlay(std::string_view /*className*/) { return true; }
    static bool FilterCouldPlay(std::string_view /*filter*/) { return true; }
    static int GetConfig(std::string_view /*setting*/) { return 2; }

    // --- How many
    static int GetOneFrameParticleNum() { return 3; }
    static int GetEffectNum() { return 2; }
    static int GetUseSimpleMasterNum() { return 1000; }
    static int GetUse10Simple() { return 10000; }
    static int GetUseParticleMasterNum() { return 10000; }
    static int GetUseSkillParticle() { return 10000; }

    // --- What is shown in place of a thing
    static std::string GetParticleExtend(std::string className) { return className; }
    static std::string GetpropExtend(std::string className) { return className; }

    // --- What stays in memory although nobody uses it: clips that nearly every fight needs
    static bool ResourceAlwaysInMemory(std::string_view url)
    {
        return url.find(ApplicationConfigure::PLANT_FORM == "ios" ? "gongnu" : "b100") != url.npos;
    }
    static rt::Value GetResourceAwaysInMemoryConfig() { return rt::record(); }
    static void FirstChangeAwaysInMemoryConfig() {}
};

} // namespace game::world
