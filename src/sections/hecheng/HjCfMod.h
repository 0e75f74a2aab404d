// The bench on which one piece is armoured, tempered or unsealed. It stays open, and follows the piece.
#pragma once

#include "sections/hecheng/ForgeBench.h"

namespace game {

class HjCfMod final : public ForgeBench
{
public:
    static constexpr auto NAME = "HjCfMod";
    static HjCfMod& instance() { return rt::singleton<HjCfMod>(); }

private:
    friend HjCfMod& rt::singleton<HjCfMod>();
    HjCfMod() : ForgeBench(NAME) {}

    rules::Treatment treatment() const { return rules::forge::treatmentOf(rules::forge::actOf(recipe())); }

    Look draw(Sheet& sheet) override;
    void choosePiece();
    void confirm() override;
    void onData(const DataChange& change);
    void initEvtFun() override;
    void disposeFun() override;

    rt::Ref<Prop> piece_;
};

} // namespace game
