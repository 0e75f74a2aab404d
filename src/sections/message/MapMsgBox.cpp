#include "sections/message/MapMsgBox.h"

#include "basic/component/msg/GenWordCard.h"
#include "basic/component/otherclass/AniMovie.h"
#include "basic/usrdtsystem/UCityList.h"
#include "component/battlePlayer/BattlePlayer.h"
#include "utils/user/UserData.h"

namespace game {

using Ui = UiBaseConfig;

// --- Coming and going

void MapMsgBox::runCurModFun()
{
    param_ = MsgParam::of(sectionSwitch());
    globalSpr_ = keep(rt::make<rt::Sprite>());
    topSprite()->addChild(globalSpr_);
}

void MapMsgBox::stopCurModFun()
{
    BattlePlayer::clearPlayers(name());
    if (globalSpr_) std::exchange(globalSpr_, nullptr)->endLife();
    giveBackAll("def");
    param_ = nullptr;
}

rt::Handler<void()> MapMsgBox::whileThisOneShows(std::function<void()> work) const
{
    return rt::handler(globalSpr_.get(), [work = std::move(work)] { work(); });
}

void MapMsgBox::closeAfter(int frames)
{
    const rt::Function close = rt::handler(globalSpr_.get(), [this] { answer(BTN_CONFIRM); });
    BattlePlayer::getBattlePlayer({PAniPms::getFunCall(std::max(frames, 1), close)}, name());
}

bool MapMsgBox::isOnTheMap(const rt::Key& cityKey)
{
    return !UCityList::getCityObj(UserData::getCurAreaKey(), cityKey).isNothing();
}

// --- Look

rt::Ref<rt::Sprite> MapMsgBox::makeSpeaker(double foot)
{
    const auto& gen = *param_->speaker;
    const std::string text = MsgPm::isNullMsg(param_->text) ? "" : param_->text;
    if (text.empty() && gen.general) {
        const auto tag = keep(rt::make<HeadTag>());
        tag->setGeneral(gen.general);
        return tag;
    }
    if (text.empty() && gen.iconUrl.text().empty()) return {};
    const auto card = keep(GenWordCard::borrow());
    card->resetGenWordCard(gen.general, text, param_->headline(), {gen.hR, gen.hF, gen.iconUrl}, foot);
    return card;
}

int MapMsgBox::addAnimation()
{
    const auto& gen = *param_->speaker;
    if (gen.showType != MsgPm::GEN_FORCE_ANI || !AniResource::hasAniKey(gen.aniId)) return -1;
    const auto film = keep(AniMovie::borrow());
    film->resetAniMovie(gen.aniId);
    film->moveTo(-Ui::px(film->realWidth()) / 2, -Ui::px(film->realHeight()) / 2);
    film->setScaleX(Ui::standardScale());
    film->setScaleY(Ui::standardScale());
    globalSpr_->addChild(film);
    return film->ani()->totleTime();
}

} // namespace game
