// A page of the window about one guild. It is as wide as the bottom bar, reaches down to it, and follows the guild from
// its first show until it is stopped.
#pragma once

#include "sections/gang/GangWindow.h"

namespace game {

class GangTab : public rt::Sprite, protected GangFollower
{
public:
    void show(const rt::Key& gangId, double scrollStY); // the y at which it begins on the stage
    virtual void stop();
    virtual double titleBotY() const { return 0; } // how much of it stands on the window's title ground

protected:
    explicit GangTab(const rt::Key& name) : name_(name) {}

    virtual void start() {}
    virtual void showGang(const Gang& gang) = 0;
    void refresh(); // a guild that is not in the list leaves it as it is

    const rt::Key& gangId() const { return gangId_; }
    bool isOwn() const;
    double room() const { return room_; } // its height

private:
    const rt::Key name_;
    rt::Key gangId_;
    double room_ = 0;
};

} // namespace game
