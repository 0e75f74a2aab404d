// One slot of demon power: the pieces that it gives, and whether it is open, locked or exchanged.
#pragma once

#include "basic/component/icon/ObjIcon.h"
#include "basic/language/Say.h"
#include "basic/usrdtsystem/GRwdCost.h"
#include "component/Taps.h"
#include "sections/atvList/QuestWin.h"

namespace game {

class HeadIteam final : public AtvPage
{
public:
    static constexpr auto NAME = "HeadIteam";
    enum Type
    {
        OPEN,
        LOCKED,
        EXCHANGED
    };

    HeadIteam(int index, const std::string& genId, int num, const rt::Handler<void(int index)>& touched) : num_(num)
    {
        init(width(), height());
        auto icon = ObjIcon::borrow();
        icon->resetObjIcon(GRwdCost::addGenPieceToParam(genId, num)[0], IconBase::SIZE_TYPE0);
        icon_ = putInto(std::move(icon), {0, 0, width(), height() - line()});
        onTap(*icon_, NAME, rt::textOf("slot", index), [=] { touched(index); });
    }

    // The threshold is the demon power that unlocks it.
    void setType(Type type, const rt::Value& threshold)
    {
        constexpr const char* captions[]{"tpys_slot_open", "tpys_slot_locked", "tpys_slot_done"};
        putLine(sayNum(captions[type], threshold), {0, height() - line(), width(), line()},
                {.variant = type == OPEN ? wine : grey});
        if (type != OPEN) icon_->setIconColorType(1);
        if (type == LOCKED) icon_->setLockSign();
        if (type == EXCHANGED) icon_->setTick();
        if (type != OPEN) icon_->setNum(num_); // over the sign
    }

    double width() const override { return UiBaseConfig::px(170); }
    double height() const override
    {
        return UiBaseConfig::getIconHeight(IconBase::SIZE_TYPE0) + line() + UiBaseConfig::verSpace1();
    }

private:
    static double line() { return UiBaseConfig::px(32); }

    const int num_;
    rt::Ref<ObjIcon> icon_;
};

} // namespace game
