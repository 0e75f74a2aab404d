/*
 * Builds the models of a map in one or more equal sets, then its effects, and afterwards keeps the
 * row of sets ahead of the player. make creates the models and counts their answers in awaited_;
 * the last answer leads on to the particles, and once these are played, or if there are none,
 * inPlace_ is called. start comes after that and adds the models' own effects and the regular
 * check of the row. That check relies on sets_ running from left to right and on the main model
 * being first in each set. Release takes the models out again.
 */
#include "world/map/Scenery.h"

#include "runtime/value/Text.h"
#include "world/effect/EffectManager.h"
#include "world/effect/SuperParticle.h"
#include "world/game/GameBase.h"
#include "world/lib/Collision.h"
#include "world/lib/MathFun.h"
#include "world/manager/SceneManager.h"
#include "world/object/SceneObject.h"

namespace game::world {

namespace {

// Set 2 of the record "tree" gets the id tree_repeat_2, while set 0 keeps the plain id. GetConfig
// cuts the mark off again to find the record.
constexpr std::string_view copyMark = "_repeat_";
constexpr int mostSets = 64, framesBetweenChecks = 30;

void place(DisplayObject& model, const rt::Value& record, const rt::scene::Vec3& offset)
{
    model.moveTo(offset + Collision::pointOf(record));
    for (const auto* name : {"rotationX", "rotationY", "rotationZ"})
        if (!record[name].isNothing()) model.set(name, record[name]);
    // Unlike the rotation, the scale is set in any case: {scale: 2, scaleY: 3} gives 2, 3, 2, and
    // a record without a scale gives 1.
    for (const auto* name : {"scaleX", "scaleY", "scaleZ"})
        model.set(name, record[name].orElse(record["scale"].orElse(1)));
}

void dress(DisplayObject& model, const rt::Value& record)
{
    model.setUseShadow(rt::toInt(record["useShadow"]));
    const auto mesh = record["lightShadowsSubmesh"].text();
    if (!record["lightPicker"].isNothing()) model.SetLightPicker(record["lightPicker"].truthy(), mesh, true);
    if (!record["lightShadows"].isNothing()) model.SetLightShadows(record["lightShadows"].truthy(), mesh, true);
    model.aiValid = rt::toInt(record["aiValid"]);
    // Models without a radius leave here, so settings that are meant for all models must stand
    // above.
    if (!record["alphaRadius"].truthy()) return;
    model.setAlphaRadius(rt::toNumber(record["alphaRadius"]));
    model.alphaRadiusNum = rt::finiteOr(record["alphaRadiusNum"], model.alphaRadiusNum);
}

rt::Value loadParamOf(const rt::Value& special)
{
    // Goes backwards, so that a removal does not shift the names still to be seen. "a_g" is
    // dropped, a bare "_g" stays.
    if (const auto names = special["nameArr"]; special["type"] == 1)
        for (int i = names.size() - 1; i >= 0; --i)
            if (const auto name = names[i].text(); name.size() > 2 && name.ends_with("_g")) names.removeAt(i);
    return rt::record({{"specialGeom", special}, {"overLayRefresh", true}});
}

} // namespace

// --- Making it

void Scenery::make(const rt::Value& map, const std::string& folder, const rt::Handler<void()>& inPlace)
{
    map_ = map;
    folder_ = folder;
    inPlace_ = inPlace;
    chooseRecords();

    const auto repeat = map["terrian"]["repeat"];
    const int count = records_.empty() ? 0 : std::clamp(rt::toInt(repeat["objNum"]), 1, mostSets);
    const rt::scene::Vec3 step(repeat["offsetX"].number(), repeat["offsetY"].number(), repeat["offsetZ"].number());
    awaited_ = int(records_.size()) * count + 1; // the one more: models may answer before all are made
    // The row is laid around the map's own place: 3 sets stand at -1, 0 and 1 steps, 4 sets at -2
    // to 1.
    for (int set = 0; set < count; ++set) {
        sets_.emplace_back();
        for (const auto& record : records_)
            sets_.back().push_back(makeModel(record, set, step * (set - count / 2)));
    }
    // Takes back the extra one, so with no models at all the particles follow at once.
    if (--awaited_ == 0) makeParticles();
}

void Scenery::chooseRecords()
{
    for (const auto& record : map_["object"].items())
        records_.push_back(record);
    // The main one is brought to index 0, where moveOneSet looks for it. The erasing below keeps
    // the order, so if the main one is itself dropped, the next record takes its part.
    const auto main =
        std::ranges::find_if(records_, [&](const auto& record) { return record["id"] == map_["terrian"]["mainId"]; });
    if (main != records_.end()) std::swap(*main, records_.front());
    std::erase_if(records_, [&](const rt::Value& record) {
        return !SceneManager::CheckParticleDisplayObject(Config::pathOf(record["url"].text(), folder_)) ||
               map_["specialGeom"][record["id"]]["del"].truthy();
    });
}

rt::Ref<DisplayObject> Scenery::makeModel(const rt::Value& record, int set, const rt::scene::Vec3& offset)
{
    const auto model = record["sceneobj"].truthy() ? rt::make<SceneObject>() : rt::make<DisplayObject>();
    model->id = set == 0 ? rt::toText(record["id"]) : rt::textOf(record["id"], copyMark, set);
    place(*model, record, offset);
    dress(*model, record);
    model->selfMethodDataArr = record["methodArr"].orElse(map_["methodArr"]);
    model->loadParam = loadParamOf(map_["specialGeom"][record["id"]]);
    // Must come before SetURL, as the answer may arrive inside that call.
    for (const auto* type : {WorldEvent::COMPLETE, WorldEvent::LOAD_ERROR})
        model->addEventListener(type, rt::handler(this, &Scenery::onModel));
    SceneManager::instance().AddObject(model);
    model->SetURL(Config::pathOf(record["url"].text(), folder_), {.zipURL = folder_});
    return model;
}

void Scenery::onModel(const rt::Event& event)
{
    auto& model = dynamic_cast<DisplayObject&>(*event.target);
    // Both go at the first answer, so that a model counts down awaited_ only once. A failed load
    // counts as well, or inPlace_ would never be called.
    for (const auto* type : {WorldEvent::COMPLETE, WorldEvent::LOAD_ERROR})
        model.removeEventListener(type, rt::handler(this, &Scenery::onModel));
    const auto record = GetConfig(model);
    if (!record["isMeshShowAll"].isNothing())
        model.SetOneMeshShow(record["meshShow"].text(), record["isMeshShowAll"].truthy());
    if (record["blendMode"].truthy()) model.setBlendMode(record["blendMode"].text());
    if (--awaited_ == 0) makeParticles();
}

void Scenery::makeParticles()
{
    ParticlePreload request{.callBackID = "scene", .callBack = rt::handler(this, &Scenery::onParticles)};
    for (const auto& record : map_["particle"].items())
        request.names.push_back(record["url"].text());
    if (request.names.empty()) return inPlace_();
    SuperParticle::preloadParticle(request);
}

void Scenery::onParticles()
{
    for (const auto& record : map_["particle"].items()) {
        record.set("id", "particle");
        record.set("className", record["url"]);
    }
    EffectManager::Play(map_["particle"], {}, {});
    inPlace_();
}

void Scenery::start()
{
    SceneManager::instance().eachStep(rt::handler(this, &Scenery::onFrame));
    forAll([&](DisplayObject& model) {
        if (const auto effects = GetConfig(model)["effect"]; effects.truthy())
            EffectManager::Play(effects, {.effectPos = model.position()}, rt::Ref(&model));
    });
}

void Scenery::Release()
{
    endLife(); // of its listeners, and of loads that are under way
    // The id is passed as a copy, so that it does not depend on the model that is being removed.
    forAll([](DisplayObject& model) { SceneManager::instance().RemoveObject(std::string(model.id)); });
    sets_.clear();
    records_.clear();
    exposed_.clear();
    map_ = {};
}

// --- All of it

rt::Value Scenery::GetConfig(const DisplayObject& model) const
{
    const auto id = model.id.substr(0, model.id.rfind(copyMark));
    const auto record = std::ranges::find_if(records_, [&](const auto& one) { return rt::toText(one["id"]) == id; });
    return record == records_.end() ? rt::Value() : *record;
}

void Scenery::forAll(const std::function<void(DisplayObject&)>& visit) const
{
    for (const auto& set : sets_)
        for (const auto& model : set)
            if (model->valid()) visit(*model);
}

void Scenery::setVisible(bool visible) const
{
    forAll([&](DisplayObject& model) { model.setVisible(visible); });
}

void Scenery::AddMethod(const rt::Ref<rt::scene::Method>& method) const
{
    forAll([&](DisplayObject& model) { model.AddMethod(method); });
}

void Scenery::RemoveMethod(const rt::Ref<rt::scene::Method>& method) const
{
    forAll([&](DisplayObject& model) { model.RemoveMethod(method); });
}

void Scenery::RefreshAllLightObj() const
{
    forAll([](DisplayObject& model) { model.SetLightPicker(true); });
}

void Scenery::Expose()
{
    const auto master = SceneObject::master.lock();
    // A second call must not store the places again, or the fighter's place would pass for the
    // models' own.
    if (!master || sets_.empty() || !exposed_.empty()) return;
    for (const auto& model : sets_.front()) {
        exposed_.emplace_back(model, model->position());
        model->moveTo(master->position());
    }
}

void Scenery::RestoreFromExpose()
{
    for (const auto& [model, place] : std::exchange(exposed_, {}))
        model->moveTo(place);
}

// --- Moving sets to the front

void Scenery::onFrame()
{
    const auto master = SceneObject::master.lock();
    // Frames count only while there is a fighter, and the checks fall on 0, 30, 60 and so on. A
    // missing or zero offsetX ends it here, before moveOneSet would divide by it.
    if (!master || frames_++ % framesBetweenChecks != 0 || !map_["terrian"]["repeat"]["offsetX"].truthy()) return;
    const bool facesRight = MathFun::ahead(master->angle()).x >= 0;
    for (std::size_t moved = 0; moved < sets_.size() && moveOneSet(facesRight);)
        ++moved;
}

// Only the main models are looked at: the front one must be in view and the rear one out of it.
// With a single set both are the same model, so nothing moves.
bool Scenery::moveOneSet(bool toTheRight)
{
    // These refer to places in sets_, so after the rotation they would name other sets.
    const auto &front = toTheRight ? sets_.back() : sets_.front(), &rear = toTheRight ? sets_.front() : sets_.back();
    if (!front[0]->isInFrustum() || rear[0]->isInFrustum()) return false;
    const double offset = map_["terrian"]["repeat"]["offsetX"].number();
    // The same index means the same record in each set. Going right, sets at x -100, 0 and 100
    // with offset 100 become 0, 100 and 200.
    for (std::size_t i = 0; i < rear.size(); ++i)
        rear[i]->setX(front[i]->x() + (toTheRight ? offset : -offset));
    std::ranges::rotate(sets_, toTheRight ? sets_.begin() + 1 : sets_.end() - 1);
    // Rounded up: a main model now at 230 with offset 100 reports 3.
    if (const auto level = SceneManager::instance().currentGame; level && toTheRight)
        level->AddOneScene(rt::toInt(std::ceil(sets_.back()[0]->x() / offset)));
    return true;
}

} // namespace game::world
