#include "sections/teaching/Teaching.h"

#include "basic/language/Say.h"
#include "basic/usrdtsystem/GTimer.h"
#include "basic/usrdtsystem/UMission.h"
#include "basic/usrdtsystem/UTeach.h"
#include "component/Placing.h"
#include "core/Sections.h"
#include "sections/Screens.h"
#include "sections/atvList/AtvRunning.h"
#include "sections/mainWindow/MainBtn.h"
#include "sections/message/FlyBox.h"
#include "sections/message/MsgBoxV1.h"
#include "utils/user/UserData.h"

namespace game {

namespace {

using Ui = UiBaseConfig;

constexpr double plateFace = 0.83; // of its width: the rest is its tail

} // namespace

void fillTeachingSeams()
{
    MainBtn::add({.key = "zhandoujiaoxue", .param = &Teaching::createParam, .shown = &Teaching::showBtn});
}

bool Teaching::showBtn()
{
    return UserData::getCurAreaKey() == UserData::pveKey() && !UTeach::instance().getNowTeach().isNothing();
}

// --- Its life

void Teaching::initComplete()
{
    ModWinBase::initComplete();
    if (data_) return;
    Sections::backSection(true);
    MsgBoxV1::showMsg(NAME, say("teach_noMiss"));
}

void Teaching::initUiFun()
{
    ModWinBase::initUiFun();
    scene_ = keep(rt::make<TeachScene>());
    const double width = Ui::px(420);
    plate_ = keep(makeImage(
        "jiaochang_di", NAME,
        {(Ui::rightSideModStageW() - width * plateFace) / 2, Ui::topH1() + Ui::verSpace1(), width, Ui::px(84)}));
    title_ = keep(makeText(QmTFStyle::jiaochang_TF, ""));
    bottomSprite()->addChild(scene_);
    bottomSprite()->addChild(plate_);
    bottomSprite()->addChild(title_);
}

void Teaching::disposeUiFun()
{
    markers_.clear();
    scene_ = nullptr;
    plate_ = nullptr;
    title_ = nullptr;
    data_.reset();
    ModWinBase::disposeUiFun();
}

void Teaching::initEvtFun()
{
    ModWinBase::initEvtFun();
    watchUserData(rt::handler(this, &Teaching::onData));
}

// --- What it shows

void Teaching::refresh()
{
    const rt::Value stage = UTeach::instance().getNowTeach();
    if (stage.isNothing()) return data_.reset();
    data_.emplace(stage);
    scene_->reset(data_->sceneCfg);

    title_->setText(data_->name);
    title_->moveTo(plate_->x() + (plate_->width() * plateFace - title_->width()) / 2,
                   plate_->y() + (plate_->height() - title_->height()) * 0.4);

    const int count = data_->missList.size();
    while (std::ssize(markers_) < count)
        markers_.push_back(keep(rt::make<Postion>()));
    for (int i = 0; i < count; ++i) {
        markers_[i]->reset(rt::toText(data_->missList[i]), i == count - 1, rt::handler(this, &Teaching::onMarker));
        markers_[i]->moveTo(scene_->getPotionX(i), scene_->getPotionY(i));
        bottomSprite()->addChild(markers_[i]);
    }
    for (int i = count; i < std::ssize(markers_); ++i)
        markers_[i]->removeFromParent();
}

void Teaching::onData(const DataChange&)
{
    for (const auto& marker : markers_)
        marker->showState();
}

void Teaching::onMarker(Postion& marker)
{
    const auto& missions = UMission::instance();
    if (missions.isMissComplete(marker.missId()))
        FlyBox::addFlyMsg(say("teach_miss_com"), NAME);
    else if (missions.isMissStart(marker.missId()))
        AtvRunning::runUsrMission(marker.missId(), NAME);
    else
        FlyBox::addFlyMsg(say("teach_miss_noStart"), NAME);
}

} // namespace game
