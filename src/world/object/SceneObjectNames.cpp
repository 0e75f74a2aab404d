// What buffs, conditions, formulas and scripts may name on a fighter: fields of his own and of his sides, and notes.
#include "world/object/SceneObject.h"

#include "runtime/scene/Fields.h"
#include "world/lib/MathFun.h"

namespace game::world {

namespace {

using Self = SceneObject;

template <class T, class Class>
constexpr T Self::* ofFighter(T Class::* member)
{
    return member;
}

// clang-format off
#define FIELD(name) {#name, ofFighter(&Self::name)}
constexpr NamedField<Self> fields[] = {
    FIELD(name), FIELD(classID), FIELD(masterID), FIELD(currentGroupID), FIELD(noAttackGroupID), FIELD(level),
    FIELD(online), FIELD(isBoss), FIELD(interest), FIELD(isBeAttackedOrg), FIELD(breakOffEnemyOrg),
    FIELD(attackAreaFactor), FIELD(defenceAreaFactor), FIELD(isAttack), FIELD(isBeAttacked), FIELD(isBeCatch),
    FIELD(isHit), FIELD(breakOffEnemy), FIELD(hasHitAction), FIELD(breakOffEnemyWeight), FIELD(hitPacent),
    FIELD(beAimed), FIELD(isBeAttackFly), FIELD(attackBoss), FIELD(stepState), FIELD(isInFrustumActive),
    FIELD(isInFrustumCash), FIELD(immune), FIELD(enemyTargetID), FIELD(igBufferType), FIELD(dieNowUpLife),
    FIELD(flySoulNum), FIELD(nowDieIndex), FIELD(isNowActionCrit), FIELD(bodyExtY), FIELD(soundScale),
    FIELD(frameTrigger), FIELD(hitednored), FIELD(revealEnable),

    FIELD(roleid), FIELD(gid), FIELD(remote), FIELD(element), FIELD(elementImmune), FIELD(aiValid), FIELD(attacState),
    FIELD(fixedBodyOrg), FIELD(revealStateOrg), FIELD(frameRateOrg), FIELD(boundScale), FIELD(boundRadius),
    FIELD(showMoveDir), FIELD(smallMapShowType),
};
#undef FIELD
// clang-format on

// What only level data know of a fighter. They note it on him and ask for it again; until then it has this value.
using Any = std::monostate;
constexpr std::pair<const char*, std::variant<int, double, bool, std::string_view, Any>> notes[] = {
    {"uid", std::string_view()},
    {"headPic", std::string_view()},
    {"areaID", std::string_view()},
    {"groupName", std::string_view()},
    {"showID", std::string_view()},
    {"roleFightType", std::string_view()},
    {"attackOutSelf", 1},
    {"attackOutOther", 1},
    {"noHitedLife", 0},
    {"hitPickUp", 0},
    {"grade", 0},
    {"deify", 0},
    {"yuanFenLevel", 0},
    {"comboType", 0},
    {"yuanZhuFree", 1},
    {"isRandom", 0},
    {"attackWalkShadow", 0},
    {"vipLevel", 0},
    {"extAiType", 0},
    {"men", 0},
    {"playAttacked", 1},
    {"critPlayAttacked", 0},
    {"enemyPlayAttacked", 1},
    {"bulletIDIndex", 0},
    {"killNum", 0},
    {"killNumTotal", 0},
    {"jumpByOther", true},
    {"moveByOther", true},
    {"isMonsterStop", false},
    {"showVIP", false},
    {"fightProcessed", false},
    {"wushuangGlobalFrameRateFactor", 1.0},
    {"skillBufferTime", notGiven},
    {"skillBufferSpeed", notGiven},
    {"acceleScale", notGiven},
    {"canAttackDis", 40000.0},
    {"warnAngle", 180.0},
    {"chaoFengDis", 640000.0},
    {"showvisible", 16000000.0},
    {"skill", Any()},
    {"callMonster", Any()},
    {"enemyFocusAction", Any()},
    {"immuneTipRecord", Any()}};

rt::Value firstNote(const auto& beginning)
{
    return std::visit(
        [](const auto& value) -> rt::Value {
            if constexpr (std::same_as<decltype(value), const Any&>)
                return {};
            else
                return value;
        },
        beginning);
}

rt::Value asNote(const auto& beginning, const rt::Value& value)
{
    return std::visit(
        [&]<class T>(const T&) -> rt::Value {
            if constexpr (std::same_as<T, Any>)
                return value;
            else
                return rt::fromValue<std::conditional_t<std::same_as<T, std::string_view>, std::string, T>>(value);
        },
        beginning);
}

// Plain fields are entered by one loop: a call of property() for each of them takes minutes to compile.
class Table : public rt::Description<Self>
{
public:
    Table() : Description("SceneObject", &DisplayObject::classInfo())
    {
        enter(NamedFields<Self>(fields), [](Self& self) -> Self& { return self; });
    }

    Table& withNotes()
    {
        for (const auto& [name, beginning] : notes) {
            const rt::Key key(name);
            property(key, [key, first = firstNote(beginning)](const Self& self) {
                return self.notes().has(key) ? self.notes()[key] : first;
            });
            members_.back().second.set = [key, beginning](rt::Object& object, const rt::Value& value) {
                static_cast<Self&>(object).note(key, asNote(beginning, value));
            };
        }
        return *this;
    }

    template <class Side>
    Table& with(Side Self::* side)
    {
        enter(Side::named(), [side](Self& self) -> Side& { return self.*side; });
        return *this;
    }

private:
    template <class Side, class Find>
    void enter(NamedFields<Side> list, Find find)
    {
        for (const auto& [name, member] : list)
            std::visit([&, name = name](auto field) { add(name, find, field); }, member);
    }

    template <class Find, class T, class Side>
    void add(const rt::Key& name, Find find, T Side::* field)
    {
        property(name, [find, field](const Self& self) -> rt::Value { return find(const_cast<Self&>(self)).*field; });
        members_.back().second.set = [find, field](rt::Object& object, const rt::Value& value) {
            find(static_cast<Self&>(object)).*field = rt::fromValue<T>(value);
        };
    }
};

} // namespace

const rt::ClassInfo& SceneObject::classInfo()
{
    static const auto info =
        Table()
            .withNotes()
            .with(&Self::motion)
            .with(&Self::attributes)
            .with(&Self::skills)
            .with(&Self::outfit)
            .with(&Self::tally)
            .with(&Self::riding)
            .with(&Self::grip)
            .with(&Self::signs)
            .with(&Self::mind)
            .property("groupID", &Self::groupID, &Self::setGroupID)
            .property("character", &Self::character, &Self::setCharacter)
            .property("life", &Self::life, &Self::setLife)
            .property("maxLife", &Self::maxLife, &Self::setMaxLife)
            .property(
                "maxSpeed", [](const Self& self) { return self.motion.maxSpeed(); },
                [](Self& self, double speed) { self.motion.setMaxSpeed(speed); })
            .property("mAttackWei", [](const Self& self) { return self.attributes.mAttackWei(); })
            .property(
                "wushuang", [](const Self& self) { return self.skills.wushuang(); },
                [](Self& self, int value) { self.skills.setWushuang(value); })
            .property(
                "skillBufferNow", [](const Self& self) { return self.skills.skillBufferNow(); },
                [](Self& self, double value) { self.skills.setSkillBufferNow(value); })
            .property(
                "skillAppBufferNow", [](const Self& self) { return self.skills.skillAppBufferNow(); },
                [](Self& self, double value) { self.skills.setSkillAppBufferNow(value); })
            .property("wushuangShare", [](const Self& self) { return self.skills.GetWuShuangScale(); })
            .property("skillShare",
                      [](const Self& self) { return self.skills.skillBufferNow() / self.skills.skillBufferMax(); })
            .property("isInSkill", [](const Self& self) { return self.skills.isInSkill(); })
            .property(
                "propScore", [](const Self& self) { return self.tally.propScore(); },
                [](Self& self, int value) { self.tally.setPropScore(value); })
            .property("hitTimes", &Self::hitTimes, &Self::setHitTimes)
            .property(
                "comboHit", [](const Self& self) { return self.tally.comboHit(); },
                [](Self& self, int value) { self.tally.setComboHit(value); })
            .property("wuShuangTimes", [](const Self& self) { return self.tally.wuShuangTimes(); })
            .property("yuanZhuTimes", [](const Self& self) { return self.tally.yuanZhuTimes(); })
            .property("skillTimes", [](const Self& self) { return self.tally.skillTimes(); })
            .property("totalData", &Self::totalData)
            .property("currentFrame", &Self::currentFrame)
            .property("playerControlMove", &Self::playerControlMove)
            .property("isBreakOff", &Self::isBreakOff)
            .property("isSkillBreakOff", &Self::isSkillBreakOff)
            .property("isJumping", [](const Self& self) { return self.motion.IsJumping(); })
            .property("facingX", [](const Self& self) { return MathFun::ahead(self.actionAngle()).x; })
            .property("facingZ", [](const Self& self) { return MathFun::ahead(self.actionAngle()).z; })
            .property("horse", &Self::horse,
                      [](Self& self, const rt::Ref<Self>& horse) { self.riding.setHorse(horse); })
            .property("human", &Self::human)
            .property(
                "canBeRide", [](const Self& self) { return self.riding.canBeRide(); },
                [](Self& self, bool can) { self.riding.setCanBeRide(can); })
            .property("killer", &Self::killer)
            .property("catchSlave", [](const Self& self) { return self.grip.catchSlave(); })
            .property("catchMaster", [](const Self& self) { return self.grip.catchMaster(); })
            .property("suoDi", &Self::suoDi)
            .property("actionDefense", &Self::actionDefense)
            .property("brokenDefense", &Self::brokenDefense)
            .property("showLife", [](const Self& self) { return self.signs.showLife(); })
            .property(
                "showLifeMode", [](const Self& self) { return self.signs.showLifeMode(); },
                [](Self& self, int mode) { self.signs.setShowLifeMode(mode); })
            .property(
                "debug_showArea", [](const Self& self) { return self.signs.debug_showArea(); },
                [](Self& self, bool show) { self.signs.setDebug_showArea(show); });
    return info;
}

} // namespace game::world
