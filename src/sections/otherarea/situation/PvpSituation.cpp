#include "sections/otherarea/situation/PvpSituation.h"

#include "basic/component/icon/GangIcon.h"
#include "basic/language/Say.h"
#include "basic/usrdtsystem/GGangList.h"
#include "basic/usrdtsystem/gcondt/ConPvpBase.h"
#include "basic/usrdtsystem/rules/Arena.h"
#include "basic/usrdtsystem/rules/records/GuildRecord.h"
#include "utils/events/TouchObjects.h"
#include "utils/user/RootKey.h"

namespace game {

using rt::Value;
using Ui = UiBaseConfig;

namespace {

Value topOf(const Value& entries)
{
    return entries.slice(0, std::max(rt::toInt(ConPvpBase::instance().getPvpConfigByKey("showRankLen")), 0));
}

} // namespace

// --- The rankings

Value SitRank::all() { return rules::holdersOf(UserData::getAreaData(UserData::pvpKey(), RootKey::CITYS)); }
Value SitRank::ranking() { return topOf(all()); }

Value SitGangRank::ranking()
{
    const Value holders = SitRank::all();
    std::vector<Value> entries;
    for (const rules::GuildRecord guild : GGangList::instance().gangListObj().items()) {
        int cities = 0;
        for (const Value holder : holders.items())
            if (guild.members().has(keyOf(holder["uid"]))) cities += rt::toInt(holder["cityNum"]);
        if (cities)
            entries.push_back(rt::record(
                {{"name", guild["name"]}, {"icon", guild["icon"]}, {"gangName", guild.name()}, {"cityNum", cities}}));
    }
    std::ranges::stable_sort(entries, std::greater(), [](const Value& entry) { return entry["cityNum"].number(); });
    return topOf(rt::array(std::move(entries)));
}

void RankIteam::resetData(const Value& entry, int index, int kind)
{
    const std::string uid = textOrEmpty(entry["uid"]);
    beginSlip(uid == UserData::uid());
    addMedal(index, 1.05);
    if (kind == GUILD) {
        const auto emblem = add(GangIcon::borrow());
        emblem->resetGangIcon(textOrEmpty(entry["icon"]), GangIcon::SMALL);
        setScale(*emblem, std::min(0.8 * height() / emblem->height(), 1.0));
        place(*emblem, Ui::leftGap3());
        addWords(textOrEmpty(entry["gangName"]), MIDDLE, INK);
    } else {
        addName(uid, MIDDLE);
    }
    addAtEnd(say("pvpsit_cityNum", entry), MIDDLE);
}

// --- The window

void PvpSituation::initUiFun()
{
    setBottom();
    tabs_ = addTabs({say("pvpsit_geren"), say("pvpsit_banghui")}, rt::handler(this, &PvpSituation::selectTab));
    const rt::Rect room = below(Ui::topY1() + TabTFOptions::optionsHeight());
    const double footHeight = RankIteam::rowHeight() + 2 * Ui::verSpace1();
    addList({room.x, room.y, room.width, room.height - footHeight}, RankIteam::rowHeight());
    addOwnRow({room.x, room.bottom() - footHeight, room.width, footHeight});
    tabs_.lock()->resetTabEvent(bottomSprite().get(), room.x, room.y, room.width, room.height);
    shownTab_ = -1;
}

void PvpSituation::addOwnRow(const rt::Rect& box)
{
    const ListLayout layout = RankRow::layoutIn(box, RankIteam::rowHeight());
    foot_ = keep(rt::make<rt::Sprite>());
    foot_->moveTo(layout.margin.x, box.y + layout.margin.y);
    foot_->addChild(makeImage("Opt_BkPattern", NAME, {-layout.margin.x, -layout.margin.y, box.width, box.height}));
    bottomSprite()->addChild(foot_);
    ownRow_.emplace(*foot_, layout.cell);
}

void PvpSituation::disposeUiFun()
{
    ownRow_.reset();
    foot_ = nullptr;
    SidePanel::disposeUiFun();
}

void PvpSituation::runCurModFun() { selectTab(rt::toInt(sectionSwitch()["index"])); }

void PvpSituation::selectTab(int index)
{
    if (std::exchange(shownTab_, index) == index) return;
    if (sectionSwitch().isRecord()) sectionSwitch().set("index", index);
    tabs_.lock()->setSelectedIndex(index);
    showTab();
    if (index == RankIteam::GUILD) // nobody else need have asked for the guilds yet
        GGangList::instance().checkList(rt::handler(this, [this] {
            if (showing() && shownTab_ == RankIteam::GUILD) showTab();
        }));
}

void PvpSituation::showTab()
{
    const bool isOfGuilds = shownTab_ == RankIteam::GUILD;
    const auto fill = [kind = shownTab_](KivChildItem& cell) {
        cell.extraUiObj<RankIteam>().resetData(cell.itemDt(), cell.dataIndex(), kind);
    };
    const double room = Ui::bottomY1() - list()->y(), foot = RankIteam::rowHeight() + 2 * Ui::verSpace1();
    list()->resetScrollWH(modStageW(), isOfGuilds ? room : room - foot);
    keptItemY_ = 0;
    showRows(isOfGuilds ? SitGangRank::ranking() : SitRank::ranking(), rt::handler(this, fill));
    signIfEmpty();

    foot_->setVisible(!isOfGuilds);
    const Value holders = SitRank::all();
    int place = holders.size() - 1;
    while (place >= 0 && holders[place]["uid"] != UserData::uid())
        --place;
    ownRow_->resetData(place < 0 ? rt::record({{"uid", UserData::uid()}, {"cityNum", 0}}) : holders[place], place,
                       RankIteam::PLAYER);
}

} // namespace game
