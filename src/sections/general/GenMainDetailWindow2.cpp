#include "sections/general/GenMainDetailWindow2.h"

#include "ani2d/AniManager.h"
#include "basic/component/opt/TabTFOptions.h"
#include "basic/language/Say.h"
#include "basic/net/logic/PushNotices.h"
#include "basic/usrdtsystem/UGenList.h"
#include "basic/usrdtsystem/UPropList.h"
#include "basic/usrdtsystem/gcondt/ConGenEquBase.h"
#include "basic/usrdtsystem/gcondt/ConPropBase.h"
#include "basic/usrdtsystem/rules/Training.h"
#include "core/Sections.h"
#include "sections/general/detail/GenActionBar.h"
#include "sections/general/detail/GenJiuDanPanel.h"
#include "sections/general/detail/GenPanels.h"
#include "sections/general/detail/GenSkillPanel.h"
#include "sections/general/detail/GenStatusBlock.h"
#include "sections/general/detail/GenTopView.h"
#include "utils/events/TouchGuideManager.h"
#include "utils/sound/SoundManager.h"

namespace game {

using rt::Key;
using rt::Value;
using Ui = UiBaseConfig;

namespace {

constexpr int framesAfterFeeding = 5;

std::vector<std::string> tabsOf(const General& general)
{
    std::vector<std::string> names{"装备", "属下", "酒丹", say("genDetain_jineng")};
    if (general.mhTimes() >= 1) names.emplace_back(general.isGeneral() ? "狂化技" : "魔化技");
    return names;
}

} // namespace

// From back to front.
struct GenMainDetailWindow2::Parts
{
    rt::Ref<GenTopView> top;
    rt::Ref<GenStatusBlock> status;
    rt::Ref<QmTextfield> count;
    rt::Ref<QmImage> paper;
    rt::Ref<GenJiuDanPanel> wine;
    rt::Ref<rt::Sprite> otherPanel;
    rt::Ref<GenActionBar> bar;
    rt::Ref<TabTFOptions> tabs;

    std::vector<std::string> tabNames = {};
    rt::Rect cardStack = {}; // on the screen, while the skills show
    rt::Ref<Ani> redrawing = {};
};

Value GenMainDetailWindow2::createParam(const rt::Ref<General>& general,
                                        const std::vector<rt::Ref<General>>& generalList)
{
    const auto place = std::ranges::find(generalList, general);
    const Value param = rt::record({{"curGeneral", general},
                                    {"generalList", rt::array({generalList.begin(), generalList.end()})},
                                    {"indexList", place == generalList.end() ? 0 : place - generalList.begin()}});
    const Value guided = TouchGuideManager::recordParam, tab = guided["tabIndex"];
    if (guided["moduleName"] == NAME && !tab.isNothing() && rules::isWithin(rt::toInt(tab), EQUIPMENT, SKILLS))
        param.set("prveIndex", rt::toInt(tab));
    return param;
}

std::string GenMainDetailWindow2::getEquNameStr(const Key& genId, bool mainType, bool extType, bool closeType,
                                                const rt::Ref<General>& inGeneral)
{
    const Value names = rt::array(), cfg = inGeneral ? inGeneral->genCfg() : Value();
    const std::array isAsked{mainType, extType, closeType};
    for (std::size_t row = 0; row < isAsked.size(); ++row) {
        if (!isAsked[row]) continue;
        for (const Value kind :
             ConGenEquBase::instance().getGenCellEquTypeList(genId, GenEquList::TOTAL_EQU_CELL_LIST[row], cfg).items())
            if (const std::string name = ConPropBase::instance().getEquTypeName(int(row), rt::toInt(kind));
                !name.empty()) // the default king may also use a kind that nobody makes
                names.push(name);
    }
    return names.join("、");
}

// --- Life

GenMainDetailWindow2::GenMainDetailWindow2() : ModWinBase(NAME) {}

GenMainDetailWindow2::~GenMainDetailWindow2() = default;

bool GenMainDetailWindow2::reset(const Value& actPar)
{
    return actPar["generalList"].size() > 0 && ModWinBase::reset(actPar);
}

void GenMainDetailWindow2::initUiFun()
{
    ModWinBase::initUiFun();
    setBottom();
    const auto add = [&](rt::Sprite& layer, auto part) {
        const auto node = keep(std::move(part));
        layer.addChild(node);
        return node;
    };
    rt::Sprite &behind = *bottomSprite(), &front = *topSprite();
    parts_ = std::make_unique<Parts>(Parts{.top = add(behind, rt::make<GenTopView>(*this)),
                                           .status = add(front, rt::make<GenStatusBlock>()),
                                           .count = add(front, makeText(QmTFStyle::GenFight_TipTF, "", 1)),
                                           .paper = add(front, QmImage::borrow("gen_ground", NAME)),
                                           .wine = add(front, rt::make<GenJiuDanPanel>(modStageW())),
                                           .otherPanel = add(front, rt::make<rt::Sprite>()),
                                           .bar = add(front, rt::make<GenActionBar>(modStageW())),
                                           .tabs = add(front, TabTFOptions::borrow())});
    parts_->count->moveTo(Ui::leftGap2(), Ui::topY1() + Ui::verSpace1());
    parts_->tabs->setTabSltChgCallBack(rt::handler(this, &GenMainDetailWindow2::onTab));
}

void GenMainDetailWindow2::disposeUiFun()
{
    AniManager::disposeAni(parts_->redrawing);
    parts_.reset();
    ModWinBase::disposeUiFun();
}

void GenMainDetailWindow2::initEvtFun()
{
    ModWinBase::initEvtFun();
    listen(Logic16Editor::EVENT, rt::handler(this, &GenMainDetailWindow2::onFed));
    listen(Logic17Editor::EVENT, rt::handler(this, &GenMainDetailWindow2::onFed));
    listen(Logic33Editor::EVENT_NAME, rt::handler(this, &GenMainDetailWindow2::onSkillsRedrawn));
    watch(UGenList::instance(), rt::handler(this, &GenMainDetailWindow2::onGeneralChange));
    refreshOn(UPropList::instance(), rt::handler(this, &GenMainDetailWindow2::refresh));
}

void GenMainDetailWindow2::showFun()
{
    ModWinBase::showFun();
    setLayersVisible(true);
    openRecord();
}

void GenMainDetailWindow2::hideFun()
{
    DelayCall::dlt(std::exchange(fedKey_, 0));
    parts_->bar->stop();
    parts_->top->clear();
    setLayersVisible(false);
    curGeneral_ = nullptr;
    record_ = changeAddObj_ = {};
    ModWinBase::hideFun();
}

void GenMainDetailWindow2::coveredWhole() { setLayersVisible(false); }

// Uncovered, it is as it was; it has followed its general meanwhile.
void GenMainDetailWindow2::doSecAutoStart()
{
    setLayersVisible(true);
    if (sectionSwitch().identity() != record_.identity()) openRecord();
}

void GenMainDetailWindow2::openRecord()
{
    record_ = sectionSwitch();
    tabIndex_ = rt::toInt(record_["prveIndex"].orElse(tabIndex_));
    refreshView(true);
}

void GenMainDetailWindow2::setLayersVisible(bool isVisible)
{
    bottomSprite()->setVisible(isVisible);
    topSprite()->setVisible(isVisible);
    if (parts_) parts_->top->setBodyVisible(isVisible);
}

// --- Refreshing. Each part stands on the one before it.

void GenMainDetailWindow2::refreshView(bool isRefresh)
{
    if (isRefresh) takePage();
    if (!curGeneral_) return;
    if (tabIndex_ == TRANSFORMATION && curGeneral_->mhTimes() < 1) tabIndex_ = EQUIPMENT;
    const int pages = record_["generalList"].size();
    const double baseline = refreshCenterView(refreshDownView());

    parts_->bar->refresh(curGeneral_, pages > 1);
    parts_->bar->setY(baseline + 0.3 * Ui::verSpace0() - parts_->bar->height());
    parts_->count->setText(rt::textOf(rt::toInt(record_["indexList"]) + 1, "/", pages));
    // When many lists of skills push the tabs up he sinks behind them a little, so that his face still shows.
    const double usual = Ui::bottomY1() - parts_->wine->height() - 2 * Ui::verSpace2() - parts_->tabs->height();
    const double room = usual - Ui::topY1();
    parts_->top->refresh(curGeneral_, std::min(usual, baseline + 0.2 * room), room);
    parts_->status->refresh(curGeneral_, changeAddObj_, modStageW() - Ui::modBottomGap() - Ui::verSpace1(),
                            parts_->bar->y() - Ui::verSpace0(), parts_->bar->y() - Ui::topY1());
    if (tabIndex_ == WINE_AND_PILLS && Sections::curSecVec().back().get() == this) parts_->bar->showTipXingDongLi();
}

void GenMainDetailWindow2::takePage()
{
    changeAddObj_ = {};
    curGeneral_ = record_["generalList"][rt::toInt(record_["indexList"])].as<General>();
}

void GenMainDetailWindow2::turnPage(int step)
{
    const int pages = record_["generalList"].size();
    record_.set("indexList", (rt::toInt(record_["indexList"]) + step + pages) % pages);
    SoundManager::instance().PlaySound("tongyong");
    refreshView(true);
}

// No panel is lower than that of wine and pills, so the tabs stay where they are unless skills need more.
double GenMainDetailWindow2::refreshDownView()
{
    const double width = modStageW();
    rt::Ref<Sheet> panel;
    rt::Rect cards;
    if (tabIndex_ == EQUIPMENT) panel = makeEquipPanel(curGeneral_, width);
    if (tabIndex_ == ASSISTANTS) panel = makeVicePanel(curGeneral_, width);
    if (tabIndex_ == TRANSFORMATION) panel = makeKmSkillPanel(curGeneral_, width);
    if (tabIndex_ == SKILLS) {
        const auto skills = rt::make<GenSkillPanel>(curGeneral_, width);
        cards = skills->cardStack();
        panel = skills;
    }
    if (parts_->redrawing) parts_->redrawing->setVisible(tabIndex_ == SKILLS);
    parts_->wine->setVisible(!panel);
    parts_->otherPanel->removeAll();
    if (panel) {
        parts_->otherPanel->addChild(panel);
    } else {
        parts_->wine->refresh(curGeneral_);
        panel = parts_->wine;
    }
    const double height = std::max(parts_->wine->height() + 2 * Ui::verSpace2(), panel->height() + 2 * Ui::verSpace1());
    const double top = Ui::bottomY1() - height;
    panel->setY(top + (height - panel->height()) / 2);
    parts_->cardStack = {cards.x, cards.y + panel->y(), cards.width, cards.height};
    parts_->paper->setY(top);
    parts_->paper->setWidth(width);
    parts_->paper->setHeight(height);
    onTap(*parts_->paper, NAME, "paper", [] {}); // what has sunk behind it is out of reach
    return top;
}

double GenMainDetailWindow2::refreshCenterView(double bottom)
{
    TabTFOptions& tabs = *parts_->tabs;
    if (const auto names = tabsOf(*curGeneral_); names != parts_->tabNames) {
        tabs.resetTabItems(parts_->tabNames = names, tabIndex_, NAME, 0, names.size() > TRANSFORMATION);
        tabs.resetTabEvent(topSprite().get());
    }
    if (tabs.selectedIndex() != tabIndex_) tabs.setSelectedIndex(tabIndex_);
    tabs.setY(bottom - tabs.height());
    tabs.setTabEvtRect(0, bottom, modStageW(), Ui::bottomY1() - bottom);
    return tabs.y();
}

// --- Events

void GenMainDetailWindow2::onTab(int index)
{
    tabIndex_ = index;
    refresh();
}

// Those who serve him count too, and the store tells of all of them.
void GenMainDetailWindow2::onGeneralChange(const DataChange& change)
{
    if (!curGeneral_ || change.area != curGeneral_->area()) return;
    if (change.subKey == curGeneral_->genKey() || keyOf(change.value["chiefKey"]) == curGeneral_->genKey())
        refreshSoon(rt::handler(this, &GenMainDetailWindow2::refresh));
}

void GenMainDetailWindow2::onFed(const Key& notice, const Value& answer)
{
    const Value result = answer["gids"][0];
    if (!curGeneral_ || keyOf(result["gid"]) != curGeneral_->genKey()) return;
    changeAddObj_ = result["rtnAddObj"];
    if (changeAddObj_.truthy()) parts_->wine->celebrate(notice.text() == Logic16Editor::EVENT);
    DelayCall::dlt(fedKey_);
    fedKey_ = DelayCall::addFrameEvtFun(NAME, rt::handler(this, &GenMainDetailWindow2::refresh), 1, framesAfterFeeding);
}

void GenMainDetailWindow2::onSkillsRedrawn(const Key&, const Value& answer)
{
    if (!curGeneral_ || keyOf(answer["gid"]) != curGeneral_->genKey()) return;
    AniManager::disposeAni(parts_->redrawing);
    const int lists = curGeneral_->genSkillList().skillListMaxNum();
    if (tabIndex_ != SKILLS || lists < 2 || lists > 4) return;
    const auto light = parts_->redrawing = AniManager::playAni(rt::textOf("get_skill_refresh", lists));
    const rt::Rect& cards = parts_->cardStack;
    setScale(*light, cards.height / light->realHeight());
    light->moveTo(cards.x + (cards.width - light->realWidth()) / 2, cards.y);
    topSprite()->addChild(light);
}

} // namespace game
