#include "utils/sound/ModuleSoundManager.h"

#include "utils/Notice.h"
#include "utils/configure/Configures.h"
#include "utils/sound/SoundManager.h"

namespace game {

const rt::Key ModuleSoundManager::NAME{"ModuleSoundManager"};

namespace {

constexpr auto opened = "SECTION_ACTIVE", closed = "SECTION_UNACTIVE";
constexpr double quietMusic = 0.15;
constexpr int musicFade = 3000; // ms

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
    const auto sound = "sec_" + rt::toText(name);
    const auto rows = Configures::getConfigure("fightSoundEffect", NAME);
    if (rows["bgm"][sound].truthy()) return playMusic(name, sound);
    const auto row = rows["yinxiao"][sound];
    if (!row.truthy()) return;
    clearCurModule();
    moduleName_ = name;
    auto& manager = SoundManager::instance();
    soundKey_ = manager.PlaySound(sound, {.callBack = rt::handler(this, &ModuleSoundManager::playCom)});
    manager.setModuleVolume(rt::finiteOr(row["moduleVolume"], quietMusic));
}

void ModuleSoundManager::unactiveModule(const rt::Key&, const rt::Value& name)
{
    if (name == moduleName_) clearCurModule();
    if (name == musicalModule_) giveMusicBack();
}

void ModuleSoundManager::playMusic(const rt::Value& name, const std::string& music)
{
    auto& manager = SoundManager::instance();
    if (manager.bgmResource() == music) return;
    musicalModule_ = name;
    formerPlace_ = manager.StopBgm();
    formerMusic_ = manager.bgmResource();
    manager.PlayBgm(music);
}

// A fight that began meanwhile keeps its own.
void ModuleSoundManager::giveMusicBack()
{
    const auto music = "sec_" + rt::toText(std::exchange(musicalModule_, {}));
    auto& manager = SoundManager::instance();
    if (manager.bgmResource() == music && formerMusic_.truthy())
        manager.PlayBgm(formerMusic_, {}, musicFade, 1, formerPlace_);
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
