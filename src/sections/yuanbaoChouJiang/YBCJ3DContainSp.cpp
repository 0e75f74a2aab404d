#include "sections/yuanbaoChouJiang/YBCJ3DContainSp.h"

#include "basic/fight/GenBase.h"

namespace game {

namespace {

constexpr auto folder = "fight/section/yuanbaochoujiang/";
constexpr double tileTop = 12, bagOffset = 16;      // the signs lie below the bag
constexpr double horseScale = 0.58, horseLean = 50; // degrees: from right above only his back would show

} // namespace

// --- One cell

YBCJ3DView::YBCJ3DView(const rt::Ref<rt::scene::Container>& board)
    : board_(board),
      tile_("ybcjTile", board),
      arrow_("ybcjArrow", board, rt::textOf(folder, "arrow")),
      bag_("ybcjBag", board)
{}

void YBCJ3DView::refresh(const YBCJModel& model)
{
    color_ = model.color;
    position_ = {rules::ingotX(model.col), tileTop, rules::ingotZ(model.row)};
    tile_.show(rt::textOf(folder, "tile", model.color));
    tile_->moveTo({position_.x, 0, position_.z});
    bag_->moveTo({position_.x, tileTop, position_.z + bagOffset});
    refreshBagId(model.rwdId);
    refreshBagVisible(true);

    // On the edge towards which the horse would run.
    const double angle = angleOfArrow(model.arrowType), radians = angle * std::numbers::pi / 180;
    const bool isAcross = model.arrowType == rules::ARROW_LEFT || model.arrowType == rules::ARROW_RIGHT;
    arrow_->setVisible(model.useColor0 == model.useColor1);
    arrow_->setRotationY(angle);
    arrow_->moveTo({position_.x + (isAcross ? std::cos(radians) * (rules::ingotColumn / 2 - 4) : 0), tileTop + 8,
                    position_.z + (isAcross ? bagOffset : -std::sin(radians) * rules::ingotRow / 2)});
}

void YBCJ3DView::refreshBagId(const std::string& rwdId)
{
    bagId_ = rwdId;
    if (!rwdId.empty()) bag_.show(rt::textOf(folder, rwdId));
}

// --- The board

YBCJ3DContainSp::YBCJ3DContainSp(const rt::Ref<rt::scene::Container>& board)
    : board_(board),
      horse_("ybcjHorse", stand_, GenBase::HORSE_MODEL),
      frameKey_(DelayCall::addFrameEvtFun("YBCJ3DContainSp", rt::handler(this, [this] {
                                              if (isHorseShown()) horse_.step();
                                          })))
{
    stand_->setRotationX(horseLean);
    board_->addChild(stand_);
    horse_.setScale(horseScale);
    hideHorse();
}

YBCJ3DContainSp::~YBCJ3DContainSp()
{
    DelayCall::dlt(frameKey_);
    stand_->removeFromParent();
}

void YBCJ3DContainSp::refreshViewList(std::span<const YBCJModel> models)
{
    ybcj3DViewVec.resize(models.size());
    for (std::size_t i = 0; i < models.size(); ++i) {
        if (!ybcj3DViewVec[i]) ybcj3DViewVec[i] = rt::make<YBCJ3DView>(board_);
        ybcj3DViewVec[i]->refresh(models[i]);
    }
}

rt::Ref<YBCJ3DView> YBCJ3DContainSp::getYbcj3DView(int index) const
{
    return std::size_t(index) < ybcj3DViewVec.size() ? ybcj3DViewVec[std::size_t(index)] : nullptr;
}

rt::Ref<YBCJ3DView> YBCJ3DContainSp::getYBCJ3DViewWithColor(int color) const
{
    const auto found = std::ranges::find_if(ybcj3DViewVec, [&](const auto& view) { return view->color() == color; });
    return found == ybcj3DViewVec.end() ? nullptr : *found;
}

} // namespace game
