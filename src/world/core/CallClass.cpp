/*
 * Turns one trigger entry into a flying bullet. Shoot makes it, hands it the shooter's side and
 * strength through inherit, lets the entry override the bullet's own settings, and then places it
 * in the scene, turned by the shooter's facing.
 */
#include "world/core/CallClass.h"

#include "world/lib/Collision.h"
#include "world/lib/MathFun.h"
#include "world/manager/SceneManager.h"
#include "world/object/Bullet.h"

namespace game::world {

namespace {

constexpr std::pair<const char*, int Bullet::*> settings[] = {
    {"survivalTime", &Bullet::survivalTime},   {"hitRemove", &Bullet::hitRemove},
    {"oneAttacked", &Bullet::oneAttacked},     {"removeEffectTime", &Bullet::removeEffectTime},
    {"attackSceNext", &Bullet::attackSceNext}, {"angleLock", &Bullet::angleLock},
    {"followed", &Bullet::followed},           {"isStrongBullet", &Bullet::isStrongBullet}};

void inherit(Bullet& bullet, SceneObject& shooter)
{
    bullet.masterID = shooter.owner()->id;
    bullet.masterAction = shooter.action();
    bullet.setGroupID(shooter.currentGroupID);
    bullet.noAttackGroupID = shooter.noAttackGroupID;
    bullet.isHit = shooter.isHit;
    bullet.breakOffEnemy = bullet.breakOffEnemyOrg = shooter.breakOffEnemy;
    bullet.attributes.inherit(shooter.attributes);
}

} // namespace

rt::Ref<Bullet> CallClass::Shoot(SceneObject& shooter, const rt::Value& entry)
{
    const auto bullet = rt::make<Bullet>();
    static int bulletsMade = 0; // a level may give a fallen shooter's id to another while his bullets fly
    bullet->id = rt::textOf(shooter.id, "bullet", bulletsMade++);
    inherit(*bullet, shooter);
    // What the entry leaves out keeps the value that the bullet was made with.
    for (const auto& [key, field] : settings)
        (*bullet).*field = rt::toInt(entry[key].orElse((*bullet).*field));
    bullet->removeEffect = entry["removeEffect"];
    bullet->rotationSpeed = entry["rotationSpeed"].number();
    bullet->attributes.setMaxSpeedOrg(entry["speed"].number());
    bullet->motion.setMaxSpeed(entry["speed"].number());

    const double facing = shooter.actionAngle();
    const auto start = Collision::pointOf(entry) * shooter.scaleX();
    // x runs along the facing and z along the facing less 90 degrees. The height does not turn
    // with him, so it is set apart.
    bullet->targetOffset = MathFun::ahead(facing, start.x) + MathFun::ahead(facing - 90, start.z);
    bullet->targetOffset.y = start.y;
    // The added 360 keeps a small negative sum in range: facing 10 with an angle of -30 gives 340,
    // and 270 with 120 gives 30.
    bullet->zidanAngle = rt::toInt(std::fmod(facing + entry["angle"].number() + 360, 360));
    bullet->SetPosition(shooter.position() + bullet->targetOffset);
    SceneManager::instance().AddObject(bullet);
    bullet->SetURL(entry["url"].text());
    return bullet;
}

} // namespace game::world
