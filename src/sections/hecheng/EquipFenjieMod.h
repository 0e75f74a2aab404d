// The bench on which equipment is taken apart: first the materials that are wanted, then the pieces that give them.
#pragma once

#include "sections/hecheng/ForgeBench.h"

namespace game {

class EquipFenjieMod final : public ForgeBench
{
public:
    static constexpr auto NAME = "EquipFenjieMod";
    static EquipFenjieMod& instance() { return rt::singleton<EquipFenjieMod>(); }

private:
    friend EquipFenjieMod& rt::singleton<EquipFenjieMod>();
    EquipFenjieMod() : ForgeBench(NAME) {}

    Look draw(Sheet& sheet) override { return isWorking_ ? drawWork(sheet) : drawChoice(sheet); }
    Look drawChoice(Sheet& sheet);
    Look drawWork(Sheet& sheet);
    void decorate(DownPubWin& frame, Sheet& sheet) override;

    void showOutputsOf(const rt::Value& record) const;
    void choosePieces();
    void cancel() override;
    void confirm() override;
    void askAndSend();
    void disposeFun() override;

    bool isWorking_ = false;
    int group_ = 0; // outlasts closing
    Props pieces_;
};

} // namespace game
