#include "sections/fightshowA/scene/FightScene.h"

#include "basic/usrdtsystem/gcondt/ConFightBase.h"
#include "sections/fightshowA/data/FightData.h"
#include "utils/sound/SoundManager.h"
#include "world/object/DisplayObject.h"

namespace game {

namespace {

// The lord's whom the player fights. Robbers have no row of their own, and fly the common one of all enemies.
std::string silkOfOtherSide()
{
    const rt::Value rows = ConFightBase::instance().atStart().flagCfg;
    return textOrEmpty(rows[FightData::getTeamId(FightData::enemyTeamIndex)].orElse(rows["en"])["texture"]);
}

} // namespace

void FightScene::init(const rt::Value& url, const rt::Ref<rt::scene::View>& view)
{
    musicBefore_ = SoundManager::instance().bgmResource();
    rt::guarded(NAME, [&] { SceneBae::init(url, view); }); // a fight can do without its scenery
    if (!sceneData.isRecord()) sceneData = rt::record();
    for (const auto& item : sceneData["show"].items())
        if (item["type"] != "par") items_.push_back(item);
    items_.resize(showList.size());

    for (std::size_t i = 0; i < showList.size(); ++i) {
        auto& model = *showList[i];
        model.setVisible(items_[i]["win"].isNothing());
        // Each at another point of its clip, so that no two banners wave alike.
        model.PlayAction(rt::toText(items_[i]["action"].orFalsy("ready")),
                         {.angle = 0, .beginFrame = int(i * 5 % 13), .forcePlay = true, .forceBeginFirst = 0});
        if (items_[i]["flagOf"] == "other") {
            const auto fly = [&model] { model.SetOneTextureByName(silkOfOtherSide(), "body", 0); };
            fly();
            model.addEventListener(world::WorldEvent::COMPLETE, rt::handler(this, fly));
        }
        if (!items_[i]["blend"].truthy()) continue;
        const auto soften = [&model] { model.SetMaterialAttri("alphaBlending", true); };
        soften();
        model.addEventListener(world::WorldEvent::COMPLETE, rt::handler(this, soften));
    }
}

void FightScene::dispose()
{
    SceneBae::dispose();
    if (musicBefore_.truthy()) SoundManager::instance().PlayBgm(std::exchange(musicBefore_, {}));
}

void FightScene::update() const
{
    for (const auto& model : showList) {
        model->isUpdate = false;
        model->Update();
    }
}

void FightScene::showOver(bool win) const
{
    for (std::size_t i = 0; i < showList.size(); ++i)
        if (const auto after = items_[i]["win"]; !after.isNothing()) showList[i]->setVisible(after.truthy() == win);
}

} // namespace game
