// A slip of paper in a list of guilds or of their people. It may unfold, and then shows buttons under a line.
#pragma once

#include "basic/component/img/QmImage.h"
#include "component/opt/CustomSp.h"

namespace game {

class GangRow : public CustomSp
{
public:
    GangRow();

    void setStyle(int style, const rt::Value& param = {}) final; // below 0 it is folded
    rt::Rect contentBounds() const final;

protected:
    struct Action
    {
        const char *label, *text;
        rt::Handler<void()> run;
        int variant = 1;
    };
    virtual std::vector<Action> actions() { return {}; } // from the right; asked when it unfolds
    void addButtons(rt::Sprite& parent, const std::vector<Action>& actions, double y) const;

    static rt::Rect folded();
    void setOwn(bool isOwn); // the player's guild, or he himself

private:
    void fitBack(double height) const;

    const rt::Ref<QmImage> back_;
    rt::Ref<rt::Sprite> unfolded_;
    bool isOwn_ = false;
};

} // namespace game
