// The bench on which pieces of one kind and quality are studied for a blueprint: first those two, then the pieces.
#pragma once

#include "sections/hecheng/ForgeBench.h"

namespace game {

class TuzhiHechengMod final : public ForgeBench
{
public:
    static constexpr auto NAME = "TuzhiHechengMod";
    static TuzhiHechengMod& instance() { return rt::singleton<TuzhiHechengMod>(); }

private:
    friend TuzhiHechengMod& rt::singleton<TuzhiHechengMod>();
    TuzhiHechengMod() : ForgeBench(NAME) {}

    Look draw(Sheet& sheet) override { return isWorking_ ? drawWork(sheet) : drawChoice(sheet); }
    Look drawChoice(Sheet& sheet);
    Look drawWork(Sheet& sheet);

    rt::Value drawing() const;
    rt::Value slots() const;
    bool isComplete() const { return !std::ranges::count(pieces_, nullptr); }

    void onSlot(std::size_t index);
    void cancel() override;
    void confirm() override;
    void study();
    void disposeFun() override;

    bool isWorking_ = false;
    int drawingIndex_ = -1, quality_ = -1;
    Props pieces_; // by slot; none in an empty one
};

} // namespace game
