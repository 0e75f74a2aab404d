// A fighter from his making to his release: his model, his side, his input and his place.
#include "world/object/SceneObject.h"

#include "basic/fight/FightClassData.h"
#include "basic/usrdtsystem/general/General.h"
#include "runtime/value/Text.h"
#include "world/constant/EquipPerforJudge.h"
#include "world/input/HandleInputBase.h"
#include "world/lib/Arithmetic.h"
#include "world/lib/DelayExec.h"
#include "world/manager/SceneManager.h"
#include "world/map/Map.h"

namespace game::world {

namespace {

constexpr double radiusForWidth = 0.6;
constexpr int mostCharacters = 16;

} // namespace

SceneObject::SceneObject() { hitednored = !EquipPerforJudge::CouldPlay("SceneObjectHITED"); }

// Parts of derived classes are already gone here, so this reaches only the Release of this class.
// After an earlier Release it does nothing.
SceneObject::~SceneObject() { SceneObject::Release(0); }

// --- Its model

void SceneObject::SetURL(const std::string& url, const ModelLoad& how)
{
    // A general already set wins over gid. With either, the url passed in is not used; with
    // neither, it is loaded as it stands.
    const auto shown = general || gid.empty() ? general : General::ofId(gid);
    if (!general && gid.empty()) return DisplayObject::SetURL(url, how);

    auto& equipment = shown->genEquList();
    // Without a main weapon, the one for empty hands decides the class data and so the model.
    const auto weapon = equipment.mainWpn() ? equipment.mainWpn() : equipment.emptyDefWpn();
    const auto data = FightClassData::getArpgClassData(shown->modelId(), *weapon);
    if (!loadParam.isRecord()) loadParam = rt::record();
    loadParam.set("data", data);
    // This is no path of a file but the model's name in the cache, which tells the weapon too.
    DisplayObject::SetURL(rt::textOf("arpg", shown->moduleUrl(), data["animation"][0], data["dependList"][1]), how);
}

void SceneObject::ParseResourcePlayOK()
{
    if (release_) return;
    refreshInput();
    signs.endBlow();
    // A skeleton model in a group gets its radius from its width: 100 wide at scale 1 gives 60.
    // Others keep the radius they had.
    if (const auto box = bound(); box && animatorType() == ANIMATION_SKELETON && !groupID_.empty())
        boundRadius = (box->max.x - box->min.x) * radiusForWidth * scaleX();
    for (const auto& record : totalData()["props"].items())
        outfit.AddProp(record, false, true);
    riding.takeBody();
    DisplayObject::ParseResourcePlayOK();
}

void SceneObject::RemoveBody(double resourceKeepTime)
{
    if (input_) input_->Stop();
    DisplayObject::RemoveBody(resourceKeepTime);
}

void SceneObject::DoRemoveBody(double resourceKeepTime, bool isReplaced)
{
    // His own props go first, while the body they hang on is still there.
    outfit.dropOwn();
    DisplayObject::DoRemoveBody(resourceKeepTime, isReplaced);
}

void SceneObject::Release(double resourceKeepTime)
{
    // isReleasing_ turns away calls that come back here while the parts below are being let go;
    // release_ turns away those that come after.
    if (release_ || std::exchange(isReleasing_, true)) return;
    // Letting go of the parts may drop the last outside reference, so he holds himself until the
    // end.
    const rt::Ref<SceneObject> alive(this);
    motion.keepSliding();
    DelayExec::DeleteDelayAction(std::exchange(hitedDelayID_, 0));
    tally.Release();

    riding.Release();
    grip.letGo();

    buffs.DelAllBuffer(false);
    skills.DelAllBaseSkill();
    outfit.DelAllProp(false, true);
    setInput(nullptr);
    journey.Release();
    motion.sceneLineSet.Release();
    signs.Release();

    // Others may still hold this fighter for long, so he lets go of all whom he holds.
    killer = nullptr;
    general = nullptr;
    attributes.forgetTeam();
    DisplayObject::Release(resourceKeepTime);
}

// --- Its side

void SceneObject::setGroupID(const std::string& group)
{
    // The current group follows only if he was in his own. With own "a" and current "b", setting
    // "c" leaves the current one at "b". The comparison must come before groupID_ changes.
    if (currentGroupID == groupID_) currentGroupID = group;
    groupID_ = group;
}

bool SceneObject::isOnMastersSide() const
{
    const auto player = master.lock();
    return player && player->groupID_ == groupID_;
}

rt::Ref<SceneObject> SceneObject::owner()
{
    // Falls back to himself when masterID is empty or names nobody present, so the result is never
    // null.
    const auto named = masterID.empty() ? nullptr : SceneManager::instance().GetFighter(masterID);
    return named ? named : rt::Ref(this);
}

// --- Who steers it

rt::Ref<HandleInputBase> SceneObject::handleInput() const { return rt::refCast<HandleInputBase>(input_); }

void SceneObject::setInput(const rt::Ref<InputBase>& input)
{
    // The old input is released unless it is the same one or is marked keep, which lets it be
    // handed on to another fighter. The new one is already in place by then.
    if (const auto last = std::exchange(input_, input); last && last != input && !last->keep) last->Release();
    if (!input_) return;
    input_->setTarget(rt::Ref(this));
    input_->setEnabled(pointer() && !holds_);
}

void SceneObject::hold(Hold why, bool isHeld)
{
    // Each reason has its own bit, and the input works only when none is left: a fighter both
    // CAUGHT and held BY_LEVEL stays held when CAUGHT is lifted.
    const int before = std::exchange(holds_, isHeld ? holds_ | why : holds_ & ~why);
    if (holds_ != before) refreshInput();
}

void SceneObject::setInputEnabled(bool enabled)
{
    // Enabling clears every hold but these three, so a level cannot give input back to one who is
    // dead, caught or on an errand.
    holds_ = enabled ? holds_ & (ON_ERRAND | CAUGHT | DEAD) : holds_ | BY_LEVEL;
    refreshInput();
}

void SceneObject::refreshInput()
{
    // Before he is valid nothing happens here; the holds are kept, and ParseResourcePlayOK calls
    // this again.
    if (valid() && input_) input_->setEnabled(!holds_);
}

void SceneObject::setCharacter(const rt::Value& character)
{
    character_ = character;
    // Without charNum, a text names one entry of monsterCharCfg, and anything else leaves the mind
    // without a config.
    if (character["charNum"].isNothing()) {
        mind.charCfg = character.isText() ? monsterCharCfg[character] : rt::Value();
        return;
    }
    mind.charCfg = rt::record({{"charNum", character["charNum"]}, {"ver", character["ver"]}});
    // Reads char0, char1 and so on, at most 16 of them.
    for (int i = 0; i < std::min(rt::toInt(character["charNum"]), mostCharacters); ++i)
        mind.charCfg.set(rt::textOf("char", i), monsterCharCfg[character[rt::textOf("char", i)]]);
}

double SceneObject::GetExpressValue(std::string formula, const std::vector<std::string>& names) const
{
    // Plain replacement of text, in the order of names: with attack at 50, "attack*2" becomes
    // "50*2". A name contained in another must come after it, or "attackSpeed" would turn into
    // "50Speed".
    for (const auto& field : names)
        formula = rt::replaceAll(formula, field, rt::toText(get(field)));
    return Arithmetic::getStrResult(formula);
}

void SceneObject::SetActionParam(const rt::Key& key, const rt::Value& value, int delay)
{
    if (delay == 0)
        actionParam_ = value;
    else
        DelayExec::DelayPointerValue(delay, actionParam_, key, value);
}

// --- Its place

void SceneObject::setX(double x)
{
    // A refused step moves neither him nor his horse, so the two stay together.
    if (motion.refuses(SceneLineSet::AXIS_X, x)) return;
    if (horse()) horse()->setX(x);
    DisplayObject::setX(x);
}

void SceneObject::setY(double y)
{
    if (motion.refuses(SceneLineSet::AXIS_Y, y)) return;
    if (horse()) horse()->setY(y);
    DisplayObject::setY(y);
}

void SceneObject::setZ(double z)
{
    if (motion.refuses(SceneLineSet::AXIS_Z, z)) return;
    if (horse()) horse()->setZ(z);
    DisplayObject::setZ(z);
}

// --- The ground

double SceneObject::GetHeight() const
{
    // In flight the height he is bound for stands in for the ground.
    if (motion.fly) return motion.destpos().y;
    // A fixY that is no number means none is set. A fixed height takes no offset from the map.
    return std::isnan(motion.fixY) ? DisplayObject::GetHeight() + GetMapOffsetY() : motion.fixY;
}

double SceneObject::GetMapOffsetY() const
{
    const auto offset = totalData()["fight"]["mapOffsetY"];
    // Without an offset in "fight" the action's own is not consulted, and an action may switch it
    // off with useMapOffsetY 0.
    if (offset.isNothing() || actionRecord()["useMapOffsetY"] == 0) return 0;
    // An offset of 30 with an actionMapOffsetY of 12 gives 12; an action value of 0 counts as
    // missing and gives 30.
    return rt::toNumber(actionRecord()["actionMapOffsetY"].orFalsy(offset));
}

// Asks the base class, because his own GetHeight may return a flight or fixed height or add an
// offset, and would then miss the marker value.
bool SceneObject::InInvalidMap() const { return DisplayObject::GetHeight() == Map::INVALID_HEIGHT; }

} // namespace game::world
