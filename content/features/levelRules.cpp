// The rules by which blows are settled in levels, the characters of those who fight there, and the kinds of rebels.
#include "content/features/rebels.h"
#include "content/make/Roles.h"
#include "runtime/value/Json.h"

namespace content {

namespace {

// world/core/Fight.h tells what these mean. A shield counts against whoever stands before it.
constexpr auto rules = R"json({
"fightConfig": {
    "killScore": "defence.maxLife/5", "hitScore": "1", "attackPeriod": 6, "statePauseTime": 200, "lieTime": 36,
    "monsterTitleFormat": "<font color=\"#ffffff\" size=\"20\">name</font>",
    "bossTitleFormat": "<font color=\"#F0D896\" size=\"20\">name</font>",
    "masterTitleFormat": "<font color=\"#FFD29A\" size=\"16\">name</font>",
    "allAttri": ["attack", "defence", "maxLife", "maxSpeed", "x", "z", "facingX", "facingZ"]},
"skillConfig": {
    "default_attack": {"formula": "(attack.attack/13)*(attack.attack/defence.defence)*1.6", "rules": []},
    "default_defence": {"rules": []},
    "shield_defence": {"rules": [{
        "condition": [{"left": "(attack.x-defence.x)*defence.facingX+(attack.z-defence.z)*defence.facingZ",
                       "op": ">", "right": 0}],
        "action": {"target": "defence", "attri": "defence", "value": "defence.defence*10"}}]}},
"bufferConfig": {
    "self.isBeAttacked": {
        "id": "self.isBeAttacked", "mode": 1, "time": 45, "target": "attack", "cover": ["self.isBeAttacked"],
        "effect": {"id": "lieobj", "time": 45}, "action": [{"attri": "isBeAttacked", "op": "=", "value": 0}]}},
"arcadeskill": {
        "wave": {"name": "裂地斩", "sType": 1, "effects": {"cd": {"effectValue": [9]}}},
        "wushuang": {"name": "万夫莫当", "sType": 0, "effects": {"cd": {"effectValue": [30]}}}}
})json";

// finiteStateMachine/arcadeFight/object/RChar.h tells what these mean.
constexpr auto characters = R"json({
"charHLW1": {
    "ctrlMode": "hunt", "reactionRate": 1, "bravery": 1, "aiPlusWorked": 0, "sneakAtt": 1, "keepFrom": 0, "keepTo": 200,
    "combos": [
        {"name": "chain", "keys": [["attack", 5], ["attack", 6], ["attack", 7], ["attack", 2]], "maxDis": 180, "coolDown": 24},
        {"name": "dive", "keys": [["jump", 5], ["attack", 2]], "maxDis": 170, "coolDown": 150, "weight": 0.3},
        {"name": "wave", "keys": [["K0", 2]], "maxDis": 450, "weight": 50,
         "condition": [{"attri": "skillShare", "op": ">=", "value": 1}]},
        {"name": "wushuang", "keys": [["K_special", 2]], "maxDis": 250, "weight": 50,
         "condition": [{"attri": "wushuangShare", "op": ">=", "value": 1}]}]},
"rebelSword": {
    "reactionRate": 0.55, "bravery": 0.6, "reckless": 0.2, "keepFrom": 260, "keepTo": 380,
    "combos": [{"name": "cut", "keys": [["a", 2]], "maxDis": 140, "coolDown": 45}]},
"rebelSpear": {
    "reactionRate": 0.55, "bravery": 0.6, "reckless": 0.2, "keepFrom": 320, "keepTo": 440,
    "combos": [{"name": "thrust", "keys": [["a", 2]], "maxDis": 260, "coolDown": 60}]},
"rebelBow": {
    "reactionRate": 0.5, "bravery": 0.7, "reckless": 0.3, "keepFrom": 560, "keepTo": 720, "guardAreaScale": 1.6,
    "combos": [{"name": "shot", "keys": [["a", 2]], "minDis": 200, "maxDis": 850, "coolDown": 75}]},
"rebelShield": {
    "reactionRate": 0.45, "bravery": 0.5, "sneakAtt": 2, "bDAttBackPr": 0.5, "keepFrom": 200, "keepTo": 280,
    "combos": [{"name": "cleave", "keys": [["a", 2]], "maxDis": 140, "coolDown": 70}]},
"rebelGiant": {
    "ctrlMode": "boss", "reactionRate": 0.6, "bravery": 0.8, "reckless": 0.6, "keepFrom": 250, "keepTo": 390,
    "maxEnergy": 100, "energyRate": 0.4, "nextChar": {"lifeBelow": 0.5, "name": "rebelGiantFierce"},
    "combos": [
        {"name": "sweep", "keys": [["a", 2]], "maxDis": 260, "coolDown": 50},
        {"name": "slam", "keys": [["b", 2]], "maxDis": 280, "costEnergy": 60, "coolDown": 120, "weight": 3},
        {"name": "charge", "keys": [["c", 2]], "minDis": 220, "maxDis": 480, "costEnergy": 40, "coolDown": 150}]},
"rebelGiantFierce": {
    "ctrlMode": "boss", "reactionRate": 0.85, "bravery": 1, "reckless": 1, "keepFrom": 200, "keepTo": 340,
    "maxEnergy": 120, "energyRate": 0.8, "bDAttBackPr": 1,
    "combos": [
        {"name": "sweep", "keys": [["a", 23], ["a", 2]], "maxDis": 260, "coolDown": 60},
        {"name": "slam", "keys": [["b", 2]], "maxDis": 280, "costEnergy": 60, "coolDown": 80, "weight": 3},
        {"name": "charge", "keys": [["c", 2]], "minDis": 220, "maxDis": 480, "costEnergy": 40, "coolDown": 90}]},
"rebelSorcerer": {
    "ctrlMode": "boss", "reactionRate": 0.6, "bravery": 0.8, "reckless": 0.6, "keepFrom": 420, "keepTo": 600,
    "maxEnergy": 100, "energyRate": 0.5, "nextChar": {"lifeBelow": 0.5, "name": "rebelSorcererFierce"},
    "combos": [
        {"name": "staff", "keys": [["a", 2]], "maxDis": 200, "coolDown": 60, "minNear": 1},
        {"name": "fire", "keys": [["b", 2]], "minDis": 200, "maxDis": 800, "costEnergy": 30, "coolDown": 80},
        {"name": "blaze", "keys": [["d", 2]], "maxDis": 220, "costEnergy": 60, "coolDown": 150, "minNear": 1}]},
"rebelSorcererFierce": {
    "ctrlMode": "boss", "reactionRate": 0.85, "bravery": 1, "reckless": 1, "keepFrom": 420, "keepTo": 600,
    "maxEnergy": 120, "energyRate": 0.9, "bDShieldPr": 0.5,
    "combos": [
        {"name": "staff", "keys": [["a", 2]], "maxDis": 200, "coolDown": 45, "minNear": 1},
        {"name": "fire", "keys": [["b", 2]], "minDis": 200, "maxDis": 800, "costEnergy": 30, "coolDown": 55},
        {"name": "fan", "keys": [["c", 2]], "maxDis": 700, "costEnergy": 50, "coolDown": 90, "weight": 2},
        {"name": "blaze", "keys": [["d", 2]], "maxDis": 220, "costEnergy": 60, "coolDown": 100, "minNear": 1}]}
})json";

rt::Value kindRows()
{
    const auto rows = rt::record();
    for (const auto& [key, name, maxLife, attack, defence, speed, isBoss] : rebelKinds)
        rows.set(rt::Key(key), rt::record({{"name", name},
                                           {"url", rt::textOf("fight/role/", key)},
                                           {"character", key},
                                           {"maxLife", maxLife},
                                           {"attack", attack},
                                           {"defence", defence},
                                           {"speed", speed},
                                           {"isBoss", isBoss},
                                           {"isBeAttackFly", !isBoss}}));
    return rows;
}

Files files()
{
    return {{"fight/config/levelRules/data", dataFile(rt::json::parse(rules))},
            {"fight/config/monsterChar/data", dataFile(rt::json::parse(characters))},
            {"fight/config/rebels/data", dataFile(kindRows())}};
}

} // namespace

extern const Feature levelRules;
const Feature levelRules{.name = "levelRules", .files = &files};

} // namespace content
