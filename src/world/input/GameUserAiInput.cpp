#include "world/input/GameUserAiInput.h"

#include "stream/StreamManager.h"
#include "stream/message/LevelMessages.h"
#include "world/core/Fight.h"
#include "world/game/GameBase.h"
#include "world/manager/SceneManager.h"
#include "world/object/SceneObject.h"

namespace game::world {

namespace {

using Fighter = SceneObject;

constexpr std::string_view heroKeys[] = {"a", "attack", "K0", "K_special", "jump", "rush", "help"};
constexpr const char* jumpsByDirection[] = {"jump", "jump", "jumpBack", "jumpLeft", "jumpRight"};
constexpr auto stepAction = "step", greatBuffer = "war_0";
constexpr int stepWindow = 300, secondStepUntil = 240;
constexpr double stepRadius = 220, aimRadius = 500;

} // namespace

GameUserAiInput::GameUserAiInput() : CountingInput(heroKeys)
{
    if (const auto& level = SceneManager::instance().currentGame) other_ = level->otherData();
}

void GameUserAiInput::setTarget(const rt::Ref<SceneObject>& fighter)
{
    if (const auto last = target(); last && last != fighter) {
        if (std::exchange(isInSkill1_, false)) last->skills.stopWushuangGauge(false);
        if (std::exchange(hasHiddenProps_, false)) last->outfit.SetPropVisible(true);
        isInSkill0_ = false;
    }
    CountingInput::setTarget(fighter);
}

void GameUserAiInput::Update()
{
    if (isActive() && attackTimeFrame > 0) --attackTimeFrame;
    endSkills();
    CountingInput::Update();
}

// --- Keys

void GameUserAiInput::onKey(std::string_view key)
{
    const auto fighter = target();
    if (key == "a" || key == "attack") attack();
    if (key == "jump") jump();
    if (key == "rush")
        play(Fighter::isIn(Actions::HIT_ACTIONS, fighter->action()) ? Fighter::SKILL21 : Fighter::SKILL2);
    if (key == Fighter::SKILL0 && fighter->skills.skillBufferNow() >= fighter->skills.skillBufferMax() &&
        play(Fighter::SKILL0))
    {
        if (fighter->roleid == "0") setPropsShown(false), hasHiddenProps_ = true;
        ClickSceSkil0();
    }
    if (key == Fighter::SKILL1 && fighter->skills.GetWuShuangScale() >= 1 && play(Fighter::SKILL1)) ClickSceSkil1();
}

void GameUserAiInput::attack()
{
    const auto fighter = target();
    if (!fighter->isBreakOff()) return; // a fighter who lies or strikes must not turn to anybody
    if (findsStep()) {
        if (play(stepAction) && fighter->remote == 0 && attackTimeFrame <= 0) attackTimeFrame = stepWindow;
        return;
    }
    const auto aimed = fighter->remote == 0 ? fighter->AutoAim(aimRadius) : nullptr;
    play(aimed && aimed->isBoss && fighter->buffs.HasBuffer(greatBuffer) ? "large_attack0" : Fighter::attack0);
}

bool GameUserAiInput::findsStep() const
{
    const auto fighter = target();
    if (!fighter->HasAction(stepAction) || fighter->buffs.HasBuffer(greatBuffer)) return false;
    if (fighter->remote == 0 && attackTimeFrame > 0 && attackTimeFrame < secondStepUntil) return false;
    const auto aimed = fighter->AutoAim(stepRadius);
    return aimed && aimed->stepState != 0;
}

void GameUserAiInput::jump()
{
    const auto fighter = target();
    if (!fighter->isBreakOff() || fighter->motion.IsJumping()) return;
    const auto* directed = jumpsByDirection[targetEnemy() ? direction() : 0];
    clickTimes = 0;
    fighter->PlayAction(fighter->HasAction(directed) ? directed : Actions::ACTION_JUMP);
}

bool GameUserAiInput::play(std::string action)
{
    const auto fighter = target();
    if (action == Fighter::SKILL21 && !fighter->HasAction(action)) action = Fighter::SKILL2;
    if (action == Fighter::SKILL2 && (fighter->action() == action || fighter->action() == "rush_attack")) return false;
    const bool isSkill = Fighter::isIn(Fighter::SKILLACTIONS, action) || Fighter::isIn(Fighter::RUSHACTIONS, action);
    if (!(isSkill ? fighter->isSkillBreakOff() : fighter->isBreakOff())) return false;
    // A rider in his one pose plays what his horse has. A skill that nobody plays must not cost its gauge.
    const auto& player = fighter->horse() && fighter->riding.rideOnlyReady() ? fighter->horse() : fighter;
    if (!player->HasAction(action)) return false;
    clickTimes = 0;
    playOnce(action);
    return true;
}

// --- Skills

void GameUserAiInput::ClickSceSkil0()
{
    target()->skills.setSkillBufferNow(0);
    isInSkill0_ = true;
}

void GameUserAiInput::ClickSceSkil1()
{
    target()->skills.AddWuShuangValue(-target()->skills.wushuangMax(), true);
    isInSkill1_ = true;
    target()->skills.stopWushuangGauge(true);
}

std::string GameUserAiInput::bufferOfSkill(const std::string& skillId) const
{
    return other_["arcadeskill"].orElse(Fight::instance().arcadeskill)[skillId]["fight"].text();
}

// A skill lasts for as long as its action and its buff do.
void GameUserAiInput::endSkills()
{
    const auto fighter = isInSkill0_ || isInSkill1_ ? target() : nullptr;
    if (!fighter) return;
    const auto isOver = [&](const char* action, const std::string& skillId) {
        return fighter->action() != action && !fighter->buffs.HasBuffer(bufferOfSkill(skillId));
    };
    if (isInSkill0_ && isOver(Fighter::SKILL0, fighter->skills.skillId())) {
        isInSkill0_ = false;
        if (std::exchange(hasHiddenProps_, false)) setPropsShown(true);
    }
    if (isInSkill1_ && isOver(Fighter::SKILL1, fighter->skills.wushuangId())) {
        isInSkill1_ = false;
        fighter->skills.stopWushuangGauge(false);
    }
}

void GameUserAiInput::setPropsShown(bool shown) const
{
    target()->outfit.SetPropVisible(shown, !shown);
    const auto state = rt::textOf("{\"SetPropVisible\":", int(shown), "}");
    StreamManager::instance().SendMessage({CWRoleState, rt::record({{"npcID", ""}, {"str", state}})});
}

} // namespace game::world
