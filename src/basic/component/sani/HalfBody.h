// A general's half-length portrait, by the general. Message boxes and windows place it beside what they tell.
#pragma once

#include "basic/component/sani/AnimHalfIcon.h"
#include "basic/usrdtsystem/general/General.h"

namespace game {

class HalfBody final : public PooledDisplay<HalfBody>
{
public:
    static constexpr auto NAME = "HalfBody";

    enum Type
    {
        TYPE0,
        TYPE1 // a still picture is no higher than the stage is wide
    };

    // Nothing changes for an id that is none. One whom a player has made is known only by his view.
    void resetHalfBody(const rt::Key& genId, int type = TYPE1, const rt::Ref<General>& general = {});
    void start();
    void stop();

    // --- The size of the picture, without the scale of the whole
    double width() const override { return portrait_ ? portrait_->width() : 0; }
    double height() const override { return portrait_ ? portrait_->height() : 0; }
    void setWidth(double width) override { resetWH(width, height()); }
    void setHeight(double height) override { resetWH(width(), height); }
    void resetWH(double width, double height);

protected:
    void disposeUiFun() override;

private:
    rt::Key genId_;
    rt::Borrowed<AnimHalfIcon> portrait_;
};

} // namespace game
