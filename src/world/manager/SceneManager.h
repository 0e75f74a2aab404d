// The scene of the action levels: the level that runs, its camera, the table of its objects, the loop that updates
// them, and a clock that leaves out pauses.
#pragma once

#include "runtime/scene/Camera.h"
#include "world/object/Actions.h"

#include <set>

namespace game::world {

class DisplayObject;
class GameBase;
class Camera;
class Master;
class SceneObject;

// The fighters of the scene as they were at one moment. Some may be released while the list is walked.
class Fighters
{
public:
    using List = std::vector<rt::Ref<SceneObject>>;
    explicit Fighters(std::shared_ptr<const List> list) : list_(std::move(list)) {}
    const rt::Ref<SceneObject>* begin() const { return list_->data(); }
    const rt::Ref<SceneObject>* end() const { return list_->data() + list_->size(); }

private:
    std::shared_ptr<const List> list_;
};

class SceneManager final : public rt::Counted, public rt::EventDispatcher
{
public:
    static SceneManager& instance() { return rt::singleton<SceneManager>(); }

    // --- Where things lie
    static constexpr auto OBJECTTYPE_ROLE = "role", OBJECTTYPE_SCENE = "arpgScene", OBJECTTYPE_PARTICLE = "Particle",
                          OBJECTTYPE_GAME = "gamelevel", OBJECTTYPE_PROP = "prop";
    static std::string GetResourcePath(std::string_view type, std::string_view id);
    static bool CheckParticleDisplayObject(std::string_view url); // whether the device can afford it

    // --- The level. When it makes none it sends "gameiniterror" with the reason.
    enum InitError
    {
        CLIENT_TOO_OLD,
        CLIENT_TOO_NEW,
        FILE_UNREADABLE
    };
    void EnterCopy(const std::string& url, const rt::Value& other = {});
    void LeaveScene();
    void ShowGameUi() const;
    void HideGameUi() const;

    // A new one of that class, even if the present one is of it too. Throws for an unknown class.
    void SetCamera(const std::string& cameraType, const rt::Value& config);
    void ClearCamera();

    // --- Objects, each under its own id
    using Objects = std::map<std::string, rt::Ref<DisplayObject>>;
    static constexpr double keepForLevels = 30000000;     // seconds
    void AddObject(const rt::Ref<DisplayObject>& object); // releases another one of that id
    void RemoveObject(const std::string& id, double resourceKeepTime = keepForLevels); // and releases it
    void Clear();
    rt::Ref<DisplayObject> GetObject(const std::string& id) const;
    const Objects& GetAllObject() const { return objects_; }
    rt::Ref<SceneObject> GetFighter(const std::string& id) const; // none for a model that does not fight
    Fighters fighters() const;                                    // in the order of the table
    void HideAllObjects();                                        // what was hidden is shown meanwhile
    void ShowAllObjects();
    void addObjectListHead(const std::string& id); // its model is loaded next

    // --- For levels in script form. An empty id is the player's fighter; an unknown one is passed over.
    rt::Ref<SceneObject> CreateObject(const std::string& id, const std::string& className);
    rt::Ref<Master> GetMasterObject(const std::string& roleid) const;
    rt::Value GetAllMasterObject(const rt::Key& property = {}, const rt::Value& value = {}) const; // which it sets
    void SetRoleState(const std::string& id, const std::string& state, double angle) const;
    bool MoveToObject(const std::string& id, const rt::scene::Vec3& offset, const rt::Handler<void()>& arrived = {},
                      const std::string& moveID = {}) const;
    void StopObject(const std::string& id) const;
    void PlayAction(const std::string& id, const std::string& action, const ActionPlay& how) const;
    void SetInputEnabled(const std::string& id, bool enabled) const;
    void stopMaster() const { enableMasters(false); }
    void startMaster() const { enableMasters(true); }

    // --- The loop. It steps 15 times a second whatever the stage's rate, and never twice in a frame. A listener of the
    // frame that is added during a pause hears it in every pause from then on; the others are silent in them. What
    // belongs to the fight takes eachStep: a blow may stop the time for a moment, and it must rest in the player's
    // pause.
    static constexpr auto ENTER_FRAME = "scene_frame";
    void Start();
    void Stop();
    void addEventListener(const rt::Key& type, const rt::EventHandler& handler, int priority = 0);
    void removeEventListener(const rt::Key& type, const rt::EventHandler& handler);
    void eachStep(const rt::EventHandler& handler, int priority = 0)
    {
        EventDispatcher::addEventListener(ENTER_FRAME, handler, priority);
    }
    int currentFrame = 1;

    // --- Pause and clock
    void Pause(bool withInput = false); // of the player's fighter
    void Restore(bool withInput = false);
    // Pauses do not nest. One with a reason lasts, whoever restores the scene, until all reasons are taken back.
    void Hold(const std::string& reason);
    void Unhold(const std::string& reason);
    bool pause() const { return pausedAt_.has_value(); }
    double GetTimer() const;   // ms; runs on during a pause and steps back at its end
    double playedTime() const; // the same, but it stands still

    // --- None of these outside of levels
    rt::Ref<GameBase> currentGame;
    rt::Ref<rt::Object> scriptLevelObj; // of one in script form
    rt::Ref<Camera> camera;
    rt::Ref<rt::scene::Camera> camera3D; // through which a level is seen

private:
    friend SceneManager& rt::singleton<SceneManager>();
    SceneManager();
    ~SceneManager() override;

    void onFrame();
    rt::Ref<SceneObject> fighterOrMaster(const std::string& id) const;
    void enableMasters(bool enabled) const;

    Objects objects_;
    mutable std::shared_ptr<const Fighters::List> fighters_; // none after a change
    std::vector<rt::Ref<DisplayObject>> updating_;           // objects come and go while they are updated
    bool areAllHidden_ = false;
    rt::EventDispatcher inPauses_;
    rt::Event frame_{ENTER_FRAME};
    std::optional<double> pausedAt_;
    std::set<std::string> holds_;
    double pausedTotal_ = 0, stepsDue_ = 0;
};

} // namespace game::world
