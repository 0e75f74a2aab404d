#include "sections/fightshowA/role/Cityer.h"

#include "basic/fight/FightClassData.h"

namespace game {

void Cityer::setData(const rt::Value& genData, const rt::Value& startData)
{
    genData_ = genData;
    startData_ = startData;
    standVec = startVec;
    loadParam = rt::record({{"data", FightClassData::getCityerClassData(genId())}});
    SetURL(genId(), {.onlyLoad = true});
    listSkills(startData_);
    makeBar();
    bar_->setXY(0.5 * UiBaseConfig::stageW(), 0.25 * UiBaseConfig::stageH());
}

void Cityer::updateData(const rt::Value& genData, const rt::Value& startData)
{
    genData_ = genData;
    startData_ = startData;
    refreshNowBlood();
}

bool Cityer::PlayAction(const std::string& action, const world::ActionPlay&)
{
    action_ = action;
    return true;
}

int Cityer::Update()
{
    placeChance();
    return 0;
}

} // namespace game
