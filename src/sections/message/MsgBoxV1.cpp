#include "sections/message/MsgBoxV1.h"

#include "ani2d/AniManager.h"
#include "basic/Logout.h"
#include "basic/component/general/GenIcon.h"
#include "basic/component/msg/MsgFigure.h"
#include "basic/component/otherclass/AniMovie.h"

namespace game {

const rt::Key MsgBoxV1::NAME{"MsgBoxV1"};

using Ui = UiBaseConfig;

bool MsgBoxV1::tryDoEscapeEvtFun() { return !param().isCancelledByKey() || MsgBoxBase::tryDoEscapeEvtFun(); }

// --- Look

void MsgBoxV1::refreshUi()
{
    constexpr int atTheLeft = 2;
    const MsgParam& asked = param();
    const MsgText::Look look{hasTextOnly(), Ui::msgBox_MaxMsgHeightV1(), true};
    page_->refreshMsg(asked.text, look);
    page_->refreshOptions(makeOptions());
    if (asked.reward) page_->refreshRwd(asked.reward->title, asked.reward->custRwdArr);
    if (asked.cost) page_->refreshCost(asked.cost->title, asked.cost->custCostArr);

    FrameContents contents{
        .title = asked.headline(),
        .icon = makeIcon(),
        .content = page_,
        .buttons = numberedButtons(),
        .click = rt::handler(this, [this](ButtonBase& button) { clickKeyBtnEvent(rt::toText(button.label())); }),
        .showLine = page_->hasGoods(),
        .extraHeight = hasTextOnly() && page_->scrolls() ? -MsgText::fadeHeight() / 2 : 0};
    if (const std::string said = asked.saidByTap(); !said.empty())
        contents.close = rt::handler(this, [this, said] { clickKeyBtnEvent(said); });
    if (!downPopWin_) {
        downPopWin_ = DownPopWin::borrow();
        atNextLogout(rt::handler(this, [this] { downPopWin_.reset(); }));
    }
    downPopWin_->open(*topSprite(), contents);
    if (addFigure()) downPopWin_->setTitleXType(atTheLeft);
    if (asked.title.pstType != -1) downPopWin_->setTitleXType(asked.title.pstType);
}

bool MsgBoxV1::hasFigure() const
{
    const auto& gen = *param().speaker;
    return gen.showType == MsgPm::GEN_AUTO_CHOSE_BEST && gen.general && MsgFigure::exists(*gen.general);
}

rt::Ref<rt::Node2D> MsgBoxV1::makeIcon()
{
    const auto& gen = *param().speaker;
    const bool isPicture = gen.showType == MsgPm::GEN_FORCE_ICON_URL;
    if (hasFigure() || !(gen.general || isPicture)) return {};
    const auto icon = keep(GenIcon::borrow());
    icon->resetGenIcon(gen.general, 1);
    if (gen.showType == MsgPm::GEN_FORCE_ICON) icon->unsetGrade();
    if (isPicture) icon->setIconImg(gen.iconUrl.text());
    return icon;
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
