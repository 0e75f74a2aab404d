// What every level has: its record, what its caller gave it, and whether it has begun or is over. Of the record it
// reads meshType, masterMeshType, playAlone, hengBanAngle and targetPointArr.
//
// A level in script form offers GetGameInfo(), which gives that record, Init(level) and Release().
#pragma once

#include "runtime/display/Sprite.h"
#include "world/utils/Config.h"

namespace game::world {

class GameBase : public rt::Object, public rt::EventDispatcher
{
public:
    static const rt::ClassInfo& classInfo();
    const rt::ClassInfo& info() const override { return classInfo(); }

    // The caller's "combineObject" is laid over the level's record, its monsters by their ids.
    GameBase(const rt::Ref<Config>& reader, const rt::Value& other);
    virtual int Release();
    virtual void ReleaseScript();

    static const rt::Value& POINTARR(); // the target points of a level that names none
    void Abandon() { endLife(); }       // nothing that it waits for reaches it any more

    rt::Value config, targetPointArr;
    std::string url, winOverId;
    rt::Ref<rt::Object> mainClass; // of a level in script form
    double difDegree = 0;
    int meshType = -1, masterMeshType = -1;
    bool gameOver = false, playAlone = false;
    virtual rt::Value otherData() const { return other_; }
    virtual bool initOk() const { return initOK_; }
    virtual rt::Value GetArritByString(const rt::Key& name) const { return get(name).orElse(nullptr); }
    virtual rt::Value GetFightResult() { return nullptr; }
    virtual void SetWinOverId(const std::string& id) { winOverId = id; }
    virtual void ShowUI() {}
    virtual void HideUI() {}
    virtual void StartOnline() {}
    virtual void StopOnline() {}

    // --- The player's settings stand in the caller's record, who finds them there afterwards.
    virtual double inputButtonAlpha() const { return rt::toNumber(other_["gameBtn"].orElse(1)); }
    virtual void setInputButtonAlpha(double alpha) { other_.set("gameBtn", alpha); }
    virtual void setMsgAlpha(double alpha) { other_.set("gameMsg", alpha); }
    virtual void setJoystickMode(int mode) { other_.set("gameCtl", mode); }

    // --- In the foreground or not
    virtual void MenuBarHandler(const rt::Key& type);
    virtual void ExitHandle() {}
    virtual void BackKeyStop() { isActive_ = true; }
    virtual void DeActivateHandle();
    virtual void ActivateHandle() { isActive_ = true; }
    virtual bool isActive() const { return isActive_; }

    // --- What the fighters and the map need of the level that runs
    rt::Ref<rt::Sprite> contain;                       // for bars and names; without it there are none
    bool isInScript = false;                           // people are talking
    virtual void AddOneScene(int /*section*/) {}       // repeated scenery has moved to the right end
    virtual void SetMasterForGame(bool /*listens*/) {} // before and after the player takes over another fighter

protected:
    rt::Value other_;
    bool initOK_ = false, isActive_ = true;

    rt::Ref<Config> reader_;
};

} // namespace game::world
