#include "sections/teaching/TeachViews.h"

#include "basic/usrdtsystem/UMission.h"
#include "basic/usrdtsystem/UTeach.h"
#include "basic/usrdtsystem/mission/Mission.h"
#include "component/Placing.h"

namespace game {

namespace {

using Ui = UiBaseConfig;

constexpr auto NAME = "Teaching";
constexpr double paintingShape = 1280.0 / 720;

} // namespace

TeachData::TeachData(const rt::Value& stage)
    : name(rt::toText(stage["name"].orElse(""))),
      sceneCfg(UTeach::instance().getSceneIdCfg(rt::toText(stage["sceneId"]))),
      missList(stage["missList"])
{}

void TeachScene::reset(const rt::Value& sceneCfg)
{
    removeAll();
    places_ = sceneCfg["places"];
    const rt::Rect side{0, 0, Ui::rightSideModStageW(), Ui::stageH()};
    const double width = std::max(side.width, side.height / paintingShape), height = width * paintingShape;
    addChild(makeImage(rt::toText(sceneCfg["picture"]), NAME,
                       {(side.width - width) / 2, (side.height - height) / 2, width, height}));
    setClipRect(side);
}

double TeachScene::getPotionX(int index) const { return share(index, 0) * Ui::rightSideModStageW(); }
double TeachScene::getPotionY(int index) const { return share(index, 1) * Ui::stageH(); }

void Postion::reset(const rt::Key& missId, bool isLast, const Handler& onTap)
{
    removeAll();
    missId_ = missId;
    const double size = Ui::px(isLast ? 132 : 104);
    const rt::Rect band{-Ui::px(115), size / 2, Ui::px(230), Ui::px(46)};
    const auto name = makeText(QmTFStyle::jiaochang_TF, Mission::ofId(missId)->name());
    shrinkTo(*name, band.width * 0.55);
    centreIn(*name, band);

    drum_ = rt::make<ButtonBase>();
    drum_->init();
    drum_->resetTouchSize(0, band.height, size / 4, size / 4);
    showState();
    drum_->setBkWidth(size);
    drum_->setBkHeight(size);
    drum_->moveTo(-size / 2, -size / 2);
    drum_->setMouseEvtFun(rt::handler(this, [this, onTap](ButtonBase&) { onTap(*this); }));

    addChild(makeImage("level_band", NAME, band));
    addChild(name);
    addChild(drum_);
}

void Postion::showState()
{
    const auto& missions = UMission::instance();
    const rt::Key look = missions.isMissComplete(missId_) ? "jiaochang_done"
                         : missions.isMissStart(missId_)  ? "jiaochang_open"
                                                          : "jiaochang_shut";
    if (drum_->clsName() != look) drum_->setClsName(look);
}

} // namespace game
