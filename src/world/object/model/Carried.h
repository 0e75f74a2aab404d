// What a model carries beside its body: containers that follow its joints, effects on them, and weapons.
//
//     model->carried.GetSkeletonPoseSprite("Bone_weapon_R")->addChild(torch);
//     model->carried.AddParticle("pointer", config);
#pragma once

#include "runtime/scene/Container.h"
#include "runtime/value/Value.h"

namespace game::world {

class DisplayObject;
class SuperParticle;

class Carried
{
public:
    using Vec3 = rt::scene::Vec3;
    using Container = rt::scene::Container;

    explicit Carried(DisplayObject& model);
    ~Carried();
    void Release();

    // --- Joints. The container that follows one; also "pointer", "shadow", "body", "visibleCon" (never hidden),
    // "null".
    rt::Ref<Container> GetSkeletonPoseSprite(const std::string& name, bool add = true);
    void PutSkeletonPosSprite(const rt::Ref<Container>& container); // it goes when it holds nothing
    void HideSkelenSpByName(const std::vector<std::string>& names); // until the action changes
    void ShowSkelenSpByName(std::vector<std::string> names);
    const std::vector<std::string>& hideSkeletonArr() const { return hideSkeletonArr_; }

    // --- Effects and weapons
    rt::Ref<SuperParticle> AddParticle(const std::string& contain, const rt::Value& config, const Vec3& position = {},
                                       double angle = 0, double times = 100000000);
    void DelParticle(rt::Ref<SuperParticle> effect);
    void DelAllParticle();
    const std::vector<rt::Ref<DisplayObject>>& weaponList() const { return weaponList_; }
    void setWeapListVisible(bool visible); // also of those that come with his next model

    // --- As the model goes on
    void takeBody(); // finds the joints anew, and makes what the descriptor names
    void makeWeapons();
    void dropOwn(); // the effects of the body that goes
    void follow() const;
    void followPosition() const;
    void setVisible(bool visible) const;
    void setAlpha(double alpha) const;

private:
    struct SkeletonSprite
    {
        std::string skeletonName;
        int skeletonIndex;
        rt::Ref<Container> sprite;
    };
    struct Attached
    {
        rt::Ref<SuperParticle> particle;
        rt::Ref<Container> skeletonSprite; // none on the model's own containers
    };
    void move(const SkeletonSprite& follower) const;
    void releaseWeapons();

    DisplayObject& model_;
    rt::Ref<Container> visibleCon_;
    std::vector<SkeletonSprite> skeletonSprite_;
    std::vector<std::string> hideSkeletonArr_;
    std::vector<Attached> particles_;
    std::vector<rt::Ref<SuperParticle>> meshParticle_; // those of the descriptor
    std::vector<rt::Ref<DisplayObject>> weaponList_;
    bool areWeaponsShown_ = true;
};

} // namespace game::world
