// The panel of StateYanShi: its state, and a button for each command.
#pragma once

#include "basic/component/button/QmButton.h"

namespace game {

class SMainMapUi final : public rt::Sprite
{
public:
    static constexpr auto NAME = "SMainMapUi";

    explicit SMainMapUi(double width);
    void resetMainState();

private:
    const double width_;
    rt::Ref<QmTextfield> state_;
    std::vector<rt::Borrowed<QmButton>> buttons_;
};

} // namespace game
