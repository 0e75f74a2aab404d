#include "sections/atvList/ui/worldboss/WorldBossRank.h"

#include "basic/component/back/Scenery.h"
#include "basic/component/player/PlayerHead.h"
#include "basic/component/player/RankMedal.h"
#include "basic/language/Say.h"
#include "basic/net/command/Send.h"
#include "basic/net/logic/PushNotices.h"
#include "basic/usrdtsystem/UsrInfoList.h"
#include "basic/usrdtsystem/mission/Mission.h"
#include "component/Placing.h"

namespace game {

using rt::Value;
using Ui = UiBaseConfig;

namespace {

constexpr auto NAME = WorldBossRank::NAME;

// A column in the middle of a wide stage, where whole rows would be mostly empty.
double rowWidth() { return std::min(Ui::stageW(), 1.4 * Ui::bottomBarWid()) - 2 * Ui::leftGap3(); }

class WorldBossItemer final : public rt::Sprite
{
public:
    ~WorldBossItemer() override { forget(); }

    void refresh(const Value& record)
    {
        forget();
        removeAll();
        curUid_ = textOrEmpty(record["name"]);
        const rt::Rect box{0, 0, rowWidth(), Ui::headWH3()};
        addChild(makeImage("fk_card5_grid", NAME, box));
        addChild(makeImage(curUid_ == UserData::uid() ? "selectedTexture" : "fk_card4_grid", NAME, box));
        const auto medal = makeRankMedal(rt::toInt(record["index"]));
        medal->moveTo(Ui::leftGap2(), (box.height - medal->height()) / 2);
        addChild(medal);

        head_ = PlayerHead::borrow(curUid_);
        setScale(*head_, 0.76 * box.height / head_->width());
        head_->moveTo(boxOf(*medal).right() + Ui::leftGap3(), 0.12 * box.height);
        addChild(head_.ref());

        const double left = head_->x() + 0.76 * box.height + Ui::leftGap2();
        nickname_ = makeText(QmTFStyle::Rank_Name, "", 3);
        nickname_->moveTo(left + Ui::leftGap4(), 0.14 * box.height);
        addChild(nickname_);
        onInfo(curUid_);
        UsrInfoList::instance().registUsrInfoChanged(curUid_, listener_);
        addDamage(rt::toText(record["life"]),
                  {left, 0.5 * box.height, box.width - Ui::leftGap2() - left, 0.36 * box.height});
    }

private:
    void addDamage(const std::string& amount, const rt::Rect& box)
    {
        addChild(makeImage("fk_card5_grid", NAME, box));
        const auto title = makeText(QmTFStyle::Rank_Proper, say("worldbossrank_info"));
        const auto value = makeText(QmTFStyle::Rank_Proper, amount);
        title->setColor(Ui::fontColor3());
        value->setColor(Ui::fontColor19());
        centreIn(*title, {box.x + Ui::leftGap3(), box.y, title->width(), box.height});
        putRightOf(*value, *title, Ui::leftGap3());
        addChild(title);
        addChild(value);
    }

    void onInfo(const std::string& uid) const
    {
        if (uid == curUid_ && head_->usrInfo()) nickname_->setText(head_->usrInfo()->nickName());
    }
    void forget() const
    {
        if (head_) UsrInfoList::instance().deleteUsrInfoChanged(curUid_, listener_);
    }

    const UsrInfoList::Callback listener_ = rt::handler(this, &WorldBossItemer::onInfo);
    std::string curUid_;
    rt::Borrowed<PlayerHead> head_;
    rt::Ref<QmTextfield> nickname_;
};

struct Cell
{
    explicit Cell(rt::Sprite& cell) { cell.addChild(row); }
    rt::Ref<WorldBossItemer> row = rt::make<WorldBossItemer>();
};

void fill(KivChildItem& cell) { cell.extraUiObj<Cell>().row->refresh(cell.itemDt()); }

} // namespace

void WorldBossRank::rankAddIndex(const Value& list)
{
    for (int i = 0; i < list.size(); ++i)
        if (list[i].isRecord()) list[i].set("index", i);
}

Value WorldBossRank::listOf(const Value& reply)
{
    const Value list = rt::deepCopy(reply["rank"]);
    rankAddIndex(list);
    if (reply["self"].isRecord()) list.push(reply["self"]);
    return list;
}

void WorldBossRank::initUiFun()
{
    ModWinBase::initUiFun();
    setBottom();
    setBottomAlpha(0); // it only keeps touches from the map
    bottomSprite()->addChild(keep(Scenery::surroundings(rt::textOf(Scenery::huntingGround, boss_))));
    list_ = keep(ScrollItemList::borrow({.view = {Ui::stageW(), Ui::bottomY1() - Ui::topH1()},
                                         .cell = {rowWidth(), Ui::headWH3()},
                                         .gap = {0, Ui::verSpace1()},
                                         .margin = {(Ui::stageW() - rowWidth()) / 2, Ui::leftGap3()}},
                                        rt::array(), rt::handler(&fill)));
    list_->setY(Ui::topH1());
    topSprite()->addChild(list_);
}

void WorldBossRank::disposeUiFun()
{
    list_ = nullptr;
    missId_ = {};
    ModWinBase::disposeUiFun();
}

void WorldBossRank::updateFun(const Value& ranking)
{
    if (!showing()) return;
    list_->resetItemDtAndDyExtCallFun(ranking, rt::handler(&fill));
    int own = 0;
    while (own < ranking.size() && ranking[own]["name"] != UserData::uid())
        ++own;
    if (ranking.size()) list_->moveToDtIndex(own % ranking.size());
    ranking.size() ? unsetNullSign() : setNullSign();
}

void WorldBossRank::updateMissId(const rt::Key& missId)
{
    if (missId.text().empty()) return;
    if (!std::exchange(missId_, missId)) listen(Logic94Editor::EVENT, rt::handler(this, &WorldBossRank::onReply));
    const auto mission = Mission::ofId(missId);
    if (!mission->missionCfg().isRecord()) return;
    sendTo(UserData::getCurAreaKey(), NetCCmdType::WORLDBOSS_INFO,
           {{"type", 1}, {"missionId", missId}, {"fightId", mission->actionData()}});
}

void WorldBossRank::onReply(const rt::Key&, const Value& reply)
{
    if (reply["missionId"] == missId_.text() && reply["rank"].isArray()) updateFun(listOf(reply));
}

} // namespace game
