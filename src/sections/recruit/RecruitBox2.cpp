/*
 * Shows the recruiting options of one currency and sends the chosen one to the server. initUiFun
 * builds a block for each type in advance; runCurModFun then picks one by type_, fills it, places
 * it and sets the scene around it. Changed user data runs refreshBlock again and a tap runs
 * onOption. An act is an index into both recruitKinds and words, and it is also what the server
 * receives. The price shown and the price sent both come from costOf.
 */
#include "sections/recruit/RecruitBox2.h"

#include "basic/component/button/QmBtnPm.h"
#include "basic/component/button/TipHelpBtn.h"
#include "basic/language/Say.h"
#include "basic/net/NetCCmdType.h"
#include "basic/net/command/Send.h"
#include "basic/usrdtsystem/GTimer.h"
#include "basic/usrdtsystem/MainBlock.h"
#include "basic/usrdtsystem/UVip.h"
#include "basic/usrdtsystem/gcondt/ConBasicPubBase.h"
#include "basic/usrdtsystem/gcondt/ConVipBase.h"
#include "component/Placing.h"
#include "component/UiBaseConfig.h"
#include "sections/recruit/RecruitUtils.h"
#include "utils/user/UserData.h"

namespace game {

using rt::Key;
using rt::Value;

namespace {

using Ui = UiBaseConfig;
using rules::RecruitKind, rules::recruitKinds;

struct Panel // by type
{
    const char *scene, *title;
    const char *tag, *buttonText;
};
// The order is that of the types in createParam: 0, 1, 2.
constexpr Panel panels[] = {
    {.scene = "weicai", .title = "weicai_zi", .tag = "tqzSureClickFun", .buttonText = "tqzSureClickName"},
    {.scene = "qiuxian", .title = "qiuxian_zi", .tag = "ybzSureClickFun", .buttonText = "ybzSureClickName"},
    {.scene = "sangu", .title = "sangu_zi", .tag = "zxjSureClickFun", .buttonText = "zxjSureClickName"},
};

struct Words // by act
{
    const char *label, *touchKey, *count;
    const char* barred = nullptr; // in place of the count where none is allowed
    const char* description;
};
// The entries must stand in the order of recruitKinds, as both are read with the same act. The
// size is taken from there, so a kind added without its words would leave null pointers here.
constexpr Words words[std::size(recruitKinds)] = {
    {.label = "zhaoxian_zhencaishixue",
     .touchKey = "tqzOptionText",
     .count = "zhaoxian_tqzTimes",
     .description = "zhaoxian_tqzDes"},
    {.label = "zhaoxian_rencaijiji",
     .touchKey = "tqcjzOptionText",
     .count = "zhaoxian_tqcjzTimes",
     .barred = "zhaoxian_tqcjzTimes2",
     .description = "zhaoxian_tqcjzDes"},
    {.label = "zhaoxian_xiancaijunzi",
     .touchKey = "ybzOptionText",
     .count = "zhaoxian_ybzTime",
     .description = "zhaoxian_ybzDes"},
    {.label = "zhaoxian_qunxianqunju",
     .touchKey = "ybcjzOptionText",
     .count = "zhaoxian_ybcjzTime",
     .barred = "zhaoxian_ybcjzTime2",
     .description = "zhaoxian_ybcjzDes"},
    {.label = "zhaoxian_maoluyinshi",
     .touchKey = "zxjOptionText",
     .count = "zhaoxian_zxjTime",
     .description = "zhaoxian_zxjDes"},
};

constexpr double leastBand = 0.3; // of the map's height, for the block
constexpr auto usualHost = "g1263";

// An unknown type falls back to panel 0, so a scene can be drawn even where block() finds nothing.
const Panel& panelOf(int type) { return panels[type >= 0 && type < std::ssize(panels) ? type : 0]; }

int countOf(int act)
{
    const auto& clock = GTimer::instance();
    return rules::recruitsToday(recruitKinds[act], mainBlock(), {clock.getLocalSecondsOffset()}, clock.getTimeStamp());
}

// The count is the number already taken, so 0 gives the price of the day's first.
Value costOf(int act, int count) { return rules::recruitCost(recruitKinds[act], mainBlock(), count); }

} // namespace

// --- Life

void RecruitBox2::initUiFun()
{
    TopAniModWinBase::initUiFun();
    aniName = panelOf(rt::toInt(sectionSwitch()["type"])).scene;
    initAniUi();
    vipConfig_ = ConVipBase::instance().getTotalVipConfig();
    // One block per panel, in order, so that block() can use the type as an index.
    for (int type = 0; type < std::ssize(panels); ++type)
        blocks_.push_back(makeBlock(type));
}

void RecruitBox2::disposeUiFun()
{
    blocks_.clear();
    vipConfig_ = {};
    TopAniModWinBase::disposeUiFun();
}

void RecruitBox2::initEvtFun()
{
    TopAniModWinBase::initEvtFun();
    watchUserData(rt::handler(this, &RecruitBox2::refreshBlock));
}

void RecruitBox2::runCurModFun()
{
    TopAniModWinBase::runCurModFun();
    // Forgetting the last text makes showSelected set it again; otherwise an unchanged description
    // would be skipped when the window is shown anew.
    passing_.clear();
    type_ = rt::toInt(sectionSwitch()["type"]);
    vip_ = UVip::instance().getUsrVipLv();
    // This comes after type_ and vip_, which it reads, and before placeBlock, which measures the
    // height of the filled sheet.
    refreshBlock();
    if (block()) placeBlock(*block());
    refreshScene();
}

void RecruitBox2::stopCurModFun()
{
    for (const Block& each : blocks_)
        each.sheet->removeFromParent();
    TopAniModWinBase::stopCurModFun();
}

// --- What is shown

RecruitBox2::Block RecruitBox2::makeBlock(int type)
{
    Block made{keep(rt::make<Sheet>(modStageW()))};
    Sheet& sheet = *made.sheet;
    for (int act = 0; act < std::ssize(recruitKinds); ++act) {
        if (recruitKinds[act].type != type) continue;
        const auto box = sheet.add(KivOptionText::borrow());
        box->init(say(words[act].label), words[act].touchKey, Ui::fontSize1(), Ui::fontColor3()); // as its count
        // The list is still empty only for the first option, so that one starts selected and
        // without a gap above it. The option is therefore stored last, after both tests.
        box->setSelected(made.options.empty());
        sheet.put(*box, sheet.left(), made.options.empty() ? 0 : Ui::verSpace2());
        onTap(*box, NAME, box->key(), [this, act] { onOption(act); });
        made.options.push_back({act, box, sheet.label("", 0, 0)});
    }
    sheet.line();
    // Each type needs at least one kind, or options[0] does not exist. The price for a count of 0
    // holds the place until showSelected puts in the current one.
    made.cost = sheet.cost(costOf(made.options[0].act, 0));
    if (type == RecruitKind::VOUCHER) {
        const auto help = sheet.add(TipHelpBtn::borrow());
        help->resetHelpTipBtn("zhaoxian_sangu");
        // The help button takes the right end of the cost line: with the sheet's right edge at 600
        // and a width of 40, its box starts at 560.
        centreIn(*help, {sheet.right() - help->width(), made.cost->y(), help->width(), made.cost->height()});
    }
    sheet.line();
    return made;
}

RecruitBox2::Block* RecruitBox2::block()
{
    return type_ >= 0 && type_ < std::ssize(blocks_) ? &blocks_[std::size_t(type_)] : nullptr;
}

void RecruitBox2::placeBlock(Block& shown)
{
    const Panel& panel = panelOf(type_);
    setTopAniDownBtnList(rt::array({rt::record({{"bType", 4},
                                                {"type", QmBtnPm::COLOR_RED},
                                                {"name", say(panel.buttonText)},
                                                {"nameKey", rt::textOf(NAME, "_", panel.tag)},
                                                {"tag", panel.tag}})}),
                         rt::handler(this, &RecruitBox2::recruit));
    const double gap = Ui::verSpace1(), height = shown.sheet->height();
    // Half of what the sheet and six gaps leave of the least band, and 0 for a tall sheet. With a
    // map height of 1000, a sheet of 180 and gaps of 10 it is (300 - 180 - 60) / 2 = 30. The sheet
    // then starts 210 above useDownY, and the canvas ends 70 above the sheet.
    const double spare = std::max(leastBand * Ui::mapH1() - height - 6 * gap, 0.0) / 2;
    shown.sheet->setY(useDownY - spare - height);
    bottomSprite()->addChild(shown.sheet);
    canvasHeight = shown.sheet->y() - spare - 4 * gap; // the button that closes has room above the first count
}

void RecruitBox2::refreshScene()
{
    const Panel& panel = panelOf(type_);
    aniName = panel.scene;
    refreshTopAni();
    const Value host = ConBasicPubBase::instance().getBasicPubKeyVal("jiudanzhaoxianRoleZiAni")[panel.scene];
    const auto isZero = [&](const char* field) { return rt::toInt(host[field]) == 0; };
    // The flags fanzhuan and zi count as zero only where the scene has a record; without one both
    // arguments are false. A record without a gid gets the usual host.
    refreshGenAni(keyOf(host["gid"].orFalsy(usualHost)), isZero("left"), host.isRecord() && isZero("fanzhuan"));
    refreshZi(panel.title, host.isRecord() && isZero("zi"));
}

void RecruitBox2::refreshBlock()
{
    const Block* shown = block();
    if (!shown) return;
    // The voucher's box can be switched off by a tap, and showSelected follows the selected option
    // without a test, so one has to be selected first.
    if (!shown->selected()) shown->options[0].box->setSelected(true);
    for (const auto& [act, box, count] : shown->options) {
        const int most = RecruitUtils::getCurTimes(recruitKinds[act].key, vip_, vipConfig_);
        const Words& own = words[act];
        // With a limit of 0, act 1 shows its barred text, while act 0, which has none, still shows
        // its count and limit.
        count->setText(most <= 0 && own.barred
                           ? say(own.barred)
                           : say(own.count, rt::record({{"curTime", countOf(act)}, {"maxTime", most}})));
        putRightOf(*count, *box, Ui::leftGap2());
    }
    showSelected(*shown);
}

void RecruitBox2::showSelected(const Block& shown)
{
    const int act = shown.selected()->act;
    // The price of the next recruit after today's count, beside the price of the first.
    const Value cost = costOf(act, countOf(act)), first = costOf(act, 0);
    shown.cost->resetItems(cost, false, type_ == RecruitKind::VOUCHER);
    // The tag appears only when the price has risen: if the first costs 100 and the next 150, it
    // names 100.
    shown.cost->setTagType(cost[0]["num"].number() > first[0]["num"].number(),
                           rt::record({{"countTxt", say("zhaoxian_dearer", rt::record({{"num", first[0]["num"]}}))}}));
    const std::string description = say(words[act].description);
    // The exchange stores the new text and hands back the old one. A refresh with the same option
    // therefore leaves the band alone, though the cost above is always renewed.
    if (std::exchange(passing_, description) == description) return;
    clearDownTxt();
    setDownTxt(description, -1, true);
}

// --- What the player does

const RecruitBox2::Option* RecruitBox2::Block::selected() const
{
    // The boxes themselves hold the choice, so it cannot differ from what the player sees.
    const auto found = std::ranges::find_if(options, [](const Option& option) { return option.box->selected(); });
    return found == options.end() ? nullptr : &*found;
}

void RecruitBox2::onOption(int act)
{
    const Block& shown = *block();
    // A voucher block works with its first box alone, which a tap turns on or off. The cost and
    // the text stay as they are.
    if (type_ == RecruitKind::VOUCHER) return shown.options[0].box->setSelected(!shown.selected());
    for (const Option& option : shown.options)
        option.box->setSelected(option.act == act);
    showSelected(shown);
}

// With no block or no selected option nothing is sent. The price is worked out afresh from the
// current count.
void RecruitBox2::recruit()
{
    if (const Option* option = block() ? block()->selected() : nullptr)
        sendHome(NetCCmdType::ZHAOXIAN_COMMAND,
                 {{"act", option->act}, {"price", costOf(option->act, countOf(option->act))}});
}

} // namespace game
