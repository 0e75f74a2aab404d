// The models and effects that a map places. With "repeat" {objNum, offsetX, offsetY, offsetZ} in its "terrian" there
// are several sets of all models in a row, and the one that the player has left behind moves to the front.
//
//     object        records {id, url, x, y, z, scale, sceneobj, effect, ...}; a set is seen when its "mainId" is
//     specialGeom   by id: with "del" that model is not made
//     methodArr     for models that have none of their own
//     particle      effect entries whose "url" is the effect's name
#pragma once

#include "world/object/DisplayObject.h"

namespace game::world {

class Scenery final : public rt::Counted
{
public:
    // What cannot be loaded is logged and left out. The answer may come inside the call.
    void make(const rt::Value& map, const std::string& folder, const rt::Handler<void()>& inPlace);
    void start(); // its effects, and the moving of sets
    void Release();

    rt::Value GetConfig(const DisplayObject& model) const; // its record
    void setVisible(bool visible) const;
    void AddMethod(const rt::Ref<rt::scene::Method>& method) const;
    void RemoveMethod(const rt::Ref<rt::scene::Method>& method) const;
    void RefreshAllLightObj() const;

    // One set stands at the player's fighter meanwhile, so that all of it is drawn once before play begins.
    void Expose();
    void RestoreFromExpose();

private:
    using RepeatScene = std::vector<rt::Ref<DisplayObject>>; // one model for each record, the main one first

    void chooseRecords();
    rt::Ref<DisplayObject> makeModel(const rt::Value& record, int set, const rt::scene::Vec3& offset);
    void onModel(const rt::Event& event);
    void makeParticles();
    void onParticles();
    void onFrame();
    bool moveOneSet(bool toTheRight);
    void forAll(const std::function<void(DisplayObject&)>& visit) const;

    rt::Value map_;
    std::string folder_;
    rt::Handler<void()> inPlace_;
    std::vector<rt::Value> records_;
    std::vector<RepeatScene> sets_; // from left to right
    std::vector<std::pair<rt::Ref<DisplayObject>, rt::scene::Vec3>> exposed_;
    int awaited_ = 0, frames_ = 0;
};

} // namespace game::world
