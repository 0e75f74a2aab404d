// A general's face as a round button.
//
//     const auto face = keep(GenCIconBtn::borrow());
//     face->resetCirIconBtn(general, CirIconBase::SIZE_TYPE2);
#pragma once

#include "basic/component/cirIcon/CirIconBase.h"
#include "basic/usrdtsystem/general/General.h"

namespace game {

class GenCIconBtn final : public PooledDisplay<GenCIconBtn, CirIconBase>
{
public:
    static constexpr auto NAME = "GenCIconBtn";

    void resetCirIconBtn(const rt::Ref<General>& general, int sizeType = 0);
    const rt::Ref<General>& general() const { return general_; }
    std::string extKey; // by which guides and scripts know it, where that is not the general's id

private:
    rt::Key touchKey() const override
    {
        return rt::Key(rt::textOf(NAME, "_", extKey.empty() && general_ ? general_->id().text() : extKey));
    }

    rt::Ref<General> general_;
};

} // namespace game
