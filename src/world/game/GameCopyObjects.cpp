// How the objects of a level are shown and removed, and the lines that close its ways.
#include "runtime/value/Random.h"
#include "world/World.h"
#include "world/camera/Camera.h"
#include "world/core/Fight.h"
#include "world/game/GameCopyBase.h"
#include "world/lib/Collision.h"
#include "world/lib/DelayExec.h"
#include "world/manager/SceneManager.h"
#include "world/map/Map.h"
#include "world/object/SceneObject.h"

namespace game::world {

namespace {

using rt::scene::Vec3;

constexpr double heroRadius = 30;

Vec3 sizeOf(const rt::Value& box) { return {box["width"].number(), box["height"].number(), box["depth"].number()}; }

void addHeightAreas(DisplayObject& model, const rt::Value& areas)
{
    const auto* fighter = dynamic_cast<const SceneObject*>(&model);
    if (areas.isArray()) {
        for (const auto& area : areas.items())
            area.has("radius") ? model.heightAreas.AddHeightAreaCircle(
                                     Collision::pointOf(area), area["radius"].number(), rt::toInt(area["addHeight"]))
                               : model.heightAreas.AddHeightAreaRect(Collision::pointOf(area), sizeOf(area),
                                                                     rt::toInt(area["addHeight"]));
        return;
    }
    if (areas.truthy()) model.heightAreas.AddHeightAreaRect(Collision::pointOf(areas), sizeOf(areas));
    if (fighter && (areas.truthy() ? fighter->isOnMastersSide() : fighter == SceneObject::master.lock().get()))
        model.heightAreas.AddHeightAreaCircle({}, heroRadius);
}

// One of weight 0 is chosen when chance gives 0.
rt::Value chooseByWeight(const rt::Value& entries)
{
    double total = 0;
    for (const auto& entry : entries.items())
        total += entry["weight"].number();
    double left = std::floor(rt::random() * total);
    for (const auto& entry : entries.items()) {
        if (entry["weight"].number() >= left) return rt::array({entry});
        left -= entry["weight"].number();
    }
    return {};
}

// The distance from the point that the camera looks at to the left edge of the view, at that point's depth.
double halfViewOf(const Camera& camera)
{
    const auto& view = World::defaultView;
    return camera.lookAt().x - view->unproject(0, view->height() / 2, camera.lookAt().z - camera.position().z).x;
}

} // namespace

// --- Records

rt::Ref<MonsterData> GameCopyBase::GetMonsterDataFromID(const std::string& id) const
{
    if (masterData_ && masterData_->id == id) return masterData_;
    const auto found = std::ranges::find_if(monster, [&](const auto& record) { return record->id == id; });
    return found == monster.end() ? nullptr : *found;
}

void GameCopyBase::addToMontserData(const rt::Value& kind, const rt::Value& entry)
{
    monster.push_back(rt::make<MonsterData>(rt::deepCopy(entry), kind));
}

// --- Showing

std::string GameCopyBase::ShowObject(const std::string& id, const rt::Value& position, const std::string& idname,
                                     int head)
{
    auto record = GetMonsterDataFromID(id);
    if (!record || isListed("monsterid", id) || isAreaClosed(*record)) return {};
    if (record->gameData["dynamic"].truthy())
        record = monster.emplace_back(
            record->clone(idname.empty() ? rt::textOf(id, "_dynamic_", dynamicIDIndex_++) : idname));
    if (!record->displayObj) ActiveMonster(*record, head);

    const auto model = record->displayObj;
    if (!model) return {};
    model->setVisible(!isHideGameObj_);
    if (Collision::pointOf(position) != Vec3()) put(*model, placeIn(position));
    return record->id;
}

// An area closes with the fall of its boss.
bool GameCopyBase::isAreaClosed(const MonsterData& record) const
{
    const auto area = record.gameData["areaID"];
    if (!area.truthy()) return false;
    for (const auto& boss : monster) {
        if (boss->gameData["areaID"] != area || !boss->gameData["clearArea"].truthy()) continue;
        return monsterDie_[boss->id].truthy() || (boss->displayObj && boss->displayObj->get("life") == 0);
    }
    return false;
}

Vec3 GameCopyBase::placeIn(const rt::Value& record) const
{
    const auto hero = masterPlace();
    const auto along = [&](const std::string& axis, double ofHero) {
        return rt::toInt(record[axis]) + (record[axis + "OnPlayer"].truthy() ? ofHero : 0);
    };
    return {along("x", hero.x), along("y", hero.y), along("z", hero.z)};
}

void GameCopyBase::put(DisplayObject& model, const Vec3& place)
{
    if (auto* fighter = dynamic_cast<SceneObject*>(&model)) {
        fighter->SetPosition(place, true, true);
    } else {
        model.moveTo(place);
        model.setY(std::max(place.y, model.GetHeight()));
    }
    model.refreshShadow();
}

void GameCopyBase::OnCreate(const rt::Event& event)
{
    const rt::Ref model(dynamic_cast<DisplayObject*>(event.target));
    const auto record = GetMonsterDataFromID(model->id);
    if (!record) return;
    SceneManager::instance().AddObject(model);
    dispatchEvent(WorldEvent::ACTIVE_MONSTER, model->id);

    const auto &kind = record->attri, &entry = record->gameData;
    if (globalEnvMapMethod_ && kind["envmap"] != 0) model->AddMethod(globalEnvMapMethod_);
    record->AddMethod(CreateEnvMapMethod(kind));
    if (entry.has("blendMode")) model->setBlendMode(entry["blendMode"].text());
    if (const auto angle = entry["rotationY"]; angle.isNumber())
        model->hasAnimation() ? void(model->PlayAction(Actions::ACTION_READY, {.angle = angle.number()}))
                              : model->setRotationY(angle.number());
    if (const auto fighter = rt::refCast<SceneObject>(model)) showName(*fighter, *record);
    addHeightAreas(*model, kind["heightArea"]);
    announce(WorldEvent::COMPLETE, "init", envOf(model->id));
}

void GameCopyBase::showName(SceneObject& fighter, const MonsterData& record) const
{
    if (fighter.name.empty() || !record.attri["showName"].truthy()) return;
    const auto& formats = Fight::instance().fightConfig;
    const auto format = &record == masterData_.get()
                            ? formats["masterTitleFormat"]
                            : record.gameData["titleFormat"].orFalsy(
                                  formats[fighter.isBoss ? "bossTitleFormat" : "monsterTitleFormat"]);
    fighter.signs.UpdateName(fighter.signs.TitleOf(format.text()), contain);
}

void GameCopyBase::ActionAddProp(Action action)
{
    if (rt::random() > action.number("round", 100) / 100) return;
    const auto origin = action.fighter() ? action.fighter()->position() : Vec3();
    const auto props = action["mode"] == 0   ? action["props"]
                       : action["mode"] == 1 ? chooseByWeight(action["props"])
                                             : rt::Value();
    for (const auto& prop : props.items())
        ShowObject(rt::toText(prop["id"]), Collision::recordOf(origin + Collision::pointOf(prop)));
}

// --- Removing

void GameCopyBase::RemoveObject(std::string id, bool release, double keepTime)
{
    const auto record = GetMonsterDataFromID(id);
    if (!record) return;
    errands_.erase(id);
    if (const auto events = std::exchange(record->event, {}); events.truthy()) // they may be running
        DelayExec::DelayCall(1, rt::handler(this, [this, events] { ReleaseSingleEvent(events); }));

    if (const auto model = record->displayObj) {
        record->ClearMethod();
        record->displayObj = nullptr;
        listenTo(*model, false);
        if (globalEnvMapMethod_) model->RemoveMethod(globalEnvMapMethod_);
        auto& scene = SceneManager::instance();
        scene.GetObject(id) == model ? scene.RemoveObject(id, keepTime) : model->Release(0);
    }
    if (release || !record->gameData["dynamic"].orElse(true).truthy()) std::erase(monster, record);
}

void GameCopyBase::ReleaseMonster(bool reserveMaster)
{
    for (const auto& record : std::vector(monster))
        if (!reserveMaster || !record->displayObj || record->displayObj->roleid == "-1")
            RemoveObject(record->id, true, 0);
}

// --- Lines. Beyond what SceneLineSet.h tells, an entry may have:
//
//     auto                          along x, 1: at the left edge of the view; 2: at the right; 3: so far from the hero
//     cameraLine, cameraLineOffset  the view ends at it too; 1: on the right, else on the left
//     object, cameraEdge            the id of a wall that comes and goes with it

void GameCopyBase::ActionAddSceneLine(Action action)
{
    const auto id = action.text("id");
    auto line = config["sceneStop"][id];
    const auto owner = action.fighter("target");
    if (!line.truthy() || std::ranges::count(sceneLines_, id) || (action.flag("target") && !owner)) return;
    sceneLines_.push_back(id);

    const auto& camera = SceneManager::instance().camera;
    const double halfView = camera ? halfViewOf(*camera) : 0;
    const auto movedTo = [&](double x) {
        const auto moved = rt::deepCopy(line);
        if (line["type"] == "x") moved.set("param", x);
        return moved;
    };
    if (line["auto"] == 3) line = movedTo(line["param"].number() + masterPlace().x);
    if (camera && (line["auto"] == 1 || line["auto"] == 2))
        line = movedTo(camera->pivot().x + (line["auto"] == 1 ? -halfView : halfView));
    (owner ? owner->motion.sceneLineSet : Map::instance().sceneLineSet).Add(id, line);

    if (const double shift = rt::toInt(halfView) + line["cameraLineOffset"].number();
        camera && line["cameraLine"].truthy())
        camera->sceneLineSet.Add(id, movedTo(line["param"].number() + (line["cameraLine"] == 1 ? -shift : shift)));
    if (!line["object"].truthy()) return;
    ShowObject(rt::toText(line["object"]));
    findEdgeObject(line);
}

void GameCopyBase::ActionDelSceneLine(Action action)
{
    const auto id = action.text("id");
    const auto line = config["sceneStop"][id];
    if (!std::erase(sceneLines_, id)) return;

    if (!action.flag("target")) Map::instance().sceneLineSet.Delete(id);
    if (const auto owner = action.fighter("target")) owner->motion.sceneLineSet.Delete(id);
    if (const auto& camera = SceneManager::instance().camera) camera->sceneLineSet.Delete(id);
    if (!line["object"].truthy()) return;
    findEdgeObject(line);
    RemoveObject(rt::toText(line["object"]));
}

void GameCopyBase::findEdgeObject(const rt::Value& line) const
{
    const auto& camera = SceneManager::instance().camera;
    if (camera && line["cameraEdge"].truthy() && line["type"] != "y")
        (line["type"] == "x" ? camera->xEdgeObject : camera->zEdgeObject) = GetEdgeObject(line["type"]);
}

rt::Ref<DisplayObject> GameCopyBase::GetEdgeObject(const rt::Value& type) const
{
    rt::Ref<DisplayObject> first;
    for (const auto& id : sceneLines_) {
        const auto line = config["sceneStop"][id];
        const auto wall = SceneManager::instance().GetObject(rt::toText(line["object"]));
        if (wall && line["type"] == type && line["cameraEdge"].truthy() && (!first || wall->x() < first->x()))
            first = wall;
    }
    return first;
}

} // namespace game::world
