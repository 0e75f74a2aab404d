// The player's board in the board game. Only the server writes it.
#pragma once

#include "basic/usrdtsystem/MainBlock.h"
#include "basic/usrdtsystem/base/UDtBase.h"

namespace game {

class UChoujiang final : public UDtBase
{
public:
    static constexpr auto NAME = "UChoujiang";
    static UChoujiang& instance() { return rt::singleton<UChoujiang>(); }

    int getBox() const { return rt::toInt(field("getBox")); } // taken so far
    int maxBox() const { return rt::toInt(field("maxBox")); }
    int nowPos() const { return rt::toInt(field("nowPos")); }

    // --- The move whose box has not been taken yet: its number or -1, and its cells from the start to the end
    int step() const { return rt::toInt(field("step").orElse(-1)); }
    rt::Value stepList() const { return field("stepList"); }

    // --- By cell: the id of its reward or "", and whether that is taken
    rt::Value choujiangRwdList() const { return field("choujiangRwdList"); }
    rt::Value choujiangRwdRecordList() const { return field("choujiangRwdRecordList"); }

private:
    friend UChoujiang& rt::singleton<UChoujiang>();
    UChoujiang() = default;
    static rt::Value field(const rt::Key& key) { return mainBlock()["choujiang"][key]; }
};

} // namespace game
