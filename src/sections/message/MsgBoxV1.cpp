#include "sections/message/MsgBoxV1.h"

#include "ani2d/AniManager.h"
#include "basic/Logout.h"
#include "basic/component/msg/MsgFigure.h"
#include "basic/component/otherclass/AniMovie.h"

namespace game {

const rt::Key MsgBoxV1::NAME{"MsgBoxV1"};

using Ui = UiBaseConfig;

bool MsgBoxV1::tryDoEscapeEvtFun() { return param().clickOut == NOTHING_CANCELS || MsgBoxBase::tryDoEscapeEvtFun(); }

// --- Look

void MsgBoxV1::refreshUi()
{
    constexpr int atTheLeft = 2;
    FrameContents contents = frameContents({.text = {.maxHeight = Ui::msgBox_MaxMsgHeightV1(), .isArrowOnEdge = true}});
    if (param().clickOut == TAP_AND_KEY_CANCEL)
        contents.close = rt::handler(this, [this] { clickKeyBtnEvent(BTN_CANCEL); });
    if (!downPopWin_) {
        downPopWin_ = DownPopWin::borrow();
        atNextLogout(rt::handler(this, [this] { downPopWin_.reset(); }));
    }
    downPopWin_->open(*topSprite(), contents);
    if (endsWithScrollingText())
        downPopWin_->setDownBtnVec(contents.buttons, contents.click, false, {}, {}, {}, -MsgText::fadeHeight() / 2);
    if (addFigure()) downPopWin_->setTitleXType(atTheLeft);
    if (param().title.pstType != -1) downPopWin_->setTitleXType(param().title.pstType);
}

bool MsgBoxV1::addFigure()
{
    const auto& gen = *param().speaker;
    if (hasFigure()) {
        keep(rt::make<MsgFigure>(gen.general))->standOn(*downPopWin_, {Ui::verSpace2(), gen.hR, gen.hF});
        return true;
    }
    if (gen.showType != MsgPm::GEN_FORCE_ANI || !AniResource::hasAniKey(gen.aniId)) return false;
    const auto film = keep(AniMovie::borrow());
    film->resetAniMovie(gen.aniId);
    film->moveTo(Ui::ButtonC_SideGap(), -film->realHeight() - Ui::verSpace2());
    downPopWin_->insertChild(film, 1);
    return true;
}

void MsgBoxV1::setRightUpTF(const std::string& rightUpStr)
{
    if (showing()) downPopWin_->setRightUpTF(rightUpStr);
}

} // namespace game
