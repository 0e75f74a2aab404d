#include "sections/yanwutai/YanWuTaiRankListBox.h"

#include "basic/language/Say.h"
#include "sections/yanwutai/YanWuTaiTopFiveBox.h"
#include "sections/yanwutai/model/YanWuTaiRanListManager.h"
#include "sections/yanwutai/view/LadderRows.h"

namespace game {

using rt::Value;
using Store = YanWuTaiRanListManager;
using Ui = UiBaseConfig;

namespace {

const rt::Key header{"header"};

double headerHeight() { return Ui::px(96); }

} // namespace

void YanWuTaiRankListBox::initUiFun()
{
    addGround("textures/other/ywt_wall.atf");
    addList(below(Ui::topY1() + headerHeight()), RankRow::usualHeight());
    curUidIndex_ = -1;
    refreshHeader();
}

void YanWuTaiRankListBox::initEvtFun()
{
    SidePanel::initEvtFun();
    follow(Store::instance(), rt::handler(this, &YanWuTaiRankListBox::onStore));
    Store::send("rankList", ladder().into(rt::record()));
}

void YanWuTaiRankListBox::refreshHeader()
{
    giveBackAll(header);
    const rt::Rect band{0, Ui::topY1(), modStageW(), headerHeight()};
    bottomSprite()->addChild(keep(makeImage("Opt_BkPattern", NAME, band), header));

    const double margin = bottomGap() + Ui::leftGap3();
    double end = band.right() - margin;
    const auto addButton = [&](const char* textKey, const char* key, int colour, const ButtonBase::Handler& click) {
        const auto button = keep(QmButton::borrow(QmButtonStyle::BtnD_V2, rt::textOf(NAME, "_", key)), header);
        button->setType(colour);
        button->setText(say(textKey));
        button->setMouseEvtFun(click);
        centreIn(*button, {end - button->width(), band.y, button->width(), band.height});
        bottomSprite()->addChild(button);
        end = button->x() - Ui::verSpace1();
    };
    addButton("ywt_ranList_battleTitle", "battle", 0,
              rt::handler(this, [this] { Store::instance().fight(ladder(), cityId(), rt::record()); }));
    if (ladder().isSingle())
        addButton("ywt_ranList_topFiveTitle", "topFive", 2, rt::handler(this, &YanWuTaiRankListBox::showTopFive));

    std::string words = YwtModelListManager::instance().nameOf(ladder());
    if (!ladder().isSingle()) {
        const Value holes = Store::challenges();
        holes.set("rankName", words);
        words = say("ywt_ranList_rankTimes", holes);
    }
    const auto title = keep(makeText(QmTFStyle::Title_TF1, words), header);
    shrinkTo(*title, end - margin - Ui::verSpace1());
    centreIn(*title, {margin + Ui::verSpace1(), band.y, title->width(), band.height});
    bottomSprite()->addChild(title);
}

// The server also tells of other ladders on which he has lost a place.
void YanWuTaiRankListBox::onStore(const std::string& kind)
{
    const Value data = Store::instance().listData, rows = data["list"];
    if (kind != Store::LIST || data["ladder"].orElse(ladder().key()) != ladder().key()) return;

    int ownRow = 0;
    curUidIndex_ = -1;
    for (int i = 0; i < rows.size(); ++i)
        if (rows[i]["name"] == UserData::uid()) ownRow = i, curUidIndex_ = rt::toInt(rows[i]["index"]);

    const auto fill = [this](KivChildItem& cell) {
        cell.extraUiObj<YanWuTaiListItemer>().refresh(cell.itemDt(), curUidIndex_);
    };
    keptItemY_ = 0;
    showRows(rows, rt::handler(this, fill), rt::handler(this, &YanWuTaiRankListBox::onRow));
    signIfEmpty();
    if (ownRow) list()->moveToDtIndex(ownRow);
    Store::instance().ringIfPlaceGained();
}

void YanWuTaiRankListBox::onRow(KivChildItem& cell)
{
    const auto& row = cell.extraUiObj<YanWuTaiListItemer>();
    Store::instance().refreshCurType(curUidIndex_, row.rankIndex, row.curUid, cityId(), ladder());
    Store::send("rankUseInfo", ladder().into(rt::record({{"uid", row.curUid}})));
}

void YanWuTaiRankListBox::showTopFive()
{
    const auto model = YwtModelListManager::instance().getSingleModel(ladder().nameType(), ladder().singleGid);
    Sections::show(YanWuTaiTopFiveBox::NAME, NAME,
                   YanWuTaiTopFiveBox::createParam(model ? model->topFiveInUids : Value()));
}

} // namespace game
