// A scene that is only looked at, such as the board of a lottery: built from one file, and taken down as a whole.
// Whoever wants its models to act updates them. The file says:
//
//     show          its items. All have x, y, z, angle, scale, and gangtiArr: tweens {attri, max, min, speed, mode,
//                   repeat, repeatNum, id}. With type "par" an item is the effect className. Else it is a model: id,
//                   url or className, alpha, zOffset, bothside, noMethod, xulie, ishide (shows "TIHUAN.PNG")
//     ziyuanlist    the urls of models by their className
//     methodArr     fog for the models: {type, fogColor, minDistance, maxDistance}; the first one is the scene's
//     music         a url, or a number
#pragma once

#include "runtime/scene/View.h"
#include "world/effect/IEffect.h"

namespace game {

namespace world {
class DisplayObject;
class SuperParticle;
}

class SceneBae : public rt::Counted
{
public:
    static constexpr auto NAME = "SceneBae";
    SceneBae();
    ~SceneBae() override;

    virtual void init(const rt::Value& data, const rt::Ref<rt::scene::View>& view);
    virtual void dispose();

    rt::Ref<rt::scene::Container> contain3d; // holds everything, to be moved or hidden at once
    rt::Ref<rt::scene::View> view3d;
    rt::Value sceneData;
    std::vector<rt::Ref<world::DisplayObject>> showList; // both in the order of the file
    std::vector<rt::Ref<world::SuperParticle>> parList;
    int releaseTime = 0; // seconds for which the models stay cached afterwards

protected:
    virtual rt::Value getSceneData(const rt::Value& data);
    virtual std::string getSceneBackUrl(const rt::Value& data) { return std::string(data.text()); }
    virtual std::string getSceneMusicUrl(const rt::Value& music);

private:
    void addEffect(const rt::Value& item);
    void addModel(const rt::Value& item, int index);
    void addTweens(const rt::Value& item, const rt::Ref<rt::Object>& target, rt::EventDispatcher& owner);

    std::vector<rt::Ref<world::IEffect>> tweens_;
};

} // namespace game
