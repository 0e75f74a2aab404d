// The ground of the running level, with its lights, scenery and music. The file "data" in its folder says:
//
//     terrian                  x, z, width, depth: its middle and size; the files stopmap, mapDataObj, mapDataHight,
//                              mapForbidding and mapPointUse; mainId and repeat for the scenery
//     light                    records {type: "direct", "point" or "probe", direct or pos, effect} and what a light has
//     object, particle         see Scenery.h
//     music, fightMusic        the second one while monsters are awake
//     weight, weightDefault    the factor of all gravity, and the usual gravity
//     camera                   its "class", which may be "none", and its settings
//
// While none is set, the ground is flat at height 0 and nobody can walk.
#pragma once

#include "runtime/scene/Material.h"
#include "world/forbiddenArea/ForbiddenArea.h"
#include "world/game/SceneLineSet.h"

namespace game {
class LoadGroup;
}

namespace game::world {

class Scenery;

class Map final : public rt::Counted
{
public:
    using Vec3 = rt::scene::Vec3;
    static Map& instance() { return rt::singleton<Map>(); }
    static constexpr auto NAME = "Map", TERRAIN = "map";

    // === Setting it up (Map.cpp)

    // The answer may come inside the call. After an error no map is set. The additions are laid over its data.
    using Ready = rt::Handler<void(const std::string& error)>;
    void Init(const std::string& url, const Ready& callBack = {}, const rt::Value& strongData = {});
    void Release();

    const std::string& url() const { return url_; }
    const rt::Value& data() const { return data_; }
    bool isReady() const { return isReady_; }
    rt::Rect GetRange() const; // its y is the world's z
    Scenery& scenery() const;
    rt::Value stopMapData;
    SceneLineSet sceneLineSet;
    double MAP_WIDTH = 0, MAP_HEIGHT = 0;

    static constexpr double usualWeight = -5;
    double weightFactor = 1, weightDefault = usualWeight;
    double gravity() const { return weightDefault * weightFactor; }

    // --- Light
    rt::Ref<rt::scene::LightPicker> lightPicker;
    rt::Ref<rt::scene::NearShadowMethod> shadowMethod; // of the first light that casts shadows
    void AddOneLight(const rt::Ref<rt::scene::Light>& light);
    void AddMaterialLightPicker(rt::scene::Material& material) const { material.lightPicker = lightPicker; }
    void RemObjectLightPicker(rt::scene::Material& material) const { material.lightPicker = nullptr; }
    void AddShadows(rt::scene::Material& material) const { material.shadowMethod = shadowMethod; }
    void RemShadows(rt::scene::Material& material) const { material.shadowMethod = nullptr; }

    // --- Music. The old one fades for so many milliseconds first.
    void PlayMusic(const rt::Value& sound, int shade = 0);
    const rt::Value& backMusic() const { return backMusic_; }

    // === Moving on it (MapMoves.cpp)

    static constexpr double INVALID_HEIGHT = -16777215; // off the map, where the heights say so
    double GetHeight(double x, double y, double z) const;
    bool IsCanMove(double x, double y, double z) const { return ForbiddenArea::instance().isCanMove(x, y, z); }

    // Whether that model may take the step. If he is the heavier one, he pushes whoever is in his way.
    Passage IsArrived(const Vec3& dest, const Vec3& src, const std::string& playID = {}, bool igoreHeightArea = false,
                      bool ignorfan = false) const;
    // How far he gets on the straight way.
    Vec3 CoordAvaible(const Vec3& src, const Vec3& dest, const std::string& playID = {},
                      bool igoreHeightArea = false) const;

    // --- The areas of the models that are shown
    void AddHeightArea(const rt::Ref<AreaData>& area);
    void DelHeightArea(int id);
    void SetHeightAreaVaild(const std::string& own, bool valid = true);
    const AreaData::List& heightAreas() const { return heightAreas_; } // those that block

private:
    friend Map& rt::singleton<Map>();
    Map();
    ~Map() override;

    void orFail(const std::function<void()>& step);
    void fail(const std::string& error);
    void loadTerrain();
    void onTerrain(const rt::Event& event);
    void onTerrainError(const rt::Event& event);
    void becomeReady();
    bool hasCamera() const { return isReady_ && data_["camera"]["class"] != "none"; }
    void releaseLights();
    void startMusic();
    void releaseMusic(int shade);

    std::string url_;
    rt::Value data_, backMusic_;
    Ready callBack_;
    bool isReady_ = false;
    int musicDelayID_ = 0;
    rt::Ref<LoadGroup> loading_;
    rt::Ref<Scenery> scenery_;
    AreaData::List heightAreas_;
};

} // namespace game::world
