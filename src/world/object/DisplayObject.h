// Every 3D model that the player sees: loaded by the folder of its role, playing named actions, with a shadow under it
// and things on its joints. It never drives itself:
//
//     model_->id = "guard";
//     model_->SetURL("fight/role/guard");
//     model_->PlayAction("atk", {.angle = 90, .times = 0, .callback = rt::handler(this, &Gate::onStruck)});
//
//     model_->isUpdate = false; // in each frame
//     model_->Update();
//
// What is set before the model has come is kept for it. Of the descriptor (see ResourceData.h) it reads:
//
//     baseAct          by name: {show: a record for each frame, texture, url, extendAction}; a sprite sheet has a list
//                      "show_45" for each facing. A frame's "fight" is its logic: displayFrame, attacState,
//                      frame_trigger
//     dataFrameRate    frames of actions a second, else 15
//     weapon           by joint: the role that hangs there
//     particle         effects that it carries, each on the joint "contain"
//     useShadow, shadowScale (also X, Y, Z), skeletonSmooth, hasAnimation, remote, canXuLi, bound
//     fight            playerScale, pointerScale, useShadow, meshBound
//
// It sends "complete" {isFirst} or {onlyLoad}, "changeAction" {oldAction, newAction}, "loadAnimationOk",
// "loadAnimationError", "loadError" and "release".
#pragma once

#include "world/events/WorldEvent.h"
#include "world/manager/data/CacheDataBase.h"
#include "world/map/AreaData.h"
#include "world/object/Actions.h"
#include "world/object/ModelFields.h"
#include "world/object/model/Carried.h"
#include "world/object/model/HeightAreas.h"
#include "world/object/model/Skin.h"

namespace game::world {

class ObjectAttri;
class ResourceData;
class SuperParticle;

struct ModelLoad
{
    std::string zipURL{}; // what a url without "/" lies in
    int syn = 1;          // these as in LoadItem
    int head = 0;
    double keepTime = 300; // seconds for which the model that it showed before stays cached
    bool onlyLoad = false;
    int meshType = 1;
};

class DisplayObject : public rt::Object, public rt::EventDispatcher, public Actions, public ModelFields
{
public:
    using Vec3 = rt::scene::Vec3;
    using Container = rt::scene::Container;
    using Mesh = rt::scene::Mesh;
    using Material = rt::scene::Material;
    using Method = rt::scene::Method;

    static const rt::ClassInfo& classInfo();
    const rt::ClassInfo& info() const override { return classInfo(); }

    // === Its sides (model/), each with a state of its own
    Carried carried{*this};         // containers on its joints, effects, weapons
    HeightAreas heightAreas{*this}; // the ground that it takes up
    Skin skin{*this};               // its pictures and light maps

    // === The model (DisplayObject.cpp)

    DisplayObject(); // in the scene of the default view
    ~DisplayObject() override;
    void SetParentContain(const rt::Ref<Container>& container);

    std::string id;      // also the key of its load: two models with one id, or with none, cancel each other's
    rt::Value loadParam; // handed on with every load
    virtual void SetURL(const std::string& url,
                        const ModelLoad& how = {}); // the old body stays until the new one is there
    const std::string& url() const { return url_; }
    bool loading() const { return loading_; }                    // also after a load has failed
    void LoadAnimation(const std::vector<std::string>& actions); // those whose clips stand in files of their own

    virtual void Release(double resourceKeepTime); // seconds; 0 frees what nobody else uses
    bool valid() const { return !id.empty(); }
    bool isReleased() const { return release_; } // or is about to be

    const rt::Value& totalData() const { return totalData_; } // the descriptor
    AnimationType animatorType() const { return animatorType_; }
    bool simple() const { return dataCopy_ && dataCopy_->simple; }
    const rt::Ref<Container>& pointer() const { return pointer_; } // has its place; none once released
    const rt::Ref<Container>& bodyContainer() const { return bodyContainer_; }
    const rt::Ref<Container>& shadowContain() const { return shadowContain_; } // beside the pointer, on the ground
    std::span<const rt::Ref<Mesh>> bodyList() const;
    rt::Ref<Mesh> body() const { return bodyList().empty() ? nullptr : bodyList()[0]; }
    rt::scene::SkeletonAnimator* skeleton() const;
    std::vector<rt::Ref<Material>> materials(const std::string& meshID = {}, int subMesh = -1) const;
    rt::Ref<ResourceData> orgData() const;

    const rt::Ref<SuperParticle>& particle() const { return particle_; } // the body of a particle model
    void setParticleVisible(bool visible);
    bool particleRepleat = false; // it begins anew whenever it ends

    // --- Place
    virtual double x() const { return position_.x; }
    virtual double y() const { return position_.y; }
    virtual double z() const { return position_.z; }
    virtual void setX(double x);
    virtual void setY(double y);
    virtual void setZ(double z);
    Vec3 position() const { return {x(), y(), z()}; }
    void moveTo(const Vec3& place);
    double y2() const;                // where a sprite sheet's present picture has its shadow
    bool igorePos = false;            // the place is kept, but nothing moves
    virtual double GetHeight() const; // of the ground below it

    double scaleX() const { return pointer_ ? pointer_->scaleX() : 1; }
    double scaleY() const { return pointer_ ? pointer_->scaleY() : 1; }
    double scaleZ() const { return pointer_ ? pointer_->scaleZ() : 1; }
    void setScaleX(double scale) { setScale(scale, scaleY(), scaleZ()); }
    void setScaleY(double scale) { setScale(scaleX(), scale, scaleZ()); }
    void setScaleZ(double scale) { setScale(scaleX(), scaleY(), scale); }
    void setScale(double x, double y, double z);
    double rotationX() const { return pointer_ ? pointer_->rotationX() : 0; }
    double rotationY() const { return pointer_ ? pointer_->rotationY() : 0; }
    double rotationZ() const { return pointer_ ? pointer_->rotationZ() : 0; }
    void setRotationX(double degrees) { setRotation({degrees, rotationY(), rotationZ()}); }
    void setRotationY(double degrees) { setRotation({rotationX(), degrees, rotationZ()}); }
    void setRotationZ(double degrees) { setRotation({rotationX(), rotationY(), degrees}); }
    void setRotation(const Vec3& degrees);
    bool billboard = false; // a sprite sheet turns to the camera

    // --- What of it is seen
    bool visible() const { return visible_; }
    virtual void setVisible(bool visible);
    void HideCach();                                                 // also ends the body of a particle model
    void SetPointValue(const rt::Key& name, const rt::Value& value); // hidden so, it comes back with its next action
    bool isTmpVisible() const { return isTmpVisible_; }
    double zOffset() const { return zOffset_; }
    void setZOffset(double offset);
    void ShowSubmesh(int index, const std::string& meshID = {}) { setSubmeshVisible(index, meshID, true); }
    void HideSubmesh(int index, const std::string& meshID = {}) { setSubmeshVisible(index, meshID, false); }
    void setIsMeshShowAll(bool isAlwaysDrawn) { SetOneMeshShow({}, isAlwaysDrawn); }
    void SetOneMeshShow(const std::string& name, bool isAlwaysDrawn);
    bool isInFrustum() const;
    std::optional<rt::scene::Bounds> bound() const;
    rt::Value areaSphere() const { return totalData_["bound"]; }

    // Listeners of events with "3d" in their name also hear those of its meshes.
    bool mouseEnabled() const { return pointer_ && pointer_->mouseEnabled(); }
    void setMouseEnabled(bool enabled);
    virtual void addEventListener(const rt::Key& type, const rt::EventHandler& handler, int priority = 0);
    virtual void removeEventListener(const rt::Key& type, const rt::EventHandler& handler);

    // === Actions (DisplayObjectActions.cpp)

    // Whether the action began. Asked for the one that it plays, a skeleton only turns.
    virtual bool PlayAction(const std::string& action, const ActionPlay& how = {});
    // By a record {action, frame, endFrame, angle1, rand}; 0 when its chance says no.
    virtual int FrameJump(const rt::Value& jumpInfo, const ActionPlay::Callback& callback = {},
                          double clickAngle = notGiven, bool syn = false);
    virtual int Update();  // 0 when it stood still
    bool isUpdate = false; // it has had this frame's update
    virtual void SetFutureShowState(const rt::Value&) {}

    bool hasAnimation() const { return hasAnimation_; }
    bool HasAction(const std::string& action) const { return totalData_["baseAct"][action].truthy(); }
    const std::string& action() const { return action_; }
    double currentFrame() const { return currentFrame_; }
    double currentDisplayFrame() const; // of the clip
    int animationPlayTimesMax = -1, attacState = 0;
    int fixedBody = 0, fixedBodyOrg = 0; // not 0: it neither starts an action nor goes on
    bool pause() const { return pause_; }
    virtual void setPause(bool pause) { pause_ = pause; }

    // --- Facing
    static constexpr auto ANGLE_MODE_3D = "3d", ANGLE_MODE_2D = "2d", ANGLE_MODE_1D = "1d";
    std::string angleMode = ANGLE_MODE_3D; // seen from the side it keeps near the x axis; with "1d" it has forceAngle
    double forceAngle = 0;
    virtual int angle() const { return angle_; }
    virtual double actionAngle() const { return actionAngle_; } // in which it is shown
    double bodyAngle() const { return actionAngle_; }           // the same, whatever it sits on
    double GetActionAngle(double angle) const;
    int moveAngleMax() const; // in how many directions it can be steered; 0: any

    // --- Speed, as factors
    static inline double globalFrameRate = 1;
    double frameRate() const { return frameRate_; }
    void setFrameRate(double rate);
    double frameRateOrg = 1;
    void SetActionFrameRate(const std::string& action, double rate = 1);
    void UpdateFrameRate();
    double realFrameRate() const { return realFrameRate_; } // with that of its action

    // --- The descriptor's records
    rt::Value GetActionDataArr(const std::string& action, double angle = notGiven, bool checkAngle = false) const;
    rt::Value GetActionData(const std::string& action, double angle = notGiven, bool checkAngle = false) const;
    rt::Value currentActionData() const { return GetActionData(action_); }
    rt::Value GetFrameData(int frame) const { return GetActionDataArr(action_)[frame]["fight"]; }
    rt::Value currentData() const { return GetFrameData(rt::toInt(currentFrame_)); }
    int GetActionFrameLength(const std::string& action) const; // with its slow motions
    bool canShowAction = false;                                // a model that cannot move has frame lists too

    // === Looks (DisplayObjectLooks.cpp). Without a mesh id: all meshes. A sub-mesh below 0: all of them.

    // --- Shadow
    enum Shadow
    {
        SHADOW_UNSET = -1, // as the descriptor says
        SHADOW_NONE,
        SHADOW_PLANE,
        SHADOW_CAST
    };
    static constexpr auto BIP001 = "Bip001"; // the joint that it follows
    int useShadow() const { return useShadow_; }
    virtual void setUseShadow(int mode);
    void refreshShadow(); // each step does; who is moved after it may be drawn before the next one
    const rt::Ref<Mesh>& shadow() const { return shadow_; }
    std::optional<double> shadowScale, shadowScaleFix; // the second one also keeps it from fading
    bool shadowIgnoreSkeleton = false, shadowByBodyY = false;
    double boundScale = notGiven; // the size of the shadow, for effects that grow with it
    int highLightShadow() const { return highLightShadow_; }
    void setHighLightShadow(int kind); // a ring on the ground; 0: none
    static void ClearShadow();

    // --- The lights of the level. With yMeshOnly they reach only meshes with "_y" in their id.
    virtual void SetLightPicker(bool on, const std::string& meshID = {}, bool yMeshOnly = false);
    virtual void SetLightShadows(bool on, const std::string& meshID = {}, bool yMeshOnly = false);
    void SetCastShadows(bool on, const std::string& meshID = {});
    bool GetLightPicker() const { return lightPicker_; }
    bool GetLightShadows() const { return lightShadows_; }

    // --- Materials
    virtual void AddMethod(const rt::Ref<Method>& method);
    virtual void RemoveMethod(const rt::Ref<Method>& method);
    bool HasMethod(const rt::Ref<Method>& method) const;
    virtual void SetMaterialAttri(const rt::Key& name, const rt::Value& value, const std::string& meshID = {},
                                  int subMesh = -1);
    rt::Ref<rt::scene::ColorMatrixMethod> selfColorMatrixMethod; // these two are put on every body
    rt::Value selfMethodDataArr; // records {type: "FogMethod", minDistance, maxDistance, fogColor}
    rt::Ref<rt::scene::FogMethod> GetFogMethod() const { return selfMethodArr_.empty() ? nullptr : selfMethodArr_[0]; }
    std::string blendMode() const;
    void setBlendMode(const std::string& mode);
    void RemoveBump();
    void RestoreBump()
    {
        if (oldBump_) setBump(oldBump_);
    }

    // --- Seeing through it
    double alpha() const;
    virtual void setAlpha(double alpha);
    double alphaRadius() const { return alphaRadius_; }
    void setAlphaRadius(double radius); // nearer than this to the player's character it fades to alphaRadiusNum
    double alphaRadiusNum = 0.5;
    bool cartoon() const { return false; } // level data ask for it; outlines are part of the models
    void setCartoon(bool) {}

    enum Reveal
    {
        REVEAL_HIDDEN,
        REVEAL_SILHOUETTE,
        REVEAL_PLAIN
    };
    rt::Ref<rt::scene::XrayMethod> ActiveXrayMethod(bool active = true); // switches it on, whatever it is told
    const rt::Ref<rt::scene::XrayMethod>& xrayMethod() const { return xrayMethod_; }
    void SetRevealXrayMethod(int state);
    int reveal() const { return reveal_; }
    virtual void setReveal(int state);
    int revealState() const { return revealState_; }
    void setRevealState(int state); // 0: hidden, else plain
    int revealStateOrg = 1;
    void SetxRayNoActive(int flag); // 1: what it hides shows no silhouette
    void SetMeshTop(int flag);      // 1: nothing hides a particle model
    int xRayNoActive = -1, meshTop = -1;

    // === Joints, and what is seen where
    int GetSkeletonIndex(std::string_view joint) const;
    // From the model's place to a point of the joint; when set, as the model is turned and scaled.
    Vec3 GetSkeletonPose(int index, const Vec3& position = {}, bool set = true) const;
    Vec3 GetSkeletonPoseByName(std::string_view joint, bool set = true) const;
    void setAnimatorSmooth(bool on);

    // In pixels of the stage. Without a camera that of the level; without that, 0.
    Vec3 CameraProject(const Vec3& point, const rt::Ref<rt::scene::Camera>& camera = {}) const;

    // --- For developers
    bool debugShowHeightArea() const { return debugArea_ && debugArea_->visible(); }
    void setDebugShowHeightArea(bool show);
    void showball(bool show, double radius, std::uint32_t color = 0xFF0000);
    void closeheight() { showball(false, 0); }

protected:
    virtual void RemoveBody(double resourceKeepTime) { DoRemoveBody(resourceKeepTime); } // the last one
    virtual void DoRemoveBody(double resourceKeepTime, bool isReplaced = false);
    virtual void ParseResourcePlayOK(); // the body stands; the base starts its action and says so
    virtual bool isMaster() const;      // the player's own character

    // The logic of one whole frame, once each time that it is passed. Not 0: this update ends here.
    virtual int ProcessFrame(int /*frame*/) { return 0; }
    virtual void DisplayFrame(int frame);
    virtual void ProcessAngle();

    bool release_ = false;
    std::string action_ = ACTION_READY;
    int angle_ = 0, reveal_ = REVEAL_SILHOUETTE;
    double actionAngle_ = 0, realFrameRate_ = 1;

private:
    // --- The model
    void LoadBodyOK(const std::string& id, const rt::Ref<ModelCopy>& copy, CacheUse& use);
    void setUpMeshes();
    void setUpAnimator();
    void writeDefaults() const;
    void onClipLoaded(const std::string& key);
    void onLoadError() { dispatchEvent(WorldEvent::LOAD_ERROR); }
    void onClipError() { dispatchEvent(WorldEvent::LOAD_ANIMATION_ERROE); }
    void followPosition();
    void scaleBy(double factor) { setScale(scaleX() * factor, scaleY() * factor, scaleZ() * factor); }
    void setSubmeshVisible(int index, const std::string& meshID, bool visible);
    std::span<const rt::Ref<Mesh>> meshes(const std::string& meshID) const; // the first of that id, or all

    rt::Ref<Container> pointer_, bodyContainer_, shadowContain_;
    std::string url_, loadId_;
    ModelLoad load_;
    bool loading_ = false, firstLoad_ = true;
    std::vector<std::string> loadAnimations_; // the keys of their loads
    rt::Ref<ModelCopy> dataCopy_;
    CacheUse use_;
    rt::Value totalData_;
    AnimationType animatorType_ = ANIMATION_NONE;
    Vec3 position_;
    double zOffset_ = 0, pointerScale_ = 1;
    bool visible_ = true, isTmpVisible_ = false;

    // --- Actions
    void remember(const std::string& action, const ActionPlay& how);
    void resumeAction();
    double facingFor(const ActionPlay& how);
    std::string realActionName(const std::string& action, double angle) const;
    void face(double angle, double angleOnce);
    void startAction(const std::string& action, double angle, const ActionPlay& how);
    void playClip() const;
    void tellChange(const std::string& oldAction);
    void fadeNearMaster();
    void dropFade();
    void advance();
    void endPlays(int frame);
    double wrapped(double frame) const;
    void showFrame(double frame);
    void showSheet(int frame);

    bool hasAnimation_ = false, pause_ = false, stopPlay_ = false;
    std::optional<std::pair<std::string, ActionPlay>> forNextBody_; // which the present one could not play
    double targetAngle_ = 0, angleOnce_ = notGiven;
    double currentFrame_ = notGiven, actionDataFrameScale_ = 0; // ms of the clip for each frame
    bool isCurrentFrameProcessed_ = false, goOn_ = false;
    int animationBeginFrame_ = -2, animationEndFrame_ = -1; // the end is one past the last
    int animationPlayTimesNow_ = 0, starts_ = 0;
    ActionPlay::Callback animationCallback_;
    double frameRate_ = 1;
    std::map<std::string, double> actionFrameRate_;

    // --- Looks
    void applyLooks();
    void removeOwnMethods();
    void releaseLooks();
    void DisplayFrameShadow();
    void scaleShadow();
    void lightMeshes(bool on, const std::string& meshID, void (*light)(Material&, bool on)) const;
    void setBump(const rt::Ref<rt::Texture>& normalMap);

    rt::Ref<Mesh> shadow_, highLightObject_;
    int useShadow_ = SHADOW_UNSET, highLightShadow_ = 0, shadowSkeletonIndex_ = 1, revealState_ = 1;
    int shadowOfRole_ = SHADOW_UNSET; // what the present role asked for, while the owner has set nothing
    bool shadowDirty_ = true;
    bool lightPicker_ = false, lightShadows_ = false, lightsYMeshOnly_ = false, castShadows_ = false;
    std::string lightMesh_, shadowMesh_;
    std::vector<rt::Ref<rt::scene::FogMethod>> selfMethodArr_;
    rt::Ref<rt::scene::XrayMethod> xrayMethod_;
    rt::Ref<rt::Texture> oldBump_;
    double alphaRadius_ = 0;
    rt::Ref<ObjectAttri> fade_;

    // --- The body of a particle model, and what developers see
    void createBodyParticle(int extendId);
    void repeatBodyParticle() { createBodyParticle(0); }
    void releaseBodyParticle();
    void moveDebugShapes() const;

    rt::Ref<SuperParticle> particle_;
    rt::Ref<Mesh> debugArea_, debugBall_;
};

} // namespace game::world
