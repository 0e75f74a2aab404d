// The scene of the action levels: the table of its objects, the loop that updates them, and a clock that leaves out
// pauses.
#pragma once

#include "runtime/scene/Camera.h"

namespace game::world {

class DisplayObject;

class SceneManager final : public rt::Counted, public rt::EventDispatcher
{
public:
    static SceneManager& instance() { return rt::singleton<SceneManager>(); }

    // --- Where things lie
    static constexpr auto OBJECTTYPE_ROLE = "role", OBJECTTYPE_SCENE = "arpgScene", OBJECTTYPE_PARTICLE = "Particle",
                          OBJECTTYPE_GAME = "gamelevel", OBJECTTYPE_PROP = "prop";
    static std::string GetResourcePath(std::string_view type, std::string_view id);
    static bool CheckParticleDisplayObject(std::string_view url); // whether the device can afford it

    // --- Objects, each under its own id
    using Objects = std::map<std::string, rt::Ref<DisplayObject>>;
    static constexpr double keepForLevels = 30000000;     // seconds
    void AddObject(const rt::Ref<DisplayObject>& object); // releases another one of that id
    void RemoveObject(const std::string& id, double resourceKeepTime = keepForLevels); // and releases it
    void Clear();
    rt::Ref<DisplayObject> GetObject(const std::string& id) const;
    const Objects& GetAllObject() const { return objects_; }
    void HideAllObjects(); // what was hidden is shown meanwhile
    void ShowAllObjects();
    void addObjectListHead(const std::string& id); // its model is loaded next

    // --- The loop. A listener of the frame that is added during a pause hears it in every pause from then on; the
    // others are silent in them.
    static constexpr auto ENTER_FRAME = "scene_frame";
    void Start();
    void Stop();
    void addEventListener(const rt::Key& type, const rt::EventHandler& handler, int priority = 0);
    void removeEventListener(const rt::Key& type, const rt::EventHandler& handler);
    int currentFrame = 1;

    // --- Pause and clock
    void Pause();
    void Restore();
    bool pause() const { return pausedAt_.has_value(); }
    double GetTimer() const;   // ms; runs on during a pause and steps back at its end
    double playedTime() const; // the same, but it stands still

    rt::Ref<rt::scene::Camera> camera3D; // through which a level is seen; none outside of levels

private:
    friend SceneManager& rt::singleton<SceneManager>();
    SceneManager();
    ~SceneManager() override;

    void onFrame();

    Objects objects_;
    std::vector<rt::Ref<DisplayObject>> updating_; // objects come and go while they are updated
    bool areAllHidden_ = false;
    rt::EventDispatcher inPauses_;
    rt::Event frame_{ENTER_FRAME};
    std::optional<double> pausedAt_;
    double pausedTotal_ = 0;
};

} // namespace game::world
