#include "sections/huoyuetequan/HuoyueTequan.h"

#include "basic/component/back/Scenery.h"
#include "basic/component/opt/TabTFOptions.h"
#include "basic/net/command/EventCommands.h"
#include "basic/usrdtsystem/MainBlock.h"
#include "basic/usrdtsystem/UPrivilege.h"
#include "basic/usrdtsystem/UPropList.h"
#include "basic/usrdtsystem/gcondt/ConBasicPubBase.h"
#include "sections/message/MsgBoxV1.h"
#include "sections/pei/RewardWidgets.h"

namespace game {

namespace {

using Ui = UiBaseConfig;
using rt::Value;

constexpr auto page = "page", intro = "intro";

double introHeight() { return Ui::px(64); }

} // namespace

std::string HuoyueTequan::getTimeOpenStr(const rt::Key&, const rt::Key&) const { return say("hytq_tip"); }

// --- Life

void HuoyueTequan::initEvtFun()
{
    AtvModWinBase::initEvtFun();
    watchUserData(rt::handler(this, &HuoyueTequan::onData));
    refreshOn(UPropList::instance(), rt::handler(this, &HuoyueTequan::refreshIntro));
}

void HuoyueTequan::disposeEvtFun()
{
    dropPage();
    AtvModWinBase::disposeEvtFun();
}

void HuoyueTequan::runCurModFun()
{
    AtvModWinBase::runCurModFun();
    if (const Value id = getAtvConfig()["animationId"]; id.truthy()) setAnimationId(rules::keyOf(id));
    const double scrolled = panel_ ? panel_->itemY() : 0; // a message box has closed
    dropPage();

    std::vector<std::string> titles;
    for (const Value tab : getAtvConfig()["tabs"].items())
        titles.push_back(textOrEmpty(tab["title"]));
    bottomSprite()->addChild(keep(
        Scenery::wash(Scenery::wares, {0, 0, modStageW(), UiBaseConfig::stageH() - UiBaseConfig::verSpace5()}, 0.6),
        page));
    const auto tabs = keep(TabTFOptions::borrow(), page);
    tabs->setTabSltChgCallBack(rt::handler(this, &HuoyueTequan::onTab));
    tabs->resetTabItems(titles, tabIndex_, NAME);
    tabs->setY(stY());
    bottomSprite()->addChild(tabs);

    panel_ = keep(ScrollUiDisplay::borrow(), page);
    panel_->setScrollBase(modStageW(), canvasHeight() - tabs->height() - introHeight());
    panel_->setScrollEnable(false);
    panel_->setY(stY() + tabs->height());
    bottomSprite()->addChild(panel_);
    refreshCards();
    panel_->setItemY(scrolled);
    refreshIntro();
}

void HuoyueTequan::dropPage()
{
    cards_.clear();
    panel_ = nullptr;
    giveBackAll(page);
}

void HuoyueTequan::onData(const DataChange& change)
{
    if (!changesMainBlock(change) || !change.value.has("privilege")) return;
    const double scrolled = panel_->itemY();
    refreshCards();
    panel_->setItemY(scrolled);
}

void HuoyueTequan::onTab(int index)
{
    tabIndex_ = index;
    refreshCards();
    panel_->setItemY(0);
}

// --- The cards

std::vector<Value> HuoyueTequan::cardRecords() const
{
    std::vector<Value> records;
    for (const Value key : getAtvConfig()["tabs"][tabIndex_]["items"].items()) {
        const Value entry = ConBasicPubBase::instance().getBasicPubKeyVal("privilege")[key];
        for (int level = 0; level < rt::toInt(entry["times"]); ++level)
            records.push_back(rt::record({{"name", entry["name"]},
                                          {"des", entry["des"]},
                                          {"iconUrl", entry["iconUrl"]},
                                          {"price", entry["prize"]},
                                          {"propId", getAtvConfig()["costPropId"]},
                                          {"key", key},
                                          {"level", level},
                                          {"levels", entry["times"]},
                                          {"isOpen", UPrivilege::instance().getPrivilege(rules::keyOf(key)) > level}}));
    }
    return records;
}

void HuoyueTequan::refreshCards()
{
    const std::vector<Value> records = cardRecords();
    const double width = Ui::getCardWidth(), height = Ui::getCardHeight();
    const int columns = std::max(int(modStageW() / width), 1),
              gap = std::max(int((modStageW() - width * columns) / (columns + 1)), 0);
    while (cards_.size() < records.size())
        cards_.push_back(TequanItem::borrow());
    double bottom = 0;
    for (int i = 0; const auto& card : cards_) {
        if (i >= std::ssize(records)) {
            card->removeFromParent();
            continue;
        }
        card->callBackFun = rt::handler(this, &HuoyueTequan::onCard);
        card->resetTequanItem(records[std::size_t(i)]);
        panel_->addToItemSpr(card.ref(), gap + (width + gap) * (i % columns), gap + (height + gap) * (i / columns));
        bottom = card->y() + height + gap;
        ++i;
    }
    panel_->refreshItemSize(modStageW(), std::max(bottom, panel_->height()));
}

void HuoyueTequan::refreshIntro()
{
    giveBackAll(intro);
    const int held = UPropList::instance().getPropNum(rules::keyOf(getAtvConfig()["costPropId"]));
    keep(addLine(*bottomSprite(), QmTFStyle::Atv_Mainbody, say("tequan_intro", rt::record({{"num", held}})),
                 {stX(), Ui::stageH() - introHeight(), canvasWidth(), introHeight()}),
         intro);
}

void HuoyueTequan::onCard(const Value& record)
{
    if (record["isOpen"].truthy()) return;
    const auto open = [this, record] {
        DoAtvAction::dispatchCommand(
            NAME, rt::record({{"actType", 0}, {"key", record["key"]}, {"level", rt::toInt(record["level"]) + 1}}),
            textOrEmpty(sectionSwitch()["missId"]));
    };
    MsgBoxV1::ask(NAME, {.text = textOrEmpty(record["des"]), .confirm = {rt::handler(this, open)}});
}

} // namespace game
