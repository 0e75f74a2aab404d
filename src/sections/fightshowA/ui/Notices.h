// The parts of the controls that only say something.
#pragma once

#include "component/base/PooledSprite.h"
#include "sections/fightshowA/Appointment.h"
#include "sections/fightshowA/ui/ControlParts.h"

#include <deque>

namespace game {

class SkillDesUI final : public SinglePart<SkillDesUI> // what the chosen skill will do
{
public:
    void show(rt::Sprite& contain, const std::string& text, double y, bool isBetweenArmies = false); // it crosses none
};

class SkillShowUI final : public SinglePart<SkillShowUI> // who uses which skill: for a moment, in the top band
{
public:
    void show(rt::Sprite& contain, const std::string& text, const rt::Handler<void()>& closed);
    void dispose() override;

private:
    Appointment closing_{"SkillShowUI"};
};

class WatchUI final : public SinglePart<WatchUI> // how many others watch, if any do
{
public:
    void show(rt::Sprite& contain, double y);
};

// Texts that run through a window, one after another. The last one, if it fits, comes to rest in the middle.
class KivMoveTextBox final : public PooledSprite<KivMoveTextBox>
{
public:
    static constexpr auto NAME = "KivMoveTextBox";

    void init(double width, double height);
    void putNewText(const std::string& text) { waiting_.push_back(text); }
    bool loopLast = false;

private:
    void onFrame();

    std::deque<std::string> waiting_;
    rt::Ref<QmTextfield> line_;
};

class KivRoundText final : public PooledSprite<KivRoundText> // the number of the round, across the stage
{
public:
    static constexpr auto NAME = "KivRoundText";
    void setText(const std::string& number);
};

class FightHeadUI final : public rt::Sprite // a lord's head, name and power
{
public:
    void showInfo(const std::string& uid, const std::string& power, bool isEnemy);
    void dispose() override;

private:
    void showName() const;

    rt::Ref<rt::Sprite> head_;
    rt::Ref<QmTextfield> name_;
    std::string uid_;
};

} // namespace game
