// A plate with a general's name, as wide as the icon of the same size type (0 to 3) under which it stands.
//
//     const auto plate = keep(GenNameCard::borrow());
//     plate->resetGenNameCard(general->name(), IconBase::SIZE_TYPE2);
#pragma once

#include "component/base/PooledDisplay.h"

namespace game {

class GenNameCard final : public PooledDisplay<GenNameCard>
{
public:
    static constexpr auto NAME = "GenNameCard";

    void resetGenNameCard(const std::string& genName, int sizeType = 0);
    void setGenName(const std::string& genName) { resetGenNameCard(genName, sizeType_); }

    double width() const override;
    double height() const override { return width() / 3; }

private:
    int sizeType_ = 0;
};

} // namespace game
