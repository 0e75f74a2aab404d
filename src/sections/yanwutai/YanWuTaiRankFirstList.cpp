#include "sections/yanwutai/YanWuTaiRankFirstList.h"

#include "basic/component/button/QmBtnList.h"
#include "basic/component/button/QmBtnPm.h"
#include "basic/component/otherclass/AniMovie.h"
#include "basic/component/splitComponent/SplitComponent.h"
#include "basic/language/Say.h"
#include "component/Placing.h"
#include "component/Taps.h"
#include "sections/message/MsgBoxV1.h"
#include "sections/yanwutai/YanWuTaiRankJFList.h"
#include "sections/yanwutai/YanWuTaiRankListBox.h"
#include "sections/yanwutai/YanWuTaiRankSecondList.h"
#include "sections/yanwutai/model/YanWuTaiRanListManager.h"
#include "sections/yanwutai/view/YWTStage.h"
#include "utils/events/TouchObjects.h"

namespace game {

using Store = YanWuTaiRanListManager;
using Ui = UiBaseConfig;

YanWuTaiRankFirstList::YanWuTaiRankFirstList() : SidePanel(NAME, MONEY) {}
YanWuTaiRankFirstList::~YanWuTaiRankFirstList() = default;

// --- Life

void YanWuTaiRankFirstList::initFun() { YwtModelListManager::instance().setup(); }

void YanWuTaiRankFirstList::initUiFun()
{
    const auto shield = keep(rt::make<rt::Sprite>()); // keeps touches from the map
    topSprite()->addChild(shield);
    TouchObjects::add(shield.get(), NAME, "bkGroundMask", below(Ui::topY1()));
    addFlags();
    addBand();
}

void YanWuTaiRankFirstList::initEvtFun()
{
    SidePanel::initEvtFun();
    follow(Store::instance(), rt::handler(this, [this](const std::string& kind) {
               if (kind == Store::SHIQI) refreshDownTxt();
               if (kind == Store::ALL_LIST) refreshView();
           }));
    Store::netForRanAllList();
    Store::getYanWuTaiShiQi();
}

void YanWuTaiRankFirstList::showFun()
{
    SidePanel::showFun();
    topSprite()->setVisible(true);
    init3DView();
}

void YanWuTaiRankFirstList::hideFun()
{
    topSprite()->setVisible(false);
    dispose3DView();
    SidePanel::hideFun();
}

// The stage stands above the lower layers, where it would cover most other screens.
bool YanWuTaiRankFirstList::dormant(const rt::Key& nextSecName)
{
    if (nextSecName != MsgBoxV1::NAME) hide();
    return true;
}

void YanWuTaiRankFirstList::init3DView()
{
    dispose3DView();
    stage_ = rt::make<YWTStage>(topView3D(), rt::Rect{modStageStartX(), 0, modStageW(), Ui::stageH()});
}

void YanWuTaiRankFirstList::dispose3DView() { stage_ = nullptr; }

// --- What it shows

void YanWuTaiRankFirstList::addFlags()
{
    double end = modStageW() - Ui::leftGap2();
    const auto addFlag = [&](const rt::Key& clip, const rt::Key& key, double scale, std::function<void()> tapped) {
        const auto flag = keep(AniMovie::borrow());
        flag->resetAniMovie(clip);
        setScale(*flag, scale);
        const double width = scale * flag->realWidth();
        const rt::Rect box{end - width, Ui::topY1(), width, scale * flag->realHeight()};
        flag->moveTo(box.x, box.y);
        topSprite()->addChild(flag);
        onTap(*flag, NAME, key, box, [tapped] {
            if (Store::isOpen()) tapped();
        });
        end = box.x - Ui::verSpace1();
        return box;
    };
    addFlag("yanwutai_qizhijifen", "ywtBtn_phb", Ui::px(1),
            [this] { open(YanWuTaiRankJFList::NAME, YanWuTaiRankJFList::createParam()); });
    const rt::Rect prize = addFlag("yanwutai_qizhi", "ywtBtn_reward", Ui::px(0.75), [] { Store::send("rankReward"); });

    const auto mark = keep(AniMovie::borrow());
    mark->resetAniMovie("genhead_fengguan");
    mark->moveTo(prize.x - mark->realWidth() / 4, prize.y + mark->realHeight() / 2 + Ui::verSpace0());
    topSprite()->addChild(mark);
    mark_ = rt::Ref<rt::Node2D>(mark);
}

void YanWuTaiRankFirstList::addBand()
{
    const double line = Ui::px(56), row = Ui::px(104), top = Ui::bottomY1() - row - 2 * line;
    topSprite()->addChild(keep(makeImage("ywt_band", NAME, {0, top - line, modStageW(), row + 3 * line})));
    const auto addLine = [&](double y, int variant) {
        const auto field = keep(makeText(QmTFStyle::Intro_TF, " ", variant));
        field->setY(y + (line - field->height()) / 2);
        topSprite()->addChild(field);
        return field;
    };
    challenges_ = addLine(top, 3);
    season_ = addLine(top + line + row - Ui::verSpace1(), 0);

    const auto divider = keep(SplitComponent::borrow(SplitStyle::LINE_H1));
    centreIn(*divider, {0, top + line, modStageW(), 0});
    topSprite()->addChild(divider);

    const auto buttonOf = [](const char* tag, const char* textKey) {
        return QmBtnPm::getSglBtn(QmBtnPm::COLOR_YELLOW, say(textKey), tag, rt::textOf(NAME, "_", tag));
    };
    const auto buttons = keep(QmBtnList::borrow());
    buttons->resetQmBtnList(QmBtnPm::getAtsBtns(buttonOf("qunyin", "ywt_firstList_qunyin"),
                                                buttonOf("zuhe", "ywt_firstList_zuhe"),
                                                buttonOf("qita", "ywt_firstList_qita")),
                            rt::handler(this, &YanWuTaiRankFirstList::onButton));
    centreIn(*buttons, {0, top + line, modStageW(), row});
    topSprite()->addChild(buttons);
}

void YanWuTaiRankFirstList::refreshView()
{
    setLine(*challenges_.lock(), say("ywt_ranList_rankTimes2", Store::challenges()));
    mark_.lock()->setVisible(Store::isRewardWaiting());
    refreshDownTxt();
}

void YanWuTaiRankFirstList::refreshDownTxt()
{
    const Store& store = Store::instance();
    if (!store.getShiQiWeekIndex()) return; // the server has not answered yet
    const auto counters = rt::record({{"num1", store.getShiQiWeekIndex()},
                                      {"num2", store.getShiQiWeekDayIndex()},
                                      {"num3", store.getClearDayIndex()}});
    setLine(*season_.lock(), store.getClearDayIndex() ? say("ywt_time_tishi", counters) : say("ywt_time_last"));
}

void YanWuTaiRankFirstList::setLine(QmTextfield& line, const std::string& words) const
{
    line.setText(words);
    line.setX((modStageW() - line.width()) / 2);
}

// --- What the player does

void YanWuTaiRankFirstList::onButton(ButtonBase& button)
{
    if (!Store::isOpen()) return;
    const std::string cityId = rules::textOrEmpty(sectionSwitch()["cityId"]);
    if (button.label() == "qunyin")
        open(YanWuTaiRankListBox::NAME, YanWuTaiRankListBox::createParam(cityId, {rules::Ladder::MULTI}));
    else if (button.label() == "zuhe")
        open(YanWuTaiRankSecondList::NAME, CategoryList::createParam(cityId, MainCategoryModel::FIXED));
    else
        open(YanWuTaiRankSecondList2::NAME,
             CategoryList::createParam(cityId, YanWuTaiRankSecondList2::instance().lastTabIndex));
}

// A screen is not asked before one that it opens itself covers it.
void YanWuTaiRankFirstList::open(const rt::Key& screen, const rt::Value& parameter)
{
    hide();
    Sections::show(screen, NAME, parameter);
}

} // namespace game
