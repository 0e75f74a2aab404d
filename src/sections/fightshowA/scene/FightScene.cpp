#include "sections/fightshowA/scene/FightScene.h"

#include "basic/usrdtsystem/gcondt/ConFightBase.h"
#include "sections/fightshowA/data/FightData.h"
#include "utils/sound/ModuleSoundManager.h"
#include "world/object/DisplayObject.h"

namespace game {

namespace {

std::string silkOf(const rt::Key& owner)
{
    const rt::Value rows = ConFightBase::instance().atStart().flagCfg;
    return textOrEmpty(rows[owner].orElse(rows["en"])["texture"]); // robbers fly the common one of all enemies
}

void fly(world::DisplayObject& flag, const rt::Key& owner) { flag.skin.SetOneTextureByName(silkOf(owner), "body", 0); }

} // namespace

void FightScene::init(const rt::Value& url, const rt::Ref<rt::scene::View>& view)
{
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
            const auto flyTheirs = [&model] { fly(model, FightData::getTeamId(FightData::enemyTeamIndex())); };
            flyTheirs();
            model.addEventListener(world::WorldEvent::COMPLETE, rt::handler(this, flyTheirs));
        }
        if (!items_[i]["blend"].truthy()) continue;
        const auto soften = [&model] { model.SetMaterialAttri("alphaBlending", true); };
        soften();
        model.addEventListener(world::WorldEvent::COMPLETE, rt::handler(this, soften));
    }
}

void FightScene::dispose()
{
    if (!contain3d) return;
    SceneBae::dispose();
    ModuleSoundManager::instance().goOn();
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
    for (std::size_t i = 0; i < showList.size(); ++i) {
        if (const auto after = items_[i]["win"]; !after.isNothing()) showList[i]->setVisible(after.truthy() == win);
        if (win && items_[i]["flagOf"] == "other") fly(*showList[i], "uid"); // the field is the player's
    }
}

} // namespace game
