// What a fighter shows beside his body: the bar and the name over his head, and the ground that his next blow will
// cover.
#pragma once

#include "runtime/value/Value.h"
#include "world/object/fighter/NamedField.h"

namespace rt {
class Sprite;
class Texture;
}

namespace game::world {

class AreaDebug;
class AttackRange;
class HeadDisplay;
class MonsterWarn;
class SceneObject;

enum ShowLifeMode
{
    SHOW_LIFE_MODE_AUTO, // blows show the bar, for showLifeTime
    SHOW_LIFE_MODE_NEVER,
    SHOW_LIFE_MODE_ALLWAYS,
    SHOW_LIFE_MODE_CUSTOM // while the player is near
};

class Signs
{
public:
    explicit Signs(SceneObject& fighter);
    ~Signs();
    static NamedFields<Signs> named();
    void Release();

    // --- Over his head
    int showLifeMode() const { return showLifeMode_; }
    void setShowLifeMode(int mode);
    bool showLife() const { return showLife_; }
    void SetShowLife(bool shown, const rt::Ref<rt::Texture>& other = {}); // with a picture beside the bar
    void UpdateLife();
    std::string TitleOf(std::string_view format) const; // markup with his name for "name", his level for "level"
    void UpdateName(const std::string& title, const rt::Ref<rt::Sprite>& contain);
    void ReleaseName();
    void ShowUI(const rt::Ref<rt::Sprite>& sprite); // it stays the caller's
    void HideUI();
    HeadDisplay& head() const;
    double headHeight() const; // where the bar stands, in the scene
    void follow() const;       // all of it, to where he is now

    // --- On the ground
    void ShowAttackRange(int mode, const std::string& action = {}, const std::string& type = {}); // see AttackRange.h
    void HideAttackRange(const rt::Value& reason = {});
    void showBlow(int frame) const; // as it comes nearer
    void endBlow() const;
    bool debug_showArea() const { return bool(debug_Area_); }
    void setDebug_showArea(bool show);
    void showAreas() const;

    // --- His alarm when somebody of the player's side comes near
    void warn(double distance); // to the nearest of the player's side
    void calmDown();

private:
    MonsterWarn& monsterWarn();

    SceneObject& fighter_;
    rt::Ref<HeadDisplay> head_;
    rt::Ref<MonsterWarn> monsterWarn_;
    rt::Ref<AttackRange> attackRange_;
    rt::Ref<AreaDebug> debug_Area_;
    int showLifeMode_ = SHOW_LIFE_MODE_AUTO, hideLifeDelayID_ = 0, showLifeTime_ = 0;
    int extensionSpY_ = 0; // so much higher than his head
    bool showLife_ = false;
};

} // namespace game::world
