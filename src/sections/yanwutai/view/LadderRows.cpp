#include "sections/yanwutai/view/LadderRows.h"

#include "basic/component/general/GenIcon.h"
#include "basic/component/list/ItemList.h"
#include "basic/language/Say.h"
#include "sections/user/UsrDetail.h"
#include "utils/events/TouchObjects.h"

namespace game {

using rt::Value;
using Ui = UiBaseConfig;

namespace {

constexpr int headsInRow = 3;
constexpr double generalsShare = 0.4;

YwtModelListManager& catalogue() { return YwtModelListManager::instance(); }

std::string powerText(const Value& power) { return sayNum("ywt_power", rt::toInt(power)); }

struct GeneralCell
{
    explicit GeneralCell(rt::Sprite& cell) { cell.addChild(icon.ref()); }
    rt::Borrowed<GenIcon> icon = GenIcon::borrow();
};

void fillGeneral(KivChildItem& cell)
{
    cell.extraUiObj<GeneralCell>().icon->resetGenIcon(General::ofId(keyOf(cell.itemDt())), IconBase::SIZE_TYPE3);
}

} // namespace

void YwtAllRankListBaseItemer::refresh(const Value& category)
{
    const int type = rt::toInt(category["type"]);
    const Value best = catalogue().getUidsForType(type)[0];
    begin("yw_di");
    TouchObjects::setTouchable(addHead(rt::toText(best["uid"].orElse(PlayerHead::ANO_ID))).get(), false);
    addWords(MainCategoryModel::titleOf(type) + say("ywt_jfItem_rankBangTitle"), MIDDLE, INK);
    if (best.isRecord()) addAtEnd(powerText(best["totalPower"]), MIDDLE);
}

// --- A ladder

void YwtSecondRankListBaseItemer::refresh(const rt::Ref<LadderModel>& model)
{
    if (!model) return;
    model_ = model;
    ladder = model->ladder();
    isCreate = model->isCreate;
    gids = ladder.isSingle() ? model->attachGids : model->gids;
    if (ladder.isSingle()) gids.insert(gids.begin(), model->gid);

    begin("yw_di");
    for (int i = 0; i < headsInRow; ++i)
        TouchObjects::setTouchable(addHead(rt::toText(model->userIDs[i].orElse(PlayerHead::ANO_ID))).get(), false);
    addGenerals(catalogue().nameOf(ladder));
}

void YwtSecondRankListBaseItemer::refresh2()
{
    refresh(ladder.isSingle() ? catalogue().getSingleModel(ladder.nameType(), ladder.singleGid) : rt::Ref(model_));
}

void YwtSecondRankListBaseItemer::addGenerals(const std::string& title)
{
    const Value ids = rt::array();
    for (const rt::Key& id : gids)
        ids.push(id);
    const double side = Ui::getIconWidth(IconBase::SIZE_TYPE3), room = generalsShare * width();
    const auto strip = add(ItemList::borrow({.cell = {side, side}, .gap = {Ui::verSpace0(), 0}, .isVertical = false},
                                            ids, rt::handler(&fillGeneral)));
    TouchObjects::setTouchable(strip.get(), false);

    const auto name = add(makeText(QmTFStyle::Rank_Name, title));
    strip->moveTo(std::min(width() - (room + strip->width()) / 2, right() - strip->width()),
                  (height() - side - name->height()) / 2);
    name->moveTo(strip->x() + (strip->width() - name->width()) / 2, strip->y() + side + Ui::px(2));
}

// --- Places

void YanWuTaiListItemer::refresh(const Value& record, int ownPlace)
{
    curUid = textOrEmpty(record["name"]);
    rankIndex = rt::toInt(record["index"]);
    const bool isOwn = curUid == UserData::uid();
    begin(isOwn ? "yw_di_own" : "yw_di");
    addSeal(rankIndex);
    TouchObjects::setTouchable(addHead(curUid).get(), false);
    addName(curUid);
    addWords(powerText(record["power"]), LOWER);

    const bool isInReach = rankIndex < ownPlace && rules::mayChallenge(clientTables(), ownPlace, rankIndex);
    if (!isOwn && !isInReach) return;
    const auto sign = add(QmImage::borrow(isOwn ? "ywt_sign_own" : "ywt_sign_reach", NAME));
    putOn(MIDDLE, *sign, right() - sign->width() - Ui::verSpace1());
}

void YanWuTaiJFListItemer::refresh(const Value& record)
{
    index = rt::toInt(record["index"]);
    ranksObj = record["ranksObj"];
    curUid = textOrEmpty(record["name"]);
    beginSlip(curUid == UserData::uid());
    addMedal(index);
    const auto head = addHead(curUid);
    head->setMouseEvtFun(rt::handler(
        head.get(), [uid = curUid] { Sections::show(UsrDetail::NAME, NAME, UsrDetail::createNormalParam(uid)); }));
    addName(curUid);
    addWords(titleOf(ranksObj), LOWER);
    addAtEnd(rt::textOf(say("ywt_jfItem_jfTitle"), " ", record["jf"].orElse(0)), UPPER);
}

std::string YanWuTaiJFListItemer::titleOf(const Value& ranksObj)
{
    int firsts = 0, best = 100000;
    std::optional<rules::Ladder> bestLadder;
    for (const auto& [key, entry] : ranksObj.entries()) {
        const auto ladder = rules::Ladder::ofKey(key.text());
        const int place = rt::toInt(entry["rankIndex"].orElse(-1));
        if (!ladder || place < 0) continue;
        firsts += place == 0;
        if (place <= best) best = place, bestLadder = ladder;
    }
    if (firsts > 1) return rt::textOf(firsts, say("ywt_jfItem_rankFirstTitle"));
    const std::string name = bestLadder ? catalogue().nameOf(*bestLadder) : "";
    if (firsts) return name + say("ywt_jfItem_rankFirstTitle1");
    return name.empty() ? "" : rt::textOf(name, say("ywt_jfItem_rankBangFirstTitle"), best + 1);
}

} // namespace game
