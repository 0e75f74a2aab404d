#include "sections/worldmap/deitianxia/DeiTianXiaMove.h"

#include "ani2d/AniManager.h"
#include "ani2d/AniResource.h"
#include "basic/component/text/QmTFStyle.h"
#include "basic/usrdtsystem/UCityList.h"
#include "basic/usrdtsystem/UIdentity.h"
#include "basic/usrdtsystem/gcondt/ConBasicPubBase.h"
#include "basic/usrdtsystem/general/General.h"
#include "component/Placing.h"
#include "runtime/display/Quad.h"
#include "utils/events/TouchObjects.h"
#include "utils/textures/Textures.h"
#include "utils/view/View.h"

namespace game {

namespace {

using Ui = UiBaseConfig;

constexpr int slideFrames = 5, stampFrame = 6, leaveFrame = 64, lastFrame = 70;
constexpr rt::Rect numberBox{0, 0, 75, 53};

rt::Ref<rt::Sprite> numberOf(int cities)
{
    const auto box = rt::make<rt::Quad>(numberBox.width, numberBox.height);
    box->setAlpha(0);
    const auto figures = makeText(QmTFStyle::VipNum_TF, rt::textOf(cities), 1);
    setScale(*figures, 1 / Ui::standardScale());
    centreIn(*figures, numberBox);
    figures->setY(figures->y() - 8);

    const auto both = rt::make<rt::Sprite>();
    both->addChild(box);
    both->addChild(figures);
    return both;
}

} // namespace

void DeiTianXiaMove::showMove()
{
    if (player_) return;
    const double kingHeight = addKing();
    const auto banner = rt::make<QmImage>(NAME);
    banner->resetImgPlan("dtx_di");
    banner->setY(kingHeight - banner->height() + Ui::verSpace0());
    addChild(banner);
    TouchObjects::add(banner.get(), NAME, "banner", {0, 0, banner->width(), boxOf(*banner).bottom()}); // to no end
    addStamp(boxOf(*banner));

    moveTo(-Ui::stageW(), (Ui::stageH() - kingHeight) * 0.4);
    View::getContainByKey("topSprite")->addChild(rt::Ref(this));
    play((Ui::stageW() - banner->width()) / 2, banner->width());
}

double DeiTianXiaMove::addKing()
{
    constexpr double free = 500; // his picture is cut off at the lower edge only
    const auto king = UIdentity::instance().kingMasterGen();
    king_ = AniManager::playAni(king && AniResource::hasAniKey(king->iconId()) ? king->iconId() : "gh1340", {}, false);
    setScale(*king_, Ui::px(0.7));

    const auto frame = rt::make<rt::Sprite>();
    frame->addChild(king_);
    frame->setClipRect(rt::Rect{-free, -free, king_->realWidth() + 2 * free, king_->realHeight() + free});
    addChild(frame);
    return king_->realHeight();
}

void DeiTianXiaMove::addStamp(const rt::Rect& banner)
{
    const int cities = UCityList::instance().getUsrCityNum();
    AniParam parts;
    parts.image["shuzi"] = numberOf(cities);
    parts.texture["29087_778773017"] =
        Textures::getTexture(NAME, ConBasicPubBase::instance().getPveCityNumTexture(cities, 1));

    stamp_ = AniManager::playAni("detianxia", parts, false);
    setScale(*stamp_, Ui::standardScale());
    stamp_->setVisible(false);
    stamp_->moveTo(banner.x + banner.width - stamp_->realWidth(), banner.y - Ui::verSpace1());
    addChild(stamp_);
}

void DeiTianXiaMove::play(double restX, double bannerWidth)
{
    const double step = (restX + 1.2 * bannerWidth) / slideFrames;
    Timeline timeline{PAniPms::getFunCall(stampFrame, rt::handler(this, &DeiTianXiaMove::stamp)),
                      PAniPms::getPlayFunCall(lastFrame, rt::handler(this, &DeiTianXiaMove::hideMove), true)};
    for (int frame = 0; frame <= slideFrames; ++frame) {
        timeline.push_back(
            PAniPms::getSetAttVal(frame, rt::Ref(this), "x", restX - step * (slideFrames - frame), true));
        timeline.push_back(PAniPms::getSetAttVal(leaveFrame + frame, rt::Ref(this), "x", restX + step * frame, true));
    }
    player_ = BattlePlayer::getBattlePlayer(std::move(timeline), NAME);
}

void DeiTianXiaMove::stamp() const
{
    if (!stamp_) return;
    stamp_->setVisible(true);
    stamp_->gotoAndPlay(0);
}

void DeiTianXiaMove::hideMove()
{
    if (const auto player = std::exchange(player_, nullptr)) {
        player->stop(); // its last step would end the next banner
        BattlePlayer::clearPlayer(player);
    }
    removeFromParent();
    AniManager::disposeAni(std::exchange(stamp_, nullptr));
    AniManager::disposeAni(std::exchange(king_, nullptr));
    removeAll();
}

} // namespace game
