// The strip above lists of skills that names their active and their passive half.
#pragma once

#include "sections/message/Sheet.h"

namespace game {

class GenMainSkillBtnView final : public Sheet
{
public:
    explicit GenMainSkillBtnView(double stageWidth = 0); // 0: the whole stage's
};

} // namespace game
