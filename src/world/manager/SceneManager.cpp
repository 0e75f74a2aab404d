/*
 * Keeps the table of scene objects, steps them from the app's frame event and reckons time with
 * the pauses taken out. Start hooks onFrame to the app; when a step is due it updates the objects
 * and then tells the frame listeners, or during a pause only those in inPauses_. pausedAt_ holds a
 * value just while the scene is paused, and the loop, the clock and the choice of listener list go
 * by it. Changes to the table drop fighters_, which fighters() builds again when next asked.
 */
#include "world/manager/SceneManager.h"

#include "runtime/app/App.h"
#include "world/camera/Camera.h"
#include "world/constant/DefResObj.h"
#include "world/constant/EquipPerforJudge.h"
#include "world/events/WorldEvent.h"
#include "world/game/GameBase.h"
#include "world/manager/ResourceManager.h"
#include "world/object/SceneObject.h"

namespace game::world {

SceneManager::SceneManager() = default;
SceneManager::~SceneManager() = default;

std::string SceneManager::GetResourcePath(std::string_view type, std::string_view id)
{
    return rt::textOf("fight/", type, "/", id);
}

bool SceneManager::CheckParticleDisplayObject(std::string_view url)
{
    // The last "prop/" counts: "fight/prop/a" asks about "a", while a url without that folder
    // passes unasked.
    constexpr std::string_view folder = "prop/";
    const auto place = url.rfind(folder);
    return place == url.npos || EquipPerforJudge::ParticleCouldPlay(url.substr(place + folder.size()));
}

// --- Objects

void SceneManager::AddObject(const rt::Ref<DisplayObject>& object)
{
    // Adding the same object again must end here, or RemoveObject would release the very one that
    // is to stay.
    if (GetObject(object->id) == object) return;
    RemoveObject(object->id);
    objects_[object->id] = object;
    fighters_ = nullptr;
    if (areAllHidden_) object->setVisible(!object->visible());
}

void SceneManager::RemoveObject(const std::string& id, double resourceKeepTime)
{
    // Out of the table before Release, so whatever Release sets off no longer finds it under this
    // id; entry keeps it alive until then.
    const auto entry = objects_.extract(id);
    if (!entry) return;
    fighters_ = nullptr;
    entry.mapped()->Release(resourceKeepTime);
}

void SceneManager::Clear()
{
    while (!objects_.empty())
        RemoveObject(objects_.begin()->first);
    DisplayObject::ClearShadow();
}

rt::Ref<DisplayObject> SceneManager::GetObject(const std::string& id) const
{
    const auto found = objects_.find(id);
    return found == objects_.end() ? nullptr : found->second;
}

rt::Ref<SceneObject> SceneManager::GetFighter(const std::string& id) const
{
    return rt::refCast<SceneObject>(GetObject(id));
}

Fighters SceneManager::fighters() const
{
    // Each walker shares ownership of its list, so dropping fighters_ midway does not disturb the
    // walk.
    if (fighters_) return Fighters(fighters_);
    Fighters::List list;
    for (const auto& [id, object] : objects_)
        if (auto fighter = rt::refCast<SceneObject>(object)) list.push_back(std::move(fighter));
    return Fighters(fighters_ = std::make_shared<const Fighters::List>(std::move(list)));
}

void SceneManager::HideAllObjects()
{
    // Walks a copy, as setVisible might lead to a change of the table.
    for (const auto& [id, object] : Objects(objects_))
        object->setVisible(!object->visible());
    areAllHidden_ = true;
}

void SceneManager::ShowAllObjects()
{
    for (const auto& [id, object] : Objects(objects_))
        object->setVisible(true);
    areAllHidden_ = false;
}

void SceneManager::addObjectListHead(const std::string& id) { ResourceManager::instance().addObjectListHead(id); }

// --- The loop

void SceneManager::Start()
{
    rt::App::instance().addEventListener(rt::App::frame, rt::handler(this, &SceneManager::onFrame));
}

void SceneManager::Stop()
{
    rt::App::instance().removeEventListener(rt::App::frame, rt::handler(this, &SceneManager::onFrame));
}

void SceneManager::addEventListener(const rt::Key& type, const rt::EventHandler& handler, int priority)
{
    EventDispatcher& list = type == frame_.type && pause() ? inPauses_ : *this;
    list.addEventListener(type, handler, priority);
}

void SceneManager::removeEventListener(const rt::Key& type, const rt::EventHandler& handler)
{
    // Which list took the handler depended on the pause when it was added, so both are searched.
    EventDispatcher::removeEventListener(type, handler);
    inPauses_.removeEventListener(type, handler);
}

void SceneManager::onFrame()
{
    // With a frameTime of 15 and a rate of 60 a frame adds 0.25, and the fourth makes a step. The
    // cap of 1 keeps a slow stage from gathering a backlog. Ten shares of 0.1 sum to just under 1;
    // dust lets them count.
    constexpr double dust = 1e-9;
    stepsDue_ += std::min(1.0, DefResObj::instance().frameTime / rt::App::instance().frameRate());
    if (stepsDue_ < 1 - dust) return;
    stepsDue_ -= 1;

    if (pause()) return inPauses_.dispatchEvent(frame_);

    // isUpdate is cleared on all objects before the first Update runs, so none sees a mark left
    // from the step before.
    for (const auto& [id, object] : objects_) {
        object->isUpdate = false;
        updating_.push_back(object);
    }
    for (const auto& object : updating_)
        if (object->valid()) rt::guarded("SceneManager", [&] { object->Update(); });
    updating_.clear();

    dispatchEvent(frame_);
    inPauses_.dispatchEvent(frame_);
    ++currentFrame;
}

// --- Pause and clock

void SceneManager::Pause(bool withInput)
{
    if (pause()) return;
    if (const auto hero = SceneObject::master.lock(); hero && withInput) hero->hold(SceneObject::IN_PAUSE);
    pausedAt_ = double(rt::App::instance().now());
    dispatchEvent(WorldEvent::PAUSE);
}

void SceneManager::Restore(bool withInput)
{
    if (!pause() || !holds_.empty()) return;
    if (const auto hero = SceneObject::master.lock(); hero && withInput) hero->hold(SceneObject::IN_PAUSE, false);
    // Paused at 1000 and restored at 4000, length is 3000: GetTimer falls from 4000 to 1000, where
    // playedTime stood all along. pausedAt_ is emptied before the event, so its listeners find the
    // scene running.
    const double length = double(rt::App::instance().now()) - *std::exchange(pausedAt_, {});
    pausedTotal_ += length;
    dispatchEvent(WorldEvent::RESTORE, length);
}

void SceneManager::Hold(const std::string& reason)
{
    // Noted even if the scene is paused already, since it is the reason that makes Restore refuse.
    // The same reason twice counts once.
    holds_.insert(reason);
    Pause();
}

void SceneManager::Unhold(const std::string& reason)
{
    if (holds_.erase(reason)) Restore();
}

double SceneManager::GetTimer() const { return double(rt::App::instance().now()) - pausedTotal_; }

double SceneManager::playedTime() const { return pause() ? *pausedAt_ - pausedTotal_ : GetTimer(); }

} // namespace game::world
