// A window frame that a general's head or half body crowns. Whoever borrows it fills the frame:
//
//     const auto window = keep(MsgWinBase::borrow());
//     window->resetWinByGen(title, general);
//     window->downPubWin()->upAutoSetSpr()->addChild(content);
//     window->downPubWin()->setDownBtnVec(QmBtnPm::getDefConfirmBtns(), rt::handler(this, &Sheet::close));
//     topSprite()->addChild(window);
#pragma once

#include "basic/component/general/GenIcon.h"
#include "basic/component/msg/MsgFigure.h"
#include "basic/component/window/DownPubWin.h"
#include "component/base/PooledSprite.h"

namespace game {

class MsgWinBase : public PooledSprite<MsgWinBase>
{
public:
    static constexpr auto NAME = "MsgWinBase", DEFAULT_HEAD = "res/textures/genIcon/gh1340.atf";
    static std::string adviserHead(); // of whom the settings name, for boxes in which nobody speaks
    static rt::Ref<MsgWinBase> getMsgWinBase() { return take(); }
    static void disMsgWinBase(const rt::Ref<MsgWinBase>& window) { giveBack(window); }
    void dispose() override { throw rt::Error("不要用dispose,用disMsgWinBase"); }
    void sclear() override;

    enum ShowType
    {
        HEAD,
        HALF_BODY // of a general who has one
    };
    // For a head the url is a picture's and a level below 0 shows none; for a half body it is a general's id.
    void resetWin(const std::string& title, const std::string& url, int lv, int showType = HEAD);
    void resetWinByGen(const std::string& title, const rt::Ref<General>& gen, int showType = HEAD);

    const rt::Ref<DownPubWin>& downPubWin() const { return back_.ref(); } // none before the first reset
    const rt::Ref<GenIcon>& head() const { return head_.ref(); }          // none beside a half body

protected:
    void clearItems(); // head and half body go after ten frames, unless the next box has come by then
    void stopHalfBody() const;

private:
    void resetFrame(const std::string& title);
    void showHead(const std::string& path, int lv, const rt::Ref<General>& gen = {});
    void showHalfBody(const rt::Ref<General>& gen);
    void dropHead();
    void dropHalfBody();
    void dropItems();

    rt::Borrowed<DownPubWin> back_;
    rt::Borrowed<GenIcon> head_;
    rt::Ref<MsgFigure> halfBody_;
    std::string curUrl_; // of the half body's picture
    DelayCall::Key disposeKey_ = 0;
};

} // namespace game
