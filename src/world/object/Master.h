// A fighter whom the player steers, or may take over.
#pragma once

#include "world/object/SceneObject.h"

namespace game::world {

class Master final : public SceneObject
{
public:
    static const rt::ClassInfo& classInfo();
    const rt::ClassInfo& info() const override { return classInfo(); }

    // === The fighter (Master.cpp)

    explicit Master(int record = 0) : record(record) {}
    ~Master() override;
    void Release(double resourceKeepTime) override;
    int Update() override;

    // The two swap their inputs, and the old one's mind takes over. The level sends "changeMaster".
    static void ChangeMaster(const rt::Ref<Master>& oldMaster, const rt::Ref<Master>& newMaster);
    int activeMaster = 1, record;

    bool autoFight() const { return autoFight_; } // his mind steers him. Sends "autofightstate" {value}
    void setAutoFight(bool on);
    void setCharacter(const rt::Value& character) override;
    std::string tmpChar = "charHLW1"; // the character of that mind

    void setLife(double life) override;
    int hongxue() const { return hongxue_; } // 1: his life is low, 2: critical
    void setHongxue(int level);
    bool notHongXue = false;
    bool CanReel() const override;
    void OnReel() override;
    rt::Ref<Method> GetHitMethod() const override;

    static inline bool xNoRetreat = false, zNoRetreat = false; // neither out of the view on the left, nor to smaller z
    static inline bool stopX = false, stopZ = false;
    void setX(double x) override;
    void setZ(double z) override;

    // --- An arrow on the ground that shows him the way
    void ShowGuideArrow();
    void HideGuideArrow();
    void SetGuideArrowAngle(double angle);
    void ShowMoveAngle(double angle) { destMoveDirAngle = angle; }
    double destMoveDirAngle = 0; // where his mind would go

    // === Zones and timers (MasterZones.cpp). All fighters share them, and the active one is tested.

    // He sends "sceneArea" {id, sid, in} after so many tests inside, and when he leaves. The data: minX to maxZ;
    // rotationY, about centerX and centerZ or the middle; jiange, the steps between tests; with "stop", zones of less
    // "power" do not count inside it; color, of a plate on the ground; othermaster: only for him whose id is in its id.
    static void AddSceneArea(const std::string& id, double time, const rt::Value& data);
    static void DelSceneArea(const std::string& id);
    static void huifuquyu(); // the zones in which he stands count anew

    // He sends "static" {id, static} when he has stood still for so many steps, and when he moves after that.
    void AddStaticTime(const std::string& id, double time) const;
    static void DelStaticTime(const std::string& id);

protected:
    int ProcessFrame(int frame) override;

private:
    bool isInControl() const { return activeMaster && isMaster(); }
    void swingGuideArrow() const;
    void checkZones();
    void checkTimers();
    static void dropZonesAndTimers();

    bool autoFight_ = false;
    int hongxue_ = 0, steadyUntil_ = 0;
    rt::Ref<Container> guideContain_;
    rt::Ref<DisplayObject> guideArrow_;
};

} // namespace game::world
