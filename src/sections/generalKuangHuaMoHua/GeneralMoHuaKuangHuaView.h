// The hall of transformations, for either kind: the host of its event tells which. The player picks one of three
// offered generals, puts two of him and an item together, waits, and completes.
#pragma once

#include "basic/component/button/ButtonBase.h"
#include "basic/component/general/GenCardCell.h"
#include "core/ResumingAtvWin.h"
#include "sections/message/Sheet.h"

namespace game {

class GeneralMoHuaKuangHuaView final : public ResumingAtvWin
{
public:
    static constexpr auto NAME = "generalMoHuaKuangHua", NAMECN = "武将魔化狂化";
    static GeneralMoHuaKuangHuaView& instance() { return rt::singleton<GeneralMoHuaKuangHuaView>(); }

    enum State
    {
        FIRST_CHOOSE,
        HECHENG,
        COMPLETE
    };
    State state() const { return state_; }

private:
    friend GeneralMoHuaKuangHuaView& rt::singleton<GeneralMoHuaKuangHuaView>();
    GeneralMoHuaKuangHuaView() : ResumingAtvWin(NAME) {}

    enum Slot
    {
        GEN_MASTER,
        GEN_HE
    };
    struct Chosen // it may have been used up since
    {
        rt::Key key, id;
    };

    void disposeUiFun() override;
    void initEvtFun() override;
    void runCurModFun() override;
    rt::Value getAtvConfig() const override;
    rt::Value getAtvImgConfig() const override;
    rt::Key typeName() const;
    int kind() const;
    rt::Value stored(const char* field) const; // of its kind

    // --- GeneralMoHuaKuangHuaView.cpp: the three views
    void onAnswer(const rt::Key& answer);
    void redraw();
    void drawTitle(Sheet& sheet, int level) const;
    void drawOffer(Sheet& sheet);
    void drawMerge(Sheet& sheet);
    void drawSlots(Sheet& sheet, const rt::Rect& room);
    void drawRunning(Sheet& sheet);
    void setButtons(const char* firstText, const char* firstTag, const char* secondText, const char* secondTag);
    const char* actionText() const;
    void onButton(ButtonBase& button);
    void begin() const;
    void describe(const rt::Key& genId) const;

    // --- TransformationSlots.cpp: filling the slots
    void offerPicker(const rt::Key& textKey, const rt::Handler<void()>& open) const;
    void pickGeneral(Slot slot);
    bool takeGeneral(Slot slot, const Generals& selection);
    void pickItem();
    void takeItem();

    State state_ = FIRST_CHOOSE;
    int curShiQi_ = 1;
    rt::Key tickedGid_, selectGid_, runningGid_;
    std::array<Chosen, 2> generals_; // by slot
    Chosen item_;
};

} // namespace game
