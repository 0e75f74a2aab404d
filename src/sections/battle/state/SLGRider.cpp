#include "sections/battle/state/SLGRider.h"

#include "basic/component/processbar/Blood.h"
#include "basic/usrdtsystem/rules/Board.h"
#include "component/Placing.h"
#include "sections/worldmap/slg/SlgCamera.h"

namespace game {

using Ui = UiBaseConfig;

namespace {

constexpr double leaderSide = 68, followerSide = 46, followerStep = 36, barWidth = 104; // pixels of the design
constexpr double tallSize = 1.5; // of the figure, since a tall stage shows the field from farther away

} // namespace

SLGRider::SLGRider(const rt::Ref<rt::scene::Container>& land, rt::Sprite& layer, const std::string& side)
    : isEnemy_(side == rules::Board::enemy),
      figure_(rt::make<Rider>(land, side, Ui::isHorVersionClient() ? 1 : tallSize))
{
    layer.addChild(badge_);
}

SLGRider::~SLGRider()
{
    parts_.giveBackAll();
    badge_->removeFromParent();
}

void SLGRider::show(const std::vector<rt::Ref<General>>& generals, double health, bool hasActed,
                    const CirIconBase::Handler& tap)
{
    general_ = generals.front();
    figure_->takeHorse(general_->genObj()["isMain"].truthy()); // a leader is known by his white one
    parts_.giveBackAll();
    const double left = -Ui::px(leaderSide + barWidth) / 2, barLeft = left + Ui::px(leaderSide - 6);

    const auto bar = parts_.keep(rt::make<Blood>(Blood::BACK, isEnemy_ ? Blood::FOE : Blood::FRIEND), "def");
    setScale(*bar, Ui::px(barWidth) / bar->width());
    bar->setPercent(health, 1);
    bar->moveTo(barLeft, Ui::px(8));
    badge_->addChild(bar);

    for (int rank = int(generals.size()) - 1; rank >= 0; --rank) {
        const auto& general = generals[std::size_t(rank)];
        const rt::Rect box =
            rank ? rt::Rect{barLeft + Ui::px(followerStep) * (rank - 1), Ui::px(26), Ui::px(followerSide), 0}
                 : rt::Rect{left, 0, Ui::px(leaderSide), 0};
        const auto frame = parts_.keep(rt::make<rt::Sprite>(), "def");
        const auto head = parts_.keep(GenCIconBtn::borrow(), "def");
        head->resetCirIconBtn(general);
        head->setMouseEvtFun(tap);
        frame->addChild(head);
        if (general->genObj()["isMain"].truthy())
            frame->addChild(
                makeImage("battle_main", NAME,
                          {-0.12 * head->width(), -0.12 * head->width(), 0.5 * head->width(), 0.5 * head->width()}));
        setScale(*frame, box.width / head->width());
        frame->moveTo(box.x, box.y);
        badge_->addChild(frame);
    }
    badge_->setAlpha(hasActed ? 0.55 : 1);
}

bool SLGRider::update(double ms)
{
    const bool isUnderWay = figure_->ride(ms);
    const rt::Point seen = SlgCamera::getInstance().project(figure_->place());
    badge_->moveTo(std::round(seen.x), std::round(seen.y));
    return isUnderWay;
}

} // namespace game
