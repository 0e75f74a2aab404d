#include "finiteStateMachine/arcadeFight/object/RChar.h"

#include "world/object/SceneObject.h"

namespace game::finiteStateMachine {

namespace {

constexpr int mostCharacters = 16;

double numberOf(const rt::Value& row, const char* key, double usual)
{
    return rt::finiteOr(row[key].orElse(usual), usual);
}

} // namespace

ActCmb::ActCmb(const rt::Value& row)
    : curActCmbName(row["name"].text()),
      minDis(numberOf(row, "minDis", 0)),
      maxDis(numberOf(row, "maxDis", 150)),
      costEnergy(numberOf(row, "costEnergy", 0)),
      weight(numberOf(row, "weight", 1)),
      coolDown(rt::toInt(row["coolDown"])),
      minNear(rt::toInt(row["minNear"])),
      condition(row["condition"])
{
    for (const auto& pair : row["keys"].items())
        keys.emplace_back(pair[0].text(), rt::toInt(pair[1]));
}

RChar::RChar(const rt::Value& row)
    : reactionRate(numberOf(row, "reactionRate", 0.5)),
      rRateFloatRange(numberOf(row, "rRateFloatRange", 0.85)),
      bravery(numberOf(row, "bravery", 0.5)),
      reckless(numberOf(row, "reckless", 0)),
      intelligent(numberOf(row, "intelligent", 0)),
      bDShieldPr(numberOf(row, "bDShieldPr", 0)),
      bDAttBackPr(numberOf(row, "bDAttBackPr", 0)),
      guardAreaScale(numberOf(row, "guardAreaScale", 1)),
      keepFrom(numberOf(row, "keepFrom", 250)),
      keepTo(numberOf(row, "keepTo", 350)),
      maxEnergy(numberOf(row, "maxEnergy", 0)),
      energyRate(numberOf(row, "energyRate", 0)),
      lifeBelow(numberOf(row["nextChar"], "lifeBelow", 0)),
      sneakAtt(rt::toInt(row["sneakAtt"])),
      aiPlusWorked(rt::toInt(row["aiPlusWorked"].orElse(1))),
      nextIndex(rt::toInt(row["nextChar"]["index"].orElse(-1))),
      ctrlMode(rt::toText(row["ctrlMode"].orFalsy("normal")))
{
    for (const auto& combo : row["combos"].items())
        combos.emplace_back(combo);
}

bool AcdCharGroup::reset(const rt::Value& charObject)
{
    if (std::exchange(object_, charObject) == charObject) return false;
    characters_.clear();
    for (int i = 0; i < std::min(rt::toInt(charObject["charNum"]), mostCharacters); ++i) {
        const auto row = charObject[rt::textOf("char", i)];
        characters_.push_back(row.truthy() ? std::make_shared<RChar>(row) : nullptr);
    }
    if (charObject.has("charNum")) return true;
    for (auto row = charObject; row.truthy() && characters_.size() < mostCharacters;) {
        characters_.push_back(std::make_shared<RChar>(row));
        characters_.back()->nextIndex = int(characters_.size());
        row = world::SceneObject::monsterCharCfg[row["nextChar"]["name"]];
    }
    return true;
}

std::shared_ptr<const RChar> AcdCharGroup::getRoleIndexChar(int index) const
{
    return std::size_t(index) < characters_.size() ? characters_[std::size_t(index)] : nullptr;
}

} // namespace game::finiteStateMachine
