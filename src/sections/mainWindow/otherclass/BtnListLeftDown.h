// The column of buttons at the lower left of the map, and the bar beside it that says how far the chapter has come.
#pragma once

#include "sections/mainWindow/GBtnList.h"

namespace game {

class BtnListLeftDown final : public MainBtnList
{
public:
    static constexpr auto NAME = "BtnListLeftDown";
    static BtnListLeftDown& instance() { return rt::singleton<BtnListLeftDown>(); }

    void resetLDBtnList(const Click& click) { GBtnList::resetBtnList(click, PST_TYPE_DOWN_LEFT); }

protected:
    Rows atvBtns() const override;
    void refreshUi() override;
    void initEvtFun() override;
    void disposeUiFun() override;

private:
    friend BtnListLeftDown& rt::singleton<BtnListLeftDown>();
    BtnListLeftDown() = default;

    void onData(const DataChange& change);
    void showChapterBar();
    void hideChapterBar();
    void addGleam();

    rt::Ref<rt::Sprite> jqSpr_;
    rt::Ref<Ani> barAni_;
    DelayCall::Key aniDelayKey_ = 0;
};

} // namespace game
