// The content of an option that shows more than a text. It may look different when the option is selected.
#pragma once

#include "basic/component/base/BaseSprite.h"

namespace game {

class CustomSp : public BaseSprite
{
public:
    virtual void setStyle(int /*style*/, const rt::Value& /*param*/ = {}) {}
};

} // namespace game
