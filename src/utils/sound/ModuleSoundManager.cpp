#include "utils/sound/ModuleSoundManager.h"

#include "utils/Notice.h"
#include "utils/configure/Configures.h"
#include "utils/sound/SoundManager.h"

namespace game {

const rt::Key ModuleSoundManager::NAME{"ModuleSoundManager"};

namespace {

constexpr auto opened = "SECTION_ACTIVE", closed = "SECTION_UNACTIVE";
constexpr double quietMusic = 0.15;

std::string soundOf(const rt::Value& screen) { return "sec_" + rt::toText(screen); }

rt::Value rowOf(const char* table, const rt::Value& screen)
{
    return Configures::getConfigure("fightSoundEffect", ModuleSoundManager::NAME)[table][soundOf(screen)];
}

} // namespace

void ModuleSoundManager::init()
{
    Notice::addEventListener(NAME, opened, rt::handler(this, &ModuleSoundManager::activeModule));
    Notice::addEventListener(NAME, closed, rt::handler(this, &ModuleSoundManager::unactiveModule));
}

void ModuleSoundManager::dispose()
{
    Notice::removeEventListener(NAME, opened, rt::handler(this, &ModuleSoundManager::activeModule));
    Notice::removeEventListener(NAME, closed, rt::handler(this, &ModuleSoundManager::unactiveModule));
}

void ModuleSoundManager::activeModule(const rt::Key&, const rt::Value& name)
{
    followScreens();
    const auto row = rowOf("yinxiao", name);
    if (!row.truthy()) return;
    clearCurModule();
    moduleName_ = name;
    auto& manager = SoundManager::instance();
    soundKey_ = manager.PlaySound(soundOf(name), {.callBack = rt::handler(this, &ModuleSoundManager::playCom)});
    manager.setModuleVolume(rt::finiteOr(row["moduleVolume"], quietMusic));
}

void ModuleSoundManager::unactiveModule(const rt::Key&, const rt::Value& name)
{
    if (name == moduleName_) clearCurModule();
    followScreens();
}

void ModuleSoundManager::playGround(const rt::Value& music)
{
    ground_ = music;
    goOn();
}

void ModuleSoundManager::goOn()
{
    chosen_ = ground_;
    for (const auto& screen : openScreens())
        if (rowOf("bgm", screen).truthy()) chosen_ = soundOf(screen);
    if (chosen_.truthy()) SoundManager::instance().continueBgm(chosen_);
}

void ModuleSoundManager::followScreens()
{
    if (SoundManager::instance().bgmResource() == chosen_) goOn();
}

void ModuleSoundManager::clearCurModule()
{
    moduleName_ = {};
    auto& manager = SoundManager::instance();
    manager.setModuleVolume(1);
    manager.StopSound(std::exchange(soundKey_, 0));
}

void ModuleSoundManager::playCom(const rt::Key& event)
{
    if (event == Play::OVER && moduleName_.truthy()) soundKey_ = 0;
}

} // namespace game
