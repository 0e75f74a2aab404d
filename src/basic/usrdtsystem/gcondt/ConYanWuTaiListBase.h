// The ladders of the arena.
#pragma once

#include "basic/usrdtsystem/gcondt/ConDtBase.h"

namespace game {

class ConYanWuTaiListBase final : public ConTable<ConYanWuTaiListBase>
{
public:
    static constexpr ConAbout about{"ConYanWuTaiListBase"};

    // {yanwutaiList: {multiList: [{type, title}], fixedList: [{type, title, gids}],
    //                 singleList: [{type, ladders: [{gid, attachGids}]}]}}
    rt::Value getYwtListCfg() const { return ConPart{"yanwutaiList"}(); }
};

} // namespace game
