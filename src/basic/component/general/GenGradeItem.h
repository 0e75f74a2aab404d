// How one attribute and its limit have risen, as one line of a film: "统率  120/480 ≯ 135/510".
#pragma once

#include "runtime/display/Sprite.h"

namespace game {

class GenGradeItem final : public rt::Sprite
{
public:
    static constexpr double lineWidth = 400, lineHeight = 34; // in pixels of the film

    void setData(const std::string& name, int valueBefore, int limitBefore, int value, int limit);
};

} // namespace game
