// The base of windows under a wide animated scene: a panel below it with a button that goes back, a general's half body
// and the animated title before the scene, up to four buttons at the bottom, and under them a band on which lines of
// text pass by. A window calls these parts in its own order:
//
//     void Furnace::initUiFun()
//     {
//         TopAniModWinBase::initUiFun();
//         initAniUi();
//         setTopAniDownBtnList(buttons, rt::handler(this, &Furnace::onButton));
//     }
//     void Furnace::runCurModFun()
//     {
//         TopAniModWinBase::runCurModFun();
//         canvasHeight = useDownY - content_->height();
//         refreshTopAni();
//         refreshGenAni("g1263");
//         setDownTxt(Languages::getLanguage("furnace_hint"));
//     }
#pragma once

#include "basic/component/button/QmBtnList.h"
#include "basic/component/button/TipHelpBtn.h"
#include "basic/component/img/QmImage.h"
#include "basic/component/sani/HalfBody.h"
#include "core/ModWinBase.h"
#include "utils/DelayCall.h"

namespace game {

class TopAniModWinBase : public ModWinBase
{
public:
    BotBarType::Word getBottomBarValue() const override { return BotBarType::NONE; }

    // --- What the window says before it builds or refreshes the scene
    rt::Key aniName{"liandan"};
    double canvasHeight = 100; // of the scene
    std::string extKey;        // begins the names by which scripts and guides find the buttons at the bottom

    // --- What the scene and the buttons leave to it
    rt::Rect uiRect;
    double useDownY = 0;                 // where buttons and texts at the bottom begin
    double useScale = 1, usePlusNum = 0; // the scene's scale and left edge
    double centerLineY = 0;              // the window's own

    // --- The scene and what stands in it
    void initAniUi();
    void refreshTopAni();
    void refreshGenAni(const rt::Key& genId = "g1374", bool isLeft = true, bool isFanZhuan = false); // mirrored
    void refreshZi(const rt::Key& zi, bool isLeft = true); // the title; without such an animation there is none
    const rt::Ref<Ani>& topAni() const { return topAni_; }

    void setTipHelpBtn(const rt::Key& helpId, int style = TipHelpBtn::NORMAL);
    void unsetTipHelpBtn();

    // --- The buttons at the bottom
    // [{bType, type, name, nameKey, tag, soundKey, frequency}]: a bType of 0 to 3 is sure, cancel, yes or no, 4 has a
    // type (its colour) and a name of its own. With frequency, "down" comes again and again. Without any the row goes.
    using Handler = ButtonBase::Handler;
    void setTopAniDownBtnList(const rt::Value& entries, const Handler& click = {}, const Handler& down = {},
                              const Handler& up = {}, const Handler& upOut = {});
    void setTopAniDownBtnVec(const rt::Value& list, const Handler& click = {}, const Handler& down = {},
                             const Handler& up = {}, const Handler& upOut = {}); // a list of QmBtnPm

    // --- The band of texts. The one that shall pass most often comes next; -1 is for ever, but after all others. Force
    // lets it take the place of the present one.
    void setDownTxt(const std::string& txt, int time = -1, bool isForce = false);
    void renewDownTxt(std::string& txt, const std::string& now, int time = -1); // its figures have changed
    void clearDownTxt();

protected:
    using ModWinBase::ModWinBase;

    void hideFun() override;
    void disposeUiFun() override;
    void runCurModFun() override;

private:
    struct Passing
    {
        std::string txt;
        int time; // how often it has still to pass
    };

    void placePanel();
    void refreshTipHelpBtn();
    void initDownText();
    void takeNext();
    void startPass();
    void stopPass();
    void onUpdateTxtFun();
    void endPass();

    rt::Ref<rt::Sprite> scene_, genLayer_; // the general is cut off at the scene's foot
    rt::Ref<Ani> topAni_, zi_;
    rt::Borrowed<HalfBody> halfBody_;
    double halfBodyScale_ = 1; // kept, so that later generals are of the same measure
    rt::Borrowed<QmImage> panel_;
    rt::Borrowed<QmButton> closeBtn_;
    rt::Borrowed<QmBtnList> downBtnList_;

    rt::Borrowed<TipHelpBtn> tipHelpBtn_;
    rt::Key tipHelpId_; // none: no such button is wanted
    int tipHelpStyle_ = TipHelpBtn::NORMAL;

    rt::Ref<rt::Sprite> band_;
    rt::Ref<rt::Quad> bandShade_;
    rt::Borrowed<QmTextfield> bandText_;
    double bandHeight_ = 0;
    std::vector<Passing> texts_; // that wait
    std::optional<Passing> current_;
    DelayCall::Key frameKey_ = 0;
};

} // namespace game
