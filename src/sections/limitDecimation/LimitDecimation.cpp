#include "sections/limitDecimation/LimitDecimation.h"

#include "basic/language/Say.h"
#include "basic/net/command/Send.h"
#include "basic/net/logic/PushNotices.h"
#include "basic/usrdtsystem/Now.h"
#include "basic/usrdtsystem/gcondt/ConAtvImgCoordBase.h"
#include "component/Placing.h"
#include "component/scrollArea/ScrollArea.h"
#include "component/text/KivCDText.h"
#include "runtime/value/Text.h"
#include "sections/limitDecimation/ShowLimitIteam.h"

namespace game {

using Ui = UiBaseConfig;
using rt::Value;

std::string LimitDecimation::missId() const { return textOrEmpty(sectionSwitch()["missId"]); }

std::string LimitDecimation::ldId() const
{
    const auto parts = rt::split(missId(), "_");
    return parts.size() > 1 ? parts[1] : missId();
}

Value LimitDecimation::ldCfg() const { return ConPart{"limitDecimation"}(rt::Key(ldId())); }

Value LimitDecimation::getAtvConfig() const { return ConAtvPubBase::instance().getAtvConfig(PUBLICKEY)[ldId()]; }

Value LimitDecimation::getAtvImgConfig() const { return ConAtvImgCoordBase::instance().getAtvImgConfig(ldId()); }

// --- Life

void LimitDecimation::stop(bool)
{
    atvData_ = {};
    release();
}

void LimitDecimation::initEvtFun()
{
    AtvModWinBase::initEvtFun();
    listen(Logic116Editor::EVENT, rt::handler(this, &LimitDecimation::getDataOk));
}

void LimitDecimation::runCurModFun()
{
    AtvModWinBase::runCurModFun();
    if (!atvData_.isNothing()) return;
    sendTo(UserData::getCurAreaKey(), NetCCmdType::DO_LIMITDEC, {{"doType", 0}, {"missId", missId()}, {"id", ldId()}});
    refreshUi();
}

void LimitDecimation::getDataOk(const rt::Key&, const Value& data)
{
    if (data.isNothing()) return;
    atvData_ = data;
    refreshUi();
}

// --- What it shows

void LimitDecimation::refreshUi()
{
    if (!uiExist() || !ldCfg().isRecord()) return;
    giveBackAll("page");
    const auto add = [this](auto widget) {
        const auto node = keep(std::move(widget), "page");
        bottomSprite()->addChild(node);
        return node;
    };
    const rt::Rect plate{(modStageW() - Ui::ServerButton_W()) / 2, stY() - Ui::ServerButton_H() / 2,
                         Ui::ServerButton_W(), Ui::ServerButton_H()};
    add(makeImage("fk_card0", NAME, plate));
    centreIn(*add(makeText(QmTFStyle::ServerStatus_TF, textOrEmpty(ldCfg()["title"]))), plate);
    if (atvData_.isNothing()) return;

    const auto left = add(KivCDText::borrow());
    left->resetCDTime(QmTFStyle::Atv_sgtx_TF, "d天h小时m分s秒", double(rt::toInt64(atvData_["finishTime"]) - now()), {},
                      say("limitDec_sheng"));
    const double top = stY() + Ui::verSpace5(), foot = Ui::stageH() - Ui::verSpace6();
    centreIn(*left, {0, foot, modStageW(), Ui::verSpace6()});

    const rt::Rect list{stX(), top, canvasWidth(), foot - top};
    add(makeImage("fk_card0_1", NAME, list));
    const double inset = Ui::leftGap3();
    addPrizes({list.x + inset, list.y + inset, list.width - 2 * inset, list.height - 2 * inset});
}

void LimitDecimation::addPrizes(const rt::Rect& box)
{
    const auto content = rt::make<rt::Sprite>();
    double y = 0;
    for (int i = 0; const Value prize : ldCfg()["rwdList"].items()) {
        const auto row = keep(ShowLimitIteam::borrow(), "page");
        row->resetData(rt::toInt(atvData_["remainList"][i++]), prize, box.width);
        row->setY(std::exchange(y, y + row->height()));
        content->addChild(row);
    }
    const auto area = keep(ScrollArea::borrow(), "page");
    area->setStyle(box.width, box.height, content);
    area->setItemSize(0, 0, box.width, y);
    area->moveTo(box.x, box.y);
    bottomSprite()->addChild(area);
}

} // namespace game
